// The account's state, which every answer to an account operation carries.
#pragma once

#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// One signed-in device.
struct ZarnAuthDevice {
    std::string device;    ///< its label
    std::string lastSeen;  ///< ready to show
    bool current = false;
};
RECORD(ZarnAuthDevice, device, lastSeen, current);

struct ZarnAuthState {
    bool hasResult = false;  ///< false when the answer only refreshes the state
    bool ok = false;
    std::string code;
    std::string message;  ///< for the player
    std::string token;    ///< a new sign-in token, if one is handed out
    std::int64_t accountId = 0;
    std::string displayName;  ///< plain text, not Base64
    bool linked = false;      ///< the account has a login name and a password
    std::string loginName;
    std::string email;
    bool emailVerified = false;
    int sessions = 0;
    std::vector<ZarnAuthDevice> devices;
    int lockSeconds = 0;  ///< until the password may be tried again
};
RECORD(ZarnAuthState, hasResult, ok, code, message, token, accountId, displayName, linked,
       loginName, email, emailVerified, sessions, devices, lockSeconds);

}  // namespace Orvessa::Keepwright
