#include "round_ui/NewCardPowerUnlocked.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(NewCardPowerUnlockedController);

Ref<NewCardPowerUnlockedController> ShowNewCardPowerUnlocked(CardType cardType, PopupMode mode)
{
    return PopupsManager::Instance()->Open<NewCardPowerUnlockedController>("NewCardPowerUnlocked", mode, [&](auto& popup) { popup.Initialize(cardType); });
}

void NewCardPowerUnlockedController::Initialize(CardType cardType)
{
    card->SetCardType(cardType);
    nameLabel->SetText(fmt::format("{} cards are yours to play!", GameContext::BingoConfig->CardsConfig.GetCardConfig(cardType).GetName()));
}

void NewCardPowerUnlockedController::Show()
{
    AnimatedPopupController::Show();
    AudioManager::PlaySound("LevelUp");
    AudioManager::PlayVoice("NewCardPower");
}

}
