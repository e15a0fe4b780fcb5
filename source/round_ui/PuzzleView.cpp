/*
 * Covers the missing pieces of a room's picture and lifts a cover when its piece is found.
 * Initialize works out the player's mask and Show rebuilds the covers from it. The `parts` map
 * then tells AddPart which covers are left. The picture may appear later than the covers, once its
 * pack has been loaded.
 */
#include "round_ui/PuzzleView.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"

namespace bingo {

REGISTER(PuzzleView);

namespace {

constexpr float Side = 920; // of the picture, which has three rows of four pieces

Vector3 PlaceInPicture(int mask)
{
    // The code's tens are the row and its units the column, both counted from 1. Code 11 gives
    // (-345, 307) and code 34 gives (345, -307), rounded.
    int code = PuzzlesUtility::GetPuzzleCodeByMask(mask), row = code / 10, column = code % 10;
    return {(float(column) - 2.5f) * Side / 4, (2 - float(row)) * Side / 3};
}

}

void PuzzleView::Initialize(const Game& game, const Player& player, bool isLocked)
{
    int found = isLocked ? 0 : player.GetPuzzlesValue(game.Name);
    Show(game, found);
    if(countPuzzlePartsUILabel)
        countPuzzlePartsUILabel->SetText(fmt::format("{}/{}", PuzzlesUtility::GetPuzzlesCount(found), PuzzlesUtility::FullCollectionPuzzlesCount));
}

void PuzzleView::Show(const Game& game, int mask)
{
    pictureName = "room_" + game.Name;
    ShowPicture();
    if(!picture->HasPicture(pictureName) && !game.Puzzle.Url.empty()) {
        auto queue = Owner().GetOrAdd<AssetBundlesLoadersQueue>();
        queue->Loaded.Add(this, &PuzzleView::OnPackLoaded);
        queue->AddUrl(game.Puzzle.Url);
    }
    // Removes the covers of an earlier call first, so Show can be called again with another mask.
    for(auto& [part, cover] : std::exchange(parts, {})) cover->Destroy();
    // Each piece is one bit of the mask, so doubling `part` goes from piece to piece.
    for(int part = 1; part < PuzzlesUtility::AllCollected; part <<= 1) {
        if(PuzzlesUtility::HasPuzzlePart(mask, part)) continue;
        auto name = PuzzlesUtility::GetPuzzlePartPrefabName(part);
        auto object = world.Create(name, covers);
        object->SetPosition(PlaceInPicture(part));
        auto cover = parts[part] = object->Add<Sprite>();
        cover->SetPicture(name);
        cover->SetDepth(picture->Depth() + 1);
    }
}

void PuzzleView::ShowPicture()
{
    bool isThere = picture->HasPicture(pictureName);
    picture->SetActive(isThere);
    if(isThere) picture->SetPicture(pictureName);
}

void PuzzleView::AddPart(int mask)
{
    auto found = parts.find(mask);
    // Expects the bit of a single piece. A piece without a cover, or one already lifted, changes
    // nothing.
    if(found == parts.end()) return;
    auto& cover = found->second->Owner();
    // Above the other covers, since it grows over its neighbours while it fades.
    found->second->SetDepth(picture->Depth() + 2);
    ScaleTween::Begin(cover, 0.35f, {1.3f, 1.3f, 1});
    AlphaTween::Begin(cover, 0.35f, 0)->SetEase(Ease::In);
    parts.erase(found);
}

Vector3 PuzzleView::PlaceOf(int mask) const { return covers->LocalToWorld(PlaceInPicture(mask)); }

}
