#include "round_ui/PowerUpUIController.h"
#include "engine/Class.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(PowerUpUIController);

namespace {

struct Look { const char *picture, *does; };
Look LookOf(PowerUpType type)
{
    switch(type) {
        case PowerUpType::InstantBingo: return {"pow_instant_bingo", "Bingo cells!"};
        case PowerUpType::MoneyCell: return {"pow_cell_coins", "Coins on cells!"};
        case PowerUpType::DoubleXp: return {"pow_double_xp", "More experience!"};
        case PowerUpType::WildCell: return {"pow_free_daub", "A free daub!"};
        case PowerUpType::DoubleWildCell: return {"pow_free_daub_2", "Two free daubs!"};
        case PowerUpType::ChestCell: return {"pow_cell_chest", "Chests on cells!"};
        default: return {"pow_double_coins", "More coins!"};
    }
}

}

std::string PowerUpUIController::PictureOf(PowerUpType type) { return LookOf(type).picture; }

void PowerUpUIController::SetCompact(bool value)
{
    Owner().SetPosition(value ? Vector3(0, -624) : Vector3(1110, -490));
    Owner().SetScale(value ? 0.62f : 1);
    isCompact = value;
}

void PowerUpUIController::Show(const BingoRound& round)
{
    bool exists = round.CurrentPowerUp() != PowerUpType::Undefined, isReady = exists && round.PowerUpCharge() >= 1;
    SetActive(exists);
    if(!exists) return;
    auto look = LookOf(round.CurrentPowerUp());
    face->SetPicture(isReady ? "pow_ready" : "pow_charging");
    icon->SetPicture(look.picture);
    icon->SetAlpha(isReady ? 1 : 0.35f + 0.5f * round.PowerUpCharge());
    count->SetText(std::to_string(round.PowerUpsLeft()));
    hint->SetText(look.does);
    hintGroup->SetActive(isReady && !isCompact);
    if(isReady && !std::exchange(wasReady, isReady)) {
        face->Owner().SetScale(0.8f);
        ScaleTween::Begin(face->Owner(), 0.35f, {1, 1, 1})->SetEase(Ease::Back);
    }
    wasReady = isReady;
}

}
