// A golden arhat leaps out of the air and lands on the target.
#pragma once

namespace Orvessa::Keepwright::Skills {

/// With "-zarntlslamdemo N", an arhat comes down every N seconds of a battle.
void InstallSlamDemo();

}  // namespace Orvessa::Keepwright::Skills
