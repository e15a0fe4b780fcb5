#pragma once
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

struct PlayerData;

// The card of the player or a friend: levels, statistics, and the first day in the game.
class ProfileCard : public Component {
public:
    void Show(const PlayerData& data, const std::string& playFabId);
    void OnCopyClick(); // the id, to send it to a friend

private:
    void ShowLevel(const PlayerData& data);
    static int CountCompletedRooms(const PlayerData& data);

    std::string playFabId;
    Ref<Label> levelLabel, levelLabelVIP, totalBingosLabel, cardsPlayedLabel, completedRoomsLabel, collectionsCompletedLabel;
    Ref<Label> memberSinceDaysLabel, daysLabel, memberSinceLabel, userId;
    Ref<ProgressBar> levelProgressBar, levelProgressBarVIP;
    Ref<SceneObject> vipLevelGroup;
    bool showsAllCollections = false; // also their total
    BOOST_DESCRIBE_CLASS(ProfileCard, (Component), (OnCopyClick), (),
        (levelLabel, levelLabelVIP, totalBingosLabel, cardsPlayedLabel, completedRoomsLabel, collectionsCompletedLabel,
        memberSinceDaysLabel, daysLabel, memberSinceLabel, userId, levelProgressBar, levelProgressBarVIP, vipLevelGroup, showsAllCollections))
};

}
