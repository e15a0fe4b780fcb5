#include "round_ui/LetsPlayPowerups.h"
#include "analytics/Analytic.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "ui/LayoutWidgets.h"

namespace bingo {

REGISTER(LetsPlayPowerupView);
REGISTER(LetsPlayPowerupsView);

void LetsPlayPowerupsView::Initialize()
{
    player = Player::Instance();
    player->EntitiesChanged.Add(this, &LetsPlayPowerupsView::OnEntitiesChanged);
    Refresh();
}

void LetsPlayPowerupsView::OnFirstFrame()
{
    for(auto& item : items) item->BuyButtonClicked.Add(this, &LetsPlayPowerupsView::OnBuyClicked);
}

void LetsPlayPowerupsView::OnEntitiesChanged(const PlayerFields& fields, bool)
{
    for(auto field : {PlayerField::Powerups, PlayerField::ExtraTimes, PlayerField::Keys, PlayerField::MagicBalls})
        if(fields.Contains(field)) return Refresh();
}

void LetsPlayPowerupsView::Refresh()
{
    extraTimeView->SetActive(!player->InVIPClub()); // members have unlimited extra time
    itemsGrid->Reposition();
    extraTimeView->SetAmountValue(player->ExtraTimes());
    boostersView->SetAmountValue(player->PowerupsCount());
    magicBallsView->SetAmountValue(player->MagicBalls());
}

void LetsPlayPowerupsView::OnBuyClicked(LetsPlayPowerupView* view)
{
    Analytic::SendEvent("equip_your_powerups_button_click", {{"button", view->AnalyticsName()}});
    BuyButtonClicked(view->ShopTab());
}

}
