#include "data/elements.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Data {
namespace {

constexpr float kLargestWeaponShare = 0.5f;

bool IsElement(int id) {
    return id >= 1 && id < std::ssize(ZARN_KHAC);
}

float FactorFor(float deviation, const ElementTuning& tuning) {
    return 1.0f + std::clamp(deviation, -tuning.zarnElemTotalCap, tuning.zarnElemTotalCap);
}

}  // namespace

int ZarnElementRelation(int attacker, int defender) {
    if (!IsElement(attacker) || !IsElement(defender)) {
        return 0;
    }
    if (ZARN_KHAC[attacker] == defender) {
        return 1;
    }
    return ZARN_KHAC[defender] == attacker ? -1 : 0;
}

float ZarnElementMultiplier(int atkElem, float atkPower, int defElem, int defResistElem,
                            float defResistPct, const ElementTuning& tuning) {
    const int relation = ZarnElementRelation(atkElem, defElem);
    float bonus = 0.0f;
    if (relation > 0) {
        bonus = tuning.zarnElemAdv + std::min(std::max(0.0f, atkPower), tuning.zarnElemPowerCap);
    } else if (relation < 0) {
        bonus = -tuning.zarnElemDis;
    }
    if (atkElem >= 1 && atkElem == defResistElem) {
        bonus -= std::min(std::max(0.0f, defResistPct), tuning.zarnElemResistCap);
    }
    return FactorFor(bonus, tuning);
}

float ZarnElemKindW(ZarnHitKind kind, const ElementTuning& tuning) {
    switch (kind) {
        case ZarnHitKind::Skill:
            return tuning.zarnElemSkillW;
        case ZarnHitKind::Dot:
            return tuning.zarnElemDotW;
        default:
            return tuning.zarnElemNormalW;
    }
}

float ZarnElementMultiplierW(int atkElem, float atkPower, int defElem, int defResistElem,
                             float defResistPct, ZarnHitKind kind, bool boss,
                             const ElementTuning& tuning) {
    const float plain =
        ZarnElementMultiplier(atkElem, atkPower, defElem, defResistElem, defResistPct, tuning);
    const float bossScale = boss ? tuning.zarnElemBossScale : 1.0f;
    return FactorFor(((plain - 1.0f) * ZarnElemKindW(kind, tuning)) * bossScale, tuning);
}

float ZarnElementMultiplierWW(int atkElem, int weaponElem, float ratio, float atkPower, int defElem,
                              int defResistElem, float defResistPct, ZarnHitKind kind, bool boss,
                              const ElementTuning& tuning) {
    const auto factorOf = [&](int element) {
        return ZarnElementMultiplierW(element, atkPower, defElem, defResistElem, defResistPct, kind,
                                      boss, tuning);
    };
    const float own = factorOf(atkElem);
    if (weaponElem == atkElem || weaponElem < 1 || ratio <= 0.0f) {
        return own;
    }
    const float weapon = factorOf(weaponElem);
    if (weapon <= own) {
        return own;
    }
    const float share = std::min(ratio, kLargestWeaponShare);
    return (1.0f - share) * own + share * weapon;
}

ZarnHitKind ZarnHitKindOf(std::string_view source) {
    const auto has = [source](std::string_view tag) {
        return source.find(tag) != std::string_view::npos;
    };
    if (has(":dot")) {
        return ZarnHitKind::Dot;
    }
    return has(":skill") || has(":hit") ? ZarnHitKind::Skill : ZarnHitKind::Normal;
}

}  // namespace Orvessa::Keepwright::Data
