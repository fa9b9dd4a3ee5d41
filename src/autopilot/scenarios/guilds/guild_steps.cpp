/*
 * Sends requests to the clan's war service and gives access to the state it answers with. A new
 * answer is recognised by a change in the service's `results` count, so the count must be read
 * before asking.
 */
#include "autopilot/scenarios/guilds/guild_steps.hpp"

#include "autopilot/steps/answers.hpp"

namespace Orvessa::Keepwright {

Steps AwaitGuildWar(int before) {
    constexpr float kPatience = 10;
    // When the ten seconds run out this returns all the same, so callers have to check the state
    // themselves.
    co_await AwaitAnswer([before] { return ZARN_GuildWarUI::war.results != before; }, kPatience);
}

Steps AskGuildWarInVain(GuildWarOperation operation, std::string argument) {
    // Read after sending, the count might already include the answer, and the wait would then run
    // to its end.
    const int before = ZARN_GuildWarUI::war.results;
    ZARN_GuildWarUI::war.Send(operation, argument);
    co_await AwaitGuildWar(before);
}

Steps GwarPanel(Autopilot& run, std::string shot) {
    const int before = ZARN_GuildWarUI::war.results;
    ZARN_GuildWarUI::Open();
    co_await AwaitGuildWar(before);
    co_await Seconds(1);
    if (!shot.empty()) {
        co_await run.Shot(shot);
    }
}

Steps GwarSelectFirst() {
    if (FirstEnemy() != 0) {
        ZARN_GuildWarUI::Select(FirstEnemy());
    }
    // The screen gets two frames to follow the selection before callers look for its buttons.
    co_await NextFrame();
    co_await NextFrame();
}

std::int64_t FirstEnemy() {
    const auto& enemies = GwarState().enemies;
    return enemies.empty() ? 0 : enemies.front().id;
}

const ZarnGwarState& GwarState() {
    // It is static because a reference to it is returned and must outlive the call.
    static const ZarnGwarState kNone;
    const auto& state = ZARN_GuildWarUI::war.state;
    return state ? *state : kNone;
}

}  // namespace Orvessa::Keepwright
