#include "profile/ProfilePopup.h"
#include "analytics/Analytic.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Format.h"
#include "model/Player.h"
#include "monetization/ShopPopup.h"
#include "profile/CollectionsTab.h"
#include "profile/SelectCountryPopup.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"
#include "ui/Tabs.h"

namespace bingo {

REGISTER(LookView);
REGISTER(ProfilePopupController);
REGISTER(ProfileDoor);

namespace {
constexpr float RowsApart = 440, AvatarRowsApart = 400, RowWidth = 1860, MostApart = 460;
constexpr float FaceInFrame = 170, FrameWidth = 255, AvatarWidth = 220, DauberWidth = 180;
}

// ---- A choice

void LookView::Initialize(const Look& newLook, const std::string& avatar)
{
    look = newLook;
    bool isFrame = look.kind == LookKind::Frame, isDauber = look.kind == LookKind::Dauber;
    bool isLocked = look.state == Look::State::Locked, isForSale = look.state == Look::State::ForSale;
    thing->SetPicture(look.picture);
    thing->SetSize({isFrame ? FrameWidth : isDauber ? DauberWidth : AvatarWidth, 0});
    thing->SetAlpha(isLocked ? 0.6f : 1);
    face->SetActive(isFrame);
    if(isFrame) face->SetPicture(avatar), face->SetSize({FaceInFrame, 0}), face->SetAlpha(isLocked ? 0.6f : 1);
    number->SetActive(isDauber && !isLocked);

    Get<Button>()->SetEnabled(look.state == Look::State::Owned);
    tick->SetActive(look.state == Look::State::Chosen);
    lock->SetActive(isLocked);
    level->SetText(isLocked ? fmt::format("Level {}", look.level) : "");
    buy->SetActive(isForSale);
    if(!isForSale) return;
    price->SetText(FormatUtility::FormatWithThousandsSeparator(look.price.entityCount));
    currency->SetPicture(look.price.entityType == EntityType::money ? "coin" : "chip");
}

// ---- The card

void ProfileDoor::OnProfileClick() { ShowProfilePopup(); }

Ref<ProfilePopupController> ShowProfilePopup() { return PopupsManager::Instance()->Open<ProfilePopupController>("Profile", PopupMode::Default); }

void ProfilePopupController::OnCreated()
{
    looks = New<Looks>(*GameContext::BingoConfig, Player::Instance());
    playerName->SetText(Player::Instance()->PersonalData().CurrentName);
    playerName->submitted.Add(this, &ProfilePopupController::SaveName);
    tabs->Shown.Add(this, &ProfilePopupController::ShowTab);
    tabs->Show(0);
    Analytic::SendEvent("inventory_show");
}

void ProfilePopupController::Hide(bool animate)
{
    SaveName();
    AnimatedPopupController::Hide(animate);
}

// Nobody is without a name: an empty one leaves the old.
void ProfilePopupController::SaveName()
{
    auto& personal = Player::Instance()->PersonalData();
    std::string name(Trimmed(playerName->Text()));
    if(!name.empty() && name != personal.CurrentName) personal.SetName(name, name != Player::Instance()->FacebookData().Name);
    if(name != playerName->Text() || name.empty()) playerName->SetText(personal.CurrentName);
}

// After his card come the looks, and what he gathers.
void ProfilePopupController::ShowTab(int tab)
{
    constexpr int Looks = 1, Collections = 4;
    card->SetActive(tab < Looks);
    choices->SetActive(tab >= Looks && tab < Collections);
    collections->SetActive(tab >= Collections);
    if(tab < Looks) ShowCard();
    else if(tab < Collections) ShowLooks(LookKind(tab - Looks));
    else collections->Show(CollectionKind(tab - Collections));
}

Task<> ProfilePopupController::ChooseFlag()
{
    co_await SelectCountryPopupController::AskPlayer(DestroyToken());
    ShowCard();
}

void ProfilePopupController::ShowCard()
{
    auto player = Player::Instance();
    auto& statistic = player->Statistic();
    auto& code = player->PersonalData().CountryCode;
    FlagSpriteHelper::Apply(flag, code);
    country->SetText(CountryCodes::IsSupported(code) ? CountryCodes::NameOf(code) : "Your flag");
    level->SetText(std::to_string(player->Level()));
    progress->SetValue(player->LevelProgress());
    experience->SetText(fmt::format("{}/{}", player->Xp(), GameContext::BingoConfig->LevelsConfig.GetRequestExpForLevelUp(player->ExperienceMode(), player->Level())));
    rounds->SetText(FormatUtility::FormatWithThousandsSeparator(statistic.RoundsPlayed));
    cards->SetText(FormatUtility::FormatWithThousandsSeparator(statistic.CardsPlayed));
    bingos->SetText(FormatUtility::FormatWithThousandsSeparator(statistic.Bingo));
    days->SetText(std::to_string(statistic.GetCurrentDay()));
}

// ---- Choices

void ProfilePopupController::ShowLooks(LookKind kind)
{
    for(auto& old : choices->Children()) old->Destroy();
    auto all = looks->All(kind);
    int inRow = int(all.size() + 1) / 2;
    float rowsApart = kind == LookKind::Avatar ? AvatarRowsApart : RowsApart; // nothing is written below an avatar
    choices->SetPosition({0, kind == LookKind::Avatar ? 200.f : 260.f});
    float apart = std::min(MostApart, RowWidth / float(std::max(inRow, 1)));
    for(int i = 0; i < int(all.size()); ++i) {
        int row = i / inRow, inThisRow = std::min(inRow, int(all.size()) - row * inRow);
        auto view = AddChild(choice, choices);
        view->Owner().SetPosition({(float(i % inRow) - float(inThisRow - 1) / 2) * apart, float(row) * -rowsApart});
        view->Initialize(all[std::size_t(i)], Player::Instance()->PersonalData().CurrentAvatar);
        view->Chosen.Add(this, &ProfilePopupController::OnChosen);
        view->BuyClicked.Add(this, &ProfilePopupController::OnBuyClicked);
    }
}

void ProfilePopupController::OnChosen(const Look& look)
{
    looks->Choose(look);
    ShowLooks(look.kind);
}

Task<> ProfilePopupController::Buy(Look look)
{
    if(looks->Buy(look)) {
        AudioManager::PlaySound("Purchase");
        ShowLooks(look.kind);
        co_return;
    }
    bool forCoins = look.price.entityType == EntityType::money;
    auto question = ShowConfirmationPopupBig(fmt::format("Not enough {} to buy this item.", forCoins ? "coins" : "bingos"),
        forCoins ? "Get coins" : "Get chips", forCoins ? "More coins?" : "More chips?", "Not now");
    if(!co_await IsConfirmed(question, DestroyToken())) co_return;
    HideInternal(true); // the shop may be open below
    ShowShopBestSellersPopup(forCoins ? ShopTab::Coins : ShopTab::Bingos);
}

}
