#pragma once
#include "content/PackDoor.h"
#include "progression/QuestPicture.h"

namespace bingo {

// The way to the map from the lobby, under the quest's own sign; without a quest there is none. What the map needs is asked for
// here. When the quest's time has run out, it tells how far the player has come.
class QuestButtonController : public Component {
public:
    void OnQuestClick();

protected:
    void OnFirstFrame() override;

private:
    void UpdateQuestButtonView();
    void Open();

    Ref<QuestPicture> questIcon;
    Ref<PackDoor> download;
    BOOST_DESCRIBE_CLASS(QuestButtonController, (Component), (OnQuestClick), (), (questIcon, download))
};

}
