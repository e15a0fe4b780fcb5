/*
 * Turns what happens in rounds and to the player's balances into amounts per kind of task, and
 * tells when the matching progress may be shown. Round events and balance changes are translated
 * into maps from kind to amount and passed to Counted, together with the scene. MomentCame is
 * raised separately, when popups close or a scene has loaded. Initialize must run once the player
 * exists; each new round is then subscribed to as it begins, and its per-round state is reset.
 */
#include "progression/TasksCounter.h"
#include "content/ScenesManager.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "lobby/DailyBonusPopup.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"
#include "monetization/OffersManager.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "round/MultiBingoRound.h"
#include "round/WalkerRound.h"
#include "round_ui/GameController.h"
#include "round_ui/NewLevelPopup.h"
#include "round_ui/RoundRewardsPopup.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"
#include <typeinfo>

namespace bingo {

REGISTER(TasksCounter);

namespace {

// Serves both the list of known kinds and the counting, so a booster added here is covered in
// both.
constexpr std::pair<PowerUpType, const char*> BoosterKinds[]{{PowerUpType::InstantBingo, "UseXInstantBingoBoosters"},
    {PowerUpType::DoubleWildCell, "UseXDoubleWildBoosters"}, {PowerUpType::WildCell, "UseXWildBoosters"},
    {PowerUpType::DoubleXp, "UseXDoubleXPBoosters"}, {PowerUpType::DoubleMoney, "UseXDoublePayoutBoosters"},
    {PowerUpType::ChestCell, "UseXChestBoosters"}, {PowerUpType::MoneyCell, "UseXCoinCellBoosters"}};

// The order matters: the entry is found by the card's number of bingos minus 2.
constexpr const char* PyramidKinds[]{"PyramidGoldClaimDoubleBingoXTimes", "PyramidGoldClaimTripleBingoXTimes", "PyramidGoldClaimMegaBingoXTimes"};

// Goals of collecting things on cards: everything in a room, or one kind of loot. Each step counts, or only a full track. A
// quest's own rooms and new wonder rooms have other loots: there the sort of round and the number of the track decide.
enum class Per { Step, Track, City };
enum class Sort { Walk, Upgrade, Columns, Flight };
// Can't clash with a real track, as those count from 0.
constexpr int All = -1;
// The second field is compared with the room's name and with the names of its loots. The sort and
// the track are used instead where neither name is in the table.
struct Collecting { const char* kind; const char* what; Sort sort; int track = All; Per per = Per::Step; };
constexpr Collecting CollectingKinds[]{
    {"NurseryDeliverXBabies", "nursery", Sort::Walk}, {"NurseryDeliverXBlueBabies", "baby_blue", Sort::Walk, 0},
    {"NurseryDeliverXOrangeBabies", "baby_orange", Sort::Walk, 1}, {"NurseryDeliverXGreenBabies", "baby_green", Sort::Walk, 2},
    {"NurseryDeliverXPinkBabies", "baby_pink", Sort::Walk, 3}, {"ChameleonMeadowCollectXFlowers", "chameleon", Sort::Walk},
    {"ChameleonMeadowCollectXBlueFlowers", "flower_blue", Sort::Walk, 0}, {"ChameleonMeadowCollectXRedFlowers", "flower_red", Sort::Walk, 1},
    {"ChameleonMeadowCollectXYellowFlowers", "flower_yellow", Sort::Walk, 2}, {"ChameleonMeadowCollectXPinkFlowers", "flower_pink", Sort::Walk, 3},
    {"CrystalMineCollectXCrystals", "mine", Sort::Walk}, {"DumplingKitchenCollectXDumplings", "dumplings", Sort::Upgrade},
    {"PizzaKitchenCollectXToppings", "pizza", Sort::Upgrade}, {"SushiBarCollectXSushiPieces", "sushi", Sort::Upgrade},
    {"HoneyMeadowCollectXHoneyJars", "honey", Sort::Upgrade, All, Per::Track},
    {"GiraffeParkGrowXGiraffes", "giraffes", Sort::Columns, All, Per::Track}, {"CatParadeCollectXCats", "cats", Sort::Upgrade},
    {"CatParadeCollectXWhiteCats", "cat_white", Sort::Upgrade, 0}, {"CatParadeCollectXBlueCats", "cat_blue", Sort::Upgrade, 1},
    {"CatParadeCollectXBrownCats", "cat_brown", Sort::Upgrade, 2}, {"CatParadeCollectXPinkCats", "cat_pink", Sort::Upgrade, 3},
    {"CatParadeClaimBingoWithWhiteCatXTimes", "cat_white", Sort::Upgrade, 0, Per::Track},
    {"CatParadeClaimBingoWithBlueCatXTimes", "cat_blue", Sort::Upgrade, 1, Per::Track},
    {"CatParadeClaimBingoWithBrownCatXTimes", "cat_brown", Sort::Upgrade, 2, Per::Track},
    {"CatParadeClaimBingoWithPinkCatXTimes", "cat_pink", Sort::Upgrade, 3, Per::Track},
    {"CoffeeCornerCollectXDonuts", "coffee_donut", Sort::Upgrade, 0}, {"CoffeeCornerCollectXWaffles", "coffee_waffle", Sort::Upgrade, 1},
    {"CoffeeCornerCollectXCappuccinos", "coffee_cappuccino", Sort::Upgrade, 2}, {"CoffeeCornerCollectXCupcakes", "coffee_cupcake", Sort::Upgrade, 3},
    {"CoffeeCornerClaimBingoWithDonutsXTimes", "coffee_donut", Sort::Upgrade, 0, Per::Track},
    {"CoffeeCornerClaimBingoWithWafflesXTimes", "coffee_waffle", Sort::Upgrade, 1, Per::Track},
    {"CoffeeCornerClaimBingoWithCappuccinoXTimes", "coffee_cappuccino", Sort::Upgrade, 2, Per::Track},
    {"CoffeeCornerClaimBingoWithCupcakesXTimes", "coffee_cupcake", Sort::Upgrade, 3, Per::Track},
    {"MoonPalaceCollectXPrincesses", "moon_palace", Sort::Upgrade}, {"MoonPalaceCollectXBluePrincesses", "doll_blue", Sort::Upgrade, 0},
    {"MoonPalaceCollectXOrangePrincesses", "doll_orange", Sort::Upgrade, 1}, {"MoonPalaceCollectXGreenPrincesses", "doll_green", Sort::Upgrade, 2},
    {"MoonPalaceCollectXPurplePrincesses", "doll_purple", Sort::Upgrade, 3},
    {"MoonPalaceClaimBingoWithBluePrincessXTimes", "doll_blue", Sort::Upgrade, 0, Per::Track},
    {"MoonPalaceClaimBingoWithOrangePrincessXTimes", "doll_orange", Sort::Upgrade, 1, Per::Track},
    {"MoonPalaceClaimBingoWithGreenPrincessXTimes", "doll_green", Sort::Upgrade, 2, Per::Track},
    {"MoonPalaceClaimBingoWithPurplePrincessXTimes", "doll_purple", Sort::Upgrade, 3, Per::Track},
    {"CityFlightVisitXCities", "flight", Sort::Flight, All, Per::City}};

// A walk is recognised by the round's class, the others by the progress data of the first card, so
// the round needs at least one card. Whatever matches nothing else counts as an upgrade.
Sort SortOf(const ProgressRound& round)
{
    if(dynamic_cast<const WalkerRound*>(&round)) return Sort::Walk;
    if(dynamic_cast<const TwoColumnsData*>(&round.Progress(0))) return Sort::Columns;
    return dynamic_cast<const CityFlightData*>(&round.Progress(0)) ? Sort::Flight : Sort::Upgrade;
}

}

// Built on the first call from the same tables that the counting uses, so a new row there becomes
// a known kind by itself. The reference stays valid, since the list is static.
const std::vector<std::string>& TasksCounter::Kinds()
{
    static const auto all = [] {
        std::vector<std::string> kinds{"Empty", "LevelUp", "ClaimBingoXTimes", "ClaimBingo2TimesInOneRound", "ClaimBingo3TimesInOneRound",
            "Claim1PlaceOrBetterBingoXTimes", "Claim5PlaceOrBetterBingoXTimes", "Claim10PlaceOrBetterBingoXTimes",
            "ClaimBingoWithPatternXTimes", "UseXBoosters"};
        for(auto& booster : BoosterKinds) kinds.push_back(booster.second);
        for(auto kind : {"EarnXCoins", "EarnXBingoChips", "CollectXChests", "CollectXPuzzlePieces", "CollectFullPuzzleSet",
            "ClaimBingoWithoutBoostersInRound"}) kinds.push_back(kind);
        for(auto& collecting : CollectingKinds) kinds.push_back(collecting.kind);
        kinds.insert(kinds.end(), std::begin(PyramidKinds), std::end(PyramidKinds));
        return kinds;
    }();
    return all;
}

bool TasksCounter::IsKnown(const std::string& kind) { return std::ranges::find(Kinds(), kind) != Kinds().end(); }

// Kinds not named here, including those for boosters and collecting, belong to the round's
// rewards.
TasksCounter::Moment TasksCounter::MomentOf(const std::string& kind)
{
    static const std::set<std::string> balances{"EarnXCoins", "EarnXBingoChips", "CollectXPuzzlePieces", "CollectFullPuzzleSet"};
    return kind == "LevelUp" ? Moment::NewLevel : balances.contains(kind) ? Moment::Balance : Moment::RoundRewards;
}

void TasksCounter::Initialize()
{
    GameController::RoundBegins.Add(this, &TasksCounter::OnRoundBegins);
    // The balances are taken before the subscription. Otherwise the first change would be compared
    // with nothing, and all that the player owns would count as earned.
    RememberBalances();
    Player::Instance()->EntitiesChanged.Add(this, &TasksCounter::OnPlayerChanged);
    if(auto popups = PopupsManager::Instance()) popups->PopupHidden.Add(this, &TasksCounter::OnPopupHidden);
    if(auto offers = OffersManager::Instance()) offers->OfferFinished.Add(this, &TasksCounter::OnOfferFinished);
    if(auto scenes = ScenesManager::Instance()) scenes->LevelLoaded.Add(this, &TasksCounter::OnLevelLoaded);
}

// ---- In a round

void TasksCounter::OnRoundBegins(BingoRound& newRound, const Game& game)
{
    round = &newRound;
    room = game.Name;
    scene = game.Scene.Name;
    bingos = 0;
    powerUpWasUsed = false;
    // True only when the room's special pattern is the one and only line of this round.
    isPattern = !game.SpecialPattern.IsEmpty() && round->Lines().size() == 1 && round->Lines().front().Name == game.SpecialPattern.Name;
    round->CellProfited.Add(this, &TasksCounter::OnCellProfited);
    round->Events.CardBingo.Add(this, &TasksCounter::OnCardBingo);
    round->Events.PowerUpWasUsed.Add(this, &TasksCounter::OnPowerUpWasUsed);
    round->Finished.Add(this, &TasksCounter::OnFinished);
    auto wonder = dynamic_cast<const ExoticGame*>(&game);
    // Left empty for rooms of other classes, so the name of an earlier room's loot can't match.
    loots = wonder ? wonder->Loots : std::vector<std::string>();
    auto isNamed = [this](auto& one) { return one.what == room || std::ranges::find(loots, one.what) != loots.end(); };
    // Decides how arrivals are matched. If a row names this room or one of its loots, names are
    // used; if none does, OnLootArrived goes by the sort of round and the track.
    hasOwnLoots = !GameContext::GameFlow->IsExoticGame(&game) || std::ranges::none_of(CollectingKinds, isNamed);
    // Only these rounds raise LootArrived, and the handler's cast relies on that.
    if(auto collecting = dynamic_cast<ProgressRound*>(&newRound)) collecting->LootArrived.Add(this, &TasksCounter::OnLootArrived);
}

void TasksCounter::OnCellProfited(int, GridPosition, const PowerUpData* powerUp, BingoRound::Why)
{
    if(powerUp && powerUp->powerUpType == PowerUpType::ChestCell) Counted({{"CollectXChests", 1}}, scene);
}

void TasksCounter::OnCardBingo(int card, int place)
{
    ++bingos;
    // The pattern flag converts to 1 or 0, so without the pattern that kind gets an amount of 0.
    Amounts amounts{{"ClaimBingoXTimes", 1}, {"ClaimBingoWithPatternXTimes", isPattern}};
    // A place counts for each limit it meets: third place counts for 5 and 10, first place for all
    // three. The names built here must match those in Kinds.
    for(int last : {1, 5, 10}) if(place <= last) amounts[fmt::format("Claim{}PlaceOrBetterBingoXTimes", last)] = 1;
    // A card's second bingo counts as double, its third as triple and not as double again. The
    // count is capped at the maximum, so that further bingos use the last entry.
    if(auto pyramid = dynamic_cast<MultiBingoRound*>(round.Get()))
        if(int count = pyramid->BingoCount(card); count >= 2) amounts[PyramidKinds[std::min(count, MultiBingoRound::MaxBingoCount) - 2]] = 1;
    Counted(amounts, scene);
}

void TasksCounter::OnPowerUpWasUsed(PowerUpType type)
{
    // Remembered until the round ends, where it decides the goal without boosters.
    powerUpWasUsed = true;
    Amounts amounts{{"UseXBoosters", 1}};
    // A type without a row counts only towards the general kind.
    for(auto& [booster, kind] : BoosterKinds) if(booster == type) amounts[kind] = 1;
    Counted(amounts, scene);
}

// One arrival can match several rows: a white cat counts as a cat, as a white cat and, once its
// track is full, as a bingo with a white cat.
void TasksCounter::OnLootArrived(int card, IProgressData::Step won)
{
    auto& collecting = dynamic_cast<ProgressRound&>(*round);
    auto track = std::size_t(won.track);
    int now = collecting.Arrived(card)[track];
    auto isMeant = [&, sort = SortOf(collecting)](const Collecting& one) {
        if(hasOwnLoots) return one.sort == sort && (one.track == All || one.track == won.track);
        // A track beyond the list of loots can still match by the room's name.
        return one.what == room || (track < loots.size() && one.what == loots[track]);
    };
    Amounts amounts;
    for(auto& one : CollectingKinds) {
        if(!isMeant(one)) continue;
        // The number of steps that make up one unit of this goal: a single step, the way to a
        // town, or a full track.
        int steps = one.per == Per::Step ? 1 : one.per == Per::City ? CityFlightData::StepsToTown : collecting.Progress(card).StepsForProgress;
        // Counts the thresholds passed by this arrival, by integer division before and after it.
        // If a track takes 5 steps and 2 new ones bring it to 6, this gives 6 / 5 - 4 / 5 = 1; for
        // a goal per step it gives 6 - 4 = 2.
        amounts[one.kind] = now / steps - (now - won.steps) / steps;
    }
    Counted(amounts, scene);
}

// Reports what is known only when the round is over. One booster is enough to void the goal
// without boosters, even for bingos claimed before it was used.
void TasksCounter::OnFinished(bool)
{
    Counted({{"ClaimBingo2TimesInOneRound", bingos >= 2}, {"ClaimBingo3TimesInOneRound", bingos >= 3},
        {"ClaimBingoWithoutBoostersInRound", powerUpWasUsed ? 0 : bingos}}, scene);
}

// ---- What he owns

void TasksCounter::RememberBalances()
{
    auto player = Player::Instance();
    int pieces = 0;
    // The mask of each room holds its pieces, so the sum runs over all rooms.
    for(auto& [game, mask] : player->Puzzles()) pieces += PuzzlesUtility::GetPuzzlesCount(mask);
    owned = {{"EarnXCoins", player->Coins()}, {"EarnXBingoChips", player->Bingo()}, {"CollectXPuzzlePieces", pieces},
        {"CollectFullPuzzleSet", PuzzlesUtility::GetCollectionsCompletedCount(player->Puzzles())}};
    level = player->Experience().Level;
    levelVIP = player->Experience().LevelVIP;
}

// Only growth counts. What a server sends, the player had already.
void TasksCounter::OnPlayerChanged(const PlayerFields&, bool isExternal)
{
    // The old values are copied before RememberBalances overwrites them.
    auto before = owned;
    int levels = level, levelsVIP = levelVIP;
    // Runs for external changes too, so that they move the baseline. If it came after the check,
    // the player's next own change would also count what the server had sent.
    RememberBalances();
    if(isExternal) return;
    auto grown = owned;
    // Coins going from 500 to 650 give 150; spending gives a negative number, which by itself
    // reports nothing.
    for(auto& [kind, amount] : grown) amount -= before[kind];
    auto scenes = ScenesManager::Instance();
    auto place = scenes && scenes->IsGame() ? scenes->LoadedScene() : "";
    // New levels count only inside a game's scene. Both ladders are added up: one ordinary and one
    // VIP level at once give 2, and a drop on one can't cancel a rise on the other.
    if(!place.empty()) grown["LevelUp"] = std::max(level - levels, 0) + std::max(levelVIP - levelsVIP, 0);
    if(std::ranges::any_of(grown, [](auto& amount) { return amount.second > 0; })) Counted(grown, place);
}

// ---- What he has been shown to its end

void TasksCounter::OnPopupHidden(PopupController* popup)
{
    // Compares exact classes, so a popup derived from a listed one doesn't match, unlike with the
    // dynamic casts below.
    auto is = [popup](auto... types) { return ((typeid(*popup) == *types) || ...); };
    bool isLoading = ScenesManager::Instance() && ScenesManager::Instance()->IsLoading();
    if(dynamic_cast<RoundRewardsPopupController*>(popup)) MomentCame(Moment::RoundRewards);
    if(dynamic_cast<NewLevelPopupController*>(popup)) {
        // If the popup closes while a scene is loading, the flag carries the moment over to
        // OnLevelLoaded. The early return skips the balance too, as that is reported there as
        // well.
        wasLevelShown = isLoading;
        if(isLoading) return; // reported in the next scene
        MomentCame(Moment::NewLevel);
        MomentCame(Moment::Balance);
    }
    if(is(&typeid(RoundRewardsPopupController), &typeid(PurchaseSuccessfulPopupController), &typeid(MessagePopupController),
        &typeid(NotificationPopupController), &typeid(DailyBonusPopupController))) MomentCame(Moment::Balance);
}

void TasksCounter::OnLevelLoaded()
{
    // The exchange clears the flag, so a new level is reported once, while the balance is reported
    // after each loaded scene.
    if(std::exchange(wasLevelShown, false)) MomentCame(Moment::NewLevel);
    MomentCame(Moment::Balance);
}

}
