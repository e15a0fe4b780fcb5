#include "progression/TasksCounter.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"
#include "round/MultiBingoRound.h"
#include "round/ProgressRound.h"
#include "round_ui/GameController.h"

namespace bingo {

namespace {

constexpr std::pair<PowerUpType, const char*> BoosterKinds[]{{PowerUpType::InstantBingo, "UseXInstantBingoBoosters"},
    {PowerUpType::DoubleWildCell, "UseXDoubleWildBoosters"}, {PowerUpType::WildCell, "UseXWildBoosters"}, {PowerUpType::DoubleXp, "UseXDoubleXPBoosters"},
    {PowerUpType::DoubleMoney, "UseXDoublePayoutBoosters"}, {PowerUpType::ChestCell, "UseXChestBoosters"}, {PowerUpType::MoneyCell, "UseXCoinCellBoosters"}};

constexpr const char* PyramidKinds[]{"PyramidGoldClaimDoubleBingoXTimes", "PyramidGoldClaimTripleBingoXTimes", "PyramidGoldClaimMegaBingoXTimes"};

// What cards collect: everything in a room, or one of its loots. Each step counts, or only a track that is full.
enum class Per { Step, Track, City };
struct Collecting { const char* kind; const char* what; Per per = Per::Step; };
constexpr Collecting CollectingKinds[]{
    {"NurseryDeliverXBabies", "nursery"}, {"NurseryDeliverXBlueBabies", "baby_blue"}, {"NurseryDeliverXOrangeBabies", "baby_orange"},
    {"NurseryDeliverXGreenBabies", "baby_green"}, {"NurseryDeliverXPinkBabies", "baby_pink"},
    {"ChameleonMeadowCollectXFlowers", "chameleon"}, {"ChameleonMeadowCollectXBlueFlowers", "flower_blue"}, {"ChameleonMeadowCollectXRedFlowers", "flower_red"},
    {"ChameleonMeadowCollectXYellowFlowers", "flower_yellow"}, {"ChameleonMeadowCollectXPinkFlowers", "flower_pink"},
    {"CrystalMineCollectXCrystals", "mine"}, {"DumplingKitchenCollectXDumplings", "dumplings"}, {"PizzaKitchenCollectXToppings", "pizza"},
    {"SushiBarCollectXSushiPieces", "sushi"}, {"HoneyMeadowCollectXHoneyJars", "honey", Per::Track}, {"GiraffeParkGrowXGiraffes", "giraffes", Per::Track},
    {"CatParadeCollectXCats", "cats"}, {"CatParadeCollectXWhiteCats", "cat_white"}, {"CatParadeCollectXBlueCats", "cat_blue"},
    {"CatParadeCollectXBrownCats", "cat_brown"}, {"CatParadeCollectXPinkCats", "cat_pink"}, {"CatParadeClaimBingoWithWhiteCatXTimes", "cat_white", Per::Track},
    {"CatParadeClaimBingoWithBlueCatXTimes", "cat_blue", Per::Track}, {"CatParadeClaimBingoWithBrownCatXTimes", "cat_brown", Per::Track},
    {"CatParadeClaimBingoWithPinkCatXTimes", "cat_pink", Per::Track},
    {"CoffeeCornerCollectXDonuts", "coffee_donut"}, {"CoffeeCornerCollectXWaffles", "coffee_waffle"}, {"CoffeeCornerCollectXCappuccinos", "coffee_cappuccino"},
    {"CoffeeCornerCollectXCupcakes", "coffee_cupcake"}, {"CoffeeCornerClaimBingoWithDonutsXTimes", "coffee_donut", Per::Track},
    {"CoffeeCornerClaimBingoWithWafflesXTimes", "coffee_waffle", Per::Track}, {"CoffeeCornerClaimBingoWithCappuccinoXTimes", "coffee_cappuccino", Per::Track},
    {"CoffeeCornerClaimBingoWithCupcakesXTimes", "coffee_cupcake", Per::Track},
    {"MoonPalaceCollectXPrincesses", "moon_palace"}, {"MoonPalaceCollectXBluePrincesses", "doll_blue"}, {"MoonPalaceCollectXOrangePrincesses", "doll_orange"},
    {"MoonPalaceCollectXGreenPrincesses", "doll_green"}, {"MoonPalaceCollectXPurplePrincesses", "doll_purple"},
    {"MoonPalaceClaimBingoWithBluePrincessXTimes", "doll_blue", Per::Track}, {"MoonPalaceClaimBingoWithOrangePrincessXTimes", "doll_orange", Per::Track},
    {"MoonPalaceClaimBingoWithGreenPrincessXTimes", "doll_green", Per::Track}, {"MoonPalaceClaimBingoWithPurplePrincessXTimes", "doll_purple", Per::Track},
    {"CityFlightVisitXCities", "flight", Per::City}};
constexpr int StepsToCity = 8;

}

// A configuration may name kinds that a later version of the game counts.
bool TasksCounter::IsKnown(const std::string& kind)
{
    static const std::set<std::string> others{"DaubXNumbers", "PlayXRounds", "CollectXChests", "UseXBoosters", "ClaimBingoXTimes", "ClaimBingoWithPatternXTimes",
        "ClaimBingo2TimesInOneRound", "ClaimBingo3TimesInOneRound", "Claim1PlaceOrBetterBingoXTimes", "Claim5PlaceOrBetterBingoXTimes",
        "Claim10PlaceOrBetterBingoXTimes", "ClaimBingoWithoutBoostersInRound", "EarnXCoins", "EarnXBingoChips", "CollectXPuzzlePieces", "CollectFullPuzzleSet", "LevelUp"};
    return others.contains(kind) || std::ranges::find(PyramidKinds, kind) != std::end(PyramidKinds)
        || std::ranges::any_of(BoosterKinds, [&](auto& booster) { return kind == booster.second; })
        || std::ranges::find(CollectingKinds, kind, &Collecting::kind) != std::end(CollectingKinds);
}

void TasksCounter::Start()
{
    GameController::RoundBegins.Add(this, &TasksCounter::OnRoundBegins);
    owned = Owned();
    Player::Instance()->EntitiesChanged.Add(this, &TasksCounter::OnPlayerChanged);
}

bool TasksCounter::Count(TaskInfo& task, const Amounts& amounts) const
{
    auto found = amounts.find(task.Name);
    if(IsCompleted(task) || found == amounts.end() || found->second <= 0 || (!task.Scene.empty() && task.Scene != room)) return false;
    task.CurrentValue = int(std::min<std::int64_t>(task.CurrentValue + found->second, task.NeededValue));
    return true;
}

// ---- In a round

void TasksCounter::OnRoundBegins(BingoRound& newRound, const Game& game)
{
    round = &newRound;
    room = game.Name;
    bingos = 0;
    powerUpWasUsed = false;
    isPattern = !game.SpecialPattern.IsEmpty() && round->Lines().size() == 1 && round->Lines().front().Name == game.SpecialPattern.Name;
    round->CellDaubed.Add(this, &TasksCounter::OnCellDaubed);
    round->CellProfited.Add(this, &TasksCounter::OnCellProfited);
    round->Events.CardBingo.Add(this, &TasksCounter::OnCardBingo);
    round->Events.PowerUpWasUsed.Add(this, &TasksCounter::OnPowerUpWasUsed);
    round->Finished.Add(this, &TasksCounter::OnFinished);
    auto wonder = dynamic_cast<const ExoticGame*>(&game);
    loots = wonder ? wonder->Loots : std::vector<std::string>();
    if(auto collecting = dynamic_cast<ProgressRound*>(&newRound)) collecting->LootArrived.Add(this, &TasksCounter::OnLootArrived);
}

void TasksCounter::OnCellDaubed(int, GridPosition, BingoRound::Why why)
{
    if(why != BingoRound::Why::Gift) Counted({{"DaubXNumbers", 1}});
}

void TasksCounter::OnCellProfited(int, GridPosition, const PowerUpData* powerUp, BingoRound::Why)
{
    if(powerUp && powerUp->powerUpType == PowerUpType::ChestCell) Counted({{"CollectXChests", 1}});
}

void TasksCounter::OnCardBingo(int card, int place)
{
    ++bingos;
    Amounts amounts{{"ClaimBingoXTimes", 1}, {"ClaimBingoWithPatternXTimes", isPattern}};
    for(int last : {1, 5, 10}) if(place <= last) amounts[fmt::format("Claim{}PlaceOrBetterBingoXTimes", last)] = 1;
    if(auto pyramid = dynamic_cast<MultiBingoRound*>(round.Get()))
        if(int count = pyramid->BingoCount(card); count >= 2) amounts[PyramidKinds[std::min(count, MultiBingoRound::MaxBingoCount) - 2]] = 1;
    Counted(amounts);
}

void TasksCounter::OnPowerUpWasUsed(PowerUpType type)
{
    powerUpWasUsed = true;
    Amounts amounts{{"UseXBoosters", 1}};
    for(auto& [booster, kind] : BoosterKinds) if(booster == type) amounts[kind] = 1;
    Counted(amounts);
}

void TasksCounter::OnLootArrived(int card, IProgressData::Step won)
{
    auto& collecting = dynamic_cast<ProgressRound&>(*round);
    auto track = std::size_t(won.track);
    int now = collecting.Arrived(card)[track];
    Amounts amounts;
    for(auto& [kind, what, per] : CollectingKinds) {
        if(what != room && (track >= loots.size() || what != loots[track])) continue;
        int steps = per == Per::Step ? 1 : per == Per::City ? StepsToCity : collecting.Progress(card).StepsForProgress;
        amounts[kind] = now / steps - (now - won.steps) / steps;
    }
    Counted(amounts);
}

void TasksCounter::OnFinished(bool)
{
    Counted({{"PlayXRounds", 1}, {"ClaimBingo2TimesInOneRound", bingos >= 2}, {"ClaimBingo3TimesInOneRound", bingos >= 3},
        {"ClaimBingoWithoutBoostersInRound", powerUpWasUsed ? 0 : bingos}});
}

// ---- What he owns

TasksCounter::Amounts TasksCounter::Owned()
{
    auto player = Player::Instance();
    int pieces = 0;
    for(auto& [game, mask] : player->Puzzles()) pieces += PuzzlesUtility::GetPuzzlesCount(mask);
    return {{"EarnXCoins", player->Coins()}, {"EarnXBingoChips", player->Bingo()}, {"CollectXPuzzlePieces", pieces},
        {"CollectFullPuzzleSet", PuzzlesUtility::GetCollectionsCompletedCount(player->Puzzles())}, {"LevelUp", player->Level()}};
}

void TasksCounter::OnPlayerChanged(const PlayerFields&, bool isExternal)
{
    auto grown = Owned();
    auto before = std::exchange(owned, grown);
    for(auto& [kind, amount] : grown) amount -= before[kind];
    if(!isExternal) Counted(grown);
}

}
