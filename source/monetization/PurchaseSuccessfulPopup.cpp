#include "monetization/PurchaseSuccessfulPopup.h"
#include "analytics/Vocabulary.h"
#include "collections/BingoAlbumManager.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/ShopConfig.h"
#include "ui/FortuneWheel.h"
#include "ui/PopupsManager.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(PurchaseSuccessfulPopupController);

namespace {

const std::vector<Sector>& Sectors() { return GameContext::BingoConfig->Get<ShopConfig>().PurchaseSuccessfulSectors; }

// At least one of everything that was bought.
RewardItems ShareOf(const RewardItems& reward, float multiplier)
{
    auto share = [&](int amount) { return amount > 0 ? std::max(1, MathUtility::Round(float(amount) * multiplier)) : 0; };
    return {.Coins = share(reward.Coins), .Bingos = share(reward.Bingos), .Powerups = share(reward.Powerups)};
}

}

Ref<PurchaseSuccessfulPopupController> ShowPurchaseSuccessfulPopup(const RewardDictionary& reward, const std::string& product)
{
    return PopupsManager::Instance()->Open<PurchaseSuccessfulPopupController>("PurchaseSuccessful", PopupMode::Default, [&](auto& popup) { popup.Setup(reward, product); });
}

Ref<PurchaseSuccessfulPopupController> ShowPurchaseRestoredPopup(const RewardDictionary& reward)
{
    return PopupsManager::Instance()->Open<PurchaseSuccessfulPopupController>("PurchaseRestored", PopupMode::Default, [&](auto& popup) { popup.Setup(reward, ""); });
}

void PurchaseSuccessfulPopupController::Setup(const RewardDictionary& newReward, const std::string& newProduct)
{
    reward = RewardUtility::GetItems(newReward);
    product = newProduct;
    rewardView->Initialize(reward);
    AddChild(effect, front);
    if(HasWheel()) DrawBonus();
    if(auto album = BingoAlbumManager::Instance()) stickerPack = album->GiveStickerPack("StickerPackPurchaseSuccessful", "RealMoney");
}

void PurchaseSuccessfulPopupController::DrawBonus()
{
    auto& drawn = Sector::GetSector(Sectors());
    sector = int(&drawn - Sectors().data());
    bonus = ShareOf(reward, drawn.Multiplier);
    unseenBonus = UnseenPrize(bonus);
    Player::Instance()->AddReward(bonus, false, TransactionContext::PurchaseSuccessful);
}

// Only on coins, chips and power-ups.
bool PurchaseSuccessfulPopupController::HasWheel() const
{
    return !product.empty() && !Sectors().empty() && !reward.IsEmpty()
        && reward == RewardItems{.Coins = reward.Coins, .Bingos = reward.Bingos, .Powerups = reward.Powerups};
}

void PurchaseSuccessfulPopupController::OnContinueClick()
{
    if(HasWheel()) ShowWheel();
    else OnCollectClick();
}

void PurchaseSuccessfulPopupController::ShowWheel()
{
    purchase->SetActive(false);
    std::vector<std::string> shares;
    for(auto& sector : Sectors()) shares.push_back(fmt::format("{}%", int(sector.Multiplier * 100 + 0.5f)));
    wheel->Show(shares);
}

void PurchaseSuccessfulPopupController::OnSpinClick()
{
    wheel->Stopped.Add(this, &PurchaseSuccessfulPopupController::OnWheelStopped);
    wheel->Spin(sector, bonus);
}

void PurchaseSuccessfulPopupController::OnCollectClick()
{
    if(!std::exchange(isCollected, true)) CollectAndHide().Forget();
}

void PurchaseSuccessfulPopupController::OnCloseClicked()
{
    if(!wheel->IsSpinning()) OnCollectClick();
}

Task<> PurchaseSuccessfulPopupController::CollectAndHide()
{
    auto album = BingoAlbumManager::Instance();
    if(album) co_await Under(DestroyToken(), album->ShowStickerPackPopupSequence(std::exchange(stickerPack, {})));
    HideInternal(!album);
}

}
