/*
 * Fills a war team of twenty by clicking members in the panel, then registers it and checks the
 * server's answer. The loop keeps no list of its own: after each click it asks the desk's team who
 * has been picked and looks for the next free row. The size must be chosen before the picking
 * starts, and registering comes last.
 */
#include "autopilot/scenarios/guilds/guild_steps.hpp"
#include "autopilot/scenarios/guilds/phases.hpp"
#include "autopilot/steps/widgets.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kTeam = 20;

const TeamPick& Team() {
    return ZARN_GuildWarUI::war.desk.team;
}

/// The row of the first eligible member who has not been picked; empty without one.
Handle<Button> NextRow() {
    for (const ZarnGwarMember& member : GwarState().members) {
        const Handle<Button> row = FindButton(fmt::format("M{}", member.id));
        // A member needs a row on the screen, must be eligible and must not be in the team yet.
        // Without the last test the same first row would come back each time.
        if (row && member.eligible && !Team().Has(member.id)) {
            return row;
        }
    }
    return {};
}

// Stops at twenty clicks or when no row is left, so with 12 eligible members it returns 12. The
// number counts clicks, not accepted members: a click that did not take would offer the same row
// again. This is why the caller also asks Team().IsFull().
StepsOf<int> PickTeam() {
    int picked = 0;
    for (Handle<Button> row = NextRow(); row && picked < kTeam; row = NextRow()) {
        PointerClick(row);
        ++picked;
        co_await NextFrame();
    }
    co_return picked;
}

}  // namespace

Steps GwarPick20V1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    co_await GwarPanel(run, "gwar_PICK_OPEN");
    run.L("bang: {} thanh vien, du dieu kien {}, quyen xep {}", GwarState().members.size(),
          GwarState().eligibleCount, Format::Bool(GwarState().canManage));
    if (const Handle<Button> size = FindButton("Size20")) {
        co_await PbClick(run, size, "co_20");
    } else {
        run.Fail("FAIL khong co nut co doi 20");
    }
    const int picked = co_await PickTeam();
    co_await Seconds(0.5f);
    co_await run.Shot("gwar_PICK_20");

    const Handle<Button> reg = FindButton("Reg");
    const bool ready = reg && reg->interactable;
    LogCheck(run, ready && picked == kTeam && Team().IsFull(),
             "chon {} nguoi, nut DANG KY san sang={}", picked, Format::Bool(ready));
    if (reg) {
        // Noted before the click, so that the answer to this registration is seen as a change in
        // the count.
        const int results = ZARN_GuildWarUI::war.results;
        co_await PbClick(run, reg, "dang_ky_20");
        // Fatal, because the check below would otherwise judge a state that does not hold the
        // answer.
        co_await run.Wait([results] { return ZARN_GuildWarUI::war.results != results; }, 10,
                          "server tra loi", /*fatal=*/true);
        LogCheck(run, GwarState().ok && Strings::Contains(GwarState().message, "20 người"),
                 "server nhan doi 20: {}", GwarState().message);
        co_await Seconds(0.8f);
        co_await run.Shot("gwar_PICK_DONE");
    }
    ZARN_GuildWarUI::Close();
    co_await GiveVerdict(run);
}

}  // namespace Orvessa::Keepwright
