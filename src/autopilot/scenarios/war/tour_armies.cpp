/*
 * Takes the armies of a test war through their stations: buying, marching, reorganising, a walk of
 * the general, an attack and a fight. The stations act through the probes, wait for the war to
 * answer, then log and photograph what came of it. They hold no state of their own; what links
 * them is the war itself, so squads bought in the first are there for the later ones to order
 * about, and losses carry over. The squad they follow is the first one, which can be another after
 * a loss.
 */
#include "autopilot/scenarios/war/frame_costs.hpp"
#include "autopilot/scenarios/war/tour.hpp"
#include "autopilot/scenarios/war/war_steps.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/fights/fight_probes.hpp"
#include "realtime/war/hud/troop_market.hpp"
#include "realtime/war/probes.hpp"
#include "realtime/war/village/war_villages.hpp"

namespace Orvessa::Keepwright::WarTour {
namespace {

using namespace KvProbes;

constexpr Vec3 kMiddle(240, 0, 160);  // of the map

std::string SquadPlace() {
    return PlaceText(KvFirstMinePos());
}

int Blinks() {
    return ZARN_MpLab::Active() ? ZARN_MpLab::I->Find<MpBattlefield>()->match.KvNpcBlinks : 0;
}

}  // namespace

Steps BuyTroops(Autopilot& run) {
    run.L("KV1 {}", KvStats());
    co_await run.Shot("KVW_1_LANG_NHA");
    co_await KvPerf(run, "lang_nha", 4);

    KvTestOpenBuyFirst();
    co_await Seconds(1);
    co_await run.Shot("KVW_2_BANG_MUA");
    // Counted before the purchase, so KV2 can be held against it: 3 here and 7 there would mean
    // four more squads.
    run.L("KV1b doi cua minh={}", KvMineCount());
    co_await BuyOneOfEach();
    co_await Seconds(3.6f);
    run.L("KV2 doi cua minh={} {}", KvMineCount(), KvStats());
    co_await run.Shot("KVW_3_DA_MUA");
    if (ZARN_MpLab::Active()) {
        ZARN_MpLab::I->Find<MpTroopMarket>()->Close();
    }
}

Steps March(Autopilot& run) {
    const bool ordered = KvTestOrderFirst(kMiddle);
    KvTestSelectFirst();
    run.L("KV3 ra lenh={}", Format::Bool(ordered));
    for (int k = 0; k < 4; ++k) {
        co_await Seconds(3);
        ViewInWar(KvFirstMinePos());
        run.L("KV3.{} doi minh o {}", k, SquadPlace());
    }
    co_await run.Shot("KVW_4_HANH_QUAN");
}

Steps Organise(Autopilot& run) {
    // The armies are described before the first change and again after the later steps, so KV6 to
    // KV6c show which step changed what.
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
    // Without a general's place there is no start to reckon the goal from, so the station ends.
    if (!from) {
        co_return;
    }
    const Vec3 goal = *from + Vec3(18, 0, -12);
    KvTestHeroGo(goal);
    ViewInWar((*from + goal) / 2.0f);
    co_await Seconds(7);
    run.L("KV8 tuong di tu {} toi {} dich {}", PlaceText(from), PlaceText(KvTestHeroPos()),
          PlaceText(goal));
    co_await run.Shot("KVW_9_TUONG_DI");
}

Steps AttackVillage(Autopilot& run) {
    constexpr int kFewest = 4;
    if (KvMineCount() < kFewest) {  // the others have fallen meanwhile
        co_await BuyOneOfEach();
        co_await Seconds(2);
    }
    const std::optional<Vec3> village = KvTestAttackEnemyPlot();
    run.L("KVTUONG danh lang {} | {}", PlaceText(village), KvArmyDesc());
    // 0 stands for a missing squad or village; the loop below must not take it for an arrival.
    const auto distance = [village] {
        const std::optional<Vec3> squad = KvFirstMinePos();
        return squad && village ? glm::distance(*squad, *village) : 0;
    };
    float before = distance();
    float nearer = 0;  // the most in ten seconds: squads fall, and others are the first then
    for (int k = 0; k < 9; ++k) {
        co_await Seconds(10);
        ViewInWar(KvFirstMinePos());
        run.L("KVTUONG {} s | linh chop {} | sup {} | quan o {} | dich {}", 10 * (k + 1), Blinks(),
              MpWarVillages::KvWallsFell, SquadPlace(), PlaceText(village));
        const float now = distance();
        // A round without a squad is passed over: with 80 before and 0 now, it would log 80 metres
        // gained. In the round after it, 0 - 70 is negative, so the best gain stays.
        nearer = now > 0 ? std::max(nearer, before - now) : nearer;
        before = now;
        if (k == 4 || k == 8) {
            co_await run.Shot(fmt::format("KVW_TUONG_{}", k));
        }
    }
    run.L("KVTUONG doi minh tien gan dich {} m trong 10 s", Format::Number(nearer, "0"));
}

Steps WatchFight(Autopilot& run) {
    ViewInWar(kMiddle);
    co_await Seconds(6);
    for (int k = 0; k < 8; ++k) {
        const std::optional<Vec3> fight = KvFightSpot();
        ViewInWar(fight);
        co_await Seconds(4);
        run.L("KV4.{} {} view {}", k, KvStats(), PlaceText(fight));
        if (k == 2) {
            KvTestAimNearestEnemy();
            co_await Seconds(0.4f);
            co_await run.Shot("KVW_5B_DAU_TAN_CONG");
        } else if (k == 3) {
            co_await run.Shot("KVW_5_GIAO_CHIEN");
            co_await KvPerf(run, "giao_chien", 4);
        } else if (k == 5) {
            // From here the camera is nearer, so "giao_chien_gan" in round 7 can be held against
            // "giao_chien" in round 3.
            ZoomInWar(3.4f);
        } else if (k == 7) {
            co_await run.Shot("KVW_6_GIAO_CHIEN_GAN");
            co_await KvPerf(run, "giao_chien_gan", 4);
        }
    }
}

}  // namespace Orvessa::Keepwright::WarTour
