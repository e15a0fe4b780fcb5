#pragma once
#include "core/InstallReferrerHandler.h"

namespace bingo {

// A player who comes from another game of the house finds at least what he had there, and a few coins more.
struct InstallReferrerApplier {
    static void Apply(const InstallReferrerHandler::ReferrerParams& brought);
    static engine::Task<bool> ProcessAsync(engine::CancelToken token); // once; never holds up the rest
};

}
