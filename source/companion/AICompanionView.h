#pragma once
#include "companion/CompanionDialog.h"
#include "engine/Figure.h"
#include "engine/Label.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// The owl with its speech bubble, in which the words are typed out. A tap on the bubble puts them away.
class AICompanionView : public Component {
public:
    Event<> Accepted, Declined; // the player's answer to a question
    Event<> OwlClicked;
    Event<> BubbleHidden;

    // ---- In passing: nobody waits for the end of the line
    static constexpr float ReadingSeconds = 3.5f;
    void Say(const CompanionDialogLine& line, float readingSeconds = ReadingSeconds);
    void Ask(const CompanionDialogLine& line);
    void Act(const std::string& emotion) { owl->Play(emotion); } // silently

    // ---- For a caller that waits
    Task<> SpeakAsync(CompanionDialogLine line, float lingerSeconds, CancelToken token);        // ends when the bubble has gone
    Task<> SpeakAndStayAsync(CompanionDialogLine line, float lingerSeconds, CancelToken token); // ends when the line has been read; the bubble stays
    void ShowButtons(const std::vector<std::string>& choices); // under the last line; without two choices the buttons have their own words
    void HideBubble();
    void Hush(); // without an animation, and without BubbleHidden

    bool IsSpeaking() const { return secondsLeft > 0; }
    bool IsAsking() const { return IsSpeaking() && buttonView->IsActiveSelf(); }
    bool HoldsSomething() const { return holdsSomething; } // it hasn't thrown yet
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
    Optional<SceneObject> tapSign; // tells the player that a tap brings the next line
    Ref<Label> message, agreement, refusal;
    Vector2 buttonRoom{0, 100}; // the part of the bubble that a question leaves to its buttons, on the right or below

    Vector2 room; // for the words
    Vector3 middle;
    std::string yes, no; // the buttons' own words
    float secondsLeft = 0;
    bool holdsSomething = false, staysOpen = false;

    BOOST_DESCRIBE_CLASS(AICompanionView, (Component), (OnBubbleClick, OnYesClick, OnNoClick, OnOwlClick), (),
        (owl, bubble, buttonView, tapSign, message, agreement, refusal, buttonRoom))
};

}
