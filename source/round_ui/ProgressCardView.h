#pragma once
#include "engine/Figure.h"
#include "round/WalkerRound.h"
#include "round_ui/CardView.h"

namespace bingo {

// One track of a card, with its progress.
class SocketView : public Component {
public:
    void Initialize(int newMaxProgress, int progress, const std::string& picture);
    void ChangeState(int progress, const std::string& picture);
    SceneObject& Loot() const { return loot->Owner(); }

private:
    void Show(int progress, const std::string& picture);

    Ref<Sprite> ring, loot;
    Ref<Label> progressLabel;
    int maxProgress = 0;

    BOOST_DESCRIBE_CLASS(SocketView, (Component), (), (), (ring, loot, progressLabel))
};

// A card that collects things. What a daub wins appears in the cell and flies to a socket under the card.
class ProgressCardView : public BingoCardView {
protected:
    void OnBegin() override;
    void ShowBingo(int place, bool isNew) override;
    virtual void MakeSockets();
    virtual void ShowProgress(IProgressData::Step arrived);
    virtual SceneObject& TargetOf(IProgressData::Step won) { return sockets[std::size_t(won.track)]->Loot(); }
    std::string PictureOf(int kind) const;
    virtual std::string PictureIn(int track) const { return PictureOf(track); } // the picture in the track's socket
    ProgressRound& Progress() const { return static_cast<ProgressRound&>(*round); }
    void ClearLoot(); // that is still on the card
    void AddSocket(float x);

    Ref<SceneObject> track;
    Optional<Sprite> trophy; // the thing that brought the bingo
    Template<SocketView> socket;
    float socketsApart = 190;
    std::vector<Ref<SocketView>> sockets;

    void ShowLoot(GridPosition at, IProgressData::Step won, bool isNew);

private:
    void OnWrongDaub(int card, GridPosition at) { if(card == index) Cell(at).PlayWrongDaub(); }
    void OnLootCreated(int card, GridPosition at, IProgressData::Step won) { if(card == index) ShowLoot(at, won, true); }
    void OnLootFlies(int card, GridPosition at, IProgressData::Step won);
    Routine Fly(Ref<SceneObject> loot, IProgressData::Step won); // after a moment in which the player sees it
    void OnLootArrived(int card, IProgressData::Step won);

    Template<> trail;
    std::vector<std::string> loots;
    std::map<int, Ref<SceneObject>> shown; // by the cell's number

    BOOST_DESCRIBE_CLASS(ProgressCardView, (BingoCardView), (), (track, trophy, socket, socketsApart), (trail))
};

// Each column has a socket under it, in which something grows.
class TwoColumnsCardView : public ProgressCardView {
protected:
    void MakeSockets() override;
    std::string PictureIn(int column) const override;

    BOOST_DESCRIBE_CLASS(TwoColumnsCardView, (ProgressCardView), (), (), ())
};

// A plane flies over towns below the card. The collected engines move it one after the other. Each
// town lights up when the plane reaches it.
class CityFlightCardView : public ProgressCardView {
protected:
    void MakeSockets() override;
    void ShowProgress(IProgressData::Step arrived) override;
    SceneObject& TargetOf(IProgressData::Step) override { return plane->Owner(); }

private:
    Routine Fly();
    void WakeTowns(bool isSeen);

    Ref<Figure> plane;
    Ref<SceneObject> way;
    std::vector<Ref<Sprite>> towns; // the flight begins at the first one
    std::vector<int> engines;       // collected, but not used up; the first one is running
    int flown = 0;                  // steps
    std::size_t awake = 0;

    BOOST_DESCRIBE_CLASS(CityFlightCardView, (ProgressCardView), (), (), (plane, way, towns))
};

// A figure walks over the card and collects things. It is drawn from the side, and faces the next turn of its path. If it also
// has a front and a back view, it turns to the player when it stands still.
class AICardView : public ProgressCardView {
protected:
    void OnBegin() override;
    void ShowBingo(int place, bool isNew) override;

private:
    const Walker& Who() const { return static_cast<WalkerRound&>(*round).WalkerOf(index); }
    Vector3 PlaceOn(GridPosition at);
    void OnWalkerChanged(int card);
    void Act(const std::string& view, const std::string& act);
    void LookAhead(GridPosition from); // towards the next turn of the path

    Ref<Figure> walker;
    std::string side, front, back, seen; // views of the figure; `seen` is the present one
    std::string collectSound = "LootCollected";
    GridPosition at;
    BOOST_DESCRIBE_CLASS(AICardView, (ProgressCardView), (), (), (walker, side, front, back, collectSound))
};

}
