#pragma once
#include "engine/Common.h"

namespace bingo {

// The sum or product, or the nearest number that fits: a balance never wraps around.
template<std::signed_integral T> constexpr T Plus(T balance, std::type_identity_t<T> change)
{
    T sum;
    if(!__builtin_add_overflow(balance, change, &sum)) return sum;
    return change < 0 ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
}

template<std::signed_integral T> constexpr T Times(T amount, std::type_identity_t<T> count)
{
    T product;
    if(!__builtin_mul_overflow(amount, count, &product)) return product;
    return (amount < 0) != (count < 0) ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
}

}
