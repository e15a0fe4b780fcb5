#include "companion/AICompanionView.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Format.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(AICompanionView);

namespace {
constexpr float ReadingSeconds = 3.5f, AnswerSeconds = 9;
constexpr float Forever = std::numeric_limits<float>::infinity();
}

void AICompanionView::OnCreated()
{
    room = message->Size();
    middle = message->Owner().Position();
    yes = agreement->Text();
    no = refusal->Text();
    bubble->SetActive(false);
    owl->Happened.Add(this, &AICompanionView::OnFigureActed);  // it has let go
    owl->Completed.Add(this, &AICompanionView::OnFigureActed);
}

// ---- Its words

void AICompanionView::Say(const CompanionDialogLine& line) { ShowMessage(line, false, ReadingSeconds); }
void AICompanionView::Ask(const CompanionDialogLine& line) { ShowMessage(line, true, AnswerSeconds); }
float AICompanionView::TypingSeconds(const CompanionDialogLine& line) const { return float(Utf16Length(line.text)) / message->Get<TypewriterEffect>()->charactersPerSecond; }

Task<> AICompanionView::SpeakAsync(CompanionDialogLine line, float lingerSeconds, CancelToken token)
{
    if(!Owner().IsActive()) co_return;
    ShowMessage(line, false, lingerSeconds);
    if(line.emotion == "Fire") secondsLeft = std::max(secondsLeft, owl->Length(line.emotion));
    co_await BubbleHidden.Next(token);
}

Task<> AICompanionView::TypeAsync(CompanionDialogLine line, CancelToken token)
{
    ShowMessage(line, false, Forever);
    staysOpen = true;
    auto typewriter = message->Get<TypewriterEffect>();
    co_await Delay(Until([typewriter] { return !typewriter || !typewriter->IsTyping(); }), token);
}

void AICompanionView::ShowButtons(const std::vector<std::string>& choices)
{
    bool hasWords = choices.size() >= 2;
    agreement->SetText(hasWords ? choices[0] : yes);
    refusal->SetText(hasWords ? choices[1] : no);
    buttonView->SetActive(true);
}

void AICompanionView::ShowMessage(const CompanionDialogLine& line, bool isQuestion, float seconds)
{
    if(!Owner().IsActive()) return;
    staysOpen = false;
    bubble->SetActive(true);
    auto taken = isQuestion ? buttonRoom : Vector2();
    buttonView->SetActive(isQuestion);
    message->SetSize(room - taken);
    message->Owner().SetPosition({middle.x - taken.x / 2, middle.y + taken.y / 2});
    message->SetMarkup(line.hasMarkup);
    message->SetText(line.text);
    message->Get<TypewriterEffect>()->Restart();
    secondsLeft = TypingSeconds(line) + seconds;

    bubble->SetScale(0.3f);
    ScaleTween::Begin(*bubble, 0.3f, {1, 1, 1})->SetEase(Ease::Back);
    holdsSomething = line.emotion == "Fire" || line.emotion == "ExtraTimeThrow";
    if(holdsSomething || owl->Playing() != line.emotion) owl->Play(line.emotion, false);
    if(!line.sound.empty()) AudioManager::PlaySound(line.sound);
}

void AICompanionView::Update()
{
    owl->SetTalking(IsSpeaking() && message->Get<TypewriterEffect>()->IsTyping());
    if(IsSpeaking() && (secondsLeft -= clocks.Delta()) <= 0) HideBubble();
}

void AICompanionView::OnBubbleClick()
{
    if(!IsSpeaking()) return;
    if(staysOpen) message->Get<TypewriterEffect>()->Finish();
    else HideBubble();
}

void AICompanionView::HideBubble()
{
    secondsLeft = 0;
    auto tween = ScaleTween::Begin(*bubble, 0.16f, {0, 0, 1});
    tween->SetEase(Ease::In);
    tween->Finished.Add(this, &AICompanionView::OnBubbleHidden);
}

void AICompanionView::OnBubbleHidden()
{
    bubble->SetActive(false);
    BubbleHidden();
}

void AICompanionView::OnDisabled()
{
    secondsLeft = 0;
    holdsSomething = false;
    if(bubble) OnBubbleHidden();
}

void AICompanionView::Answer(const Event<>& answer)
{
    if(!IsSpeaking()) return;
    HideBubble();
    answer();
}

}
