#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

class AssetBundlesLoadersQueue;
class Game;
struct QuestTasksConfig;

// Shows one of a quest's pictures: a template or a sprite from a content pack, or a sprite that ships with the game.
class QuestPicture : public Component {
public:
    // Shows the first of the assets that the pack has.
    void Show(const std::string& url, const std::vector<std::string>& assets, const std::string& picture);
    void ShowIcon(const QuestTasksConfig& quest);         // for the lobby's button
    void ShowProgressIcon(const QuestTasksConfig& quest); // beside its tasks
    void ShowRoom(const Game& game);

private:
    void OnPackLoaded(const std::string& url);
    void Place();

    Ref<Sprite> picture;
    Ref<SceneObject> splash; // shown until the picture is loaded
    std::string complaint = "Bundle loading failed."; // logged when the picture is missing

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

// The quest's icon on the button that leads back to the map. It shows only while one of the quest's rooms is played.
class QuestSettingsButtonView : public Component {
protected:
    void OnFirstFrame() override;

private:
    Ref<QuestPicture> icon;

    BOOST_DESCRIBE_CLASS(QuestSettingsButtonView, (Component), (), (), (icon))
};

}
