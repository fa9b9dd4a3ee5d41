#include "launch/device.hpp"

#include <fmt/format.h>

#include "core/parse.hpp"
#include "engine/platform/platform_facts.hpp"
#include "launch/option.hpp"
#include "launch/profile.hpp"

namespace Orvessa::Keepwright {
namespace {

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

}  // namespace Orvessa::Keepwright
