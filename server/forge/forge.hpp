// Enhancing gear, drawing its lines anew, and merging stones.
#pragma once

#include "server/hero/hero.hpp"
#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {

/// An order that was carried out may still have failed for want of luck.
struct ForgeResult : OrderResult {
    bool success = false;
    int plusBefore = 0;
    int plusAfter = 0;
};

/// `stones` is such as "1:3,4:2": three of level 1 and two of level 4.
ForgeResult Enhance(Realm& realm, AccountId player, std::int64_t itemId, std::string_view stones,
                    bool withCharm);

/// Draws one line of the item anew.
ForgeResult Wash(Realm& realm, AccountId player, std::int64_t itemId, int line, int tier);

enum class StoneKind { Forge, Wash };

/// Several merges one after another, for as long as stones and silver last.
ForgeResult Merge(Realm& realm, AccountId player, StoneKind kind, int level, int times);

/// From one plus level to the next.
struct EnhanceStep {
    int points = 0;  ///< of stones, for the full rate
    int rate = 0;    ///< in percent, as are all rates
    int stone = 1;   ///< the lowest level of stone that works
    int silver = 0;
};
RECORD(EnhanceStep, points, rate, stone, silver);

/// Four stones of a level into one of the next.
struct MergeStep {
    int rate = 0;
    int silver = 0;
};
RECORD(MergeStep, rate, silver);

/// A new line in place of an old one, by the tier of the wash stone.
struct WashStep {
    int rate = 0;
    int good = 0;  ///< the share of the successes that gives a high value
    int silver = 0;
};
RECORD(WashStep, rate, good, silver);

/// server/tables/forge.json. The lists begin with plus 0, level 1 and tier 1.
struct ForgeRules {
    std::vector<EnhanceStep> enhance;
    int luckPerFailure = 0;
    int mostLuck = 0;
    std::vector<MergeStep> merge;
    std::vector<WashStep> wash;
    std::vector<MergeStep> washMerge;
};
RECORD(ForgeRules, enhance, luckPerFailure, mostLuck, merge, wash, washMerge);

inline const ForgeRules& ForgeRulesOf(Realm& realm) {
    return realm.tables.Get<ForgeRules>("forge");
}

/// What the item's luck adds to the rate of its next step. Both make 100 percent at most.
int LuckInNextStep(const ForgeRules& rules, const OwnedItem& item);

}  // namespace Orvessa::Keepwright::Server
