// Turns the events of a fight into floating numbers, and counts them.
#pragma once

#include <string>

#include "effects/numbers/float_text.hpp"

namespace Orvessa::Keepwright {

class ZARN_DamageFeedback {
public:
    using Kind = ZARN_FloatText::Kind;

    /// Weighs a hero's hit against its recent ones and the target's health; it then counts as one.
    static Kind Classify(float damage, bool skill, float maxHealth = 0, bool crit = false);
    /// Forgets the recent hits and the damage over time, but not the counters.
    static void ResetBattle();

    // Each shows its number above the point.
    static Handle<ZARN_FloatText> Hit(Kind kind, Vec3 at, float damage,
                                      std::string_view suffix = "", Handle<Node> follow = {});
    static Handle<ZARN_FloatText> Heal(Vec3 at, float amount, float rel = 1,
                                       Handle<Node> follow = {});
    static Handle<ZARN_FloatText> Reflect(Vec3 at, float amount);

    /// The simulation's callback. A building's ticks are summed for about a second.
    static void OnDotTick(int building, float damage, int kind);
    /// Every frame: shows the numbers that the hero held back, and the sums that are due.
    static void Tick();

    static void Count(Kind kind);
    /// The counters in one line.
    static std::string Report();

    static inline int CntSmall = 0;
    static inline int CntNormal = 0;
    static inline int CntHeavy = 0;
    static inline int CntCrit = 0;
    static inline int CntDot = 0;
    static inline int CntHeal = 0;
    static inline int CntReflect = 0;
    static inline int CntElement = 0;
    static inline int DotTicks = 0;
};

}  // namespace Orvessa::Keepwright
