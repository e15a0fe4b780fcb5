#pragma once
#include "engine/Panel.h"
#include "engine/Sprite.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// The place of an object on screens of one aspect ratio. Ratios are compared in hundredths: 16:9 is 1.78.
struct FitPositionBase {
    Vector2 AspectRatio{16, 9};
    float Factor() const;
};
BOOST_DESCRIBE_STRUCT(FitPositionBase, (), (AspectRatio))

struct FitPosition : FitPositionBase {
    Vector3 LocalPosition;
    Vector3 Scale{1, 1, 1};
};
BOOST_DESCRIBE_STRUCT(FitPosition, (FitPositionBase), (LocalPosition, Scale))

struct FitPanelPosition : FitPositionBase {
    Vector2 panelSize;
};
BOOST_DESCRIBE_STRUCT(FitPanelPosition, (FitPositionBase), (panelSize))

struct FitSpritePosition : FitPositionBase {
    Vector2 spriteSize;
};
BOOST_DESCRIBE_STRUCT(FitSpritePosition, (FitPositionBase), (spriteSize))

// The first entry that is wide enough for the factor, in the order in which they are written; if there is none, the nearest.
template<class Entry> const Entry* ChoosePosition(float factor, const std::vector<Entry>& entries)
{
    auto hundredths = [](float value) { return std::lround(value * 100); };
    long screen = hundredths(factor), least = std::numeric_limits<long>::max();
    const Entry* nearest = nullptr;
    for(auto& entry : entries) {
        if(entry.AspectRatio.y <= 0) continue;
        long own = hundredths(entry.Factor()), away = std::abs(own - screen);
        if(own + 1 >= screen) return &entry;
        if(away < least) nearest = &entry, least = away;
    }
    return nearest;
}

// Moves its object to the place that fits the screen's aspect ratio.
class AspectRatioFitter : public Component {
public:
    virtual void Fit();

protected:
    void OnCreated() override;
    template<class Entry> const Entry* Choose(const std::vector<Entry>& entries) const { return ChoosePosition(factor, entries); }

private:
    void OnScreenResized();

    std::vector<FitPosition> fitPositions;
    float factor = 0;
    BOOST_DESCRIBE_CLASS(AspectRatioFitter, (Component), (), (), (fitPositions))
};

class AspectRatioPanelFitter : public AspectRatioFitter { // also sets the size of its panel
public:
    void Fit() override;

protected:
    void OnCreated() override;

private:
    std::vector<FitPanelPosition> fitPanelPositions;
    Ref<Panel> panel;
    BOOST_DESCRIBE_CLASS(AspectRatioPanelFitter, (AspectRatioFitter), (), (), (fitPanelPositions))
};

class AspectRatioSpriteFitter : public AspectRatioFitter { // also sets the size of its sprite
public:
    void Fit() override;

protected:
    void OnCreated() override;

private:
    std::vector<FitSpritePosition> fitSpritePositions;
    Ref<Sprite> sprite;
    BOOST_DESCRIBE_CLASS(AspectRatioSpriteFitter, (AspectRatioFitter), (), (), (fitSpritePositions))
};

// Like AspectRatioFitter, but it can also place the object between two entries, and the entries can change at any time.
class AspectRatioPosition : public Component {
public:
    void SetInterpolation(bool value);
    float Factor() const { return factor; } // of the screen

    void Reposition();
    static const FitPosition* GetNearestPosition(float aspectRatio, const std::vector<FitPosition>& fitPositions);
    void ChangePositions(std::map<float, FitPosition> newPositionsByFactor, bool animated, bool force);

protected:
    void OnCreated() override;

private:
    void RepositionToNearest(bool animated, bool force);
    void Interpolate();
    void Apply(Vector3 place, Vector3 scale);

    bool interpolation = false;
    std::vector<FitPosition> positions;
    std::map<float, FitPosition> positionsByFactor;
    std::optional<std::size_t> current; // the position in use
    float factor = 0;
    bool wasAwake = false;
    BOOST_DESCRIBE_CLASS(AspectRatioPosition, (Component), (), (), (interpolation, positions))
};

}
