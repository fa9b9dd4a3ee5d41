// The forge's tables and the player's stones, as the server sends them.
#pragma once

#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// The first field of a request `FORGE`. A long, a text and an int follow.
enum class ForgeOperation {
    State = 1,
    Enhance,    ///< item id; stones as level:count, with commas between; 1 with a charm
    Merge,      ///< how many times; -; stone level
    Wash,       ///< item id; index of the line; tier of the wash stone
    MergeWash,  ///< how many times; -; tier
};
/// The most times that one request can merge.
inline constexpr int kMostMerges = 50;

struct ZarnForgeRow {
    int lv = 0;
    int count = 0;
};
RECORD(ZarnForgeRow, lv, count);

struct ZarnForgeLuck {
    std::int64_t id = 0;  ///< of an item
    int luck = 0;         ///< points added to its success rate
};
RECORD(ZarnForgeLuck, id, luck);

struct ZarnForgeState {
    bool hasResult = false;  ///< this answers an action
    bool ok = false;         ///< it was carried out
    bool success = false;    ///< and luck was with the player
    std::string message;
    int op = 0;
    std::int64_t itemId = 0;
    int plusBefore = 0;
    int plusAfter = 0;
    std::vector<ZarnForgeRow> stones;
    int hoPhu = 0;  ///< charms
    int silver = 0;
    std::vector<ZarnForgeLuck> luck;
    // By the item's present plus level, 0 to 11.
    std::vector<int> needPts;  ///< stone points that give the full rate
    std::vector<int> maxRate;
    std::vector<int> minStone;
    std::vector<int> fee;
    std::vector<int> plusPct;  ///< entry k: what plus k + 1 adds to attack and health
    // By stone level, from 1.
    std::vector<int> mergeRate;
    std::vector<int> mergeFee;
    std::vector<std::string> rarityCap;
    std::vector<ZarnForgeRow> tay;  ///< wash stones
    // By tier, from 1.
    std::vector<int> tayRate;
    std::vector<int> tayGood;
    std::vector<int> tayFee;
    std::vector<int> tayMergeRate;
    std::vector<int> tayMergeFee;
};
RECORD(ZarnForgeState, hasResult, ok, success, message, op, itemId, plusBefore, plusAfter, stones,
       hoPhu, silver, luck, needPts, maxRate, minStone, fee, plusPct, mergeRate, mergeFee,
       rarityCap, tay, tayRate, tayGood, tayFee, tayMergeRate, tayMergeFee);

}  // namespace Orvessa::Keepwright
