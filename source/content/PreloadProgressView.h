#pragma once
#include "content/PreloadProgressTracker.h"
#include "engine/Template.h"

namespace engine {
class Label;
class ProgressBar;
class Sprite;
}

namespace bingo {

// Shows how far a download has come, until it is complete. It checks twice a second while it is active.
class PreloadProgressView : public Component {
public:
    Event<> Finished;

    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }
    void StartMonitoring(Held<PreloadProgressTracker> tracker); // replaces the one that it watched before
    void StopMonitoring();

protected:
    virtual void ShowTitle(const std::string&) {}
    virtual void ShowProgress(float progress) = 0; // 0 to 1
    virtual void ShowTimeLeft(int) {}              // seconds; -1: unknown

private:
    Routine Monitor();

    float updateInterval = 0.5f;
    Held<PreloadProgressTracker> tracker;
    RoutineHandle monitoring;

    BOOST_DESCRIBE_CLASS(PreloadProgressView, (Component), (), (), (updateInterval))
};

// A small one, with the percentage.
class PreloadProgressViewCompact : public PreloadProgressView {
protected:
    void ShowProgress(float progress) override;

private:
    Ref<Label> percentLabel;
    Ref<Sprite> progressSprite;

    BOOST_DESCRIBE_CLASS(PreloadProgressViewCompact, (PreloadProgressView), (), (), (percentLabel, progressSprite))
};

// A large one, which also tells what is coming and how long it will take.
class PreloadProgressViewDetailed : public PreloadProgressView {
public:
    static std::string FormatTimeLeft(int seconds);

protected:
    void ShowTitle(const std::string& title) override;
    void ShowProgress(float progress) override;
    void ShowTimeLeft(int seconds) override;

private:
    Ref<ProgressBar> progressBar;
    Ref<Label> timeLabel;
    Optional<Label> titleLabel;

    BOOST_DESCRIBE_CLASS(PreloadProgressViewDetailed, (PreloadProgressView), (), (), (progressBar, timeLabel, titleLabel))
};

}
