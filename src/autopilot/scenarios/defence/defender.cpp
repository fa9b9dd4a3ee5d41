#include "autopilot/scenarios/defence/phases.hpp"
#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/garrison.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/login.hpp"
#include "autopilot/steps/manuals.hpp"
#include "autopilot/steps/sect.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "launch/device.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kFirstSkill = "SKILL_SL_DAO_21";

Steps RaiseSectWithoutSkill(Autopilot& run) {
    co_await OpenPanel(run, "sect");
    co_await RaiseSect(run);
    co_await Seconds(2.6f);
    run.L("PHAI CAP 2, CHUA CO BI KIP: {}", S3());
    co_await run.Shot("05a_SKILL_LOCKED_NEED_MANUAL");
    co_await CloseToHome(run);
}

Steps WinManual(Autopilot& run) {
    TakeLargeArmy(run);
    co_await Fight(run, {.stage = 2, .tag = "S3_2"});
    if (!ZARN_SliceClient::lastResult->victory) {
        run.Abort("THUA Don Bien -> khong co bi kip");
    }
    co_await run.Shot("03_MANUAL_DROP");
    co_await LootAndBag(run, "CD2");
}

/// The first battle's armour and boots may have been others.
Steps WearDrops(Autopilot& run) {
    co_await EquipKey(run, "ITEM_DAO_T1");
    co_await EquipKey(run, "ITEM_HELM_T1");
    for (const std::string key : {"ITEM_ARMOR_T1", "ITEM_BOOTS_T1"}) {
        if (InvFind([&](const ZarnItem& item) { return item.key == key; })) {
            co_await EquipKey(run, key);
        }
    }
    co_await CloseToHome(run);
}

Steps RaiseFirstSkill(Autopilot& run) {
    co_await OpenPanel(run, "sect");
    co_await RaiseSkill(run, kFirstSkill, "NANG Phuc Ma Dao Phap", "server nang vo cong (Vo Hoc)");
    co_await Seconds(2.6f);
    co_await run.Shot("05_LEARNED_SKILLS");
    co_await CloseToHome(run);
}

/// Runs beside a battle, and saves a picture as soon as the hero's second skill shows.
Steps WatchSkill2(Autopilot& run, std::string shot) {
    constexpr float kLimit = 150;
    const auto shown = [] { return ZARN_SliceBattle::totals.heroSkill2Shown; };
    const int before = shown();
    co_await UntilOrAfter(kLimit, [=] { return shown() > before; });
    if (shown() == before) {
        co_return;
    }
    if (const Handle<Node> hero = Stage::HeroNode()) {
        co_await Cam(run, hero->Position(), /*zoom=*/1.8f, /*settle=*/0.05f);
    }
    co_await run.Shot(shot);
}

}  // namespace

Steps CreateFighter(Autopilot& run) {
    co_await ChooseFirstSect(run, "SECT_01");
    run.L("TAN THU (account {}): {}", Player::instanse->data.id, S3());
    co_await OpenPanel(run, "sect");
    const bool isDefender = ZARN_Device::Arg("-zarndevice") == "05";
    co_await run.Shot(isDefender ? "01_STARTER_CHARACTER" : "01b_ATTACKER_STARTER");
    co_await CloseToHome(run);
}

Steps ArmDefender(Autopilot& run) {
    run.L("BAT DAU: {}", S3());
    co_await OpenPanel(run, "army");
    co_await run.Shot("06_ARMY");
    co_await CloseToHome(run);

    co_await Fight(run, {.stage = 1, .tag = "S3_1"});
    co_await TakeLoot(run, /*pause=*/0);
    co_await RaiseSectWithoutSkill(run);
    co_await BuyAndLearn(run, "MANUAL_SL_DAO_21", "02_MANUAL_INVENTORY", "04_LEARN_SKILL");
    co_await BuyAndLearn(run, "MANUAL_SL_DAO_22");
    co_await CloseToHome(run);

    co_await WinManual(run);
    co_await WearDrops(run);
    co_await LearnKey(run, "MANUAL_SL_DAO_24", "04b_LEARN_SKILL_B");
    co_await RaiseFirstSkill(run);
    co_await OpenGearPanel(run);
    co_await run.Shot("10_DEFENDER_EQUIPMENT");
    co_await CloseToHome(run);

    co_await Garrison(run, "archer", 4);
    co_await Garrison(run, "barbarian", 3);
    co_await run.Shot("07_GARRISON_SETUP");
    run.L("TRANG THAI THU THANH DA LUU: {}", S3());
    co_await CloseToHome(run);
}

Steps ShowSecondSkill(Autopilot& run) {
    TakeLargeArmy(run);
    run.heroShot.clear();
    run.Run(WatchSkill2(run, "05b_SKILL_B_IN_BATTLE"));
    co_await Fight(run, {.stage = 3, .tag = "S3_3"});
    const ZarnBattleResult result = *ZARN_SliceClient::lastResult;
    run.L("SKILL B: server chieu1={} chieu2={}", result.heroSkillHits, result.heroSkill2Hits);
    co_await TakeLoot(run, /*pause=*/0);
}

}  // namespace Orvessa::Keepwright
