#pragma once
#include "engine/Button.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// The widgets of a popup. It finds them by name and reports clicks.
class PopupView : public Component {
public:
    Event<> CloseClicked;
    void OnCloseClick() { CloseClicked(); } // for buttons that a template binds

    Ref<Button> CloseButton() const { return closeButton; }

protected:
    void OnFirstFrame() override;

private:
    Optional<Button> closeButton;

    BOOST_DESCRIBE_CLASS(PopupView, (Component), (OnCloseClick), (), (closeButton))
};

}
