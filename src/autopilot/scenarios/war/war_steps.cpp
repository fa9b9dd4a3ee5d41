/*
 * Shared steps for scenarios that play in a war room: make a key, enter, buy, move the view and
 * leave. EnterWar and LeaveWar form a pair, since the first raises two static test flags that the
 * second lowers again. The view helpers do nothing when their target is absent, so a scenario can
 * call them without checking first.
 */
#include "autopilot/scenarios/war/war_steps.hpp"

#include "base/camera/camera_controller.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/probes.hpp"
#include "realtime/war/war_camera.hpp"

namespace Orvessa::Keepwright {

std::string NewTestRoom(const GameMode& mode, std::string_view name) {
    // The random number makes it unlikely that two runs with the same name share a room.
    return mode.RoomKey(fmt::format("{}{}", name, Random::Shared().Range(100, 999)));
}

Steps EnterWar(Autopilot& run, std::string room, float patience) {
    ZARN_MpLab::TestAuto = true;
    MpWarCamera::TestDrives = true;
    // The flags and the key are static, and have to be in place before Enter runs.
    ZARN_MpLab::KeyOverride = std::move(room);
    ZARN_MpLab::Enter(/*bot=*/false, /*world=*/true);
    co_await run.Require([] { return ZARN_MpLab::Active(); }, patience, "vao Kharu");
}

void LeaveWar() {
    ZARN_MpLab::TestAuto = false;
    MpWarCamera::TestDrives = false;
    ZARN_MpLab::Exit();
}

Steps BuyOneOfEach() {
    constexpr int kKinds[] = {0, 10, 4, 3};
    for (const int kind : kKinds) {
        KvProbes::KvTestBuy(kind);
        co_await Seconds(0.4f);
    }
}

void ViewInWar(std::optional<Vec3> place) {
    // Active is asked before the lab's instance is used.
    if (place && ZARN_MpLab::Active()) {
        ZARN_MpLab::I->Find<MpWarCamera>()->LookAt(OnFloor(*place));
    }
}

void ZoomInWar(float zoom) {
    if (CameraController::instanse) {
        CameraController::instanse->ZarnSetZoom(zoom);
    }
}

std::string PlaceText(std::optional<Vec3> place) {
    return place ? Format::Vector(*place, "0.0") : "";
}

}  // namespace Orvessa::Keepwright
