#include "round_ui/NewCardPowerUnlocked.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(NewCardPowerUnlockedController);

Ref<NewCardPowerUnlockedController> ShowNewCardPowerUnlocked(CardType cardType, int roomCardPrice, PopupMode mode)
{
    return PopupsManager::Instance()->Open<NewCardPowerUnlockedController>("NewCardPowerUnlocked", mode,
        [&](auto& popup) { popup.Initialize(cardType, roomCardPrice); });
}

void NewCardPowerUnlockedController::Initialize(CardType cardType, int roomCardPrice)
{
    auto& power = GameContext::BingoConfig->CardsConfig.GetCardConfig(cardType);
    card->SetCardType(cardType);
    gains->Show(power);
    nameLabel->SetText(fmt::format("{} cards are yours to play!", power.GetName()));
    priceLabel->SetText(std::to_string(power.GetPrice(roomCardPrice)));
}

void NewCardPowerUnlockedController::Show()
{
    AnimatedPopupController::Show();
    AudioManager::PlaySound("LevelUp");
    AudioManager::PlayVoice("NewCardPower");
}

}
