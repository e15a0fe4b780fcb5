/*
 * Gives the player the extras of a purchase and shows him what he bought. The constructor of
 * PurchaseBonus draws the wheel's sector and credits the share and the stickers at once, so the
 * popup only reveals what is already settled. From there the clicks lead from the purchase to the
 * wheel, if there is one, then to the spin and to collecting, which opens the stickers and hides
 * the popup. Setup has to run before any click, because the handlers use the bonus unchecked.
 */
#include "monetization/PurchaseSuccessfulPopup.h"
#include "analytics/Vocabulary.h"
#include "collections/BingoAlbumManager.h"
#include "content/AvatarView.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "core/Saturating.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "model/Reward.h"
#include "model/RewardUtility.h"
#include "monetization/ShopConfig.h"
#include "ui/FortuneWheel.h"
#include "ui/PopupsManager.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(PurchaseSuccessfulPopupController);
REGISTER(SingleRewardView);

namespace {

const std::vector<Sector>& Sectors() { return GameContext::BingoConfig->Get<ShopConfig>().PurchaseSuccessfulSectors; }

// The wheel multiplies coins, chips and power-ups. There is none if the purchase also contains more valuable things, like keys.
bool HasWheel(const RewardDictionary& reward, const std::string& product)
{
    auto items = RewardUtility::GetItems(reward);
    // The test for empty sectors also protects the draw, which needs at least one to choose from.
    return !product.empty() && !Sectors().empty() && (items.Coins > 0 || items.Bingos > 0 || items.Powerups > 0)
        && items.Keys <= 0 && items.ExtraTime <= 0 && items.X2Puzzles <= 0 && items.X2Xp <= 0 && items.MagicBalls <= 0
        && RewardUtility::GetCardPower(reward) == CardType::None;
}

}

// ---- What comes on top

PurchaseBonus::PurchaseBonus(const RewardDictionary& reward, const std::string& product)
{
    if(HasWheel(reward, product)) {
        auto& drawn = Sector::GetSector(Sectors());
        // GetSector returns a reference into this very vector, so the distance from its start is
        // the index. A copy of the sector would make this meaningless.
        sector = int(&drawn - Sectors().data());
        // At least one of everything.
        auto of = [&](int amount) { return amount > 0 ? std::max(1, MathUtility::Round(float(amount) * drawn.Multiplier)) : 0; };
        auto powerups = RewardUtility::GetPowerups(reward);
        // With a multiplier of 0.25, 1000 coins bring 250, and a single chip still brings 1. What
        // wasn't bought stays at 0.
        share = {.Coins = of(RewardUtility::GetCoins(reward)), .Bingos = of(RewardUtility::GetBingoChips(reward))};
        // Copied before the power-ups are summed into the share: AddReward gets only coins and
        // chips, while the power-ups are added below with their types.
        auto amounts = share;
        // Rounded kind by kind, as they are given below, so that the total shown matches. Two
        // kinds of one piece each at 0.25 make 2, though a quarter of their sum would make 1.
        for(auto& kind : powerups) share.Powerups = Plus(share.Powerups, of(kind.Count));
        // Taken before the player's amounts change; OnWheelStopped shows it.
        unseen = UnseenPrize(share);
        auto player = Player::Instance();
        player->AddReward(amounts, false, TransactionContext::PurchaseSuccessful);
        for(auto& [type, count] : powerups) if(count > 0) player->AddPowerups(of(count), type, TransactionContext::PurchaseSuccessful, false);
    }
    // The stickers don't depend on the wheel; they come with any purchase while there is an album
    // manager.
    if(auto album = BingoAlbumManager::Instance()) stickerPack = album->GiveStickerPack("StickerPackPurchaseSuccessful", "RealMoney");
}

// ---- One thing

void SingleRewardView::Initialize(const RewardDictionary& reward, const boost::json::object& context)
{
    // A missing key and a value that isn't a string both count as empty.
    auto text = [&](const char* key) {
        auto value = context.if_contains(key);
        return value && value->is_string() ? std::string(value->get_string()) : "";
    };
    auto frameName = RewardUtility::GetFrame(reward);
    frame->SetActive(!frameName.empty());
    icon->SetActive(frameName.empty());
    label->SetText(frameName.empty() ? RewardUtility::GetPrizeText(reward, context) : text("FrameLabelText"));
    if(!frameName.empty()) return frame->Show(GameContext::BingoConfig->FramesConfig.Server + frameName, true);
    auto parts = PartsOf(RewardUtility::GetItems(reward));
    // A label that is just the formatted amount has no words of its own, and for timed things it
    // is replaced by a duration. The test for empty parts comes first because front() needs an
    // element.
    bool hasOwnWords = parts.empty() || label->Text() != FormatUtility::FormatWithThousandsSeparator(parts.front().Amount);
    if(!hasOwnWords && parts.front().IsTimed()) label->SetText(FormatUtility::GetTimeReward(parts.front().Amount));
    auto picture = text("Icon");
    // The context's icon wins over the sprite of the first part; with neither, the icon is hidden.
    if(picture.empty() && !parts.empty()) picture = Reward::GetSpriteName(parts.front().Type);
    icon->SetActive(!picture.empty());
    if(!picture.empty()) icon->SetPicture(picture);
}

// ---- The popup

Ref<PurchaseSuccessfulPopupController> ShowPurchaseSuccessfulPopup(const RewardDictionary& reward, const std::string& product,
    const boost::json::object& context)
{
    return ShowPurchasePopup("PurchaseSuccessful", reward, context, {reward, product});
}

Ref<PurchaseSuccessfulPopupController> ShowPurchasePopup(const std::string& name, const RewardDictionary& reward,
    const boost::json::object& context, PurchaseBonus bonus)
{
    // The callback captures by reference, so it has to run before Open returns.
    return PopupsManager::Instance()->Open<PurchaseSuccessfulPopupController>(name, PopupMode::Default,
        [&](auto& popup) { popup.Setup(reward, context, std::move(bonus)); });
}

void PurchaseSuccessfulPopupController::Setup(const RewardDictionary& reward, const boost::json::object& context, PurchaseBonus newBonus)
{
    bonus.emplace(std::move(newBonus));
    // Counts the kinds, not the pieces: 500 coins are shown large, coins with keys go to the list.
    bool isSingle = reward.size() == 1;
    singleView->SetActive(isSingle);
    rewardView->SetActive(!isSingle);
    if(isSingle) singleView->Initialize(reward, context);
    else rewardView->Initialize(reward);
}

void PurchaseSuccessfulPopupController::OnContinueClick()
{
    if(bonus->sector >= 0) ShowWheel();
    else OnCollectClick();
}

void PurchaseSuccessfulPopupController::ShowWheel()
{
    purchase->SetActive(false);
    std::vector<std::string> shares;
    // The half rounds instead of cutting off: 0.125 gives 12.5 + 0.5 and so "13%". The order must
    // stay that of the sectors, since the bonus names its sector by index.
    for(auto& sector : Sectors()) shares.push_back(fmt::format("{}%", int(sector.Multiplier * 100 + 0.5f)));
    wheel->Show(shares);
}

void PurchaseSuccessfulPopupController::OnSpinClick()
{
    // Subscribed before the spin starts, so that its end can't be missed.
    wheel->Stopped.Add(this, &PurchaseSuccessfulPopupController::OnWheelStopped);
    wheel->Spin(bonus->sector, bonus->share);
}

void PurchaseSuccessfulPopupController::OnCollectClick()
{
    // Collecting and closing both end here; the flag lets only the first of them through.
    if(!std::exchange(isCollected, true)) CollectAndHide().Forget();
}

void PurchaseSuccessfulPopupController::OnCloseClicked()
{
    if(!wheel->IsSpinning()) OnCollectClick();
}

Task<> PurchaseSuccessfulPopupController::CollectAndHide()
{
    auto album = BingoAlbumManager::Instance();
    bool liesOverStickers = album && album->IsShowingPack(); // they come first, and he can close them only after this popup
    auto stickers = album ? album->ShowStickerPackPopupSequence(std::exchange(bonus->stickerPack, {})) : Done();
    // Waiting here would lock both: the stickers wait for this popup to close, and it would wait
    // for them. Otherwise it waits for them, but no longer than it exists itself.
    if(liesOverStickers) stickers.Forget();
    else co_await Under(DestroyToken(), std::move(stickers));
    HideInternal(!album);
}

}
