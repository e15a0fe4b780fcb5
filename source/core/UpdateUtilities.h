#pragma once
#include "engine/Common.h"

namespace bingo {

// Notices that the game has been updated since its last run.
class UpdateUtilities {
public:
    static bool IsUpdate(const std::string& applicationVersion);
    static void SaveVersion(const std::string& applicationVersion);
    static std::string TakeFormerVersion(); // the one before the last update; the first call forgets it

    // By their parts as numbers: "1.9" is lower than "1.10", and "1.2" lower than "1.2.0". A text that is no version fails.
    static bool IsLowerVersion(const std::string& version, const std::string& than);

private:
    inline static std::string formerVersion;
};

}
