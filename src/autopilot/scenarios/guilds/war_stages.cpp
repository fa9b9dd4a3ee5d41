/*
 * Checks two quiet moments of a clan war: the gathering stage, when the enemy is listed but cannot
 * be visited or attacked, and the time after a war that was won. Both phases open the war panel
 * first and then read the war state.
 */
#include "autopilot/scenarios/guilds/guild_steps.hpp"
#include "autopilot/scenarios/guilds/phases.hpp"
#include "autopilot/steps/widgets.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright {

Steps GwarTapketV1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    co_await GwarPanel(run, "gwar_TAPKET");
    co_await GwarSelectFirst();
    co_await run.Shot("gwar_TAPKET_SEL");
    // Each button found adds 1, so the sum runs from 0 to 2 and must be 0 here.
    const int buttons = int{bool(FindButton("DScout"))} + int{bool(FindButton("DHit"))};
    LogCheck(run, GwarState().warStage == "tapket" && !GwarState().enemies.empty() && buttons == 0,
             "Tap Ket: {} | doi thu {} | nut XEM/DANH {}", GwarState().stage,
             GwarState().enemies.size(), buttons);

    // With no button to click, the request is sent directly, so that the server itself has to
    // refuse it.
    co_await AskGuildWar(
        [] { ZARN_GuildWarUI::war.Send(GuildWarOperation::Scout, std::to_string(FirstEnemy())); });
    LogCheck(run, !GwarState().ok && Strings::Contains(GwarState().message, "Tập Kết"),
             "server tu choi XEM khi Tap Ket: {}", GwarState().message);
    ZARN_GuildWarUI::Close();
    co_await GiveVerdict(run);
}

Steps GwarLastV1(Autopilot& run) {
    co_await ArriveInTown(run, 2);
    co_await GwarPanel(run, "gwar_LAST");
    // No enemies may be listed any more; the won war lives on only in the lastWar text.
    LogCheck(run, GwarState().enemies.empty() && Strings::Contains(GwarState().lastWar, "THẮNG"),
             "tran truoc: {}", GwarState().lastWar);
    ZARN_GuildWarUI::Close();
    co_await GiveVerdict(run);
}

}  // namespace Orvessa::Keepwright
