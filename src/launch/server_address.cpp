#include "launch/server_address.hpp"

#include "core/log.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/preferences.hpp"
#include "launch/hooks.hpp"
#include "launch/launch_words.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Of the preference and of the resource alike.
constexpr const char* kName = "ZARN_SERVER";

std::optional<std::string> cached;

std::string Search() {
    // Not the merged options: a link to the web page must not choose where a player signs in.
    std::string address = WordAfterLast(Application::Arguments(), "-zarnserver").value_or("");
    if (address.empty()) {
        address = Preferences::GetString(kName);
    }
    if (address.empty()) {
        address = Strings::Trim(LaunchHooks::loadText(kName));
    }
    return address;
}

/// The last colon, unless the address begins with it.
std::size_t PortColon(std::string_view address) {
    const std::size_t colon = address.rfind(':');
    return colon == 0 ? std::string_view::npos : colon;
}

}  // namespace

std::string ZARN_ServerAddr::Raw() {
    if (!cached) {
        cached = Search();
        if (!cached->empty()) {
            Log::Info("[NET] game server = {}", *cached);
        }
    }
    return *cached;
}

std::string ZARN_ServerAddr::Ip(std::string_view fallback) {
    const std::string address = Raw();
    return address.empty() ? std::string(fallback) : address.substr(0, PortColon(address));
}

int ZARN_ServerAddr::Port(int fallback) {
    const std::string address = Raw();
    const std::size_t colon = PortColon(address);
    if (colon == std::string_view::npos) {
        return fallback;
    }
    return Parse::Int(address.substr(colon + 1)).value_or(fallback);
}

void ZARN_ServerAddr::Set(std::string_view ipPort) {
    Preferences::SetString(kName, ipPort);
    Preferences::Save();
    Forget();
}

void ZARN_ServerAddr::Forget() {
    cached.reset();
}

}  // namespace Orvessa::Keepwright
