#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "monetization/ShopOffer.h"
#include "ui/PopupController.h"

namespace bingo {

class MessagePopupController;

// An invitation into the club: what its members have, and for how long one can join.
class VIPOfferPopupController : public AnimatedPopupController {
public:
    void OnJoinClick();

protected:
    void OnCreated() override;

private:
    Task<> Join(ShopOffer offer);

    std::vector<ShopOffer> offers;
    std::vector<Ref<Button>> buttons;
    std::vector<Ref<Label>> titles, prices;
    bool isBuying = false;

    BOOST_DESCRIBE_CLASS(VIPOfferPopupController, (AnimatedPopupController), (OnJoinClick), (), (buttons, titles, prices))
};
Ref<VIPOfferPopupController> ShowVIPOffer();
void OfferVIPClub(); // what there is at its place, else the invitation

Ref<MessagePopupController> ShowWelcomeToVipClub(std::int64_t bonus);

}
