/*
 * Switches pooled objects between use and rest, and resets or measures the scroll views of long
 * lists.
 */
#include "ui/Pool.h"
#include "engine/Panel.h"
#include "engine/ScrollView.h"

namespace bingo {

void PoolableObject::Use()
{
    isFree = false;
    SetActive(true);
}

void PoolableObject::Free()
{
    isFree = true;
    SetActive(false);
}

void UIScrollViewUtilities::ResetScrollView(ScrollView& scrollView)
{
    auto& panel = scrollView.GetPanel();
    panel.Owner().SetPosition({});
    panel.SetClipOffset({});
    scrollView.DisableSpring();
    scrollView.ResetPosition();
}

bool UIScrollViewUtilities::IsContentSizeBiggerViewSize(ScrollView& scrollView, bool invalidateBounds)
{
    if(invalidateBounds) scrollView.ForgetBounds();
    auto& panel = scrollView.GetPanel();
    float half = std::floor(std::nearbyint(panel.FinalClipRegion().height) / 2); // in whole units, the same above and below
    // A height of 401 gives a half of 200; a softness of 10 leaves 190, so content higher than 380
    // counts as bigger.
    if(panel.GetClipping() == Clipping::Soft) half -= panel.Softness().y;
    return half * 2 < scrollView.Bounds().height;
}

}
