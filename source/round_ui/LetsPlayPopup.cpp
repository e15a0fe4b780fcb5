/*
 * Runs the time before a round: it counts down, takes payment for the cards and passes the
 * player's choices to whoever starts the round. Initialize fills the view and opens its first
 * step, and Show starts the countdown. The view reports taps through events, which OnFirstFrame
 * connects to the handlers here. A paid or free choice of cards ends in ToPowerupsState, which
 * sets currentCardsCount, and the countdown needs that number before it can raise TimeOut.
 */
#include "round_ui/LetsPlayPopup.h"
#include "analytics/Vocabulary.h"
#include "backend/PlayFabManager.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/DebugManager.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "engine/Class.h"
#include "engine/Log.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/PaymentManager.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "monetization/ShopPopup.h"
#include "monetization/YouNeedMorePopups.h"
#include "round_ui/CardInfoPopup.h"
#include "round_ui/InfoPopups.h"
#include "round_ui/LetsPlayPopupView.h"
#include "round_ui/SpecialBonusPopup.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(LetsPlayPopupController);

namespace {
constexpr int LetsPlayPopupDepth = 10; // above the room, below all other popups
}

Ref<LetsPlayPopupController> ShowLetsPlayPopup(Ref<Game> game, const BingoConfig& config)
{
    return PopupsManager::Instance()->Open<LetsPlayPopupController>("LetsPlay", PopupMode::WaitingInQueue,
        [&](auto& popup) { popup.Initialize(game, config); });
}

Ref<LetsPlayPopupView> LetsPlayPopupController::View() const { return As<LetsPlayPopupView>(PopupController::View()); }

void LetsPlayPopupController::Initialize(Ref<Game> newGame, const BingoConfig& newConfig)
{
    game = newGame;
    player = Player::Instance();
    config = &newConfig;
    usersCount = CountUsers(*game);
    // Loads the opponents while the player chooses his cards.
    if(auto session = PlayFabManager::Instance()) session->UpdateUsers(usersCount);
    std::optional<SpecialPatternData> pattern;
    // Only a room with its own pattern gets this value. It also decides the first step: with a
    // pattern the player chooses a mode, without one he goes straight to the cards in Standard
    // mode.
    if(!game->SpecialPattern.IsEmpty()) pattern = {player->GetSpecialPatterns(game->Name), config->RoomsConfig.SpecialPatternTaskCount};
    // Must come before either switch below, since both steps read the game, configuration and
    // pattern data stored by this call.
    View()->Initialize(game, *config, pattern, config->EventsConfig.GetGameEventForGame(game->Name));
    if(pattern) View()->SwitchToGamesModesState();
    else View()->SwitchToSelectAmountOfCardsState();
}

// The lobby has shown a number of players, which includes the player himself.
int LetsPlayPopupController::CountUsers(const Game& game)
{
    // A shown number of 25 gives 24 opponents, and 1 gives none. Below 1 no number has been set,
    // so the room's configuration supplies one.
    if(GameContext::CurrentGamePlayerCount >= 1) return GameContext::CurrentGamePlayerCount - 1;
    return game.BingoRoomConfig()->GetPlayersCount();
}

void LetsPlayPopupController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    auto view = View();
    view->CardsSelected.Add(this, &LetsPlayPopupController::OnCardsSelected);
    view->SpecialPatternClicked.Add(this, &LetsPlayPopupController::OnSpecialPatternClicked);
    view->StandardPatternsClicked.Add(this, &LetsPlayPopupController::OnStandardPatternsClicked);
    view->SpecialBonusClicked.Add(this, &LetsPlayPopupController::OnSpecialBonusClicked);
    view->PuzzlesClicked.Add(this, &LetsPlayPopupController::OnPuzzlesClicked);
    view->PatternClicked.Add(this, &LetsPlayPopupController::OnPatternClicked);
    view->BuyPowerupsClicked.Add(this, &LetsPlayPopupController::OnBuyPowerupsClicked);
    view->CardInfoClicked.Add(this, &LetsPlayPopupController::OnCardInfoClicked);
}

void LetsPlayPopupController::Show()
{
    AnimatedPopupController::Show();
    AudioManager::PlayVoice(player->HasLittlePowerupsCount() ? "BoostersBuy" : "LetsPlay");
    StartRoutine(UpdateTimer());
    // Reports the popup as hidden while it is still on screen, so that popups waiting in the queue
    // can open above it.
    OnHidden();
}

int LetsPlayPopupController::SetDepth(int depth)
{
    AnimatedPopupController::SetDepth(LetsPlayPopupDepth);
    // The caller gets its own number back, not the fixed depth used for this popup.
    return depth;
}

void LetsPlayPopupController::OnCloseClicked() { LeaveClicked(); }

// ---- The time until the round

Routine LetsPlayPopupController::UpdateTimer()
{
    // One pass per second. The time is drawn before the first pass, so the view never shows the
    // initial zeros as a countdown.
    for(DrawWaitingTime(); !gameIsStarted; --leftCountSeconds) {
        if(CanStart()) {
            // Ends the loop at its next check, so the countdown raises the event only once.
            gameIsStarted = true;
            // If the time is up but the round can't start, a whole new wait is drawn. The player
            // who has no cards yet, or is in the shop, sees the countdown begin again.
            TimeOut();
        } else if(leftCountSeconds <= 0) DrawWaitingTime();
        View()->SetTimerText(leftCountSeconds);
        // Players arrive in proportion to the time gone, and the 1 is the player himself. With 30
        // opponents and 4 of 10 seconds left, 1 + 30 * 6 / 10 shows 19; at 0 seconds it is 31. The
        // 64-bit product can't overflow, and max avoids a division by zero when the wait is 0
        // seconds.
        View()->ShowPlayers(1 + int(std::int64_t(usersCount) * (waitingSeconds - leftCountSeconds) / std::max(waitingSeconds, 1)));
        co_await Seconds(1);
    }
}

void LetsPlayPopupController::DrawWaitingTime()
{
    auto& game = config->BingoGameConfig;
    // Both start equal, so the share of elapsed time begins at 0 again. Players already shown
    // remain, because the view ignores lower numbers.
    leftCountSeconds = waitingSeconds = MathUtility::GetRandom(game.MinWaitToStartSeconds, game.MaxWaitToStartSeconds);
}

bool LetsPlayPopupController::CanStart() const
{
    auto& popups = *PopupsManager::Instance();
    // A round must not begin over an open shop or a purchase message.
    bool isBuying = popups.FindPopup<ShopPopupController>() || popups.FindPopup<ShopBestSellersPopupController>()
        || popups.FindPopup<PurchaseSuccessfulPopupController>();
    auto loading = LoadingScreen::Instance();
    bool isLoading = loading && loading->IsShowing(); // the player may be leaving the room
    // currentCardsCount is -1 until cards are chosen, so this also keeps the round waiting for the
    // choice.
    return currentCardsCount > 0 && leftCountSeconds <= 0 && !isBuying && !isLoading;
}

// ---- The choice

void LetsPlayPopupController::ChooseMode(PatternsMode mode)
{
    // The mode is only remembered here; it is read through CurrentMode.
    currentMode = mode;
    View()->SwitchToSelectAmountOfCardsState();
}

void LetsPlayPopupController::OnPuzzlesClicked() { ShowPuzzleInfo(game); }

void LetsPlayPopupController::OnPatternClicked()
{
    ShowPatternInfo(game, player->GetSpecialPatterns(game->Name), config->RoomsConfig.SpecialPatternTaskCount);
}

void LetsPlayPopupController::OnCardsSelected(const CardBuyButtonClickedEventArgs& choice)
{
    Price price{EntityType::bingo, choice.BingoPrice};
    if(!player->CheckUserEntitiesCount(price)) {
        AudioManager::PlayVoice("BingoChipsBuy");
        // The offer runs on its own while this handler returns. The subscription stays, so the
        // player can still pick a cheaper amount.
        OfferMoreChips(choice.BingoPrice).Forget();
        return;
    }
    // Removed before paying, so a second tap can't buy cards twice.
    View()->CardsSelected.Remove(this, &LetsPlayPopupController::OnCardsSelected);
    // Free cards skip the payment, so no purchase of 0 chips is confirmed.
    if(choice.BingoPrice > 0) player->ConfirmPrice(price, AnalyticItem::BingoCard, choice.CardsCount, AnalyticPurchaseId::BingoCardsByBingoChips);
    cardsPrice = price;
    ToPowerupsState(choice.CardsCount, choice.CardType);
}

Task<> LetsPlayPopupController::OfferMoreChips(int price)
{
    // The token belongs to this popup, so the wait for the offer is tied to its lifetime.
    auto offer = co_await Closed(ShowYouNeedMoreBingoChipsPopup(game->BingoRoomConfig()->CardPrice, price), DestroyToken());
    // Goes on only if the offer ended with the free card. Cards chosen in the meantime win, as a
    // free one would replace their number and type.
    if(!offer || !offer->FreeCard || currentCardsCount > 0) co_return;
    // The free card takes the place of a purchase, so the amount buttons must no longer sell any.
    // It is always a single Classic card, and cardsPrice stays empty.
    View()->CardsSelected.Remove(this, &LetsPlayPopupController::OnCardsSelected);
    ToPowerupsState(1, CardType::Classic);
}

void LetsPlayPopupController::ToPowerupsState(int countCards, bingo::CardType type)
{
    DebugManager::SetTimeScale();
    AudioManager::PlaySound("CardDealt");
    currentCardsCount = countCards;
    cardType = type;
    // Remembered so that the card step can preselect this type next time, if it is still
    // available.
    player->Statistic().Set(&PlayerStatistic::LastPlayedCardType, type);
    if(SkipPowerups) TimeOut();
    else View()->SwitchToPowerupsState(type, countCards);
}

// ---- Card powers

void LetsPlayPopupController::OnCardInfoClicked(bingo::CardType type, const std::vector<CardInfoModel>& models)
{
    auto info = ShowCardInfoPopup(models, type);
    // No popup may have been opened, and then there is nothing to subscribe to.
    if(!info) return;
    info->BuyButtonClicked.Add(this, &LetsPlayPopupController::OnCardPowerChosen);
    info->BannerClicked.Add(this, &LetsPlayPopupController::OnBannerClicked);
}

// Choosing a power in the info popup only selects it. The cards are still bought with the amount
// buttons.
void LetsPlayPopupController::OnCardPowerChosen(bingo::CardType type) { View()->SetCardPower(type); }

void LetsPlayPopupController::OnBannerClicked(bingo::CardType type) { BuyCardPower(type).Forget(); }

Task<> LetsPlayPopupController::BuyCardPower(bingo::CardType type)
{
    auto& power = config->CardsConfig.GetCardConfig(type);
    auto reward = RewardUtility::GetReward(RewardUtility::CardPower, int(type));
    auto wish = TransactionData::Of(power.ForeverFreePrice, AnalyticItem::GetCardTypeValue(type), reward, PurchaseSource::CardPower, power.Context);
    // Any outcome other than a delivered purchase ends here, without a success message or a change
    // to the cards.
    if(co_await PaymentManager::Instance()->Purchase(wish, DestroyToken()) != PurchaseOutcome::Delivered) co_return;
    ShowPurchaseSuccessfulPopup(reward, power.ForeverFreePrice, power.Context);
    if(IsActive()) View()->UpdateCardsPower(); // the round may have begun meanwhile
}

// ---- What else can be looked at

void LetsPlayPopupController::OnSpecialBonusClicked()
{
    // The event is looked up again on each tap; if the room has none, nothing opens.
    if(auto event = config->EventsConfig.GetGameEventForGame(game->Name)) ShowSpecialBonusPopup(*event, {}, PopupMode::Default);
}

void LetsPlayPopupController::OnBuyPowerupsClicked(ShopTab tab) { ShowShopBestSellersPopup(tab, SpecialShopPlaces::EquipPowerups); }

}
