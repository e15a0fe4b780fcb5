#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "services/Advertising.h"
#include "ui/PopupController.h"

namespace bingo {

// The fair's own poster, shown instead of a real advertisement. After a few seconds the player has earned his reward.
class PracticeAdvertPopupController : public AnimatedPopupController {
public:
    void Setup(bool isForReward);
    bool WasSeen() const { return wasSeen; }

protected:
    void OnCreated() override;

private:
    static constexpr int Seconds = 5;
    static constexpr int SecondsToLeave = 60; // then it goes by itself, before the game stops waiting for it and pays nothing
    Routine CountDown();

    Ref<Sprite> picture;
    Ref<Label> roomName, countdown, doneLabel;
    Ref<SceneObject> doneButton;
    bool wasSeen = false;

    BOOST_DESCRIBE_CLASS(PracticeAdvertPopupController, (AnimatedPopupController), (), (), (picture, roomName, countdown, doneLabel, doneButton))
};
Ref<PracticeAdvertPopupController> ShowPracticeAdvert(bool isForReward);

// The advertising service's stand-in on this machine. It always has that poster, earns no money and collects no data.
class PracticeAdvertising : public Advertising {
public:
    std::string Name() const override { return "Practice"; }
    void SetConsent(bool) override {}
    void SetDoNotSell(bool) override {}
    Task<> Initialize() override { co_await NextFrame(); }
    Task<std::string> Load(Kind kind, std::string placement) override;
    bool IsReady(Kind kind, const std::string& placement) const override { return loaded.contains({kind, placement}); }
    Task<Outcome> Show(Kind kind, std::string placement) override;

private:
    std::set<std::pair<Kind, std::string>> loaded;
};

}
