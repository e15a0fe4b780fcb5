/*
 * Works out which card types the player may use and what they cost, and keeps the amount buttons
 * and the type selector in step with the selected type. Initialize has to come first, because it
 * sets the player, configuration and room that the rules read. A change in the selector arrives in
 * OnCardTypeChanged, which reprices the buttons. A tap on an amount button goes out as
 * CardBuyButtonClicked, and taking the payment is left to the listener.
 */
#include "round_ui/LetsPlayCards.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/Saturating.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "round_ui/CardPowerIcon.h"
#include "round_ui/LetsPlayCardsPower.h"

namespace bingo {

REGISTER(LetsPlayCard);
REGISTER(LetsPlayCards);

// ---- One button

void LetsPlayCard::Initialize(int amount, int pricePerCard, CardType type)
{
    cardAmount = amount;
    countLabel->SetText(FormatUtility::CountOf(amount, "card"));
    ShowPrice(pricePerCard);
    cardPowerIcon->SetCount(amount);
    cardPowerIcon->SetCardType(type);
}

void LetsPlayCard::UpdateCardType(CardType type, int pricePerCard)
{
    ShowPrice(pricePerCard);
    cardPowerIcon->ChangeCardType(type);
}

void LetsPlayCard::ShowPrice(int pricePerCard)
{
    // The label shows the total, not the price of one card: 30 per card on the button for 4 gives
    // 120. A total of 0 reads "Free", hides the chip and moves the label from x = 34 to x = 0.
    int all = Times(pricePerCard, cardAmount);
    priceLabel->SetText(all > 0 ? FormatUtility::FormatWithThousandsSeparator(all) : "Free");
    chip->SetActive(all > 0);
    priceLabel->Owner().SetPosition({all > 0 ? 34.f : 0.f, priceLabel->Owner().Position().y});
}

// ---- All of them

void LetsPlayCards::OnFirstFrame()
{
    cardsPowerSelector->CardTypeChanged.Add(this, &LetsPlayCards::OnCardTypeChanged);
    cardsPowerSelector->InfoButtonClicked.Add(this, &LetsPlayCards::OnInfoButtonClicked);
    for(auto& card : cards) card->AmountSelected.Add(this, &LetsPlayCards::OnAmountSelected);
}

void LetsPlayCards::Initialize(const BingoConfig& newConfig, Ref<Game> newGame)
{
    player = Player::Instance();
    config = &newConfig;
    game = newGame;
    auto available = AvailableCardTypes();
    selectedCardType = PreferredCardType(available);
    int amount = 0;
    // The position in the list decides the amount: the first button sells 1 card, the second 2,
    // and so on.
    for(auto& card : cards) card->Initialize(++amount, PriceOf(selectedCardType), selectedCardType);
    cardsPowerSelector->Initialize(available, selectedCardType, config->CardsConfig);
}

void LetsPlayCards::SetCardPower(CardType type)
{
    // SetCardType raises no event, so the handler is called directly. Without that the buttons
    // would keep the old type and price.
    cardsPowerSelector->SetCardType(type);
    OnCardTypeChanged(type);
}

void LetsPlayCards::UpdateCardsView()
{
    // The selected type stays as it is. A type that is now owned loses its lock, and its price
    // becomes 0.
    cardsPowerSelector->Initialize(AvailableCardTypes(), selectedCardType, config->CardsConfig);
    for(auto& card : cards) card->UpdateCardType(selectedCardType, PriceOf(selectedCardType));
}

Ref<Button> LetsPlayCards::GetPlusButton() const { return cardsPowerSelector->PlusButton(); }

// ---- The rules

bool LetsPlayCards::IsFree(CardType type) const
{
    auto& owned = player->Purchases().Cards;
    return std::ranges::find(owned, type) != owned.end();
}

bool LetsPlayCards::IsUnlocked(CardType type) const
{
    // A purchase opens a type below its level. With LevelToUnlock 12, a player at level 5 can use
    // it only if he owns it. A type without a configuration stays locked.
    auto power = config->CardsConfig.FindCardConfig(type);
    return power && (IsFree(type) || player->Level() >= power->LevelToUnlock);
}

int LetsPlayCards::PriceOf(CardType type) const
{
    auto power = config->CardsConfig.FindCardConfig(type);
    auto room = game->BingoRoomConfig();
    // The room's card price is the base from which the card type derives its own. The result is 0
    // for an owned type, and also if the type or the room has no configuration.
    return power && room && !IsFree(type) ? power->GetPrice(room->CardPrice) : 0;
}

std::vector<CardType> LetsPlayCards::AvailableCardTypes() const
{
    std::vector<CardType> types;
    for(auto type : AllCardTypes) if(IsUnlocked(type)) types.push_back(type);
    return types;
}

CardType LetsPlayCards::PreferredCardType(const std::vector<CardType>& available) const
{
    auto last = player->Statistic().LastPlayedCardType;
    // The last played type counts only while it is still available. Otherwise the first available
    // one in the order of AllCardTypes is taken.
    if(std::ranges::find(available, last) != available.end()) return last;
    return available.empty() ? CardType::Classic : available.front();
}

// ---- What the player taps

void LetsPlayCards::OnAmountSelected(LetsPlayCard* card)
{
    // Stored before the event, so that listeners who ask for SelectedCardsCount already get the
    // new number.
    selectedCardsCount = card->CardAmount();
    CardBuyButtonClicked({selectedCardType, Times(PriceOf(selectedCardType), selectedCardsCount), selectedCardsCount});
}

void LetsPlayCards::OnCardTypeChanged(CardType type)
{
    selectedCardType = type;
    for(auto& card : cards) card->UpdateCardType(type, PriceOf(type));
}

void LetsPlayCards::OnInfoButtonClicked(CardType type)
{
    std::vector<CardInfoModel> models;
    // Locked types are listed too, with IsActive false. Only types without a configuration are
    // left out.
    for(auto each : AllCardTypes)
        if(auto power = config->CardsConfig.FindCardConfig(each)) models.push_back({each, IsUnlocked(each), IsFree(each), PriceOf(each), power});
    CardInfoClicked(type, models);
}

}
