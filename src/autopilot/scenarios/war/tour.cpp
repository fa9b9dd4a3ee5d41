// The stations of the tour "kv_world". Each logs what it sees, and takes pictures.
#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/war/frame_costs.hpp"
#include "autopilot/scenarios/war/phases.hpp"
#include "autopilot/scenarios/war/war_steps.hpp"
#include "autopilot/steps/verdict.hpp"
#include "launch/device.hpp"
#include "net/wire/rooms/modes.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/fights/fight_probes.hpp"
#include "realtime/war/fights/war_fights.hpp"
#include "realtime/war/hud/troop_market.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/probes.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_camera.hpp"

namespace Orvessa::Keepwright {
using namespace KvProbes;
namespace {

// BurnHall comes back to this zoom after a closer or wider look, so the later stations start from
// it.
constexpr float kUsualZoom = 5.5f;

std::optional<Vec3> ViewedPlace() {
    const std::optional<MpPoint> view =
        ZARN_MpLab::Active() ? ZARN_MpLab::I->Find<MpWarCamera>()->KvView() : std::nullopt;
    return view ? std::optional(InRoom(*view)) : std::nullopt;
}

constexpr Vec3 kMiddle(240, 0, 160);  // of the map

std::string SquadPlace() {
    return PlaceText(KvFirstMinePos());
}

// Gives 0 without an active lab too, so a 0 in the log does not prove that nobody blinked.
int Blinks() {
    return ZARN_MpLab::Active() ? ZARN_MpLab::I->Find<MpBattlefield>()->match.KvNpcBlinks : 0;
}

Steps BuyTroops(Autopilot& run) {
    run.L("KV1 {}", KvStats());
    co_await run.Shot("KVW_1_LANG_NHA");
    co_await KvPerf(run, "lang_nha", 4);

    KvTestOpenBuyFirst();
    co_await Seconds(1);
    co_await run.Shot("KVW_2_BANG_MUA");
    run.L("KV1b doi cua minh={}", KvMineCount());
    co_await BuyOneOfEach();
    co_await Seconds(3.6f);
    run.L("KV2 doi cua minh={} {}", KvMineCount(), KvStats());
    co_await run.Shot("KVW_3_DA_MUA");
    // The lab may have gone during the waits, so it is asked for again before the market is
    // closed. Left open, the market could cover the pictures of the later stations.
    if (ZARN_MpLab::Active()) {
        ZARN_MpLab::I->Find<MpTroopMarket>()->Close();
    }
}

/// At one of an enemy and one of an ally.
Steps LookAtVillages(Autopilot& run) {
    const ZARN_KvGround* ground =
        ZARN_MpLab::Active() ? ZARN_MpLab::I->Find<MpWar>()->land.kvG.get() : nullptr;
    // Index 1 is read below, so fewer than two plots end the station without a picture.
    if (ground == nullptr || ground->Plots.size() < 2) {
        co_return;
    }
    // Both places are read from the ground before the first wait, so the pointer is not used after
    // one.
    const Vec3 ally = InRoom(ground->Plots[1].Ground());
    ViewInWar(InRoom(ground->Plots.back().Ground()));
    co_await Seconds(3);
    co_await run.Shot("KVW_3B_LANG_DICH");
    ViewInWar(ally);
    co_await Seconds(3);
    co_await run.Shot("KVW_3C_LANG_DONG_MINH");
}

Steps March(Autopilot& run) {
    const bool ordered = KvTestOrderFirst(kMiddle);
    KvTestSelectFirst();
    run.L("KV3 ra lenh={}", Format::Bool(ordered));
    // The view is set on the squad again every three seconds, so it follows the march in four
    // steps over twelve seconds.
    for (int k = 0; k < 4; ++k) {
        co_await Seconds(3);
        ViewInWar(KvFirstMinePos());
        run.L("KV3.{} doi minh o {}", k, SquadPlace());
    }
    co_await run.Shot("KVW_4_HANH_QUAN");
}

/// Armies are filled and halved, and then all advance.
Steps Organise(Autopilot& run) {
    run.L("KV6 {}", KvArmyDesc());
    KvTestOrg(/*kind=*/0, /*squads=*/2);
    KvTestOrg(/*kind=*/1, /*squads=*/1);
    co_await Seconds(0.8f);
    co_await run.Shot("KVW_6B_BIEN_CHE");
    KvTestOrgClose();
    run.L("KV6a bien che {}", KvArmyDesc());
    KvTestSplitFirst();
    KvTestSplitFirst();
    co_await Seconds(0.6f);
    run.L("KV6b tach {}", KvArmyDesc());

    // All are selected before the order is given. The goal lies 10 units in x and 5 in z from
    // kMiddle, where WatchFight later looks.
    KvTestSelectAll(true);
    KvTestCommand({230, 0, 165});
    run.L("KV6c ca dao {}", KvArmyDesc());
    co_await Seconds(5);
    ViewInWar(KvFirstMinePos());
    co_await Seconds(3);
    co_await run.Shot("KVW_7_CA_DAO_TIEN");
}

Steps WalkGeneral(Autopilot& run) {
    const std::optional<Vec3> from = KvTestHeroPos();
    if (!from) {
        co_return;
    }
    // From (100, 0, 80) the goal is (118, 0, 68), about 21.6 units away, and the camera looks at
    // (109, 0, 74), halfway between.
    const Vec3 goal = *from + Vec3(18, 0, -12);
    KvTestHeroGo(goal);
    ViewInWar((*from + goal) / 2.0f);
    co_await Seconds(7);
    run.L("KV8 tuong di tu {} toi {} dich {}", PlaceText(from), PlaceText(KvTestHeroPos()),
          PlaceText(goal));
    co_await run.Shot("KVW_9_TUONG_DI");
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
        // Centring is repeated for thirty frames in a row, as a hero on the move would leave the
        // middle again after one call. That is about half a second at 60 frames per second.
        for (int frame = 0; frame < kFramesToSettle; ++frame) {
            KvTestCenterProxy();
            co_await NextFrame();
        }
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
    // Back to the usual zoom before measuring, which leaves "lang_chay" to be compared with
    // "xa_toi_da", taken at 9.5 from farther away.
    ZoomInWar(kUsualZoom);
    co_await KvPerf(run, "lang_chay", 4);
    ZoomInWar(9.5f);
    co_await Seconds(4);
    co_await run.Shot("KVW_8B_KHOI_TU_XA");
    co_await KvPerf(run, "xa_toi_da", 4);
    ZoomInWar(kUsualZoom);
}

/// Gives where the stone lands, if anybody threw one.
StepsOf<std::optional<Vec3>> FireEngines(Autopilot& run) {
    ViewInWar(KvFirstMinePos());
    co_await Seconds(1.5f);
    const std::optional<Vec3> stone = KvTestSiegeShot();
    run.L("KV5 ban da thu {}", PlaceText(stone));
    run.L("KVVEH xem {}", KvTestViewVeh());
    co_await Seconds(1.5f);
    // Two dumps twenty seconds apart show whether engines or their drawn meshes change in the
    // meantime.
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
    // The second volley brings the stones to six. Its pictures come 0.5 and 2.5 seconds after it,
    // so the last one can be held against the first volley's, also taken after 2.5.
    KvTestBridgeHits(kStones);
    co_await Seconds(0.5f);
    co_await run.Shot("KVW_CAU_2");
    co_await Seconds(2);
    co_await run.Shot("KVW_CAU_3");
    run.L("KVCAU sap {}", KvBridgeDown());
}

/// The armies go through a ford; first there is a look at the sea.
Steps Wade(Autopilot& run) {
    const std::optional<Vec3> ford = KvTestWade();
    run.L("KVNUOC loi toi {}", PlaceText(ford));
    const std::optional<Vec3> sea = KvTestSeaView();
    run.L("KVBIEN {}", PlaceText(sea));
    if (sea) {
        const std::optional<Vec3> back = ViewedPlace();
        ViewInWar(sea);
        co_await Seconds(2.5f);
        co_await run.Shot("KVW_BIEN");
        ViewInWar(back);
    }
    // Forty seconds in eight steps. The order to wade was given before the look at the sea, so the
    // armies can have been under way longer than the logged seconds.
    for (int k = 0; k < 8; ++k) {
        co_await Seconds(5);
        ViewInWar(ford);
        run.L("KVNUOC {} s | lan vang {} | quan o {}", 5 * (k + 1), Wading::KvWadeCount,
              PlaceText(KvFirstMinePos()));
        if (k < 2) {
            co_await run.Shot(fmt::format("KVW_NUOC_{}", k));
        }
    }
}

/// All armies go for the nearest enemy village.
Steps AttackVillage(Autopilot& run) {
    constexpr int kFewest = 4;
    const auto replaceTheFallen = []() -> Steps {
        co_await BuyOneOfEach();
        co_await Seconds(2);
    };
    // Earlier stations can cost squads; with fewer than four left, the ranks are refilled before
    // the attack.
    if (KvMineCount() < kFewest) {
        co_await replaceTheFallen();
    }
    const std::optional<Vec3> village = KvTestAttackEnemyPlot();
    run.L("KVTUONG danh lang {} | {}", PlaceText(village), KvArmyDesc());
    // 0 means that no squad or no village is known, not that the squad has arrived, so the loop
    // leaves such a reading out of both results.
    const auto distance = [village] {
        const std::optional<Vec3> squad = KvFirstMinePos();
        return squad && village ? glm::distance(*squad, *village) : 0;
    };
    float before = distance();
    float nearer = 0;     // the most in ten seconds: squads fall, and others are the first then
    float nearest = 999;  // until a squad is seen
    for (int k = 0; k < 9; ++k) {
        co_await Seconds(10);
        // With no squad left there would be nothing more to watch, so new ones are bought and the
        // order is given again, since the first one was given before they existed.
        if (KvMineCount() < 1) {
            co_await replaceTheFallen();
            KvTestAttackEnemyPlot();
        }
        ViewInWar(KvFirstMinePos());
        run.L("KVTUONG {} s | linh chop {} | sup {} | quan o {} | dich {}", 10 * (k + 1), Blinks(),
              MpWarVillages::KvWallsFell, SquadPlace(), PlaceText(village));
        const float now = distance();
        if (now > 0) {
            // Distances of 120, 100, none and 90 give a gain of 20, then a skipped round, then 0 -
            // 90 = -90, which max drops. So a missing squad does not count as progress. The
            // nearest is 90.
            nearer = std::max(nearer, before - now);
            nearest = std::min(nearest, now);
        }
        before = now;
        if (k == 4 || k == 8) {
            co_await run.Shot(fmt::format("KVW_TUONG_{}", k));
        }
    }
    // If no squad was seen in the nine rounds, this logs 0 and 999.
    run.L("KVTUONG doi minh tien gan dich {} m trong 10 s, gan nhat {} m",
          Format::Number(nearer, "0"), Format::Number(nearest, "0"));
}

/// After a stone was thrown, it also looks at what is left of that.
Steps Chat(Autopilot& run, bool stoneThrown) {
    KvTestChat(/*quick=*/false);
    run.L("KVCHAT mau");
    co_await Seconds(13);
    KvTestChat(/*quick=*/true);
    run.L("KVCHAT nhanh");
    co_await Seconds(13);
    KvTestChat(/*quick=*/false);
    // The pictures come 0.5, 1.4 and 2.9 seconds after the third message.
    if (stoneThrown) {
        co_await Seconds(0.5f);
        co_await run.Shot("KVW_4B_DA_BAY");
        co_await Seconds(0.9f);
        co_await run.Shot("KVW_4C_DA_NO");
        co_await Seconds(1.5f);
        co_await run.Shot("KVW_4D_CHAY");
    }
}

/// Looks at a fight from ever nearer.
Steps WatchFight(Autopilot& run) {
    ViewInWar(kMiddle);
    co_await Seconds(6);
    for (int k = 0; k < 8; ++k) {
        // Asked anew in each round, because the fight can move while the camera waits.
        const std::optional<Vec3> fight = KvFightSpot();
        ViewInWar(fight);
        co_await Seconds(4);
        // The view is read back from the camera after four seconds, so the log tells where it
        // really looks, not where it was sent.
        run.L("KV4.{} {} view {}", k, KvStats(), PlaceText(ViewedPlace()));
        if (k == 2) {
            KvTestAimNearestEnemy();
            co_await Seconds(0.4f);
            co_await run.Shot("KVW_5B_DAU_TAN_CONG");
        } else if (k == 3) {
            co_await run.Shot("KVW_5_GIAO_CHIEN");
            co_await KvPerf(run, "giao_chien", 4);
        } else if (k == 5) {
            // Set after this round's log, so rounds 6 and 7 are the first seen from nearer, and
            // "giao_chien_gan" is measured at this zoom.
            ZoomInWar(3.4f);
        } else if (k == 7) {
            co_await run.Shot("KVW_6_GIAO_CHIEN_GAN");
            co_await KvPerf(run, "giao_chien_gan", 4);
        }
    }
}

}  // namespace

Steps KvWorldV1(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 30, "ve thanh");
    co_await Seconds(2);
    // Started before the war is entered and not awaited, so slow frames during the entry are told
    // of as well.
    run.Run(KvSpikeWatch(run));
    co_await EnterWar(run, NewTestRoom(GameModes::kWar, "testkv"));
    co_await Seconds(14);

    co_await BuyTroops(run);
    co_await LookAtVillages(run);
    co_await March(run);
    co_await Organise(run);
    co_await WalkGeneral(run);
    co_await LookAtLightHeroes(run);
    co_await BurnHall(run);
    // Kept until Chat, four stations later, which takes its extra pictures when there was a stone.
    const std::optional<Vec3> stone = co_await FireEngines(run);
    co_await BreakBridge(run);
    co_await Wade(run);
    co_await AttackVillage(run);
    co_await Chat(run, stone.has_value());
    co_await WatchFight(run);

    LeaveWar();
    co_await Seconds(3);
}

Steps KvBlastShots(Autopilot& run) {
    constexpr float kDelays[] = {0.05f, 0.15f, 0.3f, 0.5f, 0.8f};
    const float wait = run.NumberOption("-zarnblastwait", 25);
    co_await run.Require(Autopilot::Home, 30, "ve thanh");
    co_await Seconds(2);
    co_await EnterWar(run,
                      GameModes::kWar.RoomKey("testkv" + ZARN_Device::Arg("-zarnkvkey", "777")));
    co_await Seconds(wait);
    run.L("KVB {}", KvProbes::KvStats());
    for (int i = 0; i < std::ssize(kDelays); ++i) {
        run.L("KVB no {}", PlaceText(KvProbes::KvTestBlast()));
        co_await Seconds(kDelays[i]);
        co_await run.Shot(fmt::format("KVB_{}", i));
        co_await Seconds(3);
    }
    LogVerdict(run);
}

}  // namespace Orvessa::Keepwright
