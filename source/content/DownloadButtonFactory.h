#pragma once
#include "engine/SceneObject.h"

namespace bingo {

using namespace engine;

class DownloadConsentIndicator;
class PreloadProgressView;

// Makes the badge and the progress views of a download, in the style of the player's present lobby. With depth 0 they lie right
// above the panel that contains them. When one can't be made, it logs the reason and returns null.
class DownloadButtonFactory {
public:
    static Ref<DownloadConsentIndicator> CreateSizeIndicator(Ref<SceneObject> parent, float megabytes, int depth);
    static Ref<PreloadProgressView> CreatePreloadProgressViewCompact(Ref<SceneObject> parent, int depth);
    static Ref<PreloadProgressView> CreatePreloadProgressView(Ref<SceneObject> parent, int depth);
};

}
