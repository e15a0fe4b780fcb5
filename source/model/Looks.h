#pragma once
#include "core/Price.h"
#include "engine/Math.h"
#include "engine/Object.h"
#include "model/Dauber.h"

namespace bingo {

using namespace engine;

class BingoConfig;
class Player;

enum class LookKind { Avatar, Frame, Dauber };

// One thing that the player may show himself with, and what he can do with it now.
struct Look {
    enum class State { Locked, Chosen, Owned, ForSale };
    LookKind kind = LookKind::Avatar;
    std::string picture; // none: he wants no frame
    int dauber = 0;      // its style
    int level = 0;       // from which it is there
    Price price{};       // none: it is free, or has another one:
    std::string product = {}; // that the store sells, for so many dollars where nothing else is known
    float cost = 0;
    State state = State::Owned;
    bool operator==(const Look& other) const { return kind == other.kind && picture == other.picture && dauber == other.dauber; }
};

// How a dauber looks: one from a content pack has a picture for each colour, the others shine in it. The first is as they were painted.
std::string PictureOf(const Dauber& dauber);
std::string CentreOf(const Dauber& dauber); // the free cell, and what a power-up has filled
inline constexpr int DauberColours = 6;
Colour ColourOf(const Dauber& dauber);

class Looks : public Object {
public:
    Looks(const BingoConfig& config, Ref<Player> player);

    std::vector<Look> All(LookKind kind) const; // as they are shown
    std::string Frame() const; // the player's; the first one when his isn't offered any more
    int DauberColour() const;  // from 1 on
    void Choose(const Look& look);
    void SetDauberColour(int colour);
    bool Buy(const Look& look); // and chooses it; false without enough
    void TellChanges();         // to the analytics, once he has done with choosing

private:
    Look::State StateOf(const Look& look, bool isChosen, bool isBought) const;

    Ref<const BingoConfig> config;
    Ref<Player> player;
    Dauber toldDauber;
    std::string toldFrame;
};

}
