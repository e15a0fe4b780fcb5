/*
 * Builds a crowded scene in the global world, then changes a little of it each frame, as a round
 * would. The constructor lays out four panels at rising depths and keeps references to the balls
 * and the counter labels; Play moves those balls and rewrites one label per call. Rendering the
 * frame is left to the caller.
 */
#pragma once
#include "engine/Class.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/Sprite.h"
#include "engine/World.h"

namespace engine {

// The busiest screen of the game: four cards, the table of all numbers, the moving balls, and a bar full of counters. Benchmarks
// measure it alone, without the game.
class BusyRound {
public:
    BusyRound()
    {
        auto cards = AddPanel("cards", 0);
        for(int card = 0; card < 4; ++card)
            for(int cell = 0; cell < 25; ++cell) {
                // Columns are 114 apart, rows 128, and cards 620, which centres the whole: x runs
                // from -1158 to 3 * 620 + 4 * 114 - 1158 = 1158.
                Vector2 at{float(card * 620 + cell % 5 * 114 - 1158), float(280 - cell / 5 * 128)};
                auto shown = AddSprite(cards, "cell", at, {108, 0}, 0);
                AddLabel(shown, std::to_string(cell * 3 + 1), "cell", {-4, -8}, {90, 66}, 1);
                Field(*AddLabel(shown, "x2", "paper", {32, 36}, {90, 30}, 1), "fontSize").Set({26});
            }
        auto table = AddPanel("table", 1);
        for(int number = 0; number < 75; ++number)
            AddLabel(table, std::to_string(number + 1), "night", {number % 15 * 102.f - 714, number / 15 * -70.f - 370}, {92, 60}, 0);
        auto rail = AddPanel("balls", 2);
        for(int ball = 0; ball < 20; ++ball) {
            // Each ball takes two depths, its picture an even one and its number the odd one
            // above. So where balls overlap, a number stays below the next ball's picture. Ball 6
            // gets "ball_i" at depth 12, its number depth 13.
            balls.push_back(AddSprite(rail, fmt::format("ball_{}", "bingo"[ball % 5]), {}, {116, 0}, ball * 2));
            AddLabel(balls.back(), std::to_string(ball * 3 + 10), "ball", {}, {60, 50}, ball * 2 + 1);
        }
        auto bar = AddPanel("bar", 3);
        for(int counter = 0; counter < 12; ++counter) {
            auto pill = AddSprite(bar, "hud_pill", {float(counter * 212 - 1166), 650}, {208, 0}, 0);
            counters.push_back(AddLabel(pill, std::to_string(1000 + counter * 777), "counter", {}, {120, 44}, 1)->Get<Label>());
        }
    }

    // One frame's worth of play.
    void Play()
    {
        ++frame;
        // Twenty balls at 124 apart fill the 2480 of the path exactly, so they stay evenly spaced
        // when one wraps from the right end to the left. In frame 42 the last ball is at (126 +
        // 2356) % 2480 - 1240 = -1238.
        for(std::size_t i = 0; i < balls.size(); ++i)
            balls[i]->SetPosition({float((frame * 3 + int(i) * 124) % 2480 - 1240), 480});
        // The counters take turns, so a given label changes every twelfth frame. The value stays
        // between 1000 and 9999, always four digits.
        counters[std::size_t(frame) % counters.size()]->SetText(std::to_string(1000 + frame * 7 % 9000));
    }

private:
    static Ref<SceneObject> AddPanel(const std::string& name, int depth)
    {
        auto object = world.Create(name);
        object->Add<Panel>()->SetDepth(depth);
        return object;
    }
    static Ref<SceneObject> AddSprite(Ref<SceneObject> parent, const std::string& picture, Vector2 at, Vector2 size, int depth)
    {
        auto object = world.Create(picture, parent);
        object->SetPosition(at);
        auto sprite = object->Add<Sprite>();
        sprite->SetPicture(picture);
        sprite->SetSize(size);
        sprite->SetDepth(depth);
        return object;
    }
    static Ref<SceneObject> AddLabel(Ref<SceneObject> parent, const std::string& text, const std::string& style,
        Vector2 at, Vector2 size, int depth)
    {
        auto object = world.Create("label", parent);
        object->SetPosition(at);
        auto label = object->Add<Label>();
        label->SetStyle(style);
        label->SetText(text);
        label->SetSize(size);
        label->SetDepth(depth);
        return object;
    }

    std::vector<Ref<SceneObject>> balls;
    std::vector<Ref<Label>> counters;
    int frame = 0;
};

}
