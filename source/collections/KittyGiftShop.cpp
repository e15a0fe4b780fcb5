#include "collections/KittyGiftShop.h"
#include "analytics/Analytic.h"
#include "content/ScenesManager.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "core/ITagConfigProvider.h"
#include "core/MathUtility.h"
#include "engine/Class.h"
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

void KittyShopConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("kitty_shop", Boxes);
    for(auto& box : Boxes)
        if(box.Reward != EntityType::money && box.Reward != EntityType::bingo) throw std::out_of_range("kitty_shop: a box holds coins or bingo chips");
}

// ---- A box

void KittyGiftBox::Initialize(EntityType type, int count)
{
    rewardType = type;
    rewardCount = count;
    content->GetBelow<RewardIcons>()->Show(type);
    content->GetBelow<Label>()->SetText(FormatUtility::FormatWithThousandsSeparator(count));
    content->SetActive(false);
}

void KittyGiftBox::Open()
{
    isOpened = true;
    Show("gift_open");
    AudioManager::PlaySound("KittyBoxTap");
}

void KittyGiftBox::OpenAfterGameOver()
{
    Show("gift_open");
    picture->SetAlpha(0.45f);
    AudioManager::PlaySound("CardDealt");
}

void KittyGiftBox::Show(const char* gift)
{
    picture->SetPicture(gift);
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

// Each record lies in one box; when there are too few, they are dealt again.
void KittyGiftShopController::InitializeBoxes()
{
    auto& records = GameContext::BingoConfig->Get<KittyShopConfig>().Boxes;
    auto& level = GameContext::BingoConfig->LevelsConfig.GetConfigForLevel(XPMode::VIP, Player::Instance()->Experience().LevelVIP);
    if(records.empty()) { // nothing to choose from, but a way out
        boxes->SetActive(false);
        Give();
        invitation->SetActive(false);
        result->SetActive(true);
        return;
    }
    std::vector<KittyShopConfig::BoxData> pool;
    for(auto& shown : boxes->Children()) {
        if(pool.empty()) pool = records;
        auto drawn = pool.begin() + MathUtility::GetRandom(0, int(pool.size()) - 1);
        int base = drawn->Reward == EntityType::money ? level.LevelUpRewardCoins : level.LevelUpRewardBingoChips;
        auto box = shown->Get<KittyGiftBox>();
        box->Initialize(drawn->Reward, Saturate<int>(drawn->Multiplier * float(base) + 0.5f));
        box->Clicked.Add(this, &KittyGiftShopController::OnBoxClicked);
        pool.erase(drawn);
    }
}

void KittyGiftShopController::OnBoxClicked(KittyGiftBox* box)
{
    if(box->IsOpened() || openedBoxesCount >= MaxOpenedBoxes) return;
    ++openedBoxesCount;
    box->Open();
    (box->RewardType() == EntityType::money ? coins : bingo) += box->RewardCount();
    if(openedBoxesCount < MaxOpenedBoxes) return;
    Give();
    StartRoutine(FinishGame());
}

void KittyGiftShopController::Give()
{
    RewardItems won{.Coins = coins, .Bingos = bingo};
    prize = UnseenPrize(won);
    if(!won.IsEmpty()) Player::Instance()->AddReward(won, false, "kitty_gift_shop");
    ScenesManager::Instance()->FinishKittyGiftShop();
    Analytic::SendEvent("kitty_gift_shop", {{"coins", coins}, {"bingo_chips", bingo}});
}

Routine KittyGiftShopController::FinishGame()
{
    constexpr float TimeBetweenBoxOpening = 0.2f;
    AudioManager::PlaySound("KittyBoxFinish");
    for(auto& shown : boxes->Children()) {
        auto box = shown->Get<KittyGiftBox>();
        if(box->IsOpened()) continue;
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

// Back to where he played; first he hears of the room that his level has opened.
Task<> KittyGiftShopController::Leave()
{
    if(std::exchange(isLeaving, true)) co_return;
    auto scenes = ScenesManager::Instance();
    auto quests = QuestManager::Instance();
    auto player = Player::Instance();
    bool isFromClub = player->ExperienceMode() == XPMode::VIP; // who comes back to his boxes later has another level now
    auto opened = isFromClub ? GameFlowManager::Instance()->CheckUnlockedGame(scenes->KittyPlayerLevel()) : nullptr;
    if(opened && !player->Purchases().HasUnlockedGame(opened->Name) && !(quests && quests->IsPlayingQuestGame())) {
        auto news = co_await Closed(ShowUnlockedLocationPopup(opened, PopupMode::Default), DestroyToken());
        if(news && news->IsPlay()) co_return; // it takes him there itself
    }
    if(auto last = scenes->LastGame()) scenes->LoadGame(last);
    else scenes->LoadLastLobby();
}

Task<bool> KittyGiftShopController::ResumeAsync(CancelToken)
{
    auto scenes = ScenesManager::Instance();
    bool isWaiting = scenes->IsKittyGiftShopOpen();
    if(isWaiting) scenes->LoadKittyGiftShop(scenes->KittyPlayerLevel());
    return Done(isWaiting);
}

}
