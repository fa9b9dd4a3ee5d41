/*
 * Plays a defending account through its growth: a sect, skills, gear, buildings, a garrison and
 * the battles that pay for them, with pictures and log lines as evidence. The small steps each do
 * one errand, and the public ones at the end string them together in an order where earlier
 * errands provide what later ones need. What the server has answered is read back through
 * `Autopilot::S()` and, after a battle, `ZARN_SliceClient::lastResult`. Most errands close their
 * panel and return to the town, from where the next one starts.
 */
#include "autopilot/scenarios/defence/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/army.hpp"
#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/hud.hpp"
#include "autopilot/steps/learning.hpp"
#include "autopilot/steps/login.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kFirstSkill = "SKILL_SL_DAO_21";

// Has to run before any manual is learnt, as `ArmDefender` has it, since the picture is meant to
// show the skill still locked after the sect has reached level 2.
Steps RaiseSectWithoutSkill(Autopilot& run) {
    co_await OpenPanel(run, "sect");
    co_await RaiseSect(run);
    co_await Seconds(2.6f);
    run.L("PHAI CAP 2, CHUA CO BI KIP: {}", S3());
    co_await run.Shot("05a_SKILL_LOCKED_NEED_MANUAL");
    co_await CloseToHome(run);
}

// A defeat ends the run here, because the manual is part of the spoils. `ArmDefender` later learns
// MANUAL_SL_DAO_24 without having bought it.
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
    // These two are put on only if the bag holds them, whereas the two keys above are asked for
    // without a look.
    for (const std::string key : {"ITEM_ARMOR_T1", "ITEM_BOOTS_T1"}) {
        if (InvFind([&](const ZarnItem& item) { return item.key == key; })) {
            co_await EquipKey(run, key);
        }
    }
    co_await CloseToHome(run);
}

// Relies on the skill's manual having been learnt: `ArmDefender` buys and learns MANUAL_SL_DAO_21
// well before this.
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
    // The total runs on from whatever it was, so only a rise counts: from 3, the wait is for 4.
    const int before = shown();
    co_await UntilOrAfter(kLimit, [=] { return shown() > before; });
    // The wait ends in the same way on success and on timeout. An unchanged total means the
    // timeout, and then no picture is taken.
    if (shown() == before) {
        co_return;
    }
    // The camera moves only if the hero's node is there, and settles briefly so that the skill is
    // still in view. The picture is taken either way.
    if (const Handle<Node> hero = Stage::HeroNode()) {
        co_await Cam(run, hero->Position(), /*zoom=*/1.8f, /*settle=*/0.05f);
    }
    co_await run.Shot(shot);
}

/// A raid leaves this skill to the player.
Steps PressSkill2() {
    constexpr float kLimit = 150;
    const int before = ZARN_SliceBattle::totals.heroSkill2Shown;
    const float latest = Time::Now() + kLimit;
    // A tap is no proof of a cast, so it tries again every half second until the total rises. The
    // time limit lets it end even if the skill never shows, for nothing else here stops it.
    while (ZARN_SliceBattle::totals.heroSkill2Shown == before && Time::Now() < latest) {
        if (Stage::HeroNode() && IsReady(kO2)) {
            TestPort::TestTap(kO2);
        }
        co_await Seconds(0.5f);
    }
}

using enum Data::BuildingID;

constexpr const char* kSkill = "SKILL_SL_DAO_21";

// Turns a failed build into an exception, which also ends the steps that are waiting on this one.
// Without it the caller would go on to open a building that does not stand.
Steps BuildOrStop(Autopilot& run, Data::BuildingID kind) {
    co_await BuildBuilding(run, kind);
    if (run.failed) {
        throw Driver::Stop();
    }
}

/// A fatal wait for whatever the server answers to a request that has just been sent.
Steps AwaitReply(Autopilot& run, std::string what) {
    // Made right after the request, and it counts only states newer than itself. A caller that
    // waits between sending and this step could miss the answer and fail the run.
    const NewerState answered;
    co_await run.Wait(answered, 10, what,
                      /*fatal=*/true);
}

// Gives the skill as the session has it now, so ask again after an answer from the server and do
// not keep an old level. The dereference relies on `Abort` not returning.
const ZarnSkillState& NeedSkill(Autopilot& run) {
    const ZarnSkillState* skill = SkillOf(kSkill);
    if (skill == nullptr) {
        run.Abort("khong co vo cong {}", kSkill);
    }
    return *skill;
}

// The manual has to be bought before it can be learnt, and the pause between the two gives the
// purchase time to show. `RaiseSkillWithTheHall` needs the skill that comes of this.
Steps StudyInLibrary(Autopilot& run) {
    co_await OpenViaBuilding(run, tangkinh, "tangkinh");
    co_await BuyManual(run, "MANUAL_SL_DAO_21", "MUA Bi Kip Phuc Ma", "server ban bi kip");
    co_await Seconds(1.2f);
    co_await LearnKey(run, "MANUAL_SL_DAO_21", "03_TANG_KINH_CAC");
    co_await CloseToHome(run);
}

// Expects ITEM_ARMOR_T1 among the spoils of stage 1 and puts it on without searching the bag
// first.
Steps WinArmour(Autopilot& run) {
    co_await Fight(run, {.stage = 1, .tag = "C1"});
    co_await LootAndBag(run, "C1");
    co_await EquipKey(run, "ITEM_ARMOR_T1");
    co_await CloseToHome(run);
}

void LogSkillCap(Autopilot& run) {
    const ZarnSkillState& skill = NeedSkill(run);
    std::vector<std::string> requirements;
    for (const ZarnRequirement& requirement : skill.nextRequirements) {
        // Marks each requirement as met or not: A met and B unmet are logged as "[A dat; B CHUA]".
        requirements.push_back(requirement.text + (requirement.met ? " dat" : " CHUA"));
    }
    const auto state = Autopilot::S();
    run.L("VO DUONG cap {} tran vo cong {} | Phuc Ma Lv{} nang duoc={} [{}]", state->voDuongLevel,
          state->skillCap, skill.level, Format::Bool(skill.canUpgrade),
          Strings::Join(requirements, "; "));
}

/// The hall of level 1 refuses a level that the hall of level 2 allows.
Steps RaiseSkillWithTheHall(Autopilot& run) {
    co_await OpenViaBuilding(run, voduong, "sect");
    LogSkillCap(run);
    co_await run.Shot("02_VO_DUONG");
    // Made before the request, so that even a quick answer counts as newer. The request goes
    // straight to the client because a refusal is a proper outcome here; the message and the level
    // are logged as they come.
    const NewerState answered;
    ZARN_SliceClient::SkillUp(kSkill);
    co_await AwaitAnswer(answered, 10);
    co_await Seconds(1.5f);
    run.L("THU NANG KHI VO DUONG CAP 1: server -> '{}' | Phuc Ma Lv{}", Autopilot::S()->message,
          NeedSkill(run).level);
    co_await CloseToHome(run);

    // The same skill is tried again once the hall has level 2. The hall is opened anew for it,
    // since the panel was closed for the upgrade.
    co_await UpgradeBuilding(run, voduong, 2);
    co_await OpenViaBuilding(run, voduong, "sect");
    co_await RaiseSkill(run, kSkill, "NANG Phuc Ma (Vo Duong cap 2)",
                        "server nang vo cong len cap 2");
    co_await Seconds(2.6f);
    co_await run.Shot("02b_VO_DUONG_LV2");
    co_await CloseToHome(run);
}

// Belongs before `FillPost`, which builds the post. Only silence from the server is fatal; what it
// answers is logged and not judged.
Steps AskForGarrisonWithoutPost(Autopilot& run) {
    ZARN_SliceClient::SetGarrison("archer", 2);
    co_await AwaitReply(run, "server tra loi tru quan khi chua co Don Thu");
    run.L("TRU QUAN KHI CHUA CO DON THU: '{}' | {}", Autopilot::S()->message, Army());
    co_await OpenPanel(run, "army");
    co_await run.Shot("05_ARMY_TOTAL");
    co_await CloseToHome(run);
}

/// As many as the post of level 1 holds, and then one too many.
Steps FillPost(Autopilot& run) {
    co_await BuildBuilding(run, donthu);
    co_await OpenViaBuilding(run, donthu, "army");
    co_await Garrison(run, "archer", 4);
    co_await Garrison(run, "barbarian", 2);
    run.L("TRU QUAN (Don Thu cap 1): {}", Army());
    co_await run.Shot("07_GARRISON");

    // The number is the new total for the kind, not an addition: 4 archers and 3 barbarians make
    // 7, one above the 6 just placed. The army panel stays open for `SetFormation`.
    ZARN_SliceClient::SetGarrison("barbarian", 3);
    co_await AwaitReply(run, "server tra loi vuot suc chua");
    run.L("VUOT SUC CHUA DON THU CAP 1: '{}'", Autopilot::S()->message);
}

/// On the open army panel, which it closes.
Steps ShowArmy(Autopilot& run, std::string what, std::string shot) {
    run.L("{}: {}", what, Army());
    co_await Seconds(2.6f);
    co_await run.Shot(shot);
    co_await CloseToHome(run);
}

// Works on the army panel that `FillPost` left open, and `ShowArmy` closes it at the end.
Steps SetFormation(Autopilot& run) {
    co_await SetFormationN(run, "barbarian", 10);
    co_await SetFormationN(run, "archer", 4);
    co_await ShowArmy(run, "DOI CONG", "06_ATTACK_FORMATION");
}

Steps EnlargePost(Autopilot& run) {
    co_await UpgradeBuilding(run, donthu, 2);
    co_await OpenViaBuilding(run, donthu, "army");
    // The same 3 barbarians that went beyond the post of level 1, now asked for at level 2.
    co_await Garrison(run, "barbarian", 3);
    co_await ShowArmy(run, "DON THU CAP 2", "04_DON_THU");
}

Steps ShowTownAndGear(Autopilot& run) {
    // A missing hall costs only the close view; the picture of the town is taken all the same.
    if (const Handle<Building> hall = HomeBuilding(voduong)) {
        co_await LookAt(run, hall, /*zoom=*/4.2f, /*settle=*/1);
    }
    co_await run.Shot("01_HOME_BUILDINGS");
    co_await OpenGearPanel(run);
    co_await run.Shot("04_DON_THU_DEFENDER_GEAR");
    co_await CloseToHome(run);
}

/// The bar offers no more than the formation, however many are asked for.
Steps AttackInFormation(Autopilot& run) {
    TakeLargeArmy(run);
    // Switched on for this battle alone and off again straight after it, so that later battles do
    // not inherit it. A defeat is logged and does not end the run, unlike in `WinManual`.
    run.gateShots = true;
    run.heroShot = "10_ATTACK_BATTLE";
    co_await Fight(run, {.stage = 2, .tag = "C2"});
    run.gateShots = false;
    run.L("SAU TRAN: thang={} | {}", Format::Bool(ZARN_SliceClient::lastResult->victory), Army());
    co_await TakeLoot(run, /*pause=*/0);
}

}  // namespace

Steps CreateFighter(Autopilot& run) {
    co_await ChooseFirstSect(run, "SECT_01");
    run.L("TAN THU (account {}): {}", Player::instanse->data.id, S3());
    co_await OpenPanel(run, "sect");
    // The device number changes only the name of the picture; both kinds of account take the same
    // steps.
    const bool isDefender = ZARN_Device::Arg("-zarndevice") == "05";
    co_await run.Shot(isDefender ? "01_STARTER_CHARACTER" : "01b_ATTACKER_STARTER");
    co_await CloseToHome(run);
}

// The order matters: the locked skill is pictured before its manual is bought, the manuals are
// learnt before the skill is raised, and the drops of both battles are won before the gear is put
// on and pictured.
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
    // Both helpers are started before `Fight`, which holds this step until the battle is over. The
    // presses of one raise the total that the other is watching, and each gives up by itself after
    // its limit.
    run.Run(WatchSkill2(run, "05b_SKILL_B_IN_BATTLE"));
    run.Run(PressSkill2());
    co_await Fight(run, {.stage = 3, .tag = "S3_3"});
    const ZarnBattleResult result = *ZARN_SliceClient::lastResult;
    run.L("SKILL B: server chieu1={} chieu2={}", result.heroSkillHits, result.heroSkill2Hits);
    co_await TakeLoot(run, /*pause=*/0);
}

// The hall and the library come first, since the later steps open them. The skill is then learnt
// before the hall is tried, because `NeedSkill` ends the run without it, and the request for a
// garrison without a post goes out before the post is built.
Steps GrowWithBuildings(Autopilot& run) {
    run.L("BAT DAU: {}", S3());
    co_await BuildOrStop(run, voduong);
    co_await BuildOrStop(run, tangkinh);
    co_await StudyInLibrary(run);
    co_await WinArmour(run);
    co_await RaiseSkillWithTheHall(run);

    co_await AskForGarrisonWithoutPost(run);
    co_await FillPost(run);
    co_await SetFormation(run);
    co_await EnlargePost(run);
    co_await ShowTownAndGear(run);

    co_await AttackInFormation(run);
    run.L("TRANG THAI THU THANH DA LUU: {} | {}", S3(), Army());
}

// Changes nothing and passes no verdict. Its first line repeats the values that
// `GrowWithBuildings` logged last, so the two can be compared.
Steps VerifyDefence(Autopilot& run) {
    const auto state = Autopilot::S();
    run.L("SAU KHOI DONG LAI: {} | {} | Vo Duong {} Tang Kinh {} Don Thu {}", S3(), Army(),
          state->voDuongLevel, state->tangKinhLevel, state->donThuLevel);
    co_await OpenPanel(run, "army");
    co_await run.Shot("15_RESTART_PERSISTENCE");
    co_await CloseToHome(run);
}

Steps RepeatBattle(Autopilot& run) {
    const int count = RoundToInt(run.NumberOption("-zarnrepeat", 6));
    // The rounds are tagged R1, R2 and so on; a count of 0 or less plays none, and a failed run
    // starts no further round.
    for (int round = 1; round <= count && !run.failed; ++round) {
        co_await Fight(run, {.stage = 1, .tag = fmt::format("R{}", round)});
        const ZarnBattleResult result = *ZARN_SliceClient::lastResult;
        run.L("REPRO {}/{}: sao {} thang {} | NV tha {} Cong {} ST {} ({} don)", round, count,
              result.stars, Format::Bool(result.victory), Format::Bool(result.heroDeployed),
              result.heroAttack, result.heroDamage, result.heroHits);
        co_await TakeLoot(run, /*pause=*/0);
        co_await Seconds(1);
    }
}

}  // namespace Orvessa::Keepwright
