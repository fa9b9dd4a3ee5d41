// The named tunings of element damage, and the choice of the client's active one.
#pragma once

#include <string>
#include <string_view>
#include <vector>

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

}  // namespace Orvessa::Keepwright::Data
