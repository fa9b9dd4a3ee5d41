// The fixed numbers of the hero layer, the codes in which it reports, and the records that the
// hero's casts and hits pass through.
#pragma once

#include <array>
#include <string_view>

#include "sim/state/geometry.hpp"

namespace Orvessa::Keepwright::Sim {

inline constexpr int kHeroSlots = 4;

/// `Battle` inherits these, so that they read `Battle::ZARN_REJ_SLOT`.
struct HeroRules {
    // Why a hero command is refused.
    static constexpr int ZARN_REJ_NOHERO = 1;
    static constexpr int ZARN_REJ_SLOT = 2;
    static constexpr int ZARN_REJ_COOLDOWN = 3;
    static constexpr int ZARN_REJ_RESOURCE = 4;
    static constexpr int ZARN_REJ_TARGET = 5;
    static constexpr int ZARN_REJ_RANGE = 6;
    static constexpr int ZARN_REJ_POSITION = 7;
    static constexpr int ZARN_REJ_CONTROLLED = 8;
    static constexpr int ZARN_REJ_VECTOR = 9;
    static constexpr int ZARN_REJ_NOTMANUAL = 10;
    static constexpr int ZARN_REJ_DEV = 11;
    static constexpr int ZARN_REJ_CASTING = 12;
    static constexpr int ZARN_REJ_TYPE = 13;
    static constexpr int ZARN_REJ_INTERRUPT = 14;
    static constexpr std::array<std::string_view, 15> ZARN_REJ_NAME = {"",
                                                                       "NO_HERO_OR_DEAD",
                                                                       "NOT_IN_LOADOUT",
                                                                       "COOLDOWN",
                                                                       "NO_RESOURCE",
                                                                       "INVALID_TARGET",
                                                                       "OUT_OF_RANGE",
                                                                       "INVALID_POSITION",
                                                                       "CONTROLLED",
                                                                       "INVALID_VECTOR",
                                                                       "NOT_MANUAL",
                                                                       "DEV_DISABLED",
                                                                       "CASTING",
                                                                       "BAD_TYPE",
                                                                       "INTERRUPTED"};

    /// Seconds for which a cast roots the hero when its release time is not used.
    static constexpr float ZARN_SKILL_ROOT = 0.85f;
    /// Seconds for which it does so after the release.
    static constexpr float ZARN_SKILL_POST = 0.35f;
    /// The golden bell takes this share off a stun, root or slow, and sends this share of a hit
    /// back.
    static constexpr float ZARN_ALAHAN_RESIST = 0.4f;
    static constexpr float ZARN_ALAHAN_REFLECT = 0.15f;
};

namespace CastPhase {
inline constexpr int kAccepted = 0;
inline constexpr int kResolved = 1;  ///< the reason is the number of hits
inline constexpr int kRefused = 2;   ///< or interrupted
}  // namespace CastPhase

namespace SlamPhase {
inline constexpr int kWindUp = 1;
inline constexpr int kStrike = 2;
}  // namespace SlamPhase

namespace SlamKind {
inline constexpr int kCircle = 1;  ///< 0 is a circle too
inline constexpr int kLine = 2;
inline constexpr int kThreeCircles = 3;
inline constexpr int kRing = 4;
}  // namespace SlamKind

/// Kinds of damage over time.
namespace DotKind {
inline constexpr int kPoison = 1;
inline constexpr int kBurn = 2;
inline constexpr int kWind = 3;
}  // namespace DotKind

namespace Element {
inline constexpr int kMetal = 1;
inline constexpr int kWood = 2;
inline constexpr int kWater = 3;
inline constexpr int kFire = 4;
inline constexpr int kEarth = 5;
}  // namespace Element

/// The kinds of `zarnEventCallback`, each with what its index and its value are.
namespace HeroEvent {
inline constexpr int kAutoHeal = 1;         ///< unit, amount
inline constexpr int kAllyHeal = 2;         ///< unit, amount
inline constexpr int kSlow = 3;             ///< building, seconds
inline constexpr int kBuff = 4;             ///< unit, seconds
inline constexpr int kPoison = 5;           ///< building, seconds
inline constexpr int kBurn = 6;             ///< building, seconds
inline constexpr int kStun = 7;             ///< building, seconds
inline constexpr int kWeaken = 8;           ///< building, seconds
inline constexpr int kRoot = 9;             ///< building, seconds
inline constexpr int kShield = 10;          ///< unit, seconds
inline constexpr int kMoveBuff = 12;        ///< unit, seconds
inline constexpr int kAuraRegen = 13;       ///< unit, amount
inline constexpr int kEvasion = 14;         ///< unit, seconds
inline constexpr int kEvaded = 15;          ///< unit, damage
inline constexpr int kCritical = 16;        ///< building, damage
inline constexpr int kGoldenBell = 17;      ///< unit, seconds
inline constexpr int kBellReflection = 18;  ///< building, damage
inline constexpr int kReviveArmed = 19;     ///< unit, seconds
inline constexpr int kRevived = 20;         ///< unit, new health
inline constexpr int kMana = 21;            ///< unit, percent
inline constexpr int kSelfSkillHeal = 22;   ///< unit, amount
inline constexpr int kCharge = 30;          ///< unit, factor
inline constexpr int kBackstab = 31;        ///< unit, factor
inline constexpr int kDeathBlast = 32;      ///< unit, damage
inline constexpr int kVolley = 33;          ///< unit, factor
inline constexpr int kGearDodge = 40;       ///< unit, damage
}  // namespace HeroEvent

/// An accepted cast that waits for its hit frame.
struct ZarnPending {
    int hero = -1;
    int slot = 0;
    int hitFrame = 0;
    int mode = 0;  ///< the slot's target mode
    int building = -1;
    int ally = -1;
    BattleVector2 origin;
    BattleVector2 point;
    BattleVector2 dir{1.0f, 0.0f};
};

/// The battle's own verdict on one cast command.
struct CastAck {
    int seq = 0;
    int slot = 0;
    int result = 0;  ///< 0, or why it was refused
    int cooldownMs = 0;
    int frame = 0;

    bool operator==(const CastAck&) const = default;
};

/// A hit that the elements changed.
struct ZarnElemHit {
    bool onUnit = false;
    int index = 0;
    int rel = 0;           ///< 1: the attacker overcomes; -1: it is overcome
    float baseDmg = 0.0f;  ///< before the elements
    float delta = 0.0f;    ///< their change to the damage really dealt
    int kind = 0;          ///< a `Data::ZarnHitKind`
    int atkElem = 0;
    int defElem = 0;
};

}  // namespace Orvessa::Keepwright::Sim
