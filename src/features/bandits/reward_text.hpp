#pragma once

#include <string>

#include "data/bandit_state.hpp"

namespace Orvessa::Keepwright {

/// How the fight went, what it brought, and after a defeat what to try next.
std::string RewardText(const ZarnBanditResult& result);

}  // namespace Orvessa::Keepwright
