#pragma once
#include "engine/Grid.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/ScrollView.h"

namespace bingo {

using namespace engine;

// Covers the whole window of its panel, and a little more.
class AnchorSetter : public Component {
protected:
    void OnFirstFrame() override;

private:
    Ref<Widget> widget;
    BOOST_DESCRIBE_CLASS(AnchorSetter, (Component), (), (), (widget))
};

// A row of things that need not be its children. Inactive objects leave no gap.
class GlobalGrid : public Component {
public:
    void Reposition();

private:
    std::vector<Ref<SceneObject>> elements;
    float startPosition = 0, interval = 0;
    BOOST_DESCRIBE_CLASS(GlobalGrid, (Component), (Reposition), (), (elements, startPosition, interval))
};

// Words that had to become too narrow to be read are better not shown.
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

// Puts a panel so many depths above the one in which it lies.
class PanelRelativeParentDepth : public Component {
protected:
    void OnCreated() override;

private:
    Ref<Panel> panel;
    int relativeDepth = 0;
    BOOST_DESCRIBE_CLASS(PanelRelativeParentDepth, (Component), (), (), (panel, relativeDepth))
};

// Shows what its panel holds beyond the window, too.
class SafeAreaPanel : public Component {
protected:
    void OnFirstFrame() override { Get<Panel>()->SetClipping(Clipping::None); }
    BOOST_DESCRIBE_CLASS(SafeAreaPanel, (Component), (), (), ())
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

// Grows and shrinks with another object.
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

// Lays out whatever sets the children here: the grid, else the table.
class UIReposition : public Component {
public:
    void RepositionNow(); // in this frame, once
    void Reposition();    // inside the call

private:
    Optional<Grid> grid;
    Optional<Table> table;
    BOOST_DESCRIBE_CLASS(UIReposition, (Component), (Reposition, RepositionNow), (), (grid, table))
};

// A layer of a background: what is far away moves less.
struct ParallaxLayer {
    Ref<SceneObject> transform;
    float factor = 0; // of the list's own way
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

// One column, in which everyone keeps his own place from left to right.
class UIVerticalTable : public Table {
protected:
    void Place(const std::vector<Ref<SceneObject>>& children) override;
    BOOST_DESCRIBE_CLASS(UIVerticalTable, (Table), (), (), ())
};

}
