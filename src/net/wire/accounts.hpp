// The messages of accounts: signing in, the account panel, and the settings. `LOGOUT` carries the
// device and has no answer; `RENAME` carries the name, in Base64.
#pragma once

#include <string_view>

#include "data/auth_state.hpp"
#include "data/initialization_data.hpp"
#include "net/wire/message.hpp"

namespace Orvessa::Keepwright {

// ---- `VERSION`: whether both ends run the same

inline constexpr int kProtocolVersion = 1;
/// The version of the game data that is compiled in.
inline constexpr std::string_view kDataVersion = "2026.10.30-1";

struct VersionRequest {
    std::int32_t protocol = kProtocolVersion;
    std::string data{kDataVersion};
    std::string marker;  ///< the fingerprint of the skill release table
    std::string build;   ///< "DEV" is only warned
    std::string commit;

    static auto Fields(auto& request) {
        return std::tie(request.protocol, request.data, request.marker, request.build,
                        request.commit);
    }
};

struct VersionAnswer {
    bool match = false;
    bool blocked = false;
    // What the server runs.
    std::int32_t protocol = kProtocolVersion;
    std::string data{kDataVersion};
    std::string marker;

    static auto Fields(auto& answer) {
        return std::tie(answer.match, answer.blocked, answer.protocol, answer.data, answer.marker);
    }
};

// ---- `AUTH`: signing a connection in

struct SignInRequest {
    std::string device;
    std::string token;  ///< empty to make an account for the device
    std::string name;   ///< of a new account, in Base64

    static auto Fields(auto& request) {
        return std::tie(request.device, request.token, request.name);
    }
};

struct SignInAnswer {
    PlainStatus status = PlainStatus::Refused;
    std::optional<Data::InitializationData> data;
    std::int32_t unreadReports = 0;

    static void Fields(auto& answer, const auto& pass) {
        pass(answer.status);
        if (answer.status == PlainStatus::Done) {
            pass(answer.data, answer.unreadReports);
        }
    }
};

// ---- `ACCOUNT`: the account panel

/// Each operation names its own three texts.
struct AccountRequest {
    AccountOperation operation = AccountOperation::STATUS;
    std::string a;
    std::string b;
    std::string c;
    std::string device;

    static auto Fields(auto& request) {
        return std::tie(request.operation, request.a, request.b, request.c, request.device);
    }
};

struct AccountAnswer {
    AccountOperation operation = AccountOperation::STATUS;
    ZarnAuthState state;

    static auto Fields(auto& answer) { return std::tie(answer.operation, answer.state); }
};

// ---- Codes by e-mail: `SENDCODE` and `CONFIRMCODE` recover an account, `EMAILCODE` and
// `EMAILCONFIRM` give the signed-in one an address

struct MailCodeRequest {
    std::string device;
    std::string email;

    static auto Fields(auto& request) { return std::tie(request.device, request.email); }
};

struct MailCodeConfirmation {
    std::string device;
    std::string email;
    std::string code;

    static auto Fields(auto& confirmation) {
        return std::tie(confirmation.device, confirmation.email, confirmation.code);
    }
};

enum class EmailStatus { Failed = 0, Done = 1, OfAnotherAccount = 3 };

struct MailCodeAnswer {
    EmailStatus status = EmailStatus::Failed;
    std::int32_t seconds = 0;  ///< until the code expires

    static auto Fields(auto& answer) { return std::tie(answer.status, answer.seconds); }
};

struct MailConfirmationAnswer {
    EmailStatus status = EmailStatus::Failed;
    std::string token;  ///< signs the recovered account in

    static auto Fields(auto& answer) { return std::tie(answer.status, answer.token); }
};

// ---- Settings

/// The answer to `RENAME`.
enum class RenameStatus { Invalid = 0, Renamed = 1, Taken = 2, Rude = 3 };

}  // namespace Orvessa::Keepwright
