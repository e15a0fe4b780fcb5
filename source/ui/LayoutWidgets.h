#pragma once
#include "engine/Grid.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/ScrollView.h"

namespace bingo {

using namespace engine;

// Makes a widget cover the whole window of its panel, and a little more.
class AnchorSetter : public Component {
protected:
    void OnFirstFrame() override;

private:
    Ref<Widget> widget;
    BOOST_DESCRIBE_CLASS(AnchorSetter, (Component), (), (), (widget))
};

// A row of objects that need not be its children. Inactive objects leave no gap.
class GlobalGrid : public Component {
public:
    void Reposition();

private:
    std::vector<Ref<SceneObject>> elements;
    float startPosition = 0, interval = 0;
    BOOST_DESCRIBE_CLASS(GlobalGrid, (Component), (Reposition), (), (elements, startPosition, interval))
};

// Hides a label that has become too narrow to be read.
class MinLabelSize : public Component {
protected:
    void OnFirstFrame() override;

private:
    void OnFilled(Widget*) { Check(); }
    void Check();

    Ref<Label> label;
    float minSize = 0;
    BOOST_DESCRIBE_CLASS(MinLabelSize, (Component), (), (), (label, minSize))
};

// Puts a panel the given number of depths above the panel that contains it.
class PanelRelativeParentDepth : public Component {
protected:
    void OnCreated() override;

private:
    Ref<Panel> panel;
    int relativeDepth = 0;
    BOOST_DESCRIBE_CLASS(PanelRelativeParentDepth, (Component), (), (), (panel, relativeDepth))
};

// Also shows the parts of its panel that lie beyond the panel's window.
class SafeAreaPanel : public Component {
protected:
    void OnFirstFrame() override { Get<Panel>()->SetClipping(Clipping::None); }
    BOOST_DESCRIBE_CLASS(SafeAreaPanel, (Component), (), (), ())
};

// Scales a target until it fits the reference.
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

// Copies the scale of another object.
class UIScaleCopier : public Component {
protected:
    void OnCreated() override { copied = Owner().Scale(); }
    void LateUpdate() override;

private:
    Ref<SceneObject> target;
    float threshold = 0.001f;
    Vector2 copied;
    BOOST_DESCRIBE_CLASS(UIScaleCopier, (Component), (), (), (target, threshold))
};

// Lays out the children: with the grid if there is one, else with the table.
class UIReposition : public Component {
public:
    void RepositionNow(); // later in this frame, once for all calls
    void Reposition();    // at once

private:
    Optional<Grid> grid;
    Optional<Table> table;
    BOOST_DESCRIBE_CLASS(UIReposition, (Component), (Reposition, RepositionNow), (), (grid, table))
};

// A layer of a background: what is far away moves less.
struct ParallaxLayer {
    Ref<SceneObject> transform;
    float factor = 0; // share of the list's own movement
    float minLocalPositionX = 0, maxLocalPositionX = 0;
};
BOOST_DESCRIBE_STRUCT(ParallaxLayer, (), (transform, factor, minLocalPositionX, maxLocalPositionX))

class UIParallax : public Component {
public:
    void SetScrollView(Ref<ScrollView> value) { scrollView = value; }

protected:
    void Update() override;

private:
    Optional<ScrollView> scrollView;
    std::vector<ParallaxLayer> layers;
    BOOST_DESCRIBE_CLASS(UIParallax, (Component), (), (), (scrollView, layers))
};

// A single column, in which each child keeps its own place from left to right.
class UIVerticalTable : public Table {
protected:
    void Place(const std::vector<Ref<SceneObject>>& children) override;
    BOOST_DESCRIBE_CLASS(UIVerticalTable, (Table), (), (), ())
};

}
