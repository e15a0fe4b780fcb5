#pragma once
#include "core/InstallReferrerHandler.h"

namespace bingo {

// A player who was invited by another game of this company gets at least the balances that he had there, and some extra coins.
struct InstallReferrerApplier {
    static void Apply(const InstallReferrerHandler::ReferrerParams& brought);
    static engine::Task<bool> ProcessAsync(engine::CancelToken token); // happens once; always false, so other news can follow
};

}
