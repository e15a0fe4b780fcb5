/*
 * Builds the download badge and the two progress views from templates. The public calls differ in
 * template name and component type, and share one helper that creates the element under the
 * parent, sets its layer and depth, and returns the component asked for. The size badge also gets
 * its number before it is returned.
 */
#include "content/DownloadButtonFactory.h"
#include "content/DownloadConsentIndicator.h"
#include "content/PreloadProgressView.h"
#include "core/Logger.h"
#include "engine/Panel.h"
#include "ui/DepthUtility.h"
#include "ui/PopupsManager.h"

namespace bingo {

namespace {

// The VIP lobby has its own version of each.
std::string GetPath(const std::string& element)
{
    auto popups = PopupsManager::Instance();
    // In VIP mode "PreloadSize" becomes "downloads/PreloadSizeVIP". Without a popups manager the
    // plain name is used.
    return "downloads/" + element + (popups && popups->CurrentMode() == XPMode::VIP ? "VIP" : "");
}

template<class T> Ref<T> CreatePreloadElement(Ref<SceneObject> parent, const std::string& path, int depth)
{
    if(!Templates::Has(path)) {
        Logger::LogError("Failed to load " + path + " from Resources", "UI");
        return {};
    }
    auto element = AddChild(Mould(path), parent);
    element->SetLayerBelow(parent->Layer());
    auto& ground = Panel::For(*parent);
    // Depth 0 stands for "not given": over a panel at depth 5 the element gets 6, while a given
    // depth of 20 stays 20.
    DepthUtility::SetDepth(*element, depth ? depth : ground.Depth() + 1, 1);
    // A depth taken from the containing panel goes with that panel's way of sorting, so the
    // setting is copied too.
    if(!depth) Panel::For(*element).SetUsesSortingOrder(ground.UsesSortingOrder());
    auto part = element->Get<T>();
    if(!part) Logger::LogError(path + " has nothing that shows a download", "UI");
    return part;
}

}

Ref<DownloadConsentIndicator> DownloadButtonFactory::CreateSizeIndicator(Ref<SceneObject> parent, float megabytes, int depth)
{
    auto indicator = CreatePreloadElement<DownloadConsentIndicator>(parent, GetPath("PreloadSize"), depth);
    if(indicator) indicator->Initialize(megabytes);
    return indicator;
}

Ref<PreloadProgressView> DownloadButtonFactory::CreatePreloadProgressViewCompact(Ref<SceneObject> parent, int depth)
{
    return CreatePreloadElement<PreloadProgressView>(parent, GetPath("PreloadProgress"), depth);
}

Ref<PreloadProgressView> DownloadButtonFactory::CreatePreloadProgressView(Ref<SceneObject> parent, int depth)
{
    return CreatePreloadElement<PreloadProgressView>(parent, GetPath("PreloadProgressBig"), depth);
}

}
