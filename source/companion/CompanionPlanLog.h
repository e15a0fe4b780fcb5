#pragma once
#include "companion/CompanionRecords.h"

namespace bingo {

// Writes to the log what the owl is about to show.
namespace CompanionPlanLog {
void Write(const CompanionMessagePlan& plan, const std::string& uiType);
void Write(const CompanionChoicePlan& plan, const std::string& uiType);
void Write(const CompanionOfferPlan& plan, const std::string& uiType);
}

}
