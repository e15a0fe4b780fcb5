#include "lobby/SlotMachine.h"
#include "content/ScenesManager.h"
#include "core/AudioManager.h"
#include "engine/Animator.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "system/SettingsPopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(SpinView);
REGISTER(SpinButtonController);
REGISTER(FreeSpinsCounter);
REGISTER(SlotEffect);
REGISTER(PaytablePaylineView);
REGISTER(SlotPopupController);
REGISTER(GameUISlot);

// ---- The button

void SpinView::OnPress(bool down)
{
    isPressed = down;
    startPressTime = clocks.Game();
}

void SpinView::Update()
{
    if(!isPressed) return ShowEffect(false);
    double held = clocks.Game() - startPressTime;
    if(held > longPressDuration) {
        isPressed = false;
        ShowEffect(false);
        AutoSpinClicked();
    } else if(held > effectTime) ShowEffect(true);
}

void SpinView::ShowEffect(bool value)
{
    if(value == std::exchange(isEffectVisible, value)) return;
    effect->SetActive(value);
    if(value) AudioManager::PlaySound("HoldSpinButton");
    else AudioManager::StopSound("HoldSpinButton");
}

void SpinButtonController::OnCreated()
{
    spinView->SpinClicked.Add(this, &SpinButtonController::OnSpinClicked);
    spinView->AutoSpinClicked.Add(this, &SpinButtonController::OnAutoSpinClicked);
}

void SpinButtonController::SetAutoSpin(bool value)
{
    if(value == std::exchange(autoSpin, value)) return;
    spinView->SetActive(!value);
    autoSpinView->SetActive(value);
    if(!value) AudioManager::PlaySound("AutoSpinStop");
    AutoSpinChanged();
}

// ---- What stands round the reels

void FreeSpinsCounter::EnteringFreeSpins(int count)
{
    SetActive(true);
    UpdateAmountOfFreeSpins(count);
}

void FreeSpinsCounter::ExitingFreeSpins()
{
    SetActive(false);
    UpdateAmountOfFreeSpins(0);
}

void PaytablePaylineView::Initialize(const std::vector<int>& payline, int index, int rows)
{
    indexLabel->SetText(std::to_string(index + 1));
    grid->SetPerLine(int(payline.size()));
    for(int y = 0; y < rows; ++y)
        for(int place : payline) AddChild(cell, &grid->Owner())->SetPicture(place == y ? "dot_on" : "dot_off");
    grid->Reposition();
}

int SlotPopupController::SetDepth(int depth)
{
    constexpr int Below = 100;
    return AnimatedPopupController::SetDepth(depth - Below) + Below;
}

// ---- The screen

void GameUISlot::OnCreated()
{
    PopupsManager::Instance()->BackKeyReleased.Add(this, &GameUISlot::Leave);
    spinButton->Clicked.Add(this, &GameUISlot::OnSpin);
    wild->Finished.Add(this, &GameUISlot::OnEffectFinished);
    for(std::size_t i = 0; i < paylines.size(); ++i) AddChild(payline, &paytable->Owner())->Initialize(paylines[i].places, int(i), rows);
    paytable->Reposition();
    freeSpinsCounter->ExitingFreeSpins();
}

void GameUISlot::OnSettingsClick()
{
    if(auto settings = ShowSettingsPopup("To the lobby")) settings->WayOutChosen.Add(this, &GameUISlot::Leave);
}

void GameUISlot::Leave() { ScenesManager::Instance()->LoadLastLobby(); }

void GameUISlot::OnFreeSpinsClick()
{
    constexpr int Count = 3;
    PopupsManager::Instance()->OpenTemplate<SlotPopupController>(Mould("popups/free_spins"), PopupMode::Unique, [](auto&) {});
    freeSpinsCounter->EnteringFreeSpins(Count);
    ShowFreeSpins(Count);
}

void GameUISlot::OnSpin()
{
    wild->SetActive(true);
    if(freeSpins > 0) ShowFreeSpins(freeSpins - 1);
}

void GameUISlot::ShowFreeSpins(int count)
{
    freeSpins = count;
    freeSpinsCounter->UpdateAmountOfFreeSpins(count);
    for(auto& background : backgrounds) background->Get<Animator>()->SetBool("FreeSpins", count > 0);
    if(count == 0) freeSpinsCounter->ExitingFreeSpins();
}

}
