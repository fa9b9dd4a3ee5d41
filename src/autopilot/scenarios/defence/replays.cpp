// The defender watches the raid again, after it has changed its gear and its garrison.
#include "autopilot/scenarios/defence/phases.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/garrison.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/replay.hpp"
#include "battle/presentation/slice_battle.hpp"

namespace Orvessa::Keepwright {
namespace {

// A reference to the running counts, not a copy; the conditions below rely on seeing them change.
const BattleTally& Shown() {
    return ZARN_SliceBattle::tally;
}

// Starts by opening the gear panel and ends at home, as the other changes to the account do, so
// these steps can follow one another in any order.
Steps LayDownWeapon(Autopilot& run) {
    co_await OpenGearPanel(run);
    co_await UnequipSlot(run, "vukhi");
    co_await CloseToHome(run);
}

Steps TakeUp(Autopilot& run, std::string weapon) {
    co_await OpenGearPanel(run);
    co_await EquipKey(run, weapon);
    co_await CloseToHome(run);
}

// Takes the count 0 as well as 4: the garrison phase empties the post before the replay and fills
// it afterwards.
Steps PostArchers(Autopilot& run, int count) {
    co_await Garrison(run, "archer", count);
    co_await CloseToHome(run);
}

/// Gives the look that the defending master is shown with; empty without one.
StepsOf<std::string> ShootMaster(Autopilot& run, float zoom, float settle, std::string shot) {
    // May find nothing, for instance when the figure has fallen or the replay has not shown it
    // yet. The caller then gets an empty text and no picture is taken.
    const Handle<Node> master = MasterFigure();
    if (!master) {
        co_return "";
    }
    // Taken before the camera moves, since the skin could change during the waits that follow.
    const std::string look = ZARN_SliceBattle::masterSkin->visual;
    co_await Cam(run, master->Position(), zoom, settle);
    co_await run.Shot(shot);
    co_return look;
}

// ---- The look

void LogFigures(Autopilot& run, const Data::BattleReport& report) {
    // These are the figures stored with the report, so a change made since the raid does not show
    // here.
    for (const Data::Building& figure : DefendersIn(report.buildings)) {
        run.L("REPLAY SNAPSHOT: tag {} {} | {} | HP {} Cong {} | {} / {}", figure.zarnTag,
              figure.zarnOwner, figure.zarnVisual, figure.health, Format::Number(figure.damage),
              figure.zarnSkillName, figure.zarnSkill2Name);
    }
}

Steps WatchLook(Autopilot& run) {
    // Declared before PlayReplay and kept by name, so it covers the playback up to the end of this
    // step.
    const FixedStep frames = FightFrames();
    PlayReplay();
    // A fixed delay and not a condition: the pictures show whatever the replay has reached by
    // then.
    co_await Seconds(9);
    co_await Cam(run, Cell(22, 20), /*zoom=*/3, /*settle=*/0.3f);
    co_await run.Shot("14_REPLAY_SNAPSHOT");
    const std::string look =
        co_await ShootMaster(run, /*zoom=*/1.7f, /*settle=*/0.2f, "14b_REPLAY_CHARACTER");
    // The two looks stand in one line, so a replay that wrongly used the present gear would show
    // the same value twice.
    if (!look.empty()) {
        run.L("REPLAY: nhan vat hien thi {} (hien tai cua chu thanh: {})", look,
              Autopilot::S()->heroVisual);
    }
}

// ---- The garrison

void LogGarrison(Autopilot& run, const Data::BattleReport& report) {
    // The tag decides: kOrdinary counts as an archer, kGarrisonMaster as a swordsman, and
    // kDefendingMaster is logged with health, damage and both skills. Other tags leave the counts
    // as they are.
    int archers = 0;
    int swordsmen = 0;
    for (const Data::Building& figure : DefendersIn(report.buildings)) {
        archers += figure.zarnTag == Data::BuildingTag::kOrdinary ? 1 : 0;
        swordsmen += figure.zarnTag == Data::BuildingTag::kGarrisonMaster ? 1 : 0;
        if (figure.zarnTag == Data::BuildingTag::kDefendingMaster) {
            run.L("REPLAY nhan vat: {} HP {} Cong {} | {} / {} (hien tai: {})", figure.zarnVisual,
                  figure.health, Format::Number(figure.damage), figure.zarnSkillName,
                  figure.zarnSkill2Name, Autopilot::S()->heroVisual);
        }
    }
    run.L("REPLAY tru quan: {} cung + {} dao (hien tai: {})", archers, swordsmen, Army());
}

Steps WatchDefence(Autopilot& run) {
    const FixedStep frames = FightFrames();
    PlayReplay();
    // Runs beside the wait below, so the film covers the opening of the replay while the step
    // looks out for the owner.
    run.Run(GifFrames(run, "gif_REPLAY", /*count=*/40, /*every=*/0.15f));
    // The starting count is captured, because blows counted earlier must not pass for a new one:
    // from 3, the fourth ends the wait.
    const auto fightsBack = [blows = Shown().masterAttacks] {
        return Shown().masterAttacks > blows || Shown().masterSkills > 0;
    };
    co_await run.Wait(fightsBack, Driver::Patience(80), "nhan vat thu danh trong replay",
                      /*fatal=*/false);
    if (const Handle<Node> master = MasterFigure()) {
        co_await Cam(run, master->Position(), /*zoom=*/2.4f, /*settle=*/0.05f);
    }
    co_await run.Shot("13_REPLAY_DEFENDER_VISIBLE");
    const std::string look =
        co_await ShootMaster(run, /*zoom=*/1.3f, /*settle=*/0.05f, "14_REPLAY_OLD_EQUIPMENT");
    // The figure is searched for again inside ShootMaster, so the look can be empty although the
    // camera found the figure a moment ago.
    if (!look.empty()) {
        run.L("REPLAY nhan vat hien thi {}", look);
    }
    co_await Seconds(5);
    run.L("replay: tru quan ban {} | thu danh {} | chieu thu {}", Shown().guardAttacks,
          Shown().masterAttacks, Shown().masterSkills);
}

}  // namespace

Steps ReplayOldLook(Autopilot& run) {
    run.L("NGUOI THU SAU TRAN: {}", S3());
    // Done before the newest report is opened; with the weapon still on, the replay's old look and
    // the present one could be the same.
    co_await LayDownWeapon(run);
    run.L("DA THAO VU KHI SAU TRAN: hinh hien tai {}", Autopilot::S()->heroVisual);

    LogFigures(run, co_await OpenNewestReplay(run, "KHONG CO BAO CAO TRAN"));
    co_await WatchLook(run);
    co_await LeaveReplay();
    co_await TakeUp(run, "ITEM_DAO_T1");
}

Steps ReplayOldGarrison(Autopilot& run) {
    run.L("NGUOI THU SAU TRAN: {} | {}", S3(), Army());
    co_await LayDownWeapon(run);
    // An empty garrison now makes the recorded one stand out: LogGarrison prints both in one line.
    co_await PostArchers(run, 0);
    run.L("DA DOI SAU TRAN: hinh {} | {}", Autopilot::S()->heroVisual, Army());

    LogGarrison(run, co_await OpenNewestReplay(run, "KHONG CO BAO CAO"));
    co_await WatchDefence(run);
    co_await LeaveReplay();
    // Leaving the replay comes first, since the gear panel is opened from the town. The weapon and
    // the four archers are fixed values, not what was removed above.
    co_await TakeUp(run, "ITEM_DAO_STARTER");
    co_await PostArchers(run, 4);
}

}  // namespace Orvessa::Keepwright
