#include "autopilot/scenarios/guilds/guild_steps.hpp"

#include "autopilot/steps/answers.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kPatience = 10;

}  // namespace

Steps AskGuildWarInVain(GuildWarOperation operation, std::string argument) {
    ZARN_GuildWarUI::war.Send(operation, argument);
    co_await AwaitAnswer([] { return !GwarState().ok; }, kPatience);
}

Steps GwarPanel(Autopilot& run, std::string shot) {
    ZARN_GuildWarUI::war.state.reset();
    ZARN_GuildWarUI::Open();
    co_await AwaitAnswer([] { return ZARN_GuildWarUI::war.state.has_value(); }, kPatience);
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
