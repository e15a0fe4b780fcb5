#pragma once
#include "core/Price.h"
#include "engine/Object.h"

namespace bingo {

using namespace engine;

class BingoConfig;
class Player;

enum class LookKind { Avatar, Frame, Dauber };

// One thing that the player may show himself with, and what he can do with it now.
struct Look {
    enum class State { Locked, Chosen, Owned, ForSale };
    LookKind kind = LookKind::Avatar;
    std::string picture;
    int dauber = 0; // its style
    int level = 0;  // from which it is there
    Price price{};  // none: it is free
    State state = State::Owned;
};

class Looks : public Object {
public:
    Looks(const BingoConfig& config, Ref<Player> player) : config(&config), player(player) {}

    std::vector<Look> All(LookKind kind) const; // as they are shown
    std::string Frame() const; // the player's; the first one when his isn't offered any more
    void Choose(const Look& look);
    bool Buy(const Look& look); // and chooses it; false without enough

private:
    Look::State StateOf(const Look& look, bool isChosen, bool isBought) const;

    Ref<const BingoConfig> config;
    Ref<Player> player;
};

}
