#include "round_ui/NewLevelVIPPopup.h"
#include "analytics/Analytic.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "ui/FortuneWheel.h"

namespace bingo {

REGISTER(NewLevelVIPPopupController);

void NewLevelVIPPopupController::Initialize(const RewardItems& newReward, int oldPlayerLevel)
{
    NewLevelPopupController::Initialize(newReward, oldPlayerLevel);
    prevPlayerLevel = oldPlayerLevel;
    sectors = GameContext::BingoConfig->Get<ShopConfig>().LevelUpVIPSectors;
    wheel->Stopped.Add(this, &NewLevelVIPPopupController::OnWheelStopped);
}

void NewLevelVIPPopupController::OnGetYourBonusClick()
{
    if(sectors.empty()) return OnCollectClick();
    std::vector<std::string> values;
    for(auto& sector : sectors)
        values.push_back(sector.Multiplier > 0 ? FormatUtility::FormatWithThousandsSeparator(Reward().Multiply(sector.Multiplier).Coins) : "Gifts");
    news->SetActive(false);
    wheel->Show(values);
}

// The level's own reward has already been paid. What the wheel adds is paid before it stops.
void NewLevelVIPPopupController::OnSpinClick()
{
    auto& drawn = Sector::GetSector(sectors);
    if((isBonus = drawn.Multiplier <= 0)) {
        ScenesManager::Instance()->OpenKittyGiftShop(prevPlayerLevel);
        Analytic::SendEvent("level_up_vip_wheel", {{"bonus", true}});
        return wheel->Spin(int(&drawn - sectors.data()), {});
    }
    auto finalReward = Reward().Multiply(drawn.Multiplier);
    RewardItems extra{.Coins = std::max(finalReward.Coins - Reward().Coins, 0), .Bingos = std::max(finalReward.Bingos - Reward().Bingos, 0)};
    if(!extra.IsEmpty()) Player::Instance()->AddReward(extra, false, "new_level_vip");
    Analytic::SendEvent("level_up_vip_wheel", {{"coins", finalReward.Coins}, {"bingo_chips", finalReward.Bingos}, {"bonus", false}});
    wheel->Spin(int(&drawn - sectors.data()), finalReward);
}

void NewLevelVIPPopupController::OnCollectClick()
{
    if(isBonus) ScenesManager::Instance()->LoadKittyGiftShop(prevPlayerLevel);
    HideInternal(true);
}

void NewLevelVIPPopupController::OnCloseClicked()
{
    if(news->IsActiveSelf()) return OnGetYourBonusClick();
    if(!wheel->IsSpinning()) OnCollectClick();
}

}
