// The game's own words on the panel that ends a battle.
#pragma once

#include <string>

#include "stage/raid.hpp"

namespace Orvessa::Keepwright {

class ZARN_ResultScreen {
public:
    /// Any of the result's labels may be missing.
    static void Apply(const Stage::RaidResult& result);
    /// "+12", "0", "−7".
    static std::string Signed(int value);

private:
    static void ShowSummary(const Stage::RaidResult& result);

    static inline Handle<Label> summary;  ///< of stars and destruction, under the last title
};

}  // namespace Orvessa::Keepwright
