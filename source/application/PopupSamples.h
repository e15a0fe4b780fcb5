#pragma once
#include "ui/PopupController.h"

namespace bingo {

// A popup as a player meets it, with something in it. What needs no more than its template opens as it is.
Ref<PopupController> ShowSample(const std::string& path);

}
