/*
 * Sends `td_ack` and `td_bag` to their routines; with any other phase it ends without doing
 * anything.
 */
#include "autopilot/combat/combat_phases.hpp"

namespace Orvessa::Keepwright {

Steps RunTechDebt(Autopilot& run) {
    if (run.phase == "td_ack") {
        co_await AckCases(run);
    } else if (run.phase == "td_bag") {
        co_await BagSale(run);
    }
}

}  // namespace Orvessa::Keepwright
