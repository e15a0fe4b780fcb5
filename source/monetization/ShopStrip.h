#pragma once
#include "core/Singleton.h"
#include "engine/ScrollView.h"
#include "engine/Sprite.h"
#include "monetization/ShopTab.h"

namespace bingo {

// The shop's long shelf on a scrolled panel: group beside group, in two rows. The tabs follow when the player swipes, and a tap
// on a tab leads to its group. The first time, a wing shows him how to swipe.
class ShopStrip : public Component {
public:
    void Add(ShopTab kind, const std::vector<Ref<SceneObject>>& items); // the next group
    void ShowTab(ShopTab kind); // without scrolling the first time

protected:
    void OnCreated() override;
    void Update() override;

private:
    struct Group {
        ShopTab kind;
        float start, end;
    };
    static ShopTab TabOf(ShopTab kind); // the small groups share one tab
    float Width() const;                // of the visible part
    void MoveTo(float middle);
    void Light(ShopTab tab);
    void HangTabs();
    void OnDragStarted() { isFollowing = true; }
    void OnTabClick();
    Routine ShowHand();

    std::vector<Ref<Sprite>> tabs; // in the order of the groups
    std::vector<ShopTab> tabKinds;
    Vector2 apart; // the next item, and the next row
    float gap = 0; // from group to group
    Ref<SceneObject> hand, clubWords;
    float handWay = 0;

    std::vector<Group> groups;
    float tabStart = 0; // where the last tab's groups begin, and how many items they have
    int places = 0;
    ShopTab currentTab = ShopTab::Boosters;
    bool isAligned = false, isFollowing = false;

    BOOST_DESCRIBE_CLASS(ShopStrip, (Component), (), (), (tabs, tabKinds, apart, gap, hand, clubWords, handWay))
};

}
