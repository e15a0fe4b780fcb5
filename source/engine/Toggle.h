#pragma once
#include "engine/Collider.h"
#include "engine/Template.h"

namespace engine {

// On or off. In a group (any number but 0), switching one on switches the others off.
class Toggle : public Component, public TouchListener {
public:
    // Raised for changes by code, too, and for each toggle that a group switches off. A change that comes before anyone
    // listens is raised after the first frame's hooks: so a list can choose its entry while it is being made.
    Event<> changed;

    bool Value() const { return value; }
    void SetValue(bool next, bool notify = true);
    void SetStartsActive(bool next) { startsActive = next; }
    int Group() const { return group; }
    void SetGroup(int next) { group = next; }
    static Toggle* Current() { return current; } // the one whose `changed` is being raised
    static const std::vector<Toggle*>& All() { return all; }

    void OnClick() override;

protected:
    void OnCreated() override;
    void OnEnabled() override { all.push_back(this); }
    void OnFirstFrame() override;
    void OnDisabled() override { std::erase(all, this); }
    void OnChanged() override { Show(); }

private:
    void Show();
    void Tell();

    bool value = false, startsActive = false;
    int group = 0;
    Optional<SceneObject> mark; // shown while it is on
    std::string onPicture, offPicture; // of its sprite

    bool untold = false;
    inline static Toggle* current = nullptr;
    inline static std::vector<Toggle*> all;

    BOOST_DESCRIBE_CLASS(Toggle, (Component), (changed), (), (value, startsActive, group, mark, onPicture, offPicture))
};

}
