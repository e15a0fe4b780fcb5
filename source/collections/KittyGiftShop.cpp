/*
 * Deals random gifts into the scene's boxes, lets the player open a limited number of them and
 * pays out what those held. Gifts and their opened flags are stored as JSON after dealing and
 * after a choice that leaves more to come, so a restart rebuilds the same state. The last choice
 * goes through Give, which pays and deletes the stored boxes, and then FinishGame, which reveals
 * the other boxes and shows the result. Leave picks the next scene.
 */
#include "collections/KittyGiftShop.h"
#include "analytics/Analytic.h"
#include "content/ScenesManager.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "core/ITagConfigProvider.h"
#include "core/MathUtility.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"
#include "engine/Json.h"
#include "engine/Tween.h"
#include "lobby/UnlockPopups.h"
#include "model/GameFlow.h"
#include "model/GameFlowManager.h"
#include "model/Player.h"
#include "progression/QuestManager.h"
#include "ui/PopupExtensions.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(KittyGiftBox);
REGISTER(KittyGiftShopController);
REGISTER_SECTION(KittyShopConfig)

namespace { constexpr auto BoxesKey = "KittyGiftShopBoxes"; }

void KittyShopConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("kitty_shop", Boxes);
    // A wrong reward type stops the loading here, because later code treats whatever isn't coins
    // as bingo chips.
    for(auto& box : Boxes)
        if(box.Reward != EntityType::money && box.Reward != EntityType::bingo)
            throw std::out_of_range("kitty_shop: a box holds coins or bingo chips");
}

// ---- A box

void KittyGiftBox::Initialize(const KittyGift& newGift)
{
    gift = newGift;
    content->GetBelow<RewardIcons>()->Show(gift.Reward);
    content->GetBelow<Label>()->SetText(FormatUtility::FormatWithThousandsSeparator(gift.Count));
    // The gift is filled in but hidden until Show, so a box that is restored as opened must be
    // initialized before it is opened.
    content->SetActive(false);
}

void KittyGiftBox::Open()
{
    // Only this way of opening sets the flag. It is what gets stored, and what FinishGame uses to
    // tell chosen boxes from missed ones.
    gift.IsOpened = true;
    Show();
    AudioManager::PlaySound("KittyBoxTap");
}

void KittyGiftBox::OpenAfterGameOver()
{
    // IsOpened stays false here: the box is revealed, but its gift isn't won.
    Show();
    picture->SetAlpha(0.45f);
    AudioManager::PlaySound("CardDealt");
}

void KittyGiftBox::Show()
{
    picture->SetPicture("gift_open");
    content->SetActive(true);
    Owner().SetScale(0.8f);
    ScaleTween::Begin(Owner(), 0.35f, {1, 1, 1})->SetEase(Ease::Back);
}

// ---- The shop

void KittyGiftShopController::OnCreated()
{
    result->SetActive(false);
    InitializeBoxes();
    AudioManager::ChangePlaylist("LobbyMusic");
}

// Each record fills one box. If there are more boxes than records, the records are dealt again.
std::vector<KittyGift> KittyGiftShopController::Deal(std::size_t count)
{
    auto& records = GameContext::BingoConfig->Get<KittyShopConfig>().Boxes;
    auto& level = GameContext::BingoConfig->LevelsConfig.GetConfigForLevel(XPMode::VIP, Player::Instance()->Experience().LevelVIP);
    std::vector<KittyGift> dealt;
    // Without records the loop ends at once and the result is empty, which InitializeBoxes
    // handles.
    for(std::vector<KittyShopConfig::BoxData> pool; !records.empty() && dealt.size() < count;) {
        // Drawing without putting back spreads the records evenly. With 4 records and 9 boxes,
        // each record is used twice, and one of them a third time.
        if(pool.empty()) pool = records;
        auto drawn = pool.begin() + MathUtility::GetRandom(0, int(pool.size()) - 1);
        int base = drawn->Reward == EntityType::money ? level.LevelUpRewardCoins : level.LevelUpRewardBingoChips;
        // The half rounds to the nearest whole number: a multiplier of 1.5 on a base of 25 gives
        // 37.5, and 38 after adding 0.5.
        dealt.push_back({drawn->Reward, Saturate<int>(drawn->Multiplier * float(base) + 0.5f)});
        // This must come last, since erasing invalidates the iterator that the lines above read.
        pool.erase(drawn);
    }
    return dealt;
}

void KittyGiftShopController::InitializeBoxes()
{
    std::vector<KittyGift> gifts;
    preferences.Read(BoxesKey, [&](auto& text) { gifts = FromJson<std::vector<KittyGift>>(text); });
    auto count = boxes->Children().size();
    // Covers a first visit, when nothing is stored, as well as stored gifts that no longer match
    // the number of boxes in the scene.
    if(gifts.size() != count) gifts = Deal(count);
    if(gifts.empty()) { // without gifts, the player can only leave
        boxes->SetActive(false);
        // Nothing has been won, so this adds no reward, but it still closes the visit and deletes
        // the stored boxes.
        Give();
        invitation->SetActive(false);
        result->SetActive(true);
        return;
    }
    for(auto& shown : boxes->Children()) {
        // Gifts are matched to boxes by position, so StoreBoxes has to write them in the order of
        // the children.
        auto& gift = gifts[std::size_t(shown->Index())];
        auto box = shown->Get<KittyGiftBox>();
        box->Initialize(gift);
        box->Clicked.Add(this, &KittyGiftShopController::OnBoxClicked);
        // Goes through the controller's Open, not just the box's, so that the count and the sums
        // are rebuilt too. After two stored choices, one is left.
        if(gift.IsOpened) Open(*box);
    }
    // Saves a fresh deal before the first click. Otherwise a restart would deal different gifts.
    StoreBoxes();
}

void KittyGiftShopController::StoreBoxes() const
{
    std::vector<KittyGift> gifts;
    for(auto& shown : boxes->Children()) gifts.push_back(shown->Get<KittyGiftBox>()->Gift());
    PersistenceManager::SetString(BoxesKey, ToJson(gifts));
    PersistenceManager::Save();
}

void KittyGiftShopController::OnBoxClicked(KittyGiftBox* box)
{
    // Also ignores clicks on the remaining boxes while FinishGame is revealing them.
    if(box->Gift().IsOpened || openedBoxesCount >= MaxOpenedBoxes) return;
    Open(*box);
    // The final choice isn't stored, because Give deletes the record anyway.
    if(openedBoxesCount < MaxOpenedBoxes) return StoreBoxes();
    // The reward is given before the animation starts, so it doesn't depend on the routine
    // reaching its end.
    Give();
    StartRoutine(FinishGame());
}

void KittyGiftShopController::Open(KittyGiftBox& box)
{
    ++openedBoxesCount;
    box.Open();
    (box.Gift().Reward == EntityType::money ? coins : bingo) += box.Gift().Count;
}

void KittyGiftShopController::Give()
{
    RewardItems won{.Coins = coins, .Bingos = bingo};
    // Kept in a member because FinishGame shows it only after the result has appeared.
    prize = UnseenPrize(won);
    if(!won.IsEmpty()) Player::Instance()->AddReward(won, false, "kitty_gift_shop");
    PersistenceManager::DeleteKey(BoxesKey);
    ScenesManager::Instance()->FinishKittyGiftShop();
    Analytic::SendEvent("kitty_gift_shop", {{"coins", coins}, {"bingo_chips", bingo}});
}

Routine KittyGiftShopController::FinishGame()
{
    constexpr float TimeBetweenBoxOpening = 0.2f;
    AudioManager::PlaySound("KittyBoxFinish");
    for(auto& shown : boxes->Children()) {
        auto box = shown->Get<KittyGiftBox>();
        // Chosen boxes show their gifts already. With 9 boxes and 3 chosen, six reveals follow at
        // intervals of 0.2 seconds.
        if(box->Gift().IsOpened) continue;
        co_await Seconds(TimeBetweenBoxOpening);
        box->OpenAfterGameOver();
    }
    co_await Seconds(TimeBetweenBoxOpening);
    invitation->SetActive(false);
    result->SetActive(true);
    rewardView->Initialize({.Coins = coins, .Bingos = bingo});
    AddChild(effect, result);
    result->SetScale(0.5f);
    ScaleTween::Begin(*result, 0.35f, {1, 1, 1})->SetEase(Ease::Back);
    prize.Show();
}

// The player goes back to where he played. Before that, he hears of the room that his new level has opened.
Task<> KittyGiftShopController::Leave()
{
    // The popup below can keep this task waiting, so a second click on the button must not start
    // another one.
    if(std::exchange(isLeaving, true)) co_return;
    auto scenes = ScenesManager::Instance();
    auto quests = QuestManager::Instance();
    auto player = Player::Instance();
    bool isFromClub = player->ExperienceMode() == XPMode::VIP; // after a restart he is outside the club, where other levels count
    auto opened = isFromClub ? GameFlowManager::Instance()->CheckUnlockedGame(scenes->KittyPlayerLevel()) : nullptr;
    // The news is skipped if the player has bought that game already, or is in the middle of a
    // quest game. There may be no quest manager.
    if(opened && !player->Purchases().HasUnlockedGame(opened->Name) && !(quests && quests->IsPlayingQuestGame())) {
        auto news = co_await Closed(ShowUnlockedLocationPopup(opened, PopupMode::Default), DestroyToken());
        if(news && news->IsPlay()) co_return; // the popup takes him there itself
    }
    if(auto last = scenes->LastGame()) scenes->LoadGame(last);
    else scenes->LoadLastLobby();
}

Task<bool> KittyGiftShopController::ResumeAsync(CancelToken)
{
    auto scenes = ScenesManager::Instance();
    bool isWaiting = scenes->IsKittyGiftShopOpen();
    // Only starts the loading. The returned task doesn't wait for the scene.
    if(isWaiting) scenes->LoadKittyGiftShop(scenes->KittyPlayerLevel());
    return Done(isWaiting);
}

}
