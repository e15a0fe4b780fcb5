#pragma once
#include "engine/World.h"
#include "monetization/PaymentManager.h"

// Opens the practice store, and waits until its prices are there.
inline void OpenPracticeStore()
{
    engine::world.Create("Payment")->Add<bingo::PaymentManager>()->Initialize(engine::New<engine::PracticeStore>(), bingo::PlayfabMode::Disabled);
    for(int i = 0; i < 6; ++i) engine::world.Frame(1 / 60.);
}
