/*
 * Lays groups of items side by side on a scrolled panel and keeps the tabs in step with it. Add
 * must have placed the groups before the first ShowTab, which jumps to its target, hangs the tabs
 * and may start the swipe lesson; later calls glide. A drag sets isFollowing, and from then on
 * Update lights the tab under the middle of the view until ShowTab takes over again.
 */
#include "monetization/ShopStrip.h"
#include "core/AudioManager.h"
#include "core/PersistenceManager.h"
#include "engine/Button.h"
#include "engine/Class.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/Routine.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(ShopStrip);

namespace {

constexpr float Strength = 8;
constexpr auto HandKey = "ShopHandTooltipWasShown";

}

void ShopStrip::OnCreated()
{
    Get<ScrollView>()->DragStarted.Add(this, &ShopStrip::OnDragStarted);
    hand->SetActive(false);
    for(auto& tab : tabs) tab->Get<Button>()->click.Add(this, &ShopStrip::OnTabClick);
}

ShopTab ShopStrip::TabOf(ShopTab kind)
{
    using enum ShopTab;
    return kind == Coins || kind == Bingos || kind == Boosters || kind == Subscriptions ? kind : DaubHints;
}

float ShopStrip::Width() const { return Get<Panel>()->BaseClipRegion().width; }

void ShopStrip::Add(ShopTab kind, const std::vector<Ref<SceneObject>>& items)
{
    if(items.empty()) return;
    // A new tab starts a new block after the gap. Under the same tab the count of places goes on,
    // so the next group may fill the free second row of the last column.
    if(groups.empty() || TabOf(groups.back().kind) != TabOf(kind)) {
        tabStart = groups.empty() ? 0 : groups.back().end + gap;
        places = 0;
    }
    auto column = [&](int place) { return tabStart + float(place / 2) * apart.x; };
    float start = column(places);
    for(auto& item : items) { // items under the same tab stand close together
        // Places 0 and 1 share the first column, one in each row; 2 and 3 share the second.
        item->SetPosition({column(places) + apart.x / 2, (places % 2 ? -0.5f : 0.5f) * apart.y});
        ++places;
    }
    // The + 1 rounds up to a whole column: 3 items end at column(4), two columns on, just as 4
    // items do with column(5).
    groups.push_back({kind, start, column(places + 1)});
    if(kind == ShopTab::Subscriptions) { // the club's benefits stand beside them
        clubWords->SetActive(true);
        clubWords->SetPosition({groups.back().end + apart.x, 0});
        groups.back().end += 2 * apart.x;
    }
    Get<ScrollView>()->ForgetBounds();
}

// ---- Where the player is

void ShopStrip::ShowTab(ShopTab kind)
{
    auto group = std::ranges::find(groups, kind, &Group::kind);
    if(group == groups.end()) group = std::ranges::find(groups, TabOf(kind), [](auto& one) { return TabOf(one.kind); });
    isFollowing = false;
    Light(TabOf(kind));
    // Without a group the tab is lit but the strip stays where it is, since MoveTo needs at least
    // one group.
    if(group == groups.end()) return;
    bool isTab = kind == TabOf(kind); // a tab shows all of its groups
    float end = group->end;
    if(isTab) for(auto& other : groups) if(TabOf(other.kind) == kind) end = std::max(end, other.end);
    // A stretch that fits is centred; a longer one begins at the left edge. With a width of 800,
    // 1000 to 1600 gives the middle 1300, and 1000 to 2200 gives 1400.
    MoveTo(end - group->start <= Width() ? (group->start + end) / 2 : group->start + Width() / 2);
}

void ShopStrip::MoveTo(float middle)
{
    float first = groups.front().start + Width() / 2, last = groups.back().end - Width() / 2;
    // Keeps the view within the strip: if that runs from 0 to 2000 and the width is 800, the
    // middle stays between 400 and 1600. When the strip is shorter than the view, last falls below
    // first, and first wins.
    middle = middle < first ? first : std::min(middle, std::max(first, last));
    Vector3 target{-std::round(middle), Owner().Position().y, 0};
    if(std::exchange(isAligned, true)) {
        SpringPanel::Begin(Owner(), target, Strength);
        return;
    }
    HangTabs();
    SpringPanel::Move(Owner(), target);
    if(!PersistenceManager::GetBool(HandKey, false)) StartRoutine(ShowHand());
}

void ShopStrip::Update()
{
    if(!isFollowing || groups.empty()) return;
    float middle = -Owner().Position().x;
    auto tab = TabOf(groups.front().kind);
    // Groups lie from left to right, so the last one that starts before the middle wins.
    for(auto& group : groups) if(group.start <= middle) tab = TabOf(group.kind);
    if(tab != currentTab) Light(tab);
}

void ShopStrip::Light(ShopTab tab)
{
    currentTab = tab;
    for(std::size_t i = 0; i < tabs.size(); ++i) {
        bool isOn = tabKinds[i] == tab;
        tabs[i]->SetPicture(isOn ? "shop_tab_on" : "shop_tab_off");
        tabs[i]->GetBelow<Label>()->SetStyle(isOn ? "paper" : "night");
    }
}

// Shows only the tabs that have a group, centred.
void ShopStrip::HangTabs()
{
    constexpr float Apart = 376;
    std::vector<Ref<Sprite>> used;
    for(std::size_t i = 0; i < tabs.size(); ++i) {
        tabs[i]->SetActive(std::ranges::any_of(groups, [&](auto& group) { return TabOf(group.kind) == tabKinds[i]; }));
        if(tabs[i]->Owner().IsActiveSelf()) used.push_back(tabs[i]);
    }
    // Three tabs stand at -376, 0 and 376; two stand at -188 and 188.
    for(std::size_t i = 0; i < used.size(); ++i)
        used[i]->Owner().SetPosition({(float(i) - float(used.size() - 1) / 2) * Apart, used[i]->Owner().Position().y});
}

void ShopStrip::OnTabClick()
{
    AudioManager::PlaySound("TabClick");
    ShowTab(tabKinds[std::size_t(std::ranges::find(tabs, Button::Executing()->Get<Sprite>()) - tabs.begin())]);
}

// ---- How to swipe

Routine ShopStrip::ShowHand()
{
    constexpr double Stroke = 0.9;
    co_await Seconds(0.6); // the shop is still appearing
    hand->SetActive(true);
    for(float way : {-handWay, handWay}) {
        SpringPanel::Begin(Owner(), Owner().Position() + Vector3{way, 0, 0}, Strength);
        PositionTween::Begin(*hand, float(Stroke), hand->Position() + Vector3{way, 0, 0});
        co_await Seconds(Stroke);
    }
    hand->SetActive(false);
    // The strokes are measured from wherever the strip was at that moment, so this brings it back
    // to a proper position.
    ShowTab(currentTab);
    // Noted only at the end, so a lesson that was cut short doesn't count as shown.
    PersistenceManager::SetBool(HandKey, true);
    PersistenceManager::Save();
}

}
