#pragma once

#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

/// Looks up launch options, and says which device this is and in which mode it runs.
class ZARN_Device {
public:
    /// The word after the first `key`, whatever it is; `fallback` when there is none.
    static std::string Arg(std::string_view key, std::string_view fallback = "");
    /// `Arg` as a number; `fallback` also when it does not parse.
    static float ArgF(std::string_view key, float fallback);

    static bool TestMode();
    static bool Prod();

    /// What requests carry as the device's id. In test mode it names the test device.
    static const std::string& Id();

    /// The preference key for `key`: each test device has its own.
    static std::string Key(std::string_view key);

    /// For tests: modes and id are worked out again.
    static void Forget();
};

/// The game server's address as "host:port". It comes from "-zarnserver" on the command line,
/// else from the preference "ZARN_SERVER", else from the text resource of that name.
class ZARN_ServerAddr {
public:
    /// Searched for once; empty when no source has one.
    static std::string Raw();

    /// The two halves of the address, or the fallback for a half that it lacks.
    static std::string Ip(std::string_view fallback);
    static int Port(int fallback);

    /// Stores the preference (empty for none). It counts from the next connection.
    static void Set(std::string_view ipPort);

    /// The next `Raw` searches again.
    static void Forget();
};

}  // namespace Orvessa::Keepwright
