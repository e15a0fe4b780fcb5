#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

class AssetBundlesLoadersQueue;
class Game;
struct QuestTasksConfig;

// A picture that a quest brings in a content pack, where it is wanted on a screen: a template of the pack, or one of its sprites.
// What has no pack ships.
class QuestPicture : public Component {
public:
    void Show(const std::string& url, const std::vector<std::string>& assets, const std::string& picture); // the first asset that the pack has
    void ShowIcon(const QuestTasksConfig& quest);         // of its door
    void ShowProgressIcon(const QuestTasksConfig& quest); // beside its tasks
    void ShowRoom(const Game& game);

private:
    void OnPackLoaded(const std::string& url);
    void Place();

    Ref<Sprite> picture;
    Ref<SceneObject> splash; // meanwhile
    std::string complaint = "Bundle loading failed."; // of a pack that lacks it

    std::string packUrl, pictureName;
    std::vector<std::string> assets;
    Ref<AssetBundlesLoadersQueue> queue;
    Ref<SceneObject> made;

    BOOST_DESCRIBE_CLASS(QuestPicture, (Component), (), (), (picture, splash, complaint))
};

// A room of the quest: its picture in a frame, under its name.
class QuestPortraitView : public Component {
public:
    void Initialize(const Game& game);

private:
    Ref<QuestPicture> portrait;
    Ref<Label> title;

    BOOST_DESCRIBE_CLASS(QuestPortraitView, (Component), (), (), (portrait, title))
};

// The quest's icon where a way leads back to it: only while one of its rooms is being played.
class QuestSettingsButtonView : public Component {
protected:
    void OnFirstFrame() override;

private:
    Ref<QuestPicture> icon;

    BOOST_DESCRIBE_CLASS(QuestSettingsButtonView, (Component), (), (), (icon))
};

}
