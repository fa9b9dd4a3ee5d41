/*
 * With its launch option on, Boot creates a persistent object that waits for the home screen,
 * enters a war room and then destroys itself.
 */
#include "realtime/queue/kv_auto_enter.hpp"

#include <fmt/format.h>

#include "core/random.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "realtime/doors.hpp"
#include "screens/hero/slice_ui.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnWhenOne EntersWar{"-zarnkventer"};

constexpr float kPatience = 120.0f;  // seconds for the town to load
constexpr float kSettling = 3.0f;

}  // namespace

void ZARN_KvAutoEnter::Boot() {
    if (EntersWar()) {
        CreatePersistent<ZARN_KvAutoEnter>("~KvAutoEnter");
    }
}

void ZARN_KvAutoEnter::Start() {
    Run(EnterOnceHome());
}

Steps ZARN_KvAutoEnter::EnterOnceHome() {
    const float latest = Time::Unscaled() + kPatience;
    // The wait ends after 120 unscaled seconds even if home never shows, and the room is entered
    // all the same.
    co_await Until([=] { return ZARN_SliceUI::AtHome() || Time::Unscaled() > latest; });
    co_await RealSeconds(kSettling);
    // Four random digits make the name, as in "kv4821@kv", so separate runs seldom meet in one
    // room.
    EnterWorldRoom(fmt::format("kv{}@kv", Random::Shared().Range(1000, 9999)));
    GetNode()->Destroy();
}

}  // namespace Orvessa::Keepwright
