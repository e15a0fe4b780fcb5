#pragma once
#include "ui/PopupController.h"
#include "ui/TimerController.h"

namespace bingo {

class Tabs;

enum class GiftPopupMode { Claim, Send }; // the page that it opens on

// The gift centre, where the player claims gifts, sends some to his friends, and asks for some.
class GiftsPopupController : public AnimatedPopupController {
public:
    void SetMode(GiftPopupMode mode);
    void OnError(); // called by a page when the server doesn't answer

protected:
    void OnCreated() override;

private:
    void ShowPage(int page);

    Ref<Tabs> tabs;
    std::vector<Ref<SceneObject>> pages;
    BOOST_DESCRIBE_CLASS(GiftsPopupController, (AnimatedPopupController), (), (), (tabs, pages))
};
Ref<GiftsPopupController> ShowGiftsPopup(GiftPopupMode mode = GiftPopupMode::Claim);

// The lobby's button for the gift centre, with the number of gifts to claim, or the time until the next one.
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
