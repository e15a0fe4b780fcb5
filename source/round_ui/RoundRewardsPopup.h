#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/RoundRewards.h"
#include "ui/HudView.h"
#include "ui/PopupController.h"

namespace bingo {

// What the round has paid, and a new level when there is one.
class RoundRewardsPopupController : public AnimatedPopupController {
public:
    void Initialize(const RoundRewards& rewards, const std::vector<int>& places);

protected:
    void OnCloseClicked() override; // the rewards fly into their counters first

private:
    void AddTile(const std::string& icon, int amount, EntityType type);
    void LetFly(const SceneObject& from, const std::string& icon, EntityType type);
    Routine Collect();

    Ref<Label> title, text;
    Ref<SceneObject> tiles;
    Ref<HudView> hud;
    Template<> tile;
    struct Shown { Ref<SceneObject> object; std::string icon; EntityType type; };
    std::vector<Shown> shown;
    bool isCollecting = false;
    BOOST_DESCRIBE_CLASS(RoundRewardsPopupController, (AnimatedPopupController), (), (), (title, text, tiles, hud, tile))
};

class NewLevelPopupController : public AnimatedPopupController {
public:
    void Initialize(const RoundRewards::LevelUpReward& reward, const std::string& news);

private:
    Ref<Label> level, text;
    BOOST_DESCRIBE_CLASS(NewLevelPopupController, (AnimatedPopupController), (), (), (level, text))
};

}
