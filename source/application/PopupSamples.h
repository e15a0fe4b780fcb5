#pragma once
#include "ui/PopupController.h"

namespace bingo {

// Opens a popup with sample data, if it needs any.
Ref<PopupController> ShowSample(const std::string& path);

}
