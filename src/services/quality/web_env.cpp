#include "services/quality/web_env.hpp"

#include "core/numbers.hpp"
#include "engine/platform/platform_facts.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The page runs on an iPhone or iPad. The page itself gives these three.
constexpr OnWhenOne IsIOS{"-zarnios"};

/// How often the browser has killed the page.
constexpr IntegerOption Crashes{"-zarnwebcrash"};

/// The screen is touched, though the browser calls itself a computer's.
constexpr OnWhenOne HasTouch{"-zarntouch"};

}  // namespace

int ZARN_WebEnv::Flags() {
    return Crash() << 1 | (IOS() ? 1 : 0);
}

bool ZARN_WebEnv::IOS() {
    return IsIOS();
}

int ZARN_WebEnv::Crash() {
    constexpr int kHighestLevel = 3;
    return Clamp(Crashes(), 0, kHighestLevel);
}

bool ZARN_WebEnv::Touch() {
    return Platform().IsMobile() || HasTouch();
}

}  // namespace Orvessa::Keepwright
