/*
 * Draws a round's power-up charge on a button. Show picks the round and refreshes the stock of
 * power-ups, and until it has been called Update does nothing. From then on Update reads the round
 * in each call, animates a power-up that has just become ready, and passes either the cooldown or
 * the charge to SetProgress. That method is virtual, and the ring of bulbs is made on its first
 * call here, so a subclass that replaces it gets no bulbs.
 */
#include "round_ui/PowerUpUIController.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "round_ui/CardView.h"
#include <numbers>

namespace bingo {

REGISTER(PowerUpUIController);

namespace {

struct Look { const char *picture, *does; };
Look LookOf(PowerUpType type, const BingoRound& round)
{
    switch(type) {
        case PowerUpType::InstantBingo: return round.HasInstantBingos() ? Look{"pow_instant_bingo", "Bingo cells!"}
            : Look{"pow_free_daub_3", "Three free daubs!"};
        case PowerUpType::MoneyCell: return {"pow_cell_coins", "Coins on cells!"};
        case PowerUpType::DoubleXp: return {"pow_double_xp", "More experience!"};
        case PowerUpType::WildCell: return {"pow_free_daub", "A free daub!"};
        case PowerUpType::DoubleWildCell: return {"pow_free_daub_2", "Two free daubs!"};
        case PowerUpType::ChestCell: return {"pow_cell_chest", "Chests on cells!"};
        default: return {"pow_double_coins", "More coins!"};
    }
}

}

// Call Show first: the look of an instant bingo depends on the round, which is read here without a
// check.
std::string PowerUpUIController::PictureOf(PowerUpType type) const { return LookOf(type, *round).picture; }

void PowerUpUIController::Show(const BingoRound& shown)
{
    // Only a new round resets the icon and the progress. Calls with the same round just refresh
    // the stock, so they don't disturb a charge in progress.
    if(round != &shown) {
        round = &shown;
        icon->SetPicture("pow_rocket");
        SetProgress(0, ProgressState::Active);
        SetActive(true);
    }
    bool hasNone = round->PowerUpsLeft() == 0;
    count->SetText(std::to_string(round->PowerUpsLeft()));
    count->Owner().Parent()->SetActive(!hasNone);
    Pulse(*buyButton, hasNone, 1.2f);
    for(auto& sprite : face->GetAllBelow<Sprite>()) sprite->SetEffect(hasNone ? Effect::Grey : Effect::None);
}

void PowerUpUIController::Update()
{
    if(!round) return;
    // The old value is kept to find the moment of change. Without it the entrance animation would
    // start again in each update.
    bool wasReady = std::exchange(isReady, round->CurrentPowerUp() != PowerUpType::Undefined);
    if(isReady && !wasReady) Present(PictureOf(round->CurrentPowerUp()));
    face->SetPicture(isReady ? "pow_ready" : "pow_empty");
    icon->SetAlpha(isReady ? 1 : 0.3f);
    hint->SetText(isReady ? LookOf(round->CurrentPowerUp(), *round).does : "");
    hintGroup->SetActive(isReady && !isCompact);

    float cooldown = round->PowerUpsLeft() > 0 ? round->PowerUpCooldown() : 1; // without power-ups it doesn't charge
    if(cooldown > 0) SetProgress(cooldown, ProgressState::Cooldown);
    else SetProgress(round->PowerUpCharge(), ProgressState::Active);
}

void PowerUpUIController::MakeBulbs()
{
    constexpr int Count = 12;
    constexpr float Radius = 112;
    for(int i = 0; i < Count; ++i) {
        // Twelve bulbs stand 30 degrees apart. Sine gives x and cosine y, so bulb 0 is at (0, 112)
        // and bulb 3 at (112, 0).
        float angle = float(i) * 2 * std::numbers::pi_v<float> / Count;
        auto bulb = world.Create("bulb", &face->Owner())->Add<Sprite>();
        bulb->Owner().SetPosition({Radius * std::sin(angle), Radius * std::cos(angle)});
        bulb->SetSize({72, 0});
        bulbs.push_back(bulb);
    }
}

void PowerUpUIController::SetProgress(float value, ProgressState state)
{
    if(bulbs.empty()) MakeBulbs();
    // Rounds up, so the smallest charge already lights a bulb: 0.3 of 12 is 3.6, which lights 4.
    auto lit = isReady ? 0 : std::size_t(std::ceil(value * float(bulbs.size()))); // the picture for "ready" has its own lights
    // The count is stored in both states, but the sound needs a rise while charging. A cooldown
    // stays silent.
    if(std::exchange(litBulbs, lit) < lit && state == ProgressState::Active) AudioManager::PlaySound("PowerupCharge");
    for(std::size_t i = 0; i < bulbs.size(); ++i) {
        bulbs[i]->SetPicture(state == ProgressState::Cooldown ? "pow_bulb_cold" : "pow_bulb");
        bulbs[i]->SetAlpha(i < lit ? 1 : 0);
    }
}

void PowerUpUIController::Present(const std::string& picture)
{
    icon->SetPicture(picture);
    icon->Owner().SetScale(0.3f);
    ScaleTween::Begin(icon->Owner(), 0.4f, {1, 1, 1})->SetEase(Ease::Back);
    face->Owner().SetScale(0.85f);
    ScaleTween::Begin(face->Owner(), 0.35f, {1, 1, 1})->SetEase(Ease::Back);
}

}
