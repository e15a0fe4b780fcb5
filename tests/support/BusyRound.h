#pragma once
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/Sprite.h"
#include "engine/World.h"

// The busiest screen that a player gets to see: four cards, the table of all numbers, the called balls on their way,
// and a bar full of counters. What it costs is measured, so it stands here without any game around it.
class BusyRound {
public:
    BusyRound()
    {
        auto cards = AddPanel("cards", 0);
        for(int card = 0; card < 4; ++card)
            for(int cell = 0; cell < 25; ++cell) {
                engine::Vector2 at{card * 620.f - 1200 + cell % 5 * 114.f, 300 - cell / 5 * 168.f};
                auto shown = AddSprite(cards, "cell_tall", at, 0);
                AddLabel(shown, std::to_string(cell * 3 + 1), "cell", {0, 10}, {100, 70}, 1);
                AddLabel(shown, "x2", "paper", {0, -50}, {100, 40}, 1);
            }
        auto table = AddPanel("table", 1);
        for(int number = 0; number < 75; ++number)
            AddLabel(table, std::to_string(number + 1), "night", {number % 15 * 102.f - 714, number / 15 * -104.f - 200}, {92, 92}, 0);
        auto rail = AddPanel("balls", 2);
        for(int ball = 0; ball < 20; ++ball) {
            balls.push_back(AddSprite(rail, fmt::format("ball_{}", "bingo"[ball % 5]), {ball * 120.f - 1140, 560}, ball * 2));
            AddLabel(balls.back(), std::to_string(ball * 3 + 10), "ball", {}, {120, 80}, ball * 2 + 1);
        }
        auto bar = AddPanel("bar", 3);
        for(int counter = 0; counter < 12; ++counter) {
            auto pill = AddSprite(bar, "hud_pill", {counter * 200.f - 1100, 660}, 0);
            counters.push_back(AddLabel(pill, std::to_string(1000 + counter * 777), "counter", {}, {150, 60}, 1)->Get<engine::Label>());
        }
    }

    // One frame's worth of play.
    void Play()
    {
        ++frame;
        for(std::size_t i = 0; i < balls.size(); ++i)
            balls[i]->SetPosition(engine::Vector3(float((frame * 3 + int(i) * 120) % 2400) - 1200, 560 + float(frame % 7)));
        counters[std::size_t(frame) % counters.size()]->SetText(std::to_string(1000 + frame * 7 % 9000));
    }

private:
    static engine::Ref<engine::SceneObject> AddPanel(const std::string& name, int depth)
    {
        auto object = engine::world.Create(name);
        object->Add<engine::Panel>()->SetDepth(depth);
        return object;
    }
    static engine::Ref<engine::SceneObject> AddSprite(engine::Ref<engine::SceneObject> parent, const std::string& picture, engine::Vector2 at, int depth)
    {
        auto object = engine::world.Create(picture, parent);
        object->SetPosition(at);
        auto sprite = object->Add<engine::Sprite>();
        sprite->SetPicture(picture);
        sprite->SetDepth(depth);
        return object;
    }
    static engine::Ref<engine::SceneObject> AddLabel(engine::Ref<engine::SceneObject> parent, const std::string& text, const std::string& style, engine::Vector2 at, engine::Vector2 size, int depth)
    {
        auto object = engine::world.Create("label", parent);
        object->SetPosition(at);
        auto label = object->Add<engine::Label>();
        label->SetStyle(style);
        label->SetText(text);
        label->SetSize(size);
        label->SetDepth(depth);
        return object;
    }

    std::vector<engine::Ref<engine::SceneObject>> balls;
    std::vector<engine::Ref<engine::Label>> counters;
    int frame = 0;
};
