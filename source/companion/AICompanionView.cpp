/*
 * Types a line into the bubble, keeps its time and plays the owl's matching animation. ShowMessage
 * starts a line and sets secondsLeft, Update counts it down, and EndLine either hides the bubble
 * or leaves it standing for SpeakAndStayAsync. secondsLeft also tells the state: zero or less
 * means no current line, Forever means a line that has been read and stays. BubbleHidden follows
 * when the shrinking has ended, and SpeakAsync waits for it.
 */
#include "companion/AICompanionView.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Format.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(AICompanionView);

namespace {
constexpr float AnswerSeconds = 9;
constexpr float Forever = std::numeric_limits<float>::infinity();
}

void AICompanionView::OnCreated()
{
    // ShowMessage and ShowButtons change the size, place and captions, and work them out from
    // these first values each time, so that changes don't add up.
    room = message->Size();
    middle = message->Owner().Position();
    yes = agreement->Text();
    no = refusal->Text();
    bubble->SetActive(false);
    owl->Happened.Add(this, &AICompanionView::OnFigureActed); // the throw
    owl->Completed.Add(this, &AICompanionView::OnFigureActed);
}

// ---- The owl's words

void AICompanionView::Say(const CompanionDialogLine& line, float readingSeconds) { ShowMessage(line, false, readingSeconds); }
void AICompanionView::Ask(const CompanionDialogLine& line) { ShowMessage(line, true, AnswerSeconds); }

Task<> AICompanionView::SpeakAsync(CompanionDialogLine line, float lingerSeconds, CancelToken token)
{
    // ShowMessage would show nothing here, and the wait for BubbleHidden would have no line to end
    // it.
    if(!Owner().IsActive()) co_return;
    ShowMessage(line, false, lingerSeconds);
    co_await BubbleHidden.Next(token);
}

Task<> AICompanionView::SpeakAndStayAsync(CompanionDialogLine line, float lingerSeconds, CancelToken token)
{
    ShowMessage(line, false, lingerSeconds);
    // Set after ShowMessage, which resets it for each new line.
    staysOpen = true;
    // EndLine sets Forever, whether the time has run out or the player has tapped.
    co_await Delay(Until([this] { return secondsLeft == Forever; }), token);
}

void AICompanionView::ShowButtons(const std::vector<std::string>& choices)
{
    bool hasWords = choices.size() >= 2;
    agreement->SetText(hasWords ? choices[0] : yes);
    refusal->SetText(hasWords ? choices[1] : no);
    buttonView->SetActive(true);
    if(tapSign) tapSign->SetActive(false);
}

void AICompanionView::ShowMessage(const CompanionDialogLine& line, bool isQuestion, float seconds)
{
    if(!Owner().IsActive()) return;
    staysOpen = false;
    bubble->SetActive(true);
    auto taken = isQuestion ? buttonRoom : Vector2();
    buttonView->SetActive(isQuestion);
    if(tapSign) tapSign->SetActive(!isQuestion);
    message->SetSize(room - taken);
    // The words keep their upper left corner. With a buttonRoom of {0, 100} the label gets 100
    // lower and its centre moves up by 50.
    message->Owner().SetPosition({middle.x - taken.x / 2, middle.y + taken.y / 2});
    message->SetMarkup(line.hasMarkup);
    message->SetText(line.text);
    message->Get<TypewriterEffect>()->Restart();
    // The time for typing plus the time for reading: 60 characters at 30 per second and 3.5
    // seconds of reading make 5.5 seconds.
    secondsLeft = float(Utf16Length(line.text)) / message->Get<TypewriterEffect>()->charactersPerSecond + seconds;

    bubble->SetScale(0.3f);
    ScaleTween::Begin(*bubble, 0.3f, {1, 1, 1})->SetEase(Ease::Back);
    holdsSomething = line.emotion == "Fire" || line.emotion == "ExtraTimeThrow";
    // A line with a throw lasts at least as long as its animation, however short the words are.
    if(holdsSomething) secondsLeft = std::max(secondsLeft, owl->Length(line.emotion));
    // A throw starts afresh each time; another emotion that is already playing isn't interrupted.
    if(holdsSomething || owl->Playing() != line.emotion) owl->Play(line.emotion, false);
    if(!line.sound.empty()) AudioManager::PlaySound(line.sound);
}

void AICompanionView::Update()
{
    owl->SetTalking(IsSpeaking() && message->Get<TypewriterEffect>()->IsTyping());
    // Infinity less the frame time is still infinity, so a bubble that stays never times out.
    if(IsSpeaking() && (secondsLeft -= clocks.Delta()) <= 0) EndLine();
}

void AICompanionView::EndLine()
{
    if(staysOpen) secondsLeft = Forever;
    else HideBubble();
}

void AICompanionView::OnBubbleClick()
{
    if(!IsSpeaking()) return;
    message->Get<TypewriterEffect>()->Finish();
    EndLine();
}

void AICompanionView::HideBubble()
{
    // Zeroed before the shrinking starts, so that Update and further taps leave the closing bubble
    // alone.
    secondsLeft = 0;
    auto tween = ScaleTween::Begin(*bubble, 0.16f, {0, 0, 1});
    tween->SetEase(Ease::In);
    tween->Finished.Add(this, &AICompanionView::OnBubbleHidden);
}

void AICompanionView::OnBubbleHidden()
{
    // The bubble is switched off before the event, because a listener may show the next line in it
    // at once.
    bubble->SetActive(false);
    BubbleHidden();
}

void AICompanionView::Hush()
{
    secondsLeft = 0;
    if(bubble) bubble->SetActive(false);
}

// The owl's window has gone. BubbleHidden would bring the next line, so it isn't raised.
void AICompanionView::OnDisabled()
{
    holdsSomething = false;
    Hush();
}

void AICompanionView::Answer(const Event<>& answer)
{
    // HideBubble ends IsSpeaking, so a second click on either button stops here. It also runs
    // before the listeners, which may then begin a new line.
    if(!IsSpeaking()) return;
    HideBubble();
    answer();
}

}
