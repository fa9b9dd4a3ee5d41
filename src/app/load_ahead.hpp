// Loads what the town's first frames need while the start scene's bar only marks time.
#pragma once

namespace Orvessa::Keepwright {

/// Nothing depends on it: whatever it has not reached when the bar ends is loaded at first use.
void InstallLoadAhead();

}  // namespace Orvessa::Keepwright
