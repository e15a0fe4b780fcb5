#pragma once
#include "engine/World.h"
#include "monetization/PaymentManager.h"

// The store is there, and has told its prices.
inline void OpenPracticeStore()
{
    engine::world.Create("Payment")->Add<bingo::PaymentManager>()->Initialize(engine::New<engine::PracticeStore>(), bingo::PlayfabMode::Disabled);
    for(int i = 0; i < 6; ++i) engine::world.Frame(1 / 60.);
}
