#pragma once
#include "engine/Button.h"

namespace bingo {

using namespace engine;

class DownloadConsentIndicator;

// Asks before a large download: how large it is, and a button to agree.
class DownloadConsentView : public Component {
public:
    Event<> DownloadClicked;
    void Show(float megabytes, int depth);
    void Hide() { SetActive(false); }

protected:
    void OnCreated() override;

private:
    void OnDownloadClick() { DownloadClicked(); }

    Ref<Button> downloadButton;
    Ref<SceneObject> sizeIconAnchor;
    Optional<DownloadConsentIndicator> indicator; // made when it is first shown

    BOOST_DESCRIBE_CLASS(DownloadConsentView, (Component), (), (), (downloadButton, sizeIconAnchor, indicator))
};

}
