#pragma once
#include "engine/SceneObject.h"

namespace bingo {

using namespace engine;

class DownloadConsentIndicator;
class PreloadProgressView;

// Makes what the screens show of a download, in the look of the lobby that the player is in. Without a depth it lies right above
// the panel on which it stands. A part that can't be made is a line in the log, and nothing comes back.
class DownloadButtonFactory {
public:
    static Ref<DownloadConsentIndicator> CreateSizeIndicator(Ref<SceneObject> parent, float megabytes, int depth);
    static Ref<PreloadProgressView> CreatePreloadProgressViewCompact(Ref<SceneObject> parent, int depth);
    static Ref<PreloadProgressView> CreatePreloadProgressView(Ref<SceneObject> parent, int depth);
};

}
