#include "round_ui/RoundRewardsPopup.h"
#include "core/AudioManager.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(RoundRewardsPopupController);
REGISTER(NewLevelPopupController);

Ref<RoundRewardsPopupController> PopupsManager::ShowRoundRewards(const RoundRewards& rewards, const std::vector<int>& places)
{
    return Open<RoundRewardsPopupController>("RoundRewards", PopupMode::Default, [&](auto& popup) { popup.Initialize(rewards, places); });
}

Ref<NewLevelPopupController> PopupsManager::ShowLevelUpPopup(const RoundRewards& rewards, const std::string& news)
{
    return Open<NewLevelPopupController>("NewLevel", PopupMode::Default, [&](auto& popup) { popup.Initialize(rewards.GetLevelUpReward(), news); });
}

void RoundRewardsPopupController::Initialize(const RoundRewards& rewards, const std::vector<int>& places)
{
    title->SetText(places.empty() ? "So close!" : places.size() == 1 ? "Bingo!" : fmt::format("{} bingos!", places.size()));
    text->SetText(places.empty() ? "The next round is yours. This one has paid:"
        : fmt::format("Your best place: {}. What a night!", FormatUtility::PlaceNumber(*std::ranges::min_element(places))));
    auto& won = rewards.Resources();
    auto& level = rewards.GetLevelUpReward();
    AddTile("coin", won.Coins - level.LevelCoins, EntityType::money);
    AddTile("chip", won.Bingos - level.LevelBingos, EntityType::bingo);
    AddTile("icon_xp", rewards.Xp(), EntityType::xp);
    AddTile("pow_rocket", won.Powerups, EntityType::powerup);
    AddTile("key", won.Keys, EntityType::key);
    int pieces = 0;
    for(auto& entry : rewards.WinPopupRewards())
        for(auto& reward : entry.Rewards) pieces += reward.Type == EntityType::partPuzzle;
    AddTile("icon_puzzle", pieces, EntityType::partPuzzle);
    constexpr float Apart = 318;
    for(std::size_t i = 0; i < shown.size(); ++i) shown[i].object->SetPosition({(float(i) - float(shown.size() - 1) / 2) * Apart, 0});
    if(shown.size() > 4) tiles->SetScale(0.78f);
    hud->HoldBack(won);
}

void RoundRewardsPopupController::AddTile(const std::string& icon, int amount, EntityType type)
{
    if(amount <= 0) return;
    auto added = AddChild(tile, tiles);
    added->Find("icon")->Get<Sprite>()->SetPicture(icon);
    added->Find("amount")->Get<Label>()->SetText(FormatUtility::FormatWithThousandsSeparator(amount));
    shown.push_back({added, icon, type});
}

void RoundRewardsPopupController::OnCloseClicked()
{
    if(!std::exchange(isCollecting, true)) StartRoutine(Collect());
}

Routine RoundRewardsPopupController::Collect()
{
    for(auto& one : shown) LetFly(*one.object, one.icon, one.type);
    co_await Seconds(0.75);
    AudioManager::PlaySound("CoinsLand");
    for(auto type : {EntityType::money, EntityType::bingo, EntityType::key}) hud->Land(type);
    co_await Seconds(0.7); // to be seen counting
    HideInternal(true);
}

void RoundRewardsPopupController::LetFly(const SceneObject& from, const std::string& icon, EntityType type)
{
    auto counter = hud->CounterOf(type);
    if(!counter) return;
    constexpr int Pieces = 7;
    for(int i = 0; i < Pieces; ++i) {
        auto piece = world.Create(icon, &hud->Owner());
        auto sprite = piece->Add<Sprite>();
        sprite->SetPicture(icon);
        sprite->SetSize({110, 0});
        sprite->SetDepth(10);
        piece->SetWorldPosition(from.WorldPosition());
        auto start = piece->Position(), end = counter->Position() + counter->Parent()->Position();
        auto aside = Vector3(float(i - Pieces / 2) * 60, -90 - float(i % 3) * 40);
        PathTween::Begin(*piece, 0.55f, {start, start + aside, end}, 0.035f * float(i))->SetEase(Ease::In);
        AlphaTween::Begin(*piece, 0.08f, 0, 0.55f + 0.035f * float(i));
    }
}

void NewLevelPopupController::Initialize(const RoundRewards::LevelUpReward& reward, const std::string& news)
{
    level->SetText(std::to_string(reward.NewLevel));
    text->SetText(fmt::format("{} coins and {} chips for you.{}", FormatUtility::FormatWithThousandsSeparator(reward.LevelCoins), reward.LevelBingos,
        news.empty() ? "" : " " + news));
}

}
