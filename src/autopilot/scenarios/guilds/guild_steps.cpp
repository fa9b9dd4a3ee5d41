#include "autopilot/scenarios/guilds/guild_steps.hpp"

#include "autopilot/steps/answers.hpp"

namespace Orvessa::Keepwright {

Steps AskGuildWar(std::function<void()> action) {
    constexpr float kPatience = 10;
    const int results = ZARN_GuildWarUI::war.results;
    action();
    co_await AwaitAnswer([results] { return ZARN_GuildWarUI::war.results != results; }, kPatience);
}

Steps GwarPanel(Autopilot& run, std::string shot) {
    co_await AskGuildWar(ZARN_GuildWarUI::Open);
    co_await Seconds(1);
    if (!shot.empty()) {
        co_await run.Shot(shot);
    }
}

Steps GwarSelectFirst() {
    if (FirstEnemy() != 0) {
        ZARN_GuildWarUI::Select(FirstEnemy());
    }
    co_await NextFrame();
    co_await NextFrame();
}

std::int64_t FirstEnemy() {
    const auto& enemies = GwarState().enemies;
    return enemies.empty() ? 0 : enemies.front().id;
}

const ZarnGwarState& GwarState() {
    static const ZarnGwarState kNone;
    const auto& state = ZARN_GuildWarUI::war.state;
    return state ? *state : kNone;
}

}  // namespace Orvessa::Keepwright
