#pragma once
#include "companion/CompanionDialog.h"
#include "engine/Figure.h"
#include "engine/Label.h"

namespace bingo {

using namespace engine;

// The owl with a bubble, in which its words are typed out. They go by themselves after a while; a tap puts them away at once.
class AICompanionView : public Component {
public:
    Event<> Accepted; // what it asked
    Event<> OwlClicked;

    void Say(const CompanionDialogLine& line);
    void Ask(const CompanionDialogLine& line);
    bool IsSpeaking() const { return secondsLeft > 0; }
    bool IsAsking() const { return IsSpeaking() && yes->IsActiveSelf(); }

    void OnBubbleClick() { HideBubble(); }
    void OnYesClick();
    void OnOwlClick() { OwlClicked(); }

protected:
    void OnCreated() override;
    void OnDisabled() override;
    void Update() override;

private:
    void ShowMessage(const CompanionDialogLine& line, bool isQuestion);
    void HideBubble();
    void OnBubbleHidden() { bubble->SetActive(false); }

    Ref<Figure> owl;
    Ref<SceneObject> bubble, yes;
    Ref<Label> message;
    Vector2 buttonRoom{0, 100}; // what a question leaves to its button, on the right or below

    Vector2 room; // for the words
    Vector3 middle;
    float secondsLeft = 0;

    BOOST_DESCRIBE_CLASS(AICompanionView, (Component), (OnBubbleClick, OnYesClick, OnOwlClick), (), (owl, bubble, yes, message, buttonRoom))
};

}
