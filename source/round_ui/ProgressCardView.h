#pragma once
#include "engine/Figure.h"
#include "round/WalkerRound.h"
#include "round_ui/CardView.h"

namespace bingo {

// One track of a card: what has come there so far, and when it is full.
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

// A card that collects things. What a daub has won appears in its cell and flies to its socket under the card.
class ProgressCardView : public BingoCardView {
protected:
    void OnBegin() override;
    void ShowBingo(int place, bool isNew) override;
    virtual void MakeSockets();
    virtual void ShowProgress(IProgressData::Step arrived);
    virtual SceneObject& TargetOf(IProgressData::Step won) { return sockets[std::size_t(won.track)]->Loot(); }
    std::string PictureOf(int kind) const;
    virtual std::string PictureIn(int track) const { return PictureOf(track); } // what its socket shows
    ProgressRound& Progress() const { return static_cast<ProgressRound&>(*round); }
    void ClearLoot(); // that lies there
    void AddSocket(float x);

    Ref<SceneObject> track;
    Optional<Sprite> trophy; // what has won it
    Template<SocketView> socket;
    float socketsApart = 190;
    std::vector<Ref<SocketView>> sockets;

    void ShowLoot(GridPosition at, IProgressData::Step won, bool isNew);

private:
    void OnWrongDaub(int card, GridPosition at) { if(card == index) Cell(at).PlayWrongDaub(); }
    void OnLootCreated(int card, GridPosition at, IProgressData::Step won) { if(card == index) ShowLoot(at, won, true); }
    void OnLootFlies(int card, GridPosition at, IProgressData::Step won);
    Routine Fly(Ref<SceneObject> loot, IProgressData::Step won); // once it was seen
    void OnLootArrived(int card, IProgressData::Step won);

    Template<> trail;
    std::vector<std::string> loots;
    std::map<int, Ref<SceneObject>> shown; // by the number of its cell

    BOOST_DESCRIBE_CLASS(ProgressCardView, (BingoCardView), (), (track, trophy, socket, socketsApart), (trail))
};

// Each column has its own socket under it, and what stands there grows.
class TwoColumnsCardView : public ProgressCardView {
protected:
    void MakeSockets() override;
    std::string PictureIn(int column) const override;

    BOOST_DESCRIBE_CLASS(TwoColumnsCardView, (ProgressCardView), (), (), ())
};

// Under the card a plane flies over the towns, as far as each engine brings it, one after the other. A town lights up when
// it is reached.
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
    std::vector<Ref<Sprite>> towns; // the first is where the flight begins
    std::vector<int> engines;       // that have arrived; the first one is at work
    int flown = 0;                  // steps
    std::size_t awake = 0;

    BOOST_DESCRIBE_CLASS(CityFlightCardView, (ProgressCardView), (), (), (plane, way, towns))
};

// Somebody walks over the card and collects. He is seen from the side, and looks where his way will lead; one who has views
// from the front and from the back turns to the player when he stands.
class AICardView : public ProgressCardView {
protected:
    void OnBegin() override;
    void ShowBingo(int place, bool isNew) override;

private:
    const Walker& Who() const { return static_cast<WalkerRound&>(*round).WalkerOf(index); }
    Vector3 PlaceOn(GridPosition at);
    void OnWalkerChanged(int card);
    void Act(const std::string& view, const std::string& act);
    void LookAhead(GridPosition from); // to where the way turns next

    Ref<Figure> walker;
    std::string side, front, back, seen; // his figures
    std::string collectSound = "LootCollected";
    GridPosition at;
    BOOST_DESCRIBE_CLASS(AICardView, (ProgressCardView), (), (), (walker, side, front, back, collectSound))
};

}
