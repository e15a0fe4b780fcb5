#include "ui/FortuneWheel.h"
#include "core/AudioManager.h"
#include "core/MathUtility.h"
#include "engine/Button.h"
#include "engine/Class.h"
#include "engine/Label.h"
#include "engine/Tween.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(FortuneWheel);

namespace {

constexpr int Places = 12, Rounds = 5; // sectors on the disc; full turns before it stops
constexpr float PlaceAngle = 360.f / Places, SpinSeconds = 4.5f;

void Appear(SceneObject& object, float from)
{
    object.SetActive(true);
    object.SetScale(from);
    ScaleTween::Begin(object, 0.4f, {1, 1, 1})->SetEase(Ease::Back);
}

}

void FortuneWheel::OnCreated() { Owner().SetActive(false); }

void FortuneWheel::Show(const std::vector<std::string>& sectors)
{
    sectorsCount = int(sectors.size());
    for(int i = 0; i < Places; ++i) {
        auto shown = AddChild(sector, disc);
        shown->SetTurn(-PlaceAngle * float(i));
        shown->GetBelow<Label>()->SetText(sectors[std::size_t(i % sectorsCount)]);
    }
    prize->SetActive(false);
    Appear(Owner(), 0.6f);
}

void FortuneWheel::Spin(int drawn, const RewardItems& won)
{
    isSpinning = true;
    spinButton->Get<Button>()->SetInteractable(false);
    prizeView->Initialize(won);
    int place = drawn + sectorsCount * MathUtility::GetRandom(0, std::max(Places / sectorsCount, 1) - 1);
    AudioManager::PlaySound("WheelSpin");
    auto turn = TurnTween::Begin(*disc, SpinSeconds, PlaceAngle * float(place) - 360 * Rounds);
    turn->SetEase(Ease::Out);
    turn->Finished.Add(this, &FortuneWheel::Stop);
}

void FortuneWheel::Stop()
{
    isSpinning = false;
    AudioManager::PlaySound("WheelPrize");
    owl->Play("Celebrate");
    invitation->SetActive(false);
    Appear(*prize, 0.4f);
    Stopped();
}

}
