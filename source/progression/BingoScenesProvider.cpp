/*
 * Finds the scene of a room where a goal can be reached. TryGetScene deals with a named room
 * first, then with goals that have no special requirements, and last with those whose rooms must
 * pass MeetsRequirements. The random draw for goals without requirements also asks CanBeChosen,
 * which the Orlenta class ties to the consent to a download.
 */
#include "progression/BingoScenesProvider.h"
#include "content/DownloadConsentUtility.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"

namespace bingo {

REGISTER(BingoScenesProvider);
REGISTER(BingoScenesProviderOrlenta);

namespace {

bool HasRequirements(const std::string& taskName)
{
    return taskName == "ClaimBingoWithPatternXTimes" || taskName == "CollectFullPuzzleSet" || taskName == "CollectXPuzzlePieces";
}

}

bool BingoScenesProvider::MeetsRequirements(const Game& game, const std::string& taskName, int neededValue)
{
    // The pattern goal needs a room with a special pattern; neededValue plays no part here.
    if(taskName == "ClaimBingoWithPatternXTimes") return !game.SpecialPattern.IsEmpty();
    if(!HasRequirements(taskName)) return true;
    // Compares the pieces still missing in this room with those the goal needs: if a full
    // collection were 12 and the player had 9, a goal of 3 would fit and one of 4 would not.
    return PuzzlesUtility::FullCollectionPuzzlesCount - Player::Instance()->GetPuzzlesCount(game.Name) >= neededValue;
}

std::optional<std::string> BingoScenesProvider::TryGetScene(const std::string& name, SceneType sceneType, const std::string& taskName,
    int neededValue) const
{
    auto flow = GameContext::GameFlow;
    if(!flow) return {};
    int level = Player::Instance()->Experience().Level;
    if(sceneType == SceneType::Specific) {
        auto game = flow->GetGameByScene(name);
        if(!game || level < game->Level() || !MeetsRequirements(*game, taskName, neededValue)) return {};
        return game->Scene.Name;
    }
    // Becomes -1 when no room is unlocked, which the code below must allow for before it uses it
    // as an index.
    int last = flow->GetUnlockedGamesAmount(level) - 1;
    if(!HasRequirements(taskName)) {
        if(sceneType == SceneType::Any) return "";
        if(sceneType == SceneType::Previous) return TryGetRandomGame(last);
        return last < 0 ? std::nullopt : std::optional(flow->Games()[std::size_t(last)]->Scene.Name);
    }
    std::vector<std::string> fitting; // the newest first
    for(int i = last; i >= 0; --i)
        if(auto& game = *flow->Games()[std::size_t(i)]; MeetsRequirements(game, taskName, neededValue)) fitting.push_back(game.Scene.Name);
    if(fitting.empty()) return {};
    if(sceneType == SceneType::Any) return "";
    return sceneType == SceneType::Last ? fitting.front() : MathUtility::SelectRandomValue(fitting);
}

// Draws among the rooms that the player has opened by his level or with keys.
std::optional<std::string> BingoScenesProvider::TryGetRandomGame(int lastIndex) const
{
    std::vector<std::string> open;
    auto& games = GameContext::GameFlow->Games();
    for(int i = 0; i < int(games.size()); ++i) {
        auto& game = *games[std::size_t(i)];
        // Rooms beyond lastIndex stay in the draw if the player has unlocked them by a purchase.
        if((i <= lastIndex || Player::Instance()->Purchases().HasUnlockedGame(game.Name)) && CanBeChosen(game)) open.push_back(game.Scene.Name);
    }
    return open.empty() ? std::nullopt : std::optional(MathUtility::SelectRandomValue(open));
}

bool BingoScenesProviderOrlenta::CanBeChosen(const Game& game) const { return DownloadConsentUtility::GameHasConsent(game); }

}
