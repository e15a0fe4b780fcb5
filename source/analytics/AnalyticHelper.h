#pragma once
#include "analytics/Analytic.h"

namespace bingo {

// The analytics for features that are handed their surroundings: a test gives them an ear of its own.
class IAnalyticHelper : public engine::Object {
public:
    virtual void SendEvent(const std::string& name, const EventParameters& parameters = {}) = 0;
    virtual void SendError(const std::string& name, const std::exception_ptr& failure) = 0;
};

class AnalyticHelper : public IAnalyticHelper {
public:
    void SendEvent(const std::string& name, const EventParameters& parameters) override { Analytic::SendEvent(name, parameters); }
    void SendError(const std::string& name, const std::exception_ptr& failure) override { Analytic::SendError(name, failure); }
};

}
