/*
 * Turns a reward into a list of parts and lays these out as icons with amounts. Both Initialize
 * methods end in the private Show, which may keep only the first part and pass the others on to
 * the second view. The order of the list matters throughout: the front part is the one that a
 * single icon shows and that stays behind in a split.
 */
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
    // A day has 86400 seconds: 129600 give 1.5 days and keep the decimal, while 1.06 days lie
    // within 0.1 of a whole number and lose it.
    double days = part.Amount / (24. * 3600), whole = std::nearbyint(days);
    if(days < 1) return FormatUtility::GetTimeReward(part.Amount);
    return fmt::format("{}d", std::abs(days - whole) <= 0.1 ? whole : std::nearbyint(days * 10) / 10); // one decimal is enough
}

}

bool RewardPart::IsTimed() const
{
    return Type == EntityType::doubHint || Type == EntityType::autoDaub || Type == EntityType::doubleXp || Type == EntityType::doublePuzzle;
}

std::vector<RewardPart> PartsOf(const RewardItems& reward)
{
    // The order here is the ranking that callers rely on when they take the front part.
    std::vector<RewardPart> parts{{EntityType::money, reward.Coins}, {EntityType::bingo, reward.Bingos}, {EntityType::powerup, reward.Powerups},
        {EntityType::doubHint, reward.DaubHints}, {EntityType::autoDaub, reward.AutoDaubs}, {EntityType::extraTime, reward.ExtraTime},
        {EntityType::key, reward.Keys}, {EntityType::magicBall, reward.MagicBalls}, {EntityType::doubleXp, reward.X2Xp},
        {EntityType::doublePuzzle, reward.X2Puzzles}};
    // Kinds that the reward doesn't contain have an amount of 0 and would otherwise get a tile.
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

void RewardView::Initialize(const RewardItems& reward) { Show(PartsOf(reward), false); }

void RewardView::Initialize(const RewardDictionary& reward, int multiplier)
{
    auto once = RewardUtility::GetItems(reward);
    // A multiplier of 3 adds the items twice more; 1, 0 and negative ones leave them as they are.
    RewardItems all = once;
    while(--multiplier > 0) all.Add(once);
    auto shown = PartsOf(all), main = PartsOf(RewardUtility::GetItems(RewardUtility::GetMain(reward)));
    // Only the type of the first main part counts. A stable partition moves it to the front and
    // leaves the others in their ranking.
    if(!main.empty()) std::ranges::stable_partition(shown, [&](auto& part) { return part.Type == main.front().Type; });
    Show(shown, !main.empty());
}

void RewardView::Show(std::vector<RewardPart> shown, bool hasMain)
{
    // With parts 300 apart and a limit of 1000, four of them need 1200 and are too wide.
    bool isTooWide = maxWidth > 0 && float(shown.size()) * apart.x > maxWidth;
    bool isSplit = rest && shown.size() > 1 && (hasMain || isTooWide);
    // Without a split the second view gets an empty list, which clears what it showed before. This
    // has to precede the resize, which cuts off the parts copied here.
    if(rest) rest->Show({isSplit ? shown.begin() + 1 : shown.end(), shown.end()}, false);
    if(isSplit) shown.resize(1);
    parts = shown;

    for(auto& old : std::exchange(items, {})) old->Destroy();
    // An empty list makes inLine 0, but then the loop that divides by it doesn't run.
    int count = int(parts.size()), inLine = perLine > 0 ? std::min(perLine, count) : count;
    // With apart.x 300 and maxWidth 900 this is -300, the leftmost of three places.
    float first = isSplit ? (apart.x - maxWidth) / 2 : 0; // the main part keeps its place
    for(int i = 0; i < count; ++i) {
        auto& part = parts[std::size_t(i)];
        auto made = items.emplace_back(AddChild(item, &Owner()));
        // Lines are centred around 0 with the first on top: five parts, three to a line, give 0.5
        // and -0.5. A short last line starts at the left.
        float line = float((count - 1) / inLine) / 2 - float(i / inLine);
        made->SetPosition(apart * (float(i % inLine) - float(inLine - 1) / 2) + Vector2(first, linesApart * line));
        made->GetBelow<RewardIcons>()->Show(part.Type);
        made->GetBelow<Label>()->SetText(TextOf(part));
    }
    float width = float(inLine) * apart.x;
    // The scale goes back to 1 when the parts fit, because an earlier reward may have shrunk the
    // view.
    Owner().SetScale(maxWidth > 0 && width > maxWidth ? maxWidth / width : 1);
}

}
