#pragma once
#include "engine/Common.h"

namespace bingo {

struct UrlUtilities {
    // The last part of an address's path, as it stands there: empty when the path ends with a slash. A text that is no
    // whole address comes back unchanged.
    static std::string GetFileNameByUrl(const std::string& url);
};

}
