#include "ui/HudView.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/Player.h"

namespace bingo {

REGISTER(HudView);

void HudView::OnFirstFrame()
{
    player = Player::Instance();
    player->EntitiesChanged.Add(this, &HudView::OnPlayerChanged);
    Read();
}

void HudView::Read()
{
    coins->Count(player->Coins());
    bingos->Count(player->Bingo());
    keys->Count(player->Keys());
    level->SetText(std::to_string(player->Level()));
    progress->SetValue(player->LevelProgress());
    experience->SetText(fmt::format("{}/{}", player->Xp(), GameContext::BingoConfig->LevelsConfig.GetRequestExpForLevelUp(player->ExperienceMode(), player->Level())));
}

}
