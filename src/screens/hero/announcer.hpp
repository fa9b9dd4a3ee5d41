// Turns what a new state brings into announcements.
#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "data/hero_state.hpp"

namespace Orvessa::Keepwright {

/// A server message without the result code ("INV_FULL") that it may begin with.
std::string Human(std::string_view message);

/// Remembers the hero's progress from state to state; the first one only fills that memory.
class Announcer {
public:
    void Tell(const ZarnState& state);
    /// Takes a session's first state, whose words wait until the player can read them.
    void Greet(const ZarnState& state);
    /// What has waited for the player to come home. `state` is the last.
    void TellNews(const ZarnState& state);

private:
    void TellChanges(const ZarnState& state);
    void TellProgress(const ZarnState& state);
    void TellNewHall(const ZarnState& state);
    void TellNewSkill(const ZarnState& state);

    int lastHeroLv = -1;
    int lastHeroXp = 0;
    int lastHeroXpNeed = 0;
    std::int64_t untoldXp_ = 0;  ///< from the levels that a fight has completed
    int lastHall = -1;
    std::optional<std::set<std::string>> lastLearned;
    std::string news_;  ///< the greeting's words, until they are told
};

}  // namespace Orvessa::Keepwright
