#include "ui/HudView.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Sprite.h"
#include "model/Player.h"
#include "model/UnseenPrize.h"
#include "ui/PowerupView.h"

namespace bingo {

REGISTER(HudView);
REGISTER(VIPLook);

void HudView::OnFirstFrame()
{
    player = Player::Instance();
    player->EntitiesChanged.Add(this, &HudView::OnPlayerChanged);
    UnseenPrize::Changed.Add(this, &HudView::Read);
    if(x2XPView) x2XPView->Initialize(TimeManager::Instance(), this);
    Read();
}

void HudView::Read()
{
    auto& unseen = UnseenPrize::All();
    coins->Count(player->Coins() - unseen.Coins);
    bingos->Count(player->Bingo() - unseen.Bingos);
    keys->Count(player->Keys() - unseen.Keys);
    level->SetText(std::to_string(player->Level()));
    progress->SetValue(player->LevelProgress());
    experience->SetText(fmt::format("{}/{}", player->Xp(),
        GameContext::BingoConfig->LevelsConfig.GetRequestExpForLevelUp(player->ExperienceMode(), player->Level())));
    if(x2XPView) x2XPView->SetValue(player->Purchases().X2Xp);
    if(notificationIcon) CheckGift();
}

void HudView::CheckGift()
{
    auto left = player->Gifts().SecondsToDailyGift();
    notificationIcon->SetActive(left == 0);
    StopRoutine(giftRoutine);
    if(left > 0) giftRoutine = StartRoutine(WaitForGift(double(left)));
}

Routine HudView::WaitForGift(double seconds)
{
    co_await RealSeconds(seconds);
    CheckGift();
}

void VIPLook::OnFirstFrame()
{
    if(Player::Instance()->ExperienceMode() == XPMode::VIP) Get<Sprite>()->SetPicture(vipPicture);
}

}
