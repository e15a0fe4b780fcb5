/*
 * Does arithmetic on whole rewards by walking the described members of RewardItems, so an amount
 * added to that list takes part by itself. Add changes the object, the other two work on a copy.
 */
#include "core/RewardItems.h"
#include "core/MathUtility.h"
#include "core/Saturating.h"
#include <climits>

namespace bingo {

namespace {

// Passes the amount and its member pointer, with which the callback finds the same field in
// another reward.
template<class Change> void ForEachAmount(RewardItems& reward, const Change& change)
{
    boost::mp11::mp_for_each<boost::describe::describe_members<RewardItems, boost::describe::mod_public>>(
        [&](auto member) { change(reward.*member.pointer, member.pointer); });
}

}

void RewardItems::Add(const RewardItems& reward)
{
    ForEachAmount(*this, [&](int& amount, auto member) { amount = Plus(amount, reward.*member); });
}

RewardItems RewardItems::Subtract(const RewardItems& reward) const
{
    auto rest = *this;
    ForEachAmount(rest, [&](int& amount, auto member) {
        // Computed in 64 bits, then clamped: 0 - INT_MIN would overflow an int and becomes
        // INT_MAX.
        amount = int(std::clamp<std::int64_t>(std::int64_t(amount) - reward.*member, INT_MIN, INT_MAX));
    });
    return rest;
}

RewardItems RewardItems::Multiply(float multiplier) const
{
    auto result = *this;
    ForEachAmount(result, [&](int& amount, auto) { amount = MathUtility::Round(float(amount) * multiplier); });
    return result;
}

}
