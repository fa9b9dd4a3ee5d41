// What the phases of the clans share.
#pragma once

#include "autopilot/steps/login.hpp"
#include "autopilot/steps/verdict.hpp"
#include "features/guildwar/guild_war.hpp"

namespace Orvessa::Keepwright {

/// Refused by the server, and two names that it takes.
inline constexpr const char* kRudeName = "Bang Đồ Ngu";
inline constexpr const char* kGoodName = "Thanh Long Hội";
inline constexpr const char* kOtherGoodName = "Thanh Long Môn";

/// Logs "PASS" or "FAIL" before the text. A failure is the run's.
template <class... Args>
void LogCheck(Autopilot& run, bool passed, fmt::format_string<Args...> pattern, Args&&... args) {
    const std::string text = fmt::vformat(pattern, fmt::make_format_args(args...));
    if (passed) {
        run.L("PASS {}", text);
    } else {
        run.Fail("FAIL {}", text);
    }
}

/// Waits for the next answer of the clan's war service; `before` is its count of `results` when it
/// was asked.
Steps AwaitGuildWar(int before);
/// Sends what the clan's war service refuses, and waits for the answer.
Steps AskGuildWarInVain(GuildWarOperation operation, std::string argument);
/// Opens the war's screen with a fresh state, and takes a picture unless `shot` is empty.
Steps GwarPanel(Autopilot& run, std::string shot);
/// Selects the first enemy base, if there is one.
Steps GwarSelectFirst();
/// Of the first enemy base; 0 without one.
std::int64_t FirstEnemy();
/// The last state received; an empty one before that.
const ZarnGwarState& GwarState();

}  // namespace Orvessa::Keepwright
