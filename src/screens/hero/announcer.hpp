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
/// Of several announcements the last stays on show; a plain sentence of the server joins it.
class Announcer {
public:
    void Tell(const ZarnState& state);

private:
    // Each gives what it has announced, or nothing.
    std::string TellProgress(const ZarnState& state);
    std::string TellNewSkill(const ZarnState& state);

    int lastHeroLv = -1;
    int lastHeroXp = 0;
    /// A state has only the skills of the hero's present route, and he may come back to one.
    std::optional<std::set<std::string>> lastLearned;
};

}  // namespace Orvessa::Keepwright
