// Sends dragons, in one of four ways.
#pragma once

#include <span>
#include <string_view>

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

enum class DragonKind {
    Palm,    ///< from the hand, over an arch
    Triple,  ///< steeper, and it strikes three times
    Erupt,   ///< out of the ground, around the target
    Fan,     ///< one for each of many targets
};

/// Seconds on an effect's clock. Each further dragon sets out a little later.
struct DragonTimes {
    float rel = 0;    ///< it sets out
    float fl = 0;     ///< how long it flies
    float con = 0;    ///< it strikes
    float apart = 0;  ///< between two of them
};

struct DragonRules {
    std::string_view name;  ///< in the log
    DragonTimes times{};
    float leadStrength = 1;   ///< of the first dragon's blow,
    float otherStrength = 1;  ///< and of the others'
    int echoes = 0;           ///< further blows of the first,
    float echoStrength = 0;
    float echoApart = 0;  ///< seconds
};

/// By `DragonKind`. An eruption strikes when its way has come out of the ground.
inline constexpr DragonRules kDragonRules[] = {
    {"131", {0.5f, 0.75f, 1.25f, 0.07f}, 1, 0.65f, 1, 0.6f, 0.16f},
    {"134", {0.4f, 0.7f, 1.1f, 0.07f}, 1, 0.65f, 2, 0.7f, 0.11f},
    {"TIEMLONG", {0.42f, 0.75f, 0.67f, 0.09f}, 0.85f, 0.7f},
    {"131", {0.5f, 0.75f, 1.25f, 0.035f}, 1, 0.65f},
};

/// One to three at one target, of which an eruption has two at least.
void CbDragon(const SkillCast& cast, DragonKind kind, int count);

/// One target of a fan.
struct FanTarget {
    Vec3 to2{0};            ///< in the 2D view
    Handle<Node> follow{};  ///< where it stands by the time the dragon sets out; may be empty
};
/// All but the first two are small.
void CbDragonFan(Handle<ZARN_Char3D> hero, std::span<const FanTarget> targets);

/// How many come at a skill's level.
int HangLongCount(int level);

/// The steps of the two skills.
bool HangLong(Seq& fx);
bool TiemLong(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
