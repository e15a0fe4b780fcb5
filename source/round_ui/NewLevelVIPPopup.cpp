#include "round_ui/NewLevelVIPPopup.h"
#include "analytics/Analytic.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "ui/FortuneWheel.h"

namespace bingo {

REGISTER(NewLevelVIPPopupController);

void NewLevelVIPPopupController::Initialize(const RewardItems& newReward)
{
    NewLevelPopupController::Initialize(newReward);
    sectors = GameContext::BingoConfig->Get<ShopConfig>().LevelUpVIPSectors;
    std::erase_if(sectors, [](auto& sector) { return sector.Multiplier <= 0; });
}

void NewLevelVIPPopupController::OnGetYourBonusClick()
{
    if(sectors.empty()) return OnCollectClick();
    std::vector<std::string> values;
    for(auto& sector : sectors) values.push_back(FormatUtility::FormatWithThousandsSeparator(Reward().Multiply(sector.Multiplier).Coins));
    news->SetActive(false);
    wheel->Show(values);
}

// The level's own reward is the player's already; what the wheel adds to it is his before it stops.
void NewLevelVIPPopupController::OnSpinClick()
{
    auto& drawn = Sector::GetSector(sectors);
    auto finalReward = Reward().Multiply(drawn.Multiplier);
    RewardItems extra{.Coins = std::max(finalReward.Coins - Reward().Coins, 0), .Bingos = std::max(finalReward.Bingos - Reward().Bingos, 0)};
    if(!extra.IsEmpty()) Player::Instance()->AddReward(extra, false, "new_level_vip");
    Analytic::SendEvent("level_up_vip_wheel", {{"coins", finalReward.Coins}, {"bingo_chips", finalReward.Bingos}, {"bonus", false}});
    wheel->Spin(int(&drawn - sectors.data()), finalReward);
}

void NewLevelVIPPopupController::OnCloseClicked()
{
    if(!wheel->IsSpinning()) HideInternal(true);
}

}
