#pragma once
#include "engine/Component.h"
#include "model/PlayerField.h"

namespace bingo {

using namespace engine;

// The button to the VIP lobby, and the one back from it. The button to the VIP lobby appears when
// the club's packs are on the device.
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

// An object that only members of the VIP club can see, or only other players. Their taps lead to the offer of a membership.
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
