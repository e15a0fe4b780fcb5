#pragma once
#include "engine/Component.h"
#include "model/PlayerField.h"

namespace bingo {

using namespace engine;

// The sign of the club in the lobby, and the way out of the club's. The sign isn't there before all that the club shows is on
// the device.
class VIPButton : public Component {
public:
    void OnVIPClick();
    void OnBackToLobbyClick();

protected:
    void OnCreated() override;

private:
    Task<> Appear();

    bool isWayBack = false;
    BOOST_DESCRIBE_CLASS(VIPButton, (Component), (OnVIPClick, OnBackToLobbyClick), (), (isWayBack))
};

// Only the members of the club see its object; or only its guests, who can be invited with a tap.
class MembershipView : public Component {
public:
    void OnOfferClick();

protected:
    void OnCreated() override;

private:
    void Show();
    void OnPlayerChanged(const PlayerFields& fields, bool) { if(fields.Contains(PlayerField::Purchases)) Show(); }

    bool forMembers = true;
    BOOST_DESCRIBE_CLASS(MembershipView, (Component), (OnOfferClick), (), (forMembers))
};

}
