// The five elements, which overcomes which, and what that does to damage. Battles are replayed
// from their input, so the order of every float operation here is fixed.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "data/kinds.hpp"

namespace Orvessa::Keepwright::Data {

/// The boss weight of profile B.
inline constexpr float ZARN_ELEM_B_BOSS = 1.0f;

/// One tuning, as a value: a server gives each battle its own. The defaults are the baseline.
struct ElementTuning {
    std::string_view zarnElemProfile = "BASELINE";
    float zarnElemAdv = 0.2f;        ///< bonus for overcoming the defender's element
    float zarnElemDis = 0.2f;        ///< malus for being overcome
    float zarnElemPowerCap = 0.05f;  ///< most that element power adds to the bonus
    float zarnElemResistCap = 0.1f;  ///< most that resistance takes away
    float zarnElemTotalCap = 0.25f;  ///< largest deviation from 1, either way
    float zarnElemNormalW = 1.0f;    ///< weight of the deviation for a basic attack,
    float zarnElemSkillW = 1.0f;     ///< for a skill hit,
    float zarnElemDotW = 1.0f;       ///< and for damage over time
    float zarnElemBossScale = 1.0f;  ///< further weight against a boss
};

/// Profile "A", "B" or "C", in either case; the baseline for any other name.
ElementTuning ElementTuningNamed(std::string_view name);

/// The client's active tuning and where it came from.
struct ElementChoice {
    ElementTuning tuning;
    std::string zarnElemProfileSrc = "default";  ///< or "env", or "server"
    std::string zarnElemClientFlag;              ///< the value of the last -zarnelem option
    bool zarnElemEnvDone = false;          ///< environment and command line have been consulted
    std::vector<std::string> commandLine;  ///< the process's own arguments; see `InstallData`
};

/// Main thread only, like the three functions that change it.
ElementChoice& ActiveElements();

/// Installs a profile and leaves the source as it is.
void ZarnElemProfile(std::string_view name);
/// Once a process: installs the profile named by -zarnelem, or else by ZARN_ELEM_PROFILE.
void ZarnElemProfileFromEnv();
/// The server's choice replaces the local one for good; an empty name is the baseline.
void ZarnElemApplyServer(std::string_view name);

/// By element id: none, metal, wood, water, fire, earth.
inline constexpr std::array<std::string_view, 6> ZARN_ELEM_NAME = {"",     "Kim", "Mộc",
                                                                   "Thủy", "Hỏa", "Thổ"};
/// By element id: the element that it overcomes.
inline constexpr std::array<int, 6> ZARN_KHAC = {0, 2, 5, 4, 1, 3};

/// 1 when the attacker overcomes the defender, -1 when it is overcome, else 0.
int ZarnElementRelation(int attacker, int defender);

/// The damage factor before any weight.
float ZarnElementMultiplier(int atkElem, float atkPower, int defElem, int defResistElem,
                            float defResistPct,
                            const ElementTuning& tuning = ActiveElements().tuning);

/// The weight of a kind of hit.
float ZarnElemKindW(ZarnHitKind kind, const ElementTuning& tuning = ActiveElements().tuning);

/// The damage factor weighted by the kind of hit and by whether the target is a boss.
float ZarnElementMultiplierW(int atkElem, float atkPower, int defElem, int defResistElem,
                             float defResistPct, ZarnHitKind kind, bool boss,
                             const ElementTuning& tuning = ActiveElements().tuning);

/// The weighted factor with the weapon's element blended in by `ratio`, where that helps.
float ZarnElementMultiplierWW(int atkElem, int weaponElem, float ratio, float atkPower, int defElem,
                              int defResistElem, float defResistPct, ZarnHitKind kind, bool boss,
                              const ElementTuning& tuning = ActiveElements().tuning);

/// Classifies the source tag of some damage, such as "U:dot" or "U:chuongmon:skill_splash".
ZarnHitKind ZarnHitKindOf(std::string_view source);

}  // namespace Orvessa::Keepwright::Data
