/*
 * Shows one of three steps at a time and passes the taps of its parts on as its own events, so the
 * controller needs to know only this view. Initialize stores the data that the steps read and must
 * come before any switch. The countdown and the arriving players are updated from outside through
 * SetTimerText and ShowPlayers, whichever step is open. Both remember their last value and skip
 * calls that bring nothing new.
 */
#include "round_ui/LetsPlayPopupView.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/Localisation.h"
#include "core/MathUtility.h"
#include "engine/Class.h"
#include "engine/Format.h"
#include "engine/Tween.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "round/CollectionRewards.h"
#include "round_ui/CardPowerIcon.h"
#include "round_ui/LetsPlayPowerups.h"
#include "round_ui/PatternView.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(LetsPlayPopupView);

namespace {
// A diagonal, used as the sample picture for the standard patterns.
const std::vector<GridPosition> ALine{{0, 0}, {1, 1}, {2, 2}, {3, 3}, {4, 4}};
}

void LetsPlayPopupView::OnFirstFrame()
{
    PopupView::OnFirstFrame();
    powerupsView->BuyButtonClicked.Add(this, &LetsPlayPopupView::OnBuyButtonClicked);
    cards->CardBuyButtonClicked.Add(this, &LetsPlayPopupView::OnCardBuyButtonClicked);
    cards->CardInfoClicked.Add(this, &LetsPlayPopupView::OnCardInfoClicked);
}

void LetsPlayPopupView::Initialize(Ref<Game> newGame, const BingoConfig& newConfig,
    std::optional<SpecialPatternData> newData, bool hasSpecialBonus)
{
    game = newGame;
    player = Player::Instance();
    config = &newConfig;
    specialPatternData = newData;
    title->SetText(game->Title);
    ShowLogo(*game);
    specialBonusButton->SetActive(hasSpecialBonus);
    powerupsView->Initialize();
    // The pictures already on the avatars are shuffled and dealt out again, one each. There are as
    // many faces as avatars, so back() always finds one. All avatars start hidden until
    // ShowPlayers reveals them.
    std::vector<std::string> faces;
    for(auto& avatar : avatars->Children()) faces.push_back(avatar->Get<Sprite>()->PictureName());
    MathUtility::ShuffleNumbers(faces);
    for(auto& avatar : avatars->Children()) {
        avatar->Get<Sprite>()->SetPicture(faces.back());
        avatar->SetActive(false);
        faces.pop_back();
    }
}

void LetsPlayPopupView::ShowLogo(const Game& room)
{
    if(auto picture = "logo_" + room.Name; logo->HasPicture(picture)) logo->SetPicture(picture);
    // Without an address for a download, the picture set above or the default one stays.
    if(room.Logo.Url.empty()) return;
    Owner().GetOrAdd<AssetBundlesLoadersQueue>();
    ShowArt(this, AssetBundleObject::Logo, room.Logo, portalLogoParent, Ref(&title->Owner())).Forget();
}

// ---- The steps

void LetsPlayPopupView::SwitchTo(SceneObject& state)
{
    // The state must be one of these three; anything else would hide them all.
    for(auto each : {gameModes, Ref(&cards->Owner()), Ref(&powerupsView->Owner())}) each->SetActive(each == &state);
    state.SetScale(0.9f);
    ScaleTween::Begin(state, 0.3f, {1, 1, 1})->SetEase(Ease::Back);
}

void LetsPlayPopupView::SwitchToGamesModesState()
{
    SwitchTo(*gameModes);
    linesView->Show(ALine);
    patternView->Initialize(game->SpecialPattern);
    // Needs the pattern data from Initialize, so this step may be opened only for a room that has
    // a pattern.
    patternView->SetProgress(specialPatternData->CurrentCount, specialPatternData->MaxCount);
    patternName->SetText(game->SpecialPattern.Name);
    patternReward->Initialize(CollectionRewards::ForSpecialPattern(*game, *GameContext::GameFlow, config->RoomsConfig));
}

void LetsPlayPopupView::SwitchToSelectAmountOfCardsState()
{
    SwitchTo(cards->Owner());
    // Runs each time this step opens, so the available types, the preselected one and the prices
    // are fresh.
    cards->Initialize(*config, game);
}

void LetsPlayPopupView::SwitchToPowerupsState(CardType type, int countCards)
{
    SwitchTo(powerupsView->Owner());
    chosenCards->SetCount(countCards);
    chosenCards->SetCardType(type);
    cardsAreReady->SetText(fmt::format("Your {} ready. Take some help with you!", countCards == 1 ? "card is" : "cards are"));
}

// ---- The wait

void LetsPlayPopupView::SetTimerText(int leftSeconds)
{
    int seconds = std::max(leftSeconds, 0);
    // Stores the new value and compares the old one in one step. A repeated second neither redraws
    // the label nor plays the sound again.
    if(std::exchange(lastSeconds, seconds) == seconds) return;
    auto text = Localisation::GetString(leftSeconds == 1 ? Localisation::LetsPlayAlert_timerTemplate_second
        : Localisation::LetsPlayAlert_timerTemplate_seconds);
    timerLabel->SetText(Format(text, {std::int64_t(seconds)}));
    // No ticking while the label is out of sight.
    if(timerLabel->IsActive()) AudioManager::PlaySound("CountDown");
}

void LetsPlayPopupView::ShowPlayers(int count)
{
    if(count <= playersCount) return; // the number never goes down
    playersCount = count;
    playersLabel->SetText(count == 1 ? "1 player is here" : fmt::format("{} players are here", count));
    int i = 0;
    for(auto& avatar : avatars->Children()) {
        // The number may exceed the avatars: the text then shows all players, while the pictures
        // simply run out.
        if(++i > count) return;
        // Avatars already visible don't repeat their entrance. When the count goes from 3 to 5,
        // only the fourth and fifth are animated.
        if(avatar->IsActiveSelf()) continue;
        avatar->SetActive(true);
        avatar->SetScale(0.2f);
        // The last argument cycles through 0.06, 0.12, 0.18 and 0, so that avatars appearing
        // together don't all move alike.
        ScaleTween::Begin(*avatar, 0.35f, {1, 1, 1}, 0.06f * float(i % 4))->SetEase(Ease::Back);
    }
}

}
