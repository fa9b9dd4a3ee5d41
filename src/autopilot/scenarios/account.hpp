// The driver of the phases whose names begin with "auth_".
#pragma once

#include <functional>

#include "autopilot/driver/driver.hpp"
#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// Works the account panel as a player would. Its phases are listed below.
class ZARN_AuthAutopilot : public Driver {
public:
    static void Boot();
    explicit ZARN_AuthAutopilot(std::string name) : Driver(std::move(name)) {}

    /// Up to `limit` game seconds. It neither logs nor fails: the caller looks at the state after.
    static Steps Wait(std::function<bool()> condition, float limit);
    /// The start scene waits for a sign-in: in test mode with its own form, unless the panel is
    /// open.
    static bool AsksForSignIn();
    /// Why the game has, or has not, been entered.
    static std::string Why();

    Steps Shot(std::string name);
    /// Asks for the account's state, and logs it.
    Steps AccountId(std::string tag);
    /// Presses a button of the panel, and gives whether the server has answered within `limit`.
    StepsOf<bool> Submit(std::string button, float limit);

    // What is typed into the forms.
    std::string login;
    std::string password;  ///< never logged
    std::string displayName;

private:
    StepsOf<bool> Play() override;
    std::string Echo(std::string_view text, std::string_view stamped) const override;
    Steps Linger() override;
};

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
