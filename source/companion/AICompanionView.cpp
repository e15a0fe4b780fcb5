#include "companion/AICompanionView.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(AICompanionView);

namespace {
constexpr float ReadingSeconds = 3.5f, AnswerSeconds = 9;
}

void AICompanionView::OnCreated()
{
    room = message->Size();
    middle = message->Owner().Position();
    bubble->SetActive(false);
    owl->Happened.Add(this, &AICompanionView::OnFigureActed);  // it has let go
    owl->Completed.Add(this, &AICompanionView::OnFigureActed);
}

// ---- Its words

void AICompanionView::Say(const CompanionDialogLine& line) { ShowMessage(line, false); }
void AICompanionView::SayAtOnce(const CompanionDialogLine& line)
{
    Say(line);
    message->Get<TypewriterEffect>()->Finish();
}
void AICompanionView::Ask(const CompanionDialogLine& line) { ShowMessage(line, true); }

void AICompanionView::ShowMessage(const CompanionDialogLine& line, bool isQuestion)
{
    if(!Owner().IsActive()) return;
    bubble->SetActive(true);
    auto taken = isQuestion ? buttonRoom : Vector2();
    buttonView->SetActive(isQuestion);
    message->SetSize(room - taken);
    message->Owner().SetPosition({middle.x - taken.x / 2, middle.y + taken.y / 2});
    message->SetText(line.text);
    auto typewriter = message->Get<TypewriterEffect>();
    typewriter->Restart();
    secondsLeft = float(line.text.size()) / typewriter->charactersPerSecond + (isQuestion ? AnswerSeconds : ReadingSeconds);

    bubble->SetScale(0.3f);
    ScaleTween::Begin(*bubble, 0.3f, {1, 1, 1})->SetEase(Ease::Back);
    owl->Play(line.emotion, false);
    holdsSomething = line.emotion == "Fire" || line.emotion == "ExtraTimeThrow";
    if(!line.sound.empty()) AudioManager::PlaySound(line.sound);
}

void AICompanionView::Update()
{
    owl->SetTalking(IsSpeaking() && message->Get<TypewriterEffect>()->IsTyping());
    if(IsSpeaking() && (secondsLeft -= clocks.Delta()) <= 0) HideBubble();
}

void AICompanionView::HideBubble()
{
    secondsLeft = 0;
    auto tween = ScaleTween::Begin(*bubble, 0.16f, {0, 0, 1});
    tween->SetEase(Ease::In);
    tween->Finished.Add(this, &AICompanionView::OnBubbleHidden);
}

void AICompanionView::OnDisabled()
{
    secondsLeft = 0;
    holdsSomething = false;
    if(bubble) bubble->SetActive(false);
}

void AICompanionView::Answer(const Event<>& answer)
{
    if(!IsSpeaking()) return;
    HideBubble();
    answer();
}

}
