#pragma once
#include "ui/PopupController.h"
#include "ui/TimerController.h"

namespace bingo {

class Tabs;

enum class GiftPopupMode { Claim, Send }; // the page that it opens on

// The gift centre: what friends, the game and the club have for the player, what he sends to others, and how he asks for some.
class GiftsPopupController : public AnimatedPopupController {
public:
    void SetMode(GiftPopupMode mode);
    void OnError(); // of a page: without the server, there is nothing to do here

protected:
    void OnCreated() override;

private:
    void ShowPage(int page);

    Ref<Tabs> tabs;
    std::vector<Ref<SceneObject>> pages;
    BOOST_DESCRIBE_CLASS(GiftsPopupController, (AnimatedPopupController), (), (), (tabs, pages))
};
Ref<GiftsPopupController> ShowGiftsPopup(GiftPopupMode mode = GiftPopupMode::Claim);

// The lobby's way there: how much can be taken now, or else when there is more.
class GiftsButton : public Component {
public:
    void OnGiftsClick() { ShowGiftsPopup(); }

protected:
    void OnCreated() override;
    void OnEnabled() override { Show(); }

private:
    void Load();
    void Show();

    Ref<SceneObject> badge, nameLabel;
    Ref<Label> badgeLabel, timer;
    Held<TimerController> timerController;
    BOOST_DESCRIBE_CLASS(GiftsButton, (Component), (OnGiftsClick), (), (badge, nameLabel, badgeLabel, timer))
};

}
