#include "progression/TasksCounter.h"
#include "content/ScenesManager.h"
#include "engine/Class.h"
#include "lobby/DailyBonusPopup.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"
#include "monetization/OffersManager.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "round/MultiBingoRound.h"
#include "round/ProgressRound.h"
#include "round_ui/GameController.h"
#include "round_ui/NewLevelPopup.h"
#include "round_ui/RoundRewardsPopup.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"
#include <typeinfo>

namespace bingo {

REGISTER(TasksCounter);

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

const std::vector<std::string>& TasksCounter::Kinds()
{
    static const auto all = [] {
        std::vector<std::string> kinds{"Empty", "LevelUp", "ClaimBingoXTimes", "ClaimBingo2TimesInOneRound", "ClaimBingo3TimesInOneRound",
            "Claim1PlaceOrBetterBingoXTimes", "Claim5PlaceOrBetterBingoXTimes", "Claim10PlaceOrBetterBingoXTimes", "ClaimBingoWithPatternXTimes", "UseXBoosters"};
        for(auto& booster : BoosterKinds) kinds.push_back(booster.second);
        for(auto kind : {"EarnXCoins", "EarnXBingoChips", "CollectXChests", "CollectXPuzzlePieces", "CollectFullPuzzleSet", "ClaimBingoWithoutBoostersInRound"}) kinds.push_back(kind);
        for(auto& collecting : CollectingKinds) kinds.push_back(collecting.kind);
        kinds.insert(kinds.end(), std::begin(PyramidKinds), std::end(PyramidKinds));
        return kinds;
    }();
    return all;
}

bool TasksCounter::IsKnown(const std::string& kind) { return std::ranges::find(Kinds(), kind) != Kinds().end(); }

TasksCounter::Moment TasksCounter::MomentOf(const std::string& kind)
{
    static const std::set<std::string> balances{"EarnXCoins", "EarnXBingoChips", "CollectXPuzzlePieces", "CollectFullPuzzleSet"};
    return kind == "LevelUp" ? Moment::NewLevel : balances.contains(kind) ? Moment::Balance : Moment::RoundRewards;
}

void TasksCounter::Initialize()
{
    GameController::RoundBegins.Add(this, &TasksCounter::OnRoundBegins);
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
    isPattern = !game.SpecialPattern.IsEmpty() && round->Lines().size() == 1 && round->Lines().front().Name == game.SpecialPattern.Name;
    round->CellProfited.Add(this, &TasksCounter::OnCellProfited);
    round->Events.CardBingo.Add(this, &TasksCounter::OnCardBingo);
    round->Events.PowerUpWasUsed.Add(this, &TasksCounter::OnPowerUpWasUsed);
    round->Finished.Add(this, &TasksCounter::OnFinished);
    auto wonder = dynamic_cast<const ExoticGame*>(&game);
    loots = wonder ? wonder->Loots : std::vector<std::string>();
    if(auto collecting = dynamic_cast<ProgressRound*>(&newRound)) collecting->LootArrived.Add(this, &TasksCounter::OnLootArrived);
}

void TasksCounter::OnCellProfited(int, GridPosition, const PowerUpData* powerUp, BingoRound::Why)
{
    if(powerUp && powerUp->powerUpType == PowerUpType::ChestCell) Counted({{"CollectXChests", 1}}, scene);
}

void TasksCounter::OnCardBingo(int card, int place)
{
    ++bingos;
    Amounts amounts{{"ClaimBingoXTimes", 1}, {"ClaimBingoWithPatternXTimes", isPattern}};
    for(int last : {1, 5, 10}) if(place <= last) amounts[fmt::format("Claim{}PlaceOrBetterBingoXTimes", last)] = 1;
    if(auto pyramid = dynamic_cast<MultiBingoRound*>(round.Get()))
        if(int count = pyramid->BingoCount(card); count >= 2) amounts[PyramidKinds[std::min(count, MultiBingoRound::MaxBingoCount) - 2]] = 1;
    Counted(amounts, scene);
}

void TasksCounter::OnPowerUpWasUsed(PowerUpType type)
{
    powerUpWasUsed = true;
    Amounts amounts{{"UseXBoosters", 1}};
    for(auto& [booster, kind] : BoosterKinds) if(booster == type) amounts[kind] = 1;
    Counted(amounts, scene);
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
    Counted(amounts, scene);
}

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
    for(auto& [game, mask] : player->Puzzles()) pieces += PuzzlesUtility::GetPuzzlesCount(mask);
    owned = {{"EarnXCoins", player->Coins()}, {"EarnXBingoChips", player->Bingo()}, {"CollectXPuzzlePieces", pieces},
        {"CollectFullPuzzleSet", PuzzlesUtility::GetCollectionsCompletedCount(player->Puzzles())}};
    level = player->Experience().Level;
    levelVIP = player->Experience().LevelVIP;
}

// Only what grows counts. What comes from a server he had already.
void TasksCounter::OnPlayerChanged(const PlayerFields&, bool isExternal)
{
    auto before = owned;
    int levels = level, levelsVIP = levelVIP;
    RememberBalances();
    if(isExternal) return;
    auto grown = owned;
    for(auto& [kind, amount] : grown) amount -= before[kind];
    auto scenes = ScenesManager::Instance();
    auto place = scenes && scenes->IsGame() ? scenes->LoadedScene() : "";
    if(!place.empty()) grown["LevelUp"] = std::max(level - levels, 0) + std::max(levelVIP - levelsVIP, 0);
    if(std::ranges::any_of(grown, [](auto& amount) { return amount.second > 0; })) Counted(grown, place);
}

// ---- What he has been shown to its end

void TasksCounter::OnPopupHidden(PopupController* popup)
{
    auto is = [popup](auto... types) { return ((typeid(*popup) == *types) || ...); };
    bool isLoading = ScenesManager::Instance() && ScenesManager::Instance()->IsLoading();
    if(dynamic_cast<RoundRewardsPopupController*>(popup)) MomentCame(Moment::RoundRewards);
    if(dynamic_cast<NewLevelPopupController*>(popup)) {
        wasLevelShown = isLoading;
        if(isLoading) return; // in the next place, then
        MomentCame(Moment::NewLevel);
        MomentCame(Moment::Balance);
    }
    if(is(&typeid(RoundRewardsPopupController), &typeid(PurchaseSuccessfulPopupController), &typeid(MessagePopupController), &typeid(NotificationPopupController),
        &typeid(DailyBonusPopupController))) MomentCame(Moment::Balance);
}

void TasksCounter::OnLevelLoaded()
{
    if(std::exchange(wasLevelShown, false)) MomentCame(Moment::NewLevel);
    MomentCame(Moment::Balance);
}

}
