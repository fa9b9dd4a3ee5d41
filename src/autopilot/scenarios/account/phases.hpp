// The phases of the account driver. All but the last need a device without a sign-in token.
#pragma once

#include "autopilot/scenarios/account/auth_autopilot.hpp"
#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// Registers, after two tries that the form turns down.
Steps AuthRegister(ZARN_AuthAutopilot& run);
/// Registers, and deletes the account: with a wrong password first.
Steps AuthDelete(ZARN_AuthAutopilot& run);
/// Registers over a connection that was cut without notice.
Steps AuthDrop(ZARN_AuthAutopilot& run);
/// Signs in to an account that another device has registered: with a wrong password first.
Steps AuthLogin(ZARN_AuthAutopilot& run);
/// A login name that nobody has is refused.
Steps AuthBad(ZARN_AuthAutopilot& run);
/// Enters by the stored token, at the start and again after a restart of the server.
Steps AuthResume(ZARN_AuthAutopilot& run);

inline constexpr PhaseRowOf<ZARN_AuthAutopilot> kAccountPhases[] = {
    {"auth_reg", AuthRegister}, {"auth_del", AuthDelete}, {"auth_drop", AuthDrop},
    {"auth_login", AuthLogin},  {"auth_bad", AuthBad},    {"auth_resume", AuthResume},
};

/// Fails the run, with a picture, and ends it.
Steps GiveUp(ZARN_AuthAutopilot& run);

}  // namespace Orvessa::Keepwright
