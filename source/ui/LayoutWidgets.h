#pragma once
#include "engine/Grid.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/ScrollView.h"

namespace bingo {

using namespace engine;

// A row of things that need not be its children. Who is switched off leaves no gap.
class GlobalGrid : public Component {
public:
    void Reposition();

private:
    std::vector<Ref<SceneObject>> elements;
    float startPosition = 0, interval = 0;
    BOOST_DESCRIBE_CLASS(GlobalGrid, (Component), (Reposition), (), (elements, startPosition, interval))
};

// Makes a target smaller, or larger, until it fits over the reference.
class Scaler : public Component {
public:
    enum class UpdateMode { Table, FixedStep };
    enum class ScaleMode { Width, Height, Min, Max, Fill };
    void Resize();

protected:
    void OnFirstFrame() override;
    void FixedUpdate() override { if(currentMode == UpdateMode::FixedStep) Resize(); }

private:
    void OnRepositioned() { if(currentMode == UpdateMode::Table) Resize(); }

    Ref<SceneObject> target;
    Ref<Widget> reference;
    Optional<engine::Table> table;
    UpdateMode currentMode = UpdateMode::Table;
    ScaleMode scaleMode = ScaleMode::Width;
    float maxScale = 1;
    BOOST_DESCRIBE_CLASS(Scaler, (Component), (), (), (target, reference, table, currentMode, scaleMode, maxScale))
};
BOOST_DESCRIBE_ENUM(Scaler::UpdateMode, Table, FixedStep)
BOOST_DESCRIBE_ENUM(Scaler::ScaleMode, Width, Height, Min, Max, Fill)

// One column, in which everyone keeps his own place from left to right.
class UIVerticalTable : public Table {
protected:
    void Place(const std::vector<Ref<SceneObject>>& children) override;
    BOOST_DESCRIBE_CLASS(UIVerticalTable, (Table), (), (), ())
};

}
