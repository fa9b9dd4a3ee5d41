// The game's own words on the panel that ends a battle.
#pragma once

#include <string>

#include "stage/raid.hpp"

namespace Orvessa::Keepwright {

class ZARN_ResultScreen {
public:
    /// Any of the result's labels may be missing.
    static void Apply(const Stage::RaidResult& result);
    /// Remembers the hero's level, when a battle opens.
    static void NoteLevel();
    /// Empty unless the hero has risen since.
    static std::string RiseLine();
    /// "+12", "0", "−7".
    static std::string Signed(int value);

private:
    static void ShowSummary(const Stage::RaidResult& result);

    static inline int levelBefore = 0;
    static inline Handle<Label> summary;  ///< of stars and destruction, under the last title
};

}  // namespace Orvessa::Keepwright
