#pragma once
#include "engine/Figure.h"
#include "round/WalkerRound.h"
#include "round_ui/CardView.h"

namespace bingo {

// One track of a card: what has come there so far, and when it is full.
class SocketView : public Component {
public:
    void Initialize(const std::string& picture, int maxProgress);
    void ChangeState(int progress, const std::string& picture);
    SceneObject& Loot() const { return loot->Owner(); }

private:
    Ref<Sprite> ring, loot;
    Ref<Label> progressLabel;
    int maxProgress = 0;

    BOOST_DESCRIBE_CLASS(SocketView, (Component), (), (), (ring, loot, progressLabel))
};

// A card that collects things. What a daub has won appears in its cell and flies to its socket under the card.
class ProgressCardView : public BingoCardView {
protected:
    void OnBegin() override;
    virtual void OnCardBingo(int card, int place);
    virtual void MakeSockets();
    virtual void ShowProgress(IProgressData::Step arrived);
    virtual SceneObject& TargetOf(IProgressData::Step won) { return sockets[std::size_t(won.track)]->Loot(); }
    std::string PictureOf(int kind) const;
    virtual std::string PictureIn(int track) const { return PictureOf(track); } // what its socket shows
    ProgressRound& Progress() const { return static_cast<ProgressRound&>(*round); }
    void ClearLoot(); // that lies there
    Ref<SocketView> AddSocket(float x, const std::string& picture, int maxProgress);

    Ref<SceneObject> track;
    Template<SocketView> socket;
    float socketsApart = 190;
    std::vector<Ref<SocketView>> sockets;

private:
    void OnWrongDaub(int card, GridPosition at) { if(card == index) Cell(at).PlayWrongDaub(); }
    void OnLootCreated(int card, GridPosition at, IProgressData::Step won);
    void OnLootFlies(int card, GridPosition at, IProgressData::Step won);
    Routine Fly(Ref<SceneObject> loot, IProgressData::Step won); // once it was seen
    void OnLootArrived(int card, IProgressData::Step won);

    Template<> trail;
    std::vector<std::string> loots;
    std::map<int, Ref<SceneObject>> shown; // by the number of its cell

    BOOST_DESCRIBE_CLASS(ProgressCardView, (BingoCardView), (), (track, socket, socketsApart), (trail))
};

// Each column has its own socket under it, and what stands there grows.
class TwoColumnsCardView : public ProgressCardView {
protected:
    void MakeSockets() override;
    std::string PictureIn(int column) const override;

    BOOST_DESCRIBE_CLASS(TwoColumnsCardView, (ProgressCardView), (), (), ())
};

// Under the card a plane flies past the towns.
class CityFlightCardView : public ProgressCardView {
protected:
    void MakeSockets() override {}
    void ShowProgress(IProgressData::Step arrived) override;
    SceneObject& TargetOf(IProgressData::Step) override { return plane->Owner(); }

private:
    Ref<Figure> plane;
    Ref<Sprite> flown, goal;
    float way = 700;

    BOOST_DESCRIBE_CLASS(CityFlightCardView, (ProgressCardView), (), (), (plane, flown, goal, way))
};

// Somebody walks over the card and collects.
class AICardView : public ProgressCardView {
protected:
    void OnBegin() override;

    void OnCardBingo(int card, int place) override;

private:
    void OnWalkerChanged(int card);

    Ref<Figure> walker;
    BOOST_DESCRIBE_CLASS(AICardView, (ProgressCardView), (), (), (walker))
};

}
