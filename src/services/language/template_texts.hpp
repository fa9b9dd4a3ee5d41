#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

/// The Vietnamese for the fixed English words of the base screens: the opposite way to `ZARN_I18N`.
class ZARN_VI {
public:
    /// Case counts; spaces around the key do not.
    static std::optional<std::string> Get(std::string_view key);
    /// The key itself when it has no entry.
    static std::string Or(std::string_view key);
    static int Count();
};

}  // namespace Orvessa::Keepwright
