/*
 * Lays out the special rooms as cards in a paged book and as small pictures on the lobby's button.
 * The button sorts the rooms and fills its portals again when the game flow changes; a tap on it
 * opens the book or closes it. PutCards chooses a card by the size of a room and lets Page find a
 * free space, adding pages as needed. Cards and small pictures are both PortalItemView, which goes
 * into a room through Enter. An open book can lift the button above itself and puts it back when
 * it is destroyed.
 */
#include "lobby/ExoticBingoPopup.h"
#include "analytics/Analytic.h"
#include "content/PackDoor.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Grid.h"
#include "engine/Panel.h"
#include "engine/Screen.h"
#include "engine/ScrollView.h"
#include "lobby/OrlentaGameLoader.h"
#include "lobby/Portal.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"
#include "ui/DepthUtility.h"
#include "ui/PopupView.h"
#include "ui/PopupsManager.h"
#include "ui/ScrollButtons.h"

namespace bingo {

REGISTER(PortalItemView);
REGISTER(PortalItemViewOrlenta);
REGISTER(ExoticBingoController);
REGISTER(ExoticBingoButton);

// ---- One room

void PortalItemView::Initialize(Ref<ExoticGame> newGame)
{
    game = newGame;
    bool isDoor = bool(GetAbove<ExoticBingoButton>());
    roomPicture->Show(*game, (isDoor ? game->SmallPortal() : places == 4 ? game->Portal4 : places == 2 ? game->Portal2 : game->Portal).Url);
    auto own = fmt::format("roomcard_{}_{}", places, game->PortalColor);
    frame->SetPicture(frame->HasPicture(own) ? own : fmt::format("roomcard_{}_blue", places));
    title->SetText(game->Title);
    if(puzzleLabel)
        puzzleLabel->SetText(fmt::format("{}/{}", Player::Instance()->GetPuzzlesCount(game->Name), PuzzlesUtility::FullCollectionPuzzlesCount));
    if(auto room = game->BingoRoomConfig(); price && room) price->SetText(std::to_string(room->CardPrice));
    for(std::size_t i = 0; i < sockets.size(); ++i) {
        bool isUsed = i < game->Loots.size();
        sockets[i]->Owner().Parent()->SetActive(isUsed);
        if(isUsed) sockets[i]->SetPicture("loot_" + game->Loots[i]);
    }
    if(!download) return;
    // UpdateGames can initialize the same view many times. Without the removal, one opening of the
    // door would call OnPlayClick several times.
    download->Opened.Remove(this, &PortalItemView::OnPlayClick);
    download->Opened.Add(this, &PortalItemView::OnPlayClick);
    download->Guard(playButton, game);
}

void PortalItemView::OnPlayClick() { Enter(*New<GameLoader>()); }
void PortalItemViewOrlenta::OnPlayClick() { Enter(*New<OrlentaGameLoader>()); }

void PortalItemView::Enter(GameLoader& loader)
{
    if(screen.IsClickedAgain()) return; // the small doors stay above the book that the first tap has opened
    // A picture on the button may lead only to the book; while the book is open, the tap closes
    // it, as OnExoticClick does both.
    if(auto door = GetAbove<ExoticBingoButton>(); door && !door->LoadGameAutomatically) return door->OnExoticClick();
    // The player is being asked about the download, or it is running.
    if(download && download->CurrentState() != PackDoor::State::Ready) return;
    loader.Load(game, XPMode::Classic, 0, true).Forget();
}

// ---- The book

// A page and its free places. Each place is a bit: first the upper row, then the lower one.
class Page {
public:
    Page(Ref<SceneObject> object, int columns) : object(object), columns(columns) {}

    // Returns an empty reference if the page has no space for the card. PutCards relies on that to
    // go on to the next page and to stop filling.
    Ref<SceneObject> Put(const Mould& card, int width, int height)
    {
        constexpr float PlaceSize = 504;
        auto at = Take(width, height);
        if(!at) return {};
        auto added = AddChild(card, object);
        added->SetPosition(*at * PlaceSize);
        return added;
    }

private:
    static constexpr int Rows = 2;

    // Reserves the first free space for a card of this size. Returns its centre, in places, relative to the centre of the page.
    std::optional<Vector3> Take(int width, int height)
    {
        // One bit per place, with the lower row shifted by columns. With 3 columns, a 2 by 2 card
        // is 3 * (8 + 1) = 27, the bits 011011.
        unsigned shape = ((1u << width) - 1) * (height == 2 ? (1u << columns) + 1 : 1);
        // Goes column by column, upper place first, and stops where the card would pass the right
        // edge.
        for(int column = 0; column + width <= columns; ++column)
            for(int row = 0; row + height <= Rows; ++row) {
                unsigned here = shape << (row * columns + column);
                if(taken & here) continue;
                taken |= here;
                // With 3 columns, a single card at the upper left gets (-1, 0.5), and a 2 by 2
                // card in column 0 gets (-0.5, 0). Put multiplies this by PlaceSize.
                return Vector3(float(column) + float(width - columns) / 2, float(Rows - height) / 2 - float(row));
            }
        return {};
    }

    Ref<SceneObject> object;
    int columns;
    unsigned taken = 0;
};

Ref<ExoticBingoController> ShowExoticBingo(Ref<ExoticBingoButton> button)
{
    return PopupsManager::Instance()->Open<ExoticBingoController>("ExoticBingo", PopupMode::Unique, [&](auto& popup) { popup.Setup(button); });
}

void ExoticBingoController::Setup(Ref<ExoticBingoButton> newButton)
{
    Analytic::SendEvent("exotic_popup_show", {{"lobby", PopupsManager::Instance()->CurrentMode() == XPMode::VIP ? "VIP" : "Classic"}});
    if(liftsButton) button = newButton;
    PutCards();
}

int ExoticBingoController::SetDepth(int depth)
{
    depth = AnimatedPopupController::SetDepth(depth);
    // The button takes the depth that the base class returns, and the caller gets one more: from
    // 12, the button gets 12 and the caller 13.
    if(button) button->Lift(depth++);
    return depth;
}

void ExoticBingoController::OnCloseClicked()
{
    Analytic::SendEvent("exotic_popup_close");
    AnimatedPopupController::OnCloseClicked();
}

// Tied to the destruction and not to the close click, so the button comes down however the book
// ends.
void ExoticBingoController::OnDestroyed() { if(button) button->PutBack(); }

void ExoticBingoController::PutCards()
{
    std::vector<Page> book;
    // Earlier pages are tried first, so a small card can fill a gap that larger ones left. A 2 by
    // 2 card on a page of 3 columns leaves one column free for it.
    auto put = [&](const Mould& card, int width, int height) {
        for(auto& earlier : book) if(auto added = earlier.Put(card, width, height)) return added;
        return book.emplace_back(AddChild(page, pages), columns).Put(card, width, height);
    };
    for(auto& game : GameContext::GameFlow->ExoticGames()) {
        if(game->PortalSize == 3 || game->PortalSize > 4) {
            LogError("Can't create portal with size {}", game->PortalSize);
            continue;
        }
        const Mould& card = game->PortalSize == 4 ? static_cast<Mould&>(card4) : game->PortalSize == 2 ? static_cast<Mould&>(card2) : card1;
        int width = game->PortalSize > 1 ? 2 : 1, height = game->PortalSize == 4 ? 2 : 1;
        put(card, width, height)->Get<PortalItemView>()->Initialize(game.Get());
    }
    for(auto& any : book) while(any.Put(comingSoon, 1, 1)) {}
    pages->Get<Grid>()->Reposition();
    buttons->Initialize(pages->Get<CentreOnChild>());
}

// ---- In the lobby

void ExoticBingoButton::OnCreated() { GameContext::GameFlow->Changed.Add(this, &ExoticBingoButton::UpdateGames); }

void ExoticBingoButton::UpdateGames()
{
    auto& rooms = GameContext::GameFlow->ExoticGames();
    // A copy, because the sort below must not reorder the list of the game flow.
    std::vector<Ref<ExoticGame>> games(rooms.begin(), rooms.end());
    SetActive(!games.empty());
    auto& last = Player::Instance()->Statistic().LastPlayedExoticGame;
    // Largest first. The last played room counts as the greatest int and so leads; rooms of equal
    // weight keep their order.
    std::ranges::stable_sort(games, std::greater(), [&](auto& game) { return game->Name == last ? std::numeric_limits<int>::max() : game->Weight; });
    for(std::size_t i = 0; i < portals.size(); ++i) {
        portals[i]->SetActive(i < games.size());
        if(i < games.size()) portals[i]->Initialize(games[i]);
    }
}

void ExoticBingoButton::OnExoticClick()
{
    if(screen.IsClickedAgain()) return; // who taps twice means it once
    if(popup) popup->View()->OnCloseClick();
    else popup = ShowExoticBingo(this);
}

void ExoticBingoButton::Lift(int depth)
{
    DepthUtility::SetDepthToPanel(*Get<Panel>(), depth);
    arrow->SetTurn(180);
}

void ExoticBingoButton::PutBack()
{
    Get<Panel>()->SetUsesSortingOrder(false);
    arrow->SetTurn(0);
}

}
