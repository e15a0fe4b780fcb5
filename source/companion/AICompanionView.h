#pragma once
#include "companion/CompanionDialog.h"
#include "engine/Figure.h"
#include "engine/Label.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// The owl with a bubble, in which its words are typed out. A tap puts them away at once.
class AICompanionView : public Component {
public:
    Event<> Accepted, Declined; // what it asked
    Event<> OwlClicked;
    Event<> BubbleHidden;

    // ---- In passing: the words go by themselves after a while
    static constexpr float ReadingSeconds = 3.5f;
    void Say(const CompanionDialogLine& line, float readingSeconds = ReadingSeconds);
    void Ask(const CompanionDialogLine& line);
    void Act(const std::string& emotion) { owl->Play(emotion); } // without a word

    // ---- For who waits for it
    Task<> SpeakAsync(CompanionDialogLine line, float lingerSeconds, CancelToken token);        // until the bubble has gone
    Task<> SpeakAndStayAsync(CompanionDialogLine line, float lingerSeconds, CancelToken token); // until it has been read; it stays
    void ShowButtons(const std::vector<std::string>& choices); // below what was said last; without two words for them they have their own
    void HideBubble();
    void Hush(); // its words are gone at once

    bool IsSpeaking() const { return secondsLeft > 0; }
    bool IsAsking() const { return IsSpeaking() && buttonView->IsActiveSelf(); }
    bool HoldsSomething() const { return holdsSomething; } // that it is about to throw
    Vector2 WingPosition() const { return owl->WorldPlaceOf("prop"); }

    void OnBubbleClick();
    void OnYesClick() { Answer(Accepted); }
    void OnNoClick() { Answer(Declined); }
    void OnOwlClick() { OwlClicked(); }

protected:
    void OnCreated() override;
    void OnDisabled() override;
    void Update() override;

private:
    void ShowMessage(const CompanionDialogLine& line, bool isQuestion, float seconds);
    void EndLine();
    void Answer(const Event<>& answer);
    void OnFigureActed(const std::string&) { holdsSomething = false; }
    void OnBubbleHidden();

    Ref<Figure> owl;
    Ref<SceneObject> bubble, buttonView;
    Optional<SceneObject> tapSign; // a tap brings the next line
    Ref<Label> message, agreement, refusal;
    Vector2 buttonRoom{0, 100}; // what a question leaves to its buttons, on the right or below

    Vector2 room; // for the words
    Vector3 middle;
    std::string yes, no; // the buttons' own words
    float secondsLeft = 0;
    bool holdsSomething = false, staysOpen = false;

    BOOST_DESCRIBE_CLASS(AICompanionView, (Component), (OnBubbleClick, OnYesClick, OnNoClick, OnOwlClick), (),
        (owl, bubble, buttonView, tapSign, message, agreement, refusal, buttonRoom))
};

}
