#pragma once

#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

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
