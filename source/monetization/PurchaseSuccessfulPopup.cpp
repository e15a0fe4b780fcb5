#include "monetization/PurchaseSuccessfulPopup.h"
#include "analytics/Vocabulary.h"
#include "collections/BingoAlbumManager.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "engine/Button.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "ui/PopupsManager.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(PurchaseSuccessfulPopupController);

namespace {

constexpr int Places = 12, Rounds = 5; // on the disc; that it turns before it stops
constexpr float SpinSeconds = 4.5f;

const std::vector<Sector>& Sectors() { return GameContext::BingoConfig->ShopConfig.PurchaseSuccessfulSectors; }

// At least one of everything that was bought.
RewardItems ShareOf(const RewardItems& reward, float multiplier)
{
    auto share = [&](int amount) { return amount > 0 ? std::max(1, int(float(amount) * multiplier + 0.5f)) : 0; };
    return {.Coins = share(reward.Coins), .Bingos = share(reward.Bingos), .Powerups = share(reward.Powerups)};
}

}

Ref<PurchaseSuccessfulPopupController> PopupsManager::ShowPurchaseSuccessfulPopup(const RewardItems& reward, const std::string& product)
{
    return Open<PurchaseSuccessfulPopupController>("PurchaseSuccessful", PopupMode::Default, [&](auto& popup) { popup.Setup(reward, product); });
}

Ref<PurchaseSuccessfulPopupController> PopupsManager::ShowPurchaseRestoredPopup(const RewardItems& reward)
{
    return Open<PurchaseSuccessfulPopupController>("PurchaseRestored", PopupMode::Default, [&](auto& popup) { popup.Setup(reward, ""); });
}

void PurchaseSuccessfulPopupController::OnCreated() { wheel->SetActive(false); }

void PurchaseSuccessfulPopupController::Setup(const RewardItems& newReward, const std::string& newProduct)
{
    reward = newReward;
    product = newProduct;
    rewardView->Initialize(reward);
    AddChild(effect, front);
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
    wheel->SetActive(true);
    prize->SetActive(false);
    auto& sectors = Sectors();
    for(int i = 0; i < Places; ++i) {
        auto shown = AddChild(sector, disc);
        shown->SetTurn(-360.f / Places * float(i));
        shown->GetBelow<Label>()->SetText(fmt::format("{}%", int(sectors[std::size_t(i) % sectors.size()].Multiplier * 100 + 0.5f)));
    }
    wheel->SetScale(0.6f);
    ScaleTween::Begin(*wheel, 0.4f, {1, 1, 1})->SetEase(Ease::Back);
}

void PurchaseSuccessfulPopupController::OnSpinClick()
{
    if(std::exchange(isSpinning, true)) return;
    spinButton->Get<Button>()->SetInteractable(false);
    auto& sectors = Sectors();
    auto& drawn = Sector::GetSector(sectors);
    bonus = ShareOf(reward, drawn.Multiplier);
    Player::Instance()->AddReward(bonus, false, TransactionContext::PurchaseSuccessful); // his, even if he doesn't wait for the wheel

    int same = Places / int(sectors.size()); // places with this share
    int place = int(&drawn - sectors.data()) + int(sectors.size()) * MathUtility::GetRandom(0, std::max(same, 1) - 1);
    AudioManager::PlaySound("WheelSpin");
    auto turn = TurnTween::Begin(*disc, SpinSeconds, 360.f / Places * float(place) - 360 * Rounds);
    turn->SetEase(Ease::Out);
    turn->Finished.Add(this, &PurchaseSuccessfulPopupController::Win);
}

void PurchaseSuccessfulPopupController::Win()
{
    isSpinning = false;
    AudioManager::PlaySound("WheelPrize");
    owl->Play("Celebrate");
    bonusView->Initialize(bonus);
    invitation->SetActive(false);
    prize->SetActive(true);
    prize->SetScale(0.4f);
    ScaleTween::Begin(*prize, 0.45f, {1, 1, 1})->SetEase(Ease::Back);
}

void PurchaseSuccessfulPopupController::OnCollectClick()
{
    if(!std::exchange(isCollected, true)) CollectAndHide().Forget();
}

void PurchaseSuccessfulPopupController::OnCloseClicked()
{
    if(!isSpinning) OnCollectClick();
}

Task<> PurchaseSuccessfulPopupController::CollectAndHide()
{
    auto album = BingoAlbumManager::Instance();
    if(album) co_await Under(DestroyToken(), album->ShowStickerPackPopupSequence("StickerPackPurchaseSuccessful", "RealMoney"));
    HideInternal(!album);
}

}
