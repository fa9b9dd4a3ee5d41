// What makes a raid and its replay look alive. See docs/raids.md.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "battle/field/battle_field.hpp"
#include "core/log.hpp"
#include "sprites/skins/guard_skin.hpp"

namespace Orvessa::Keepwright {

class UI_Battle;

/// What has been shown in the battle at hand.
struct BattleTally {
    float heroDamageShown = 0;
    int heroSkillShown = 0;  ///< of the first skill
    int guardAttacks = 0;    ///< by defenders who keep their post
    int masterAttacks = 0;   ///< by defenders who walk
    int masterSkills = 0;
    int unitHits = 0;
    int unitDeaths = 0;
    int fxPlayed = 0;  ///< the hero's skills that were drawn as sprites
    bool warCried = false;
};

/// What has been shown since the program started.
struct RaidTotals {
    int replays = 0;
    int heroSkill2Shown = 0;
    int defenderSkillShown = 0;
    int FarMeleeHidden = 0;  ///< blows left out because their target was too far
    int slamShown = 0;
    int slamLanded = 0;
    int ultShown = 0;
    int ultLanded = 0;
    int canShown = 0;  ///< attempts to interrupt a boss
    int canBreakShown = 0;
    LogQuota atkLogN{40};
    LogQuota tgtLogN{30};
    LogQuota heroHitLogs{40};
};

/// The life of the presentation, and what its pieces share. It changes no simulation. The battle,
/// its hero and its serial number are in `Stage`.
class ZARN_SliceBattle {
public:
    static void Install();

    static bool IsPve();
    static void OnBattleDisplayed(UI_Battle& screen, Data::BattleType type);
    /// Shows the whole town, and where the first troop lands.
    static void OnReplayDisplayed(const BattleField& field, std::optional<Int2> landing);
    /// For the battle screen only: the replay viewer just closes its field.
    static void OnBattleClosed();

    /// Among what is on show, by database id.
    static Handle<Building> FindBuilding(std::int64_t id);

    /// Switches off a template's own art, and leaves what was added as "~ZARN...".
    static void HideRenderers(Handle<Node> root);

    static inline BattleTally tally;
    static inline RaidTotals totals;
    static inline Handle<ZARN_GuardSkin> masterSkin;  ///< until that master falls
};

}  // namespace Orvessa::Keepwright
