#pragma once
#include "engine/Event.h"

namespace bingo {

// Whether the remote services can be used. On this machine their stand-ins always can.
class FirebaseAnalytic {
public:
    static bool IsDependenciesChecked() { return true; }
    static bool IsFirebaseAvailable() { return true; }
};

// The second analytics service; push messages and the welcome for returning players wait for it.
class DevToDevAnalytic {
public:
    inline static engine::Event<> Initialized;
    static bool IsInitialized() { return true; }
};

}
