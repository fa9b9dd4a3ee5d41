// The driver of the phases whose names begin with "auth_".
#pragma once

#include <functional>

#include "autopilot/driver/driver.hpp"

namespace Orvessa::Keepwright {

/// Works the account panel as a player would. Its phases are in account_phases.hpp.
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

}  // namespace Orvessa::Keepwright
