/*
 * Places, scales and sizes objects by the screen's aspect ratio, using lists of layouts that each
 * belong to one ratio. The fitters choose an entry on creation and again when the ratio changes;
 * the panel and sprite versions extend Fit with a size from a list of their own.
 * AspectRatioPosition answers each resize and either takes the nearest entry or, with
 * interpolation on, mixes the two around the current ratio.
 */
#include "ui/AspectRatio.h"
#include "core/Logger.h"
#include "engine/Class.h"
#include "engine/Screen.h"
#include "engine/Tween.h"
#include "ui/WidgetHelpers.h"

namespace bingo {

REGISTER(AspectRatioFitter);
REGISTER(AspectRatioPanelFitter);
REGISTER(AspectRatioSpriteFitter);
REGISTER(AspectRatioPosition);

// Rounded to hundredths, so that 16:9 gives 1.78 and 4:3 gives 1.33, and ratios that differ by
// less can share one key.
float FitPositionBase::Factor() const { return std::nearbyint(AspectRatio.x / AspectRatio.y * 100) / 100; }

// ---- Once

void AspectRatioFitter::OnCreated()
{
    screen.Resized.Add(this, &AspectRatioFitter::OnScreenResized);
    // The factor is stored before the first fit, as later resizes are compared with it.
    factor = WidgetTreeHelper::GetAspectRatioFactor();
    Fit();
}

void AspectRatioFitter::OnScreenResized() // only a desktop window can change its size
{
    if(std::exchange(factor, WidgetTreeHelper::GetAspectRatioFactor()) != factor) Fit();
}

void AspectRatioFitter::Fit()
{
    auto chosen = Choose(fitPositions);
    // Without a matching entry the object keeps its place and scale.
    if(!chosen) return;
    Owner().SetPosition(chosen->LocalPosition);
    Owner().SetScale(chosen->Scale);
}

void AspectRatioPanelFitter::OnCreated()
{
    panel = Get<Panel>();
    if(!panel) Logger::LogError("AspectRatioPanelFitter: the panel component cannot be found on " + Name());
    // Comes last because it calls Fit, which already needs the panel. If there is no panel, place
    // and scale are still set.
    AspectRatioFitter::OnCreated();
}

void AspectRatioPanelFitter::Fit()
{
    AspectRatioFitter::Fit();
    // This choice is separate from the one for the place, so the two lists may cover different
    // ratios.
    if(auto chosen = Choose(fitPanelPositions); chosen && panel) panel->SetRect(0, 0, chosen->panelSize.x, chosen->panelSize.y);
}

void AspectRatioSpriteFitter::OnCreated()
{
    sprite = Get<Sprite>();
    if(!sprite) Logger::LogError("AspectRatioSpriteFitter: the sprite component cannot be found on " + Name());
    // As with the panel, the sprite must be known before the base class fits for the first time.
    AspectRatioFitter::OnCreated();
}

void AspectRatioSpriteFitter::Fit()
{
    AspectRatioFitter::Fit();
    auto chosen = Choose(fitSpritePositions);
    // Fractions are cut off, not rounded: 120.9 becomes 120.
    if(chosen && sprite) sprite->SetSize({std::trunc(chosen->spriteSize.x), std::trunc(chosen->spriteSize.y)});
}

// ---- Whenever something changes

void AspectRatioPosition::OnCreated()
{
    // Entries without a height are left out, as their ratio would divide by zero. Of two entries
    // with the same rounded ratio, the later one stays.
    for(auto& position : positions) if(position.AspectRatio.y > 0) positionsByFactor[position.Factor()] = position;
    screen.Resized.Add(this, &AspectRatioPosition::Reposition);
    Reposition();
    // Set last: until then, SetInterpolation just stores its value, and the first Reposition uses
    // it.
    wasAwake = true;
}

void AspectRatioPosition::SetInterpolation(bool value)
{
    if(std::exchange(interpolation, value) != value && wasAwake) Reposition();
}

void AspectRatioPosition::Reposition()
{
    factor = WidgetTreeHelper::GetAspectRatioFactor();
    if(interpolation) Interpolate();
    else RepositionToNearest(false, false);
}

const FitPosition* AspectRatioPosition::GetNearestPosition(float aspectRatio, const std::vector<FitPosition>& fitPositions)
{
    return ChoosePosition(aspectRatio, fitPositions);
}

void AspectRatioPosition::ChangePositions(std::map<float, FitPosition> newPositionsByFactor, bool animated, bool force)
{
    positionsByFactor = std::move(newPositionsByFactor);
    factor = WidgetTreeHelper::GetAspectRatioFactor();
    RepositionToNearest(animated, force);
}

void AspectRatioPosition::RepositionToNearest(bool animated, bool force)
{
    auto chosen = GetNearestPosition(factor, positions);
    if(!chosen) return;
    // The pointer leads into the list of positions, so its distance from the start is the index.
    auto index = std::size_t(chosen - positions.data());
    // The same entry again changes nothing unless forced, so a small resize neither moves the
    // object nor starts a tween.
    if(std::exchange(current, index) == index && !force) return;
    if(!animated) return Apply(chosen->LocalPosition, chosen->Scale);
    PositionTween::Begin(Owner(), 0.3f, chosen->LocalPosition);
    ScaleTween::Begin(Owner(), 0.3f, chosen->Scale);
}

void AspectRatioPosition::Interpolate()
{
    if(positionsByFactor.empty()) return;
    auto upper = positionsByFactor.lower_bound(factor);
    // Past the largest ratio, the last entry is used.
    if(upper == positionsByFactor.end()) --upper;
    // Both ends are the same entry when the ratio is exactly on it or outside the range, so
    // nothing is extrapolated.
    auto lower = upper == positionsByFactor.begin() || upper->first <= factor ? upper : std::prev(upper);
    // Between 1.33 and 1.78, a factor of 1.5 gives 0.17 / 0.45, about 0.38 of the way. With equal
    // ends the way is 0, and the test avoids dividing by it.
    float way = upper->first - lower->first, share = way > 0 ? (factor - lower->first) / way : 0;
    Apply(Mix(lower->second.LocalPosition, upper->second.LocalPosition, share), Mix(lower->second.Scale, upper->second.Scale, share));
}

void AspectRatioPosition::Apply(Vector3 place, Vector3 scale)
{
    Owner().SetPosition(place);
    Owner().SetScale(scale);
}

}
