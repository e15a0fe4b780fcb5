/*
 * Decides when the owl throws a magic ball at a card that is one number away, and who pays for it.
 * OnNearMiss reserves the number and announces the throw, TryThrow pays and records it, and
 * OnThrowFailed takes it back. The round's maps tie these calls together by card and number, while
 * the stored state carries gift, trial, own balls and open offers from round to round. The owl's
 * lines are fetched ahead, since a near miss can't wait for the model.
 */
#include "companion/assist/MagicBallAssist.h"
#include "companion/assist/AssistConfig.h"
#include "companion/language/AIResponseMemory.h"
#include "companion/language/AIService.h"
#include "companion/language/CompanionAnalytics.h"
#include "core/MathUtility.h"
#include "engine/Format.h"
#include "model/Player.h"
#include "tutorial/TutorialController.h"

namespace bingo {

using Phase = AssistFlowOwnerPhase;

namespace {
// Said when no line for this case has been fetched by the time it is needed.
constexpr auto OutOfBallsText = "You are one number away, but we are out of Magic Balls right now.";
std::int64_t Balance() { return Player::Instance() ? Player::Instance()->MagicBalls() : 0; }
}

// ---- Whether the owl throws

bool MagicBallAssist::OnNearMiss(int card, int number)
{
    auto service = AIService::Instance();
    auto& state = store->MagicBall();
    if(!service || !service->IsReadyForActiveCompanion() || TutorialController::IsTeaching()) return false;
    if(!store->Onboarding.companionIntroCompleted || isOffForRound) return false;
    if(!cues.HasAllLines()) {
        isOffForRound = true; // words that come too late are worse than none
        return false;
    }
    // Comes before the rest and the mode, because this is only a remark and throws nothing. The
    // flag set by EmitOutOfBalls keeps it from being repeated at the next near miss.
    if(BallsLeft() <= 0 && state.magicBallTrialLeft <= 0 && state.magicBallPurchaseUsed && !state.magicBallPurchaseDepletedNotified) {
        EmitOutOfBalls(card);
        return true;
    }
    // Has to run before DetermineMagicBallMode, which finds the gift only through the flag that is
    // set here.
    ArmDemoIfFresh();
    if(state.featureCooldownRounds > 0) {
        ++state.magicBallPendingNearMiss;
        store->SaveFeature(state.feature);
        return false;
    }
    auto mode = DetermineMagicBallMode();
    // usedCount is the index into the cue arrays, so at MaxVariants there is no line left for
    // another throw.
    if(mode == Mode::None || state.magicBallPendingPurchaseOffer || cues.usedCount >= MaxVariants) return false;
    // The player's own balls skip this check, since the slot is needed only for throws that lead
    // to a question.
    if(mode != Mode::Purchase && !IsPostRoundSlotAvailable()) return false;
    // One announcement for each card. Without a subscriber nobody would receive the cue, and the
    // number would be reserved for nothing.
    if(fires.contains(card) || !round->CountLeftBingo() || !service->OnPromptResult.HasSubscribers()) return false;
    round->TryReserveUncalledNumber(number);
    thrown.insert(number);
    // Stored before the cue goes out: a listener may call TryThrow at once, and EmitCue counts the
    // entries to recognise the first throw.
    fires[card] = {number, mode};
    EmitCue(mode, card, number);
    return true;
}

// The first gift is due: for the first time, after a no and its rest, or after a question that was never answered.
void MagicBallAssist::ArmDemoIfFresh()
{
    auto& state = store->MagicBall();
    if(state.HasWaitingMagicBallOffer() || state.magicBallPurchaseBalanceEnabled || state.magicBallTrialLeft > 0 || state.featureCooldownRounds > 0)
        return;
    bool wasShown = CompanionAnalytics::GetCurrentOfferShowIndexOrZero(AssistFeature::MagicBallAutoArm, OfferVariant::TrialOffer) > 0;
    // A yes to an offer that was shown ends the gifts. A no doesn't, so a new gift is armed once
    // the rest is over.
    if(wasShown && state.Said("Yes")) return;
    state.magicBallPendingTrialOffer = true;
    store->SaveFeature(state.feature);
}

MagicBallAssist::Mode MagicBallAssist::DetermineMagicBallMode() const
{
    auto& state = store->MagicBall();
    // Own balls come before free ones. If all of them are already announced, BallsLeft is 0 and a
    // running trial takes over. The gift is last, and an open renewal or purchase offer rules it
    // out.
    if(state.magicBallPurchaseBalanceEnabled && BallsLeft() > 0) return Mode::Purchase;
    if(state.magicBallTrialLeft > 0) return Mode::Trial;
    return state.magicBallPendingTrialOffer && !state.magicBallRenewalTrialPending && !state.magicBallPendingPurchaseOffer ? Mode::Demo : Mode::None;
}

// A gift leads to a question after the round, and there is only one question after each round.
bool MagicBallAssist::IsPostRoundSlotAvailable() const
{
    if(AIService::Instance()->PendingOfferDecision || IsBetweenRounds) return false;
    // Another help with trial rounds left, or one that owns the flow, may need the question after
    // this round for itself.
    auto blocks = [this](AssistFeature feature) { return store->Get(feature).trialRoundsLeft > 0 || store->Owns(feature); };
    if(blocks(AssistFeature::DaubHint) || (AssistPolicyConfig::LoadOrDefault().enableAutoDaub && blocks(AssistFeature::AutoDaub))) return false;
    auto& state = store->MagicBall();
    // If magic balls own the flow, their own open offers don't stand in the way.
    return store->Owns(state.feature) || !(state.magicBallRenewalTrialPending || state.magicBallPendingPurchaseOffer);
}

bool MagicBallAssist::IsMagicBallAssistAvailableForExtraTimeSynergy() const
{
    auto& state = store->MagicBall();
    // Uses the full balance, so balls that are announced but not yet thrown still count here,
    // unlike in BallsLeft.
    return state.magicBallTrialLeft > 0 || (state.magicBallPurchaseBalanceEnabled && Balance() > 0);
}

// ---- The throw. The owl announces each ball, one after the other.

std::int64_t MagicBallAssist::BallsLeft() const
{
    // A thrown ball has already left the balance, so only announced ones are taken off. Starting
    // with 3 balls, two announced and one of them thrown give a balance of 2 and 1 ball left.
    return Balance() - std::ranges::count_if(fires, [](auto& fire) { return fire.second.mode == Mode::Purchase && !fire.second.isThrown; });
}

bool MagicBallAssist::TryThrow(int card, int number)
{
    auto found = fires.find(card);
    // Only the throw that was announced for this card and this number is carried out.
    if(found == fires.end() || found->second.number != number) return false;
    auto& fire = found->second;
    auto& state = store->MagicBall();
    if(fire.mode == Mode::Purchase) {
        // The player may have used his last ball between the announcement and the throw.
        if(Balance() <= 0) return false;
        Player::Instance()->UseMagicBall();
        state.magicBallPurchaseUsed = true;
        if(Balance() <= 0) {
            // That was the last ball. The owl stops using the player's balls until WithdrawRenewal
            // finds new ones.
            state.magicBallPurchaseBalanceEnabled = false;
            OfferRenewal();
        }
    }
    if(fire.mode == Mode::Demo) state.magicBallPendingTrialOffer = true;
    // Set for every mode, not just the gift. ExtraTimeAssist holds its own gift back until
    // magicBallDemoShown is true.
    fire.isThrown = state.magicBallDemoShown = true;
    throws.push_back({card, number});
    store->SaveFeature(state.feature);
    return true;
}

void MagicBallAssist::OfferRenewal()
{
    auto& state = store->MagicBall();
    state.magicBallPendingPurchaseOffer = false;
    state.magicBallRenewalTrialPending = true;
    store->SaveFeature(state.feature);
    // Fetched now, so that the words are there when the next near miss finds no ball.
    PrefetchOutOfBallsCue().Forget();
}

void MagicBallAssist::WithdrawRenewal()
{
    auto& state = store->MagicBall();
    // Does nothing without an open renewal or while the balance is empty, so it can be called
    // whenever balls may have come in.
    if(!state.magicBallRenewalTrialPending || Balance() <= 0) return;
    state.magicBallRenewalTrialPending = false;
    state.magicBallPurchaseBalanceEnabled = true;
    store->SaveFeature(state.feature);
}

void MagicBallAssist::OnThrowFailed(int card, int number)
{
    auto fire = fires.find(card);
    if(fire == fires.end() || fire->second.number != number) return;
    // Copied first, because the entry is gone after the erase. Without the entry the card can be
    // announced again.
    auto [was, mode, isThrown] = fire->second;
    fires.erase(fire);
    thrown.erase(number);
    std::erase_if(throws, [&](auto& one) { return one.cardIndex == card && one.number == number; });
    if(isThrown && mode == Mode::Purchase) {
        // The ball has to be back before WithdrawRenewal looks at the balance. If it was the last
        // one, the balance goes from 0 to 1, the renewal is dropped and the owl may use the
        // player's balls again.
        Player::Instance()->SetMagicBalls(Balance() + 1);
        WithdrawRenewal();
    }
    // A number that has been called meanwhile must not return to the uncalled ones.
    if(!round || round->IsCalled(number)) return;
    auto order = round->UncalledNumbers();
    order.insert(order.begin() + MathUtility::GetRandom(0, int(order.size())), number);
    round->TrySetUncalledNumbersOrder(order);
}

void MagicBallAssist::OnBingoIsReady(int card)
{
    // The mark is only ever added, so a later call for another card doesn't clear it.
    for(auto& one : throws) one.madeReady |= one.cardIndex == card;
}

void MagicBallAssist::OnCardBingo(int card)
{
    for(auto& one : throws) one.completed |= one.cardIndex == card;
}

// ---- From round to round

void MagicBallAssist::OnRoundStarted(Ref<BingoRound> newRound)
{
    round = newRound;
    isOffForRound = false;
    fires.clear();
    thrown.clear();
    throws.clear();
    // Settles offers left from the round before, so that the new round decides from a clean set of
    // flags.
    ReleaseMagicBallPending();
    PrefetchCues().Forget();
    auto& state = store->MagicBall();
    auto balance = Balance();
    WithdrawRenewal();
    // With balls in hand again, the owl may once more say that they have run out. This has to
    // happen before the next line, which fetches those words only while the flag is off.
    if(balance > 0 && std::exchange(state.magicBallPurchaseDepletedNotified, false)) store->SaveFeature(state.feature);
    if(state.magicBallPurchaseUsed && !state.magicBallPurchaseDepletedNotified && balance <= FewBalls) PrefetchOutOfBallsCue().Forget();
}

// A question that was due but wasn't asked is dropped. It comes after the next throw.
void MagicBallAssist::ReleaseMagicBallPending()
{
    auto& state = store->MagicBall();
    if(!state.magicBallPendingTrialOffer && !state.magicBallPendingPurchaseOffer) return;
    // A purchase offer falls due when the trial reaches 0. Giving back one round lets the next
    // throw use it up and raise the offer again.
    if(state.magicBallPendingPurchaseOffer) state.magicBallTrialLeft = std::max(state.magicBallTrialLeft, 1);
    state.magicBallPendingTrialOffer = state.magicBallPendingPurchaseOffer = false;
    store->SaveFeature(state.feature);
}

// A round without a throw doesn't use up the trial.
void MagicBallAssist::ApplyMagicBallTrialRoundConsumption()
{
    auto& state = store->MagicBall();
    if(state.magicBallTrialLeft <= 0 || throws.empty()) return;
    // Counts rounds, not throws: two balls in one round cost one. From 2 to 1 no offer is due,
    // from 1 to 0 it is.
    state.magicBallPendingPurchaseOffer = --state.magicBallTrialLeft == 0;
    store->SaveFeature(state.feature);
}

// The player has thrown his last ball himself. The owl may still throw balls that the player gets later.
void MagicBallAssist::SyncMagicBallRenewalPendingFromBalance()
{
    // Goes first, so that new balls close an old renewal before the check below can open another.
    WithdrawRenewal();
    auto& state = store->MagicBall();
    bool isOver = !state.HasWaitingMagicBallOffer() && state.magicBallTrialLeft <= 0 && Balance() <= 0;
    if(isOver && state.magicBallPurchaseUsed && state.Said("Yes")) OfferRenewal();
}

// ---- The owl's words

void MagicBallAssist::Emit(PromptResult result)
{
    AIService::Instance()->MarkAssistantUtterance(result.speechText);
    AIService::Instance()->OnPromptResult(result);
}

// At the very first throw the owl also says what it has seen.
void MagicBallAssist::EmitCue(Mode mode, int card, int number)
{
    auto variant = std::size_t(cues.usedCount);
    std::vector<CompanionDialogLine> lines;
    // OnNearMiss has already stored this throw, so a size of 1 means that it is the first of the
    // round.
    bool isFirst = mode == Mode::Demo && !store->MagicBall().magicBallDemoShown && fires.size() == 1;
    if(isFirst) lines.push_back(MakeDialogLine(cues.nearMiss[variant], CompanionEmotion::NearMiss));
    lines.push_back(MakeDialogLine(cues.fire[variant], CompanionEmotion::Fire));
    // Counted before the cue is sent, so a listener that triggers another near miss gets the next
    // variant.
    ++cues.usedCount;
    Emit({.scenario = "InRoundNudge.MagicBall", .speechText = JoinDialogLines(lines), .dialogLines = lines,
        .emotion = lines.size() > 1 ? CompanionEmotion::NearMiss : CompanionEmotion::Fire, .magicBallCardIndex = card, .magicBallNumber = number});
}

void MagicBallAssist::EmitOutOfBalls(int card)
{
    // Taken out of the cue, so the line is said once and PrefetchOutOfBallsCue is free to fetch
    // another.
    auto text = std::exchange(cues.outOfBalls, "");
    auto emotion = text.empty() ? CompanionEmotion::Concern : ParseEmotionTag(cues.outOfBallsEmotion, CompanionEmotion::Concern);
    if(text.empty()) text = OutOfBallsText;
    Emit({.scenario = "InRoundNudge.MagicBall.NearMiss", .speechText = text, .dialogLines = {MakeDialogLine(text, emotion)}, .emotion = emotion,
        .magicBallCardIndex = card});
    auto& state = store->MagicBall();
    state.magicBallPurchaseDepletedNotified = true;
    store->SaveFeature(state.feature);
}

Task<std::vector<CompanionDialogLine>> MagicBallAssist::WriteLines(bool isOutOfBalls)
{
    std::vector<CompanionDialogLine> lines;
    auto service = AIService::Instance();
    if(!service || !service->IsReadyForActiveCompanion()) co_return lines;
    auto situation = AIKeyBuilder::ForInRoundMagicBall(isOutOfBalls, service->ContextOf("").locale);
    auto context = service->ContextOf(situation);
    auto prompt = isOutOfBalls ? BuildMagicBallOutOfBallsPrompt(context) : BuildMagicBallInRoundPrompt(context);
    auto scenario = isOutOfBalls ? "InRoundNudge.MagicBall.OutOfBalls" : "InRoundNudge.MagicBall";
    auto answer = co_await service->GetTextFromAIAsync(prompt, scenario, AIService::Zone::InRoundMagicBall);
    auto response = PromptResponseDTO::Parse(answer, AssistFeature::MagicBallAutoArm);
    if(!response) co_return lines;
    std::vector<std::string> said;
    for(auto& [text, emotion] : response->speech_lines) {
        // Empty lines are kept, because PrefetchCues tells the lines apart by their position. Only
        // the list for the memory leaves them out.
        lines.push_back({std::string(Trimmed(text)), emotion, ""});
        if(!lines.back().text.empty()) said.push_back(lines.back().text);
    }
    AIResponseMemory::Add(situation, fmt::format("{}", fmt::join(said, " | ")));
    co_return lines;
}

// The old lines serve until the new ones are written.
Task<> MagicBallAssist::PrefetchCues()
{
    auto locale = AIService::Instance() ? AIService::Instance()->ContextOf("").locale : "";
    // Nothing to do while a request is running, or while a full set in the same language is still
    // unused. One used line is enough for a new request.
    if(cues.isInFlight || (cues.HasAllLines() && cues.usedCount == 0 && cues.locale == locale)) co_return;
    cues.isInFlight = true;
    std::vector<CompanionDialogLine> lines;
    // A failure is caught here so that isInFlight is cleared below. If it stayed set, no later
    // round would ask again.
    try { lines = co_await WriteLines(false); }
    catch(const std::exception& error) { LogInfo("The companion has no words for its throws: {}", error.what()); }
    cues.isInFlight = false;
    // Also reset when the request failed, so the old lines can be used again from the first.
    cues.usedCount = 0;
    if(lines.size() < 2) co_return; // the old lines stay
    for(std::size_t i = 0; i < MaxVariants; ++i) {
        auto take = [&](std::array<std::string, MaxVariants>& texts, std::size_t line) {
            bool isThere = line < lines.size() && !lines[line].text.empty();
            // A missing line is filled from the variant before it. With four lines, variants 0 and
            // 1 get their own pairs, and any further ones repeat variant 1.
            texts[i] = isThere ? lines[line].text : i > 0 ? texts[i - 1] : "";
        };
        take(cues.nearMiss, 2 * i);
        take(cues.fire, 2 * i + 1);
    }
    // Set only after new lines were taken over, so a failed request in a new language is tried
    // again.
    cues.locale = locale;
}

Task<> MagicBallAssist::PrefetchOutOfBallsCue()
{
    // A line that is still unsaid is kept, so repeated calls cost no further request.
    if(cues.isOutOfBallsInFlight || !cues.outOfBalls.empty()) co_return;
    cues.isOutOfBallsInFlight = true;
    std::vector<CompanionDialogLine> lines;
    try { lines = co_await WriteLines(true); }
    catch(const std::exception& error) { LogInfo("The companion has no word for having run out of magic balls: {}", error.what()); }
    cues.isOutOfBallsInFlight = false;
    // With nothing fetched the cue stays empty, and EmitOutOfBalls falls back on the fixed text.
    if(lines.empty()) co_return;
    cues.outOfBalls = lines.front().text;
    cues.outOfBallsEmotion = lines.front().emotion;
}

}
