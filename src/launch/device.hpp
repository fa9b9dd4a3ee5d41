#pragma once

#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

/// Looks up launch options, and says which device this is and in which mode it runs.
class ZARN_Device {
public:
    /// The word after the first `key`, whatever it is; `fallback` when there is none.
    static std::string Arg(std::string_view key, std::string_view fallback = "");
    /// The same as a number; `fallback` also when it does not parse.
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

}  // namespace Orvessa::Keepwright
