#pragma once
#include "content/PackDoor.h"
#include "progression/QuestPicture.h"

namespace bingo {

// The lobby's button for the quest's map, with the quest's icon; hidden without a quest. It asks the player for the map's
// downloads. When the quest's time has run out, it shows how far he has come.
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
