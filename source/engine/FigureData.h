#pragma once
#include "engine/Math.h"
#include "engine/Tween.h"

namespace engine {

// How one part of a figure differs from its pose at rest. Lengths are pixels of the figure's drawing, x
// right and y down; degrees are clockwise.
struct FigurePose {
    float x = 0, y = 0, turn = 0, sx = 1, sy = 1;
    int shows = -1, order = 0; // which of its pictures, and how far in front
};

// What all figures of a name share: their parts and acts, as resources/figures/NAME.json has them.
struct FigureData {
    struct Picture { std::string name, sprite; Vector2 pivot, size; float turn; };
    struct Part {
        std::string name;
        int parent; // always an earlier part; -1: the ground between the feet
        Vector2 place;  // of its joint, from the parent's joint
        float turn;
        bool isUpright; // hangs straight down, however its parent is turned
        std::vector<Picture> pictures;
    };
    struct Key { float time; Ease ease; std::vector<FigurePose> pose; }; // the ease of the way to the next one
    struct Event { float time; std::string what; int hides; };           // `hides`: the part that the game shows from then on
    struct Act { std::string name; bool loops; float length; std::vector<Key> keys; std::vector<Event> events; };

    Vector2 size;
    std::vector<Part> parts;
    std::vector<FigurePose> rest;
    std::vector<Act> acts;
    int idle = -1;                  // what it does between all other acts
    int mouth = -1;                 // the part that talks
    std::vector<int> mouthPictures; // shown in turn

    int FindPart(std::string_view name) const;
    int FindAct(std::string_view name) const;

    // A missing or broken file gives a line in the log and a figure without parts.
    static std::shared_ptr<const FigureData> Find(const std::string& name);
};

}
