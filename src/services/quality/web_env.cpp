#include "services/quality/web_env.hpp"

#include "core/numbers.hpp"
#include "core/parse.hpp"
#include "engine/platform/platform_facts.hpp"
#include "launch/device.hpp"

namespace Orvessa::Keepwright {

int ZARN_WebEnv::Flags() {
    return Crash() << 1 | (IOS() ? 1 : 0);
}

bool ZARN_WebEnv::IOS() {
    return ZARN_Device::Arg("-zarnios") == "1";
}

int ZARN_WebEnv::Crash() {
    constexpr int kHighestLevel = 3;
    return Clamp(Parse::Int(ZARN_Device::Arg("-zarnwebcrash")).value_or(0), 0, kHighestLevel);
}

bool ZARN_WebEnv::Touch() {
    return Platform().IsMobile() || ZARN_Device::Arg("-zarntouch") == "1";
}

}  // namespace Orvessa::Keepwright
