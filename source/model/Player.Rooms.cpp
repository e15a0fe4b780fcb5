/*
 * Tells which rooms are open to the player and keeps his puzzle pieces and special patterns by
 * room. The pieces of a room are the bits of one number. The additionalPuzzles in the questions
 * are a second such mask, which is joined for the answer and not stored.
 */
#include "core/MathUtility.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"

namespace bingo {

bool Player::IsRoomLocked(const Game& game, const GameFlow& rooms) const
{
    // Exotic rooms, and those that were unlocked by name, are open at any level.
    if(rooms.IsExoticGame(&game) || Data().Purchases.HasUnlockedGame(game.Name)) return false;
    // A VIP room is measured by the VIP level. With level 10 and VIP level 3, a room of level 8 is
    // locked if it is VIP and open if it is classic.
    bool isVIP = std::ranges::any_of(rooms.AllGamesVIP(), [&](auto& room) { return room->Name == game.Name; });
    return game.Level() > (isVIP ? Data().Experience.LevelVIP : Data().Experience.Level);
}

int Player::GetPuzzlesValue(const std::string& game) const
{
    // Looks the room up without adding an entry. A room without one has no pieces.
    auto found = Puzzles().find(game);
    return found == Puzzles().end() ? 0 : found->second;
}

int Player::GetPuzzlesCount(const std::string& game) const { return PuzzlesUtility::GetPuzzlesCount(GetPuzzlesValue(game)); }

bool Player::HasCompletePuzzle(const std::string& game, int additionalPuzzles) const
{
    return PuzzlesUtility::HasPuzzlePart(GetPuzzlesValue(game) | additionalPuzzles, PuzzlesUtility::AllCollected);
}

int Player::GetRandomMissingPuzzlePart(const std::string& game, int additionalPuzzles) const
{
    std::vector<int> missing;
    // Collects masks, not indexes, so the result fits AddPartPuzzle. With pieces 0 and 2 present
    // the mask is 5, and the first candidates are 2 and 8.
    for(int piece = 0; piece < PuzzlesUtility::FullCollectionPuzzlesCount; ++piece)
        if(!((GetPuzzlesValue(game) | additionalPuzzles) & 1 << piece)) missing.push_back(1 << piece);
    return missing.empty() ? -1 : MathUtility::SelectRandomValue(missing);
}

void Player::AddPartPuzzle(int mask, const std::string& game)
{
    // Joining bits makes a piece that is found twice harmless: 5 joined with 4 stays 5.
    Own().Puzzles[game] |= mask;
    SaveAndNotifyChanges({PlayerField::Puzzles});
}

void Player::SetPuzzlesForGame(const std::string& game, int count)
{
    // Replaces the whole mask, whereas AddPartPuzzle only adds to it.
    Own().Puzzles[game] = PuzzlesUtility::GetMaskByPuzzlesCount(count);
    // An external change, since tasks count only the pieces that the player has found.
    SaveAndNotifyChanges({PlayerField::Puzzles}, true);
}

void Player::AddSpecialPattern(const std::string& game, int count) { Own().SpecialPatterns.AddSpecialPattern(game, count); }
int Player::GetSpecialPatterns(const std::string& game) const { return Data().SpecialPatterns.GetSpecialPatterns(game); }

void Player::ClearProgressForGames(const std::vector<std::string>& games)
{
    auto clear = [](std::map<std::string, int>& progress, const std::string& game) {
        // Sets an existing entry to 0 and creates none for a room that has no progress.
        if(auto found = progress.find(game); found != progress.end()) found->second = 0;
    };
    for(auto& game : games) {
        clear(Own().Puzzles, game);
        clear(Own().SpecialPatterns.Values, game);
    }
    SaveAndNotifyChanges({PlayerField::Puzzles, PlayerField::SpecialPatterns});
}

}
