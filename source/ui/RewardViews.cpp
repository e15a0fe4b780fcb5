#include "ui/RewardViews.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "model/Reward.h"
#include "model/RewardUtility.h"

namespace bingo {

REGISTER(RewardIcons);
REGISTER(RewardView);

namespace {

std::string TextOf(const RewardPart& part)
{
    if(!part.IsTimed()) return FormatUtility::FormatWithThousandsSeparator(part.Amount);
    double days = part.Amount / (24. * 3600), whole = std::nearbyint(days);
    if(days < 1) return FormatUtility::GetTimeReward(part.Amount);
    return fmt::format("{}d", std::abs(days - whole) <= 0.1 ? whole : std::nearbyint(days * 10) / 10); // nobody reads 1.04
}

}

bool RewardPart::IsTimed() const
{
    return Type == EntityType::doubHint || Type == EntityType::autoDaub || Type == EntityType::doubleXp || Type == EntityType::doublePuzzle;
}

std::vector<RewardPart> PartsOf(const RewardItems& reward)
{
    std::vector<RewardPart> parts{{EntityType::money, reward.Coins}, {EntityType::bingo, reward.Bingos}, {EntityType::powerup, reward.Powerups},
        {EntityType::doubHint, reward.DaubHints}, {EntityType::autoDaub, reward.AutoDaubs}, {EntityType::extraTime, reward.ExtraTime},
        {EntityType::key, reward.Keys}, {EntityType::magicBall, reward.MagicBalls}, {EntityType::doubleXp, reward.X2Xp},
        {EntityType::doublePuzzle, reward.X2Puzzles}};
    std::erase_if(parts, [](auto& part) { return part.Amount <= 0; });
    return parts;
}

// ---- One icon

void RewardIcons::Show(EntityType type, XPMode mode)
{
    auto picture = type == EntityType::xp && mode == XPMode::VIP ? "icon_xp_vip" : Reward::GetSpriteName(type);
    SetActive(!picture.empty());
    if(!picture.empty()) Get<Sprite>()->SetPicture(picture);
}

std::string RewardIcons::EnableIcon(const RewardItems& reward)
{
    auto parts = PartsOf(reward);
    Show(parts.empty() ? EntityType::undefined : parts.front().Type);
    return parts.empty() ? "" : TextOf(parts.front());
}

// ---- All of it

void RewardView::Initialize(const RewardItems& reward)
{
    for(auto& old : std::exchange(items, {})) old->Destroy();
    auto parts = PartsOf(reward);
    for(std::size_t i = 0; i < parts.size(); ++i) {
        auto shown = items.emplace_back(AddChild(item, &Owner()));
        shown->SetPosition(apart * (float(i) - float(parts.size() - 1) / 2));
        shown->GetBelow<RewardIcons>()->Show(parts[i].Type);
        shown->GetBelow<Label>()->SetText(TextOf(parts[i]));
    }
    float width = float(parts.size()) * apart.x;
    Owner().SetScale(maxWidth > 0 && width > maxWidth ? maxWidth / width : 1);
}

void RewardView::Initialize(const RewardDictionary& reward, int multiplier)
{
    auto once = RewardUtility::GetItems(reward);
    RewardItems all = once;
    while(--multiplier > 0) all.Add(once);
    Initialize(all);
}

}
