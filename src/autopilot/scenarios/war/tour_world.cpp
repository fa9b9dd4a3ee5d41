/*
 * Shows the world of a test war and what can happen to it: villages, light heroes, a burning hall,
 * siege engines, a bridge, water and chat. Most stations trigger something through a probe, then
 * wait before they photograph it. Several probes answer with an optional place, and an empty one
 * can end a station or skip a look. FireEngines hands its answer to the caller, and Chat takes
 * whether there was a stone, so the one has to run before the other.
 */
#include "autopilot/scenarios/war/frame_costs.hpp"
#include "autopilot/scenarios/war/tour.hpp"
#include "autopilot/scenarios/war/vehicle_dump.hpp"
#include "autopilot/scenarios/war/war_steps.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "realtime/war/control/war_camera.hpp"
#include "realtime/war/fights/fight_probes.hpp"
#include "realtime/war/fights/wading.hpp"
#include "realtime/war/probes.hpp"
#include "realtime/war/war.hpp"

namespace Orvessa::Keepwright::WarTour {
namespace {

using namespace KvProbes;

constexpr float kUsualZoom = 5.5f;

// Empty when no lab is active or the camera has no view to give; otherwise the view is turned into
// a place in the room.
std::optional<Vec3> ViewedPlace() {
    const std::optional<MpPoint> view =
        ZARN_MpLab::Active() ? ZARN_MpLab::I->Find<MpWarCamera>()->KvView() : std::nullopt;
    return view ? std::optional(InRoom(*view)) : std::nullopt;
}

}  // namespace

Steps LookAtVillages(Autopilot& run) {
    const ZARN_KvGround* ground =
        ZARN_MpLab::Active() ? ZARN_MpLab::I->Find<MpWar>()->land.kvG.get() : nullptr;
    if (ground == nullptr || ground->Plots.size() < 2) {
        co_return;
    }
    const Vec3 ally = InRoom(ground->Plots[1].Ground());
    ViewInWar(InRoom(ground->Plots.back().Ground()));
    co_await Seconds(3);
    co_await run.Shot("KVW_3B_LANG_DICH");
    ViewInWar(ally);
    co_await Seconds(3);
    co_await run.Shot("KVW_3C_LANG_DONG_MINH");
}

Steps LookAtLightHeroes(Autopilot& run) {
    constexpr int kFramesToSettle = 30;
    const std::optional<Vec3> hero = KvTestViewProxyHero();
    if (!hero) {
        co_return;
    }
    co_await Seconds(4);
    run.L("KV9 than nhe tuong may o {} | {}", PlaceText(hero), KvProxyInfo());
    co_await run.Shot("KVW_10_TUONG_THAN_NHE");
    for (int k = 0; k < 3; ++k) {
        for (int frame = 0; frame < kFramesToSettle; ++frame) {
            KvTestCenterProxy();
            co_await NextFrame();
        }
        // The call in the log centres once more, just before the picture, and its answer is what
        // gets logged.
        run.L("KV9b than nhe giua khung {}", KvTestCenterProxy());
        co_await run.Shot(fmt::format("KVW_10B_THAN_NHE_{}", k));
        co_await Seconds(0.5f);
    }
}

Steps BurnHall(Autopilot& run) {
    const std::optional<Vec3> hall = KvTestHallBurn();
    run.L("KV7 nha chinh chay {}", PlaceText(hall));
    if (!hall) {
        co_return;
    }
    ViewInWar(hall);
    co_await Seconds(5);
    co_await run.Shot("KVW_8_LANG_CHAY");
    run.L("KV10 nha co mau: {}", KvBldInfo());
    ZoomInWar(4.2f);
    co_await Seconds(1.5f);
    co_await run.Shot("KVW_8C_TEN_MAU_NHA");
    ZoomInWar(kUsualZoom);
    co_await KvPerf(run, "lang_chay", 4);
    ZoomInWar(9.5f);
    co_await Seconds(4);
    co_await run.Shot("KVW_8B_KHOI_TU_XA");
    co_await KvPerf(run, "xa_toi_da", 4);
    // Put back, as the stations that follow in the tour do not set the zoom until WatchFight goes
    // nearer.
    ZoomInWar(kUsualZoom);
}

StepsOf<std::optional<Vec3>> FireEngines(Autopilot& run) {
    ViewInWar(KvFirstMinePos());
    co_await Seconds(1.5f);
    const std::optional<Vec3> stone = KvTestSiegeShot();
    run.L("KV5 ban da thu {}", PlaceText(stone));
    run.L("KVVEH xem {}", KvTestViewVeh());
    co_await Seconds(1.5f);
    // This dump and the one after the twenty seconds form a pair: a mesh drawn in one and not in
    // the other changed in between.
    KvVehDump(run, "dat_camera");
    run.L("KVVEH giu 20 s de chup");
    co_await Seconds(20);
    KvVehDump(run, "sau_20s");
    co_return stone;
}

Steps BreakBridge(Autopilot& run) {
    constexpr int kStones = 3;
    KvTestBridgeHits(kStones);
    co_await Seconds(2.5f);
    co_await run.Shot("KVW_CAU_1");
    KvTestBridgeHits(kStones);
    co_await Seconds(0.5f);
    co_await run.Shot("KVW_CAU_2");
    co_await Seconds(2);
    co_await run.Shot("KVW_CAU_3");
    run.L("KVCAU sap {}", KvBridgeDown());
}

Steps Wade(Autopilot& run) {
    const std::optional<Vec3> ford = KvTestWade();
    run.L("KVNUOC loi toi {}", PlaceText(ford));
    const std::optional<Vec3> sea = KvTestSeaView();
    run.L("KVBIEN {}", PlaceText(sea));
    if (sea) {
        // Remembered before the camera goes to the sea, as the next call replaces the view.
        const std::optional<Vec3> back = ViewedPlace();
        ViewInWar(sea);
        co_await Seconds(2.5f);
        co_await run.Shot("KVW_BIEN");
        ViewInWar(back);
    }
    for (int k = 0; k < 8; ++k) {
        co_await Seconds(5);
        ViewInWar(ford);
        run.L("KVNUOC {} s | lan vang {} | quan o {}", 5 * (k + 1), Wading::KvWadeCount,
              PlaceText(KvFirstMinePos()));
        // Pictures are taken in the first two rounds, 5 and 10 seconds into the loop; the other
        // six rounds are only logged.
        if (k < 2) {
            co_await run.Shot(fmt::format("KVW_NUOC_{}", k));
        }
    }
}

Steps Chat(Autopilot& run, bool stoneThrown) {
    KvTestChat(/*quick=*/false);
    run.L("KVCHAT mau");
    co_await Seconds(13);
    KvTestChat(/*quick=*/true);
    run.L("KVCHAT nhanh");
    co_await Seconds(13);
    KvTestChat(/*quick=*/false);
    // Without a stone there is nothing of it to photograph, so the station ends right after the
    // third message.
    if (stoneThrown) {
        co_await Seconds(0.5f);
        co_await run.Shot("KVW_4B_DA_BAY");
        co_await Seconds(0.9f);
        co_await run.Shot("KVW_4C_DA_NO");
        co_await Seconds(1.5f);
        co_await run.Shot("KVW_4D_CHAY");
    }
}

}  // namespace Orvessa::Keepwright::WarTour
