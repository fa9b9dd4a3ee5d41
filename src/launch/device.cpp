#include "launch/device.hpp"

#include <fmt/format.h>

#include "core/log.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/preferences.hpp"
#include "launch/hooks.hpp"
#include "launch/launch_words.hpp"
#include "launch/option.hpp"
#include "launch/profile.hpp"

namespace Orvessa::Keepwright {
namespace {

// ---- The device

struct Identity {
    bool _test = false;
    bool _prod = false;
    std::string _id;
};

std::optional<Identity> identity;

/// Test mode, in which the game has its own device id, account and preferences.
constexpr OnWhenGiven AsksForTestMode{"-zarnslice"};

/// What players get; the default profile gives it.
constexpr OnWhenGiven AsksForProduction{"-zarnprod"};

/// Which test device this is.
constexpr TextOption TestDeviceName{"-zarndevice", "01"};

const Identity& TheIdentity() {
    if (!identity) {
        const bool test = AsksForTestMode();
        identity = {._test = test,
                    ._prod = AsksForProduction(),
                    ._id = test ? "ZARN_SLICE_TEST_" + TestDeviceName() : Platform().deviceId};
    }
    return *identity;
}

// ---- The server's address

/// Names the preference and the text resource that may hold it.
constexpr const char* kName = "ZARN_SERVER";

std::optional<std::string> cached;  ///< what the first search has found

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

std::string ZARN_Device::Arg(std::string_view key, std::string_view fallback) {
    return WordAfterFirst(ZARN_Profile::Args(), key).value_or(std::string(fallback));
}

float ZARN_Device::ArgF(std::string_view key, float fallback) {
    return Parse::Float(Arg(key)).value_or(fallback);
}

bool ZARN_Device::TestMode() {
    return TheIdentity()._test;
}

bool ZARN_Device::Prod() {
    return TheIdentity()._prod;
}

const std::string& ZARN_Device::Id() {
    return TheIdentity()._id;
}

std::string ZARN_Device::Key(std::string_view key) {
    return TestMode() ? fmt::format("zarntest_{}_{}", TestDeviceName(), key) : std::string(key);
}

void ZARN_Device::Forget() {
    identity.reset();
}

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
