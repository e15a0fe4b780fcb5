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

// An avatar, a frame or a dauber, and whether the player can choose or buy it.
struct Look {
    enum class State { Locked, Chosen, Owned, ForSale };
    LookKind kind = LookKind::Avatar;
    std::string picture; // empty: no frame
    int dauber = 0;      // its style
    int level = 0;       // the lowest level that may have it
    Price price{};       // in coins or chips; none: it is free or sold for money
    std::string product = {}; // the store's product, if it is sold for money
    float cost = 0; // in dollars; shown while the store's own price is unknown
    State state = State::Owned;
    bool operator==(const Look& other) const { return kind == other.kind && picture == other.picture && dauber == other.dauber; }
};

// A dauber from a content pack has a picture for each colour; the others are tinted. The first colour leaves them as painted.
std::string PictureOf(const Dauber& dauber);
std::string CentreOf(const Dauber& dauber); // for the free cell, and cells that a power-up has filled
inline constexpr int DauberColours = 6;
Colour ColourOf(const Dauber& dauber);

class Looks : public Object {
public:
    Looks(const BingoConfig& config, Ref<Player> player);

    std::vector<Look> All(LookKind kind) const; // in the order in which they are shown
    std::string Frame() const; // the player's; the first one if his is no longer offered
    int DauberColour() const;  // from 1 on
    void Choose(const Look& look);
    void SetDauberColour(int colour);
    bool Buy(const Look& look); // and chooses it; false if the player can't pay
    void TellChanges();         // reports a new frame or dauber; called when the player leaves the page

private:
    Look::State StateOf(const Look& look, bool isChosen, bool isBought) const;

    Ref<const BingoConfig> config;
    Ref<Player> player;
    Dauber toldDauber;
    std::string toldFrame;
};

}
