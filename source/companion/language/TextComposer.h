#pragma once
#include "engine/Common.h"

namespace bingo {

// Tidies a line from the model before it is shown.
class TextComposer {
public:
    static std::string Compose(std::string_view text, std::string_view tone, const std::string& locale);
};

}
