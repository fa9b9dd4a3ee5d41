/*
 * Picks the element tuning that the client works with. A name is turned into a tuning by value,
 * which goes into one shared choice beside a note of its source. Local settings are read at most
 * once, and a server's choice goes through that step first, so it has the last word.
 */
#include "data/element_profile.hpp"

#include <cctype>
#include <cstdlib>

namespace Orvessa::Keepwright::Data {
namespace {

constexpr ElementTuning kLetteredProfiles[] = {
    {.zarnElemProfile = "A", .zarnElemAdv = 0.1f, .zarnElemDis = 0.08f},
    {.zarnElemProfile = "B",
     .zarnElemAdv = 0.15f,
     .zarnElemDis = 0.12f,
     .zarnElemNormalW = 0.6f,
     .zarnElemSkillW = 1.2f,
     .zarnElemDotW = 0.5f,
     .zarnElemBossScale = ZARN_ELEM_B_BOSS},
    {.zarnElemProfile = "C",
     .zarnElemAdv = 0.2f,
     .zarnElemDis = 0.15f,
     .zarnElemNormalW = 0.5f,
     .zarnElemSkillW = 1.25f,
     .zarnElemDotW = 0.5f},
};

}  // namespace

ElementTuning ElementTuningNamed(std::string_view name) {
    // A name that isn't one character long gives 0, which matches no profile's letter and so ends
    // at the baseline.
    const int letter = name.size() == 1 ? std::toupper(static_cast<unsigned char>(name[0])) : 0;
    for (const ElementTuning& profile : kLetteredProfiles) {
        if (profile.zarnElemProfile[0] == letter) {
            return profile;
        }
    }
    return {};
}

ElementChoice& ActiveElements() {
    static ElementChoice choice;
    return choice;
}

void ZarnElemProfile(std::string_view name) {
    ActiveElements().tuning = ElementTuningNamed(name);
}

void ZarnElemProfileFromEnv() {
    ElementChoice& choice = ActiveElements();
    if (choice.zarnElemEnvDone) {
        return;
    }
    choice.zarnElemEnvDone = true;

    const char* variable = std::getenv("ZARN_ELEM_PROFILE");
    std::string name = variable != nullptr ? variable : "";
    // A later option overwrites an earlier one and the variable. The bound leaves out an option
    // with no value after it.
    for (std::size_t index = 0; index + 1 < choice.commandLine.size(); ++index) {
        if (choice.commandLine[index] == "-zarnelem") {
            name = choice.commandLine[index + 1];
            choice.zarnElemClientFlag = name;
        }
    }
    if (!name.empty()) {
        ZarnElemProfile(name);
        choice.zarnElemProfileSrc = "env";
    }
}

void ZarnElemApplyServer(std::string_view name) {
    // Uses up the one local reading, so a later call can't overwrite the server's profile.
    ZarnElemProfileFromEnv();
    ZarnElemProfile(name);
    ActiveElements().zarnElemProfileSrc = "server";
}

}  // namespace Orvessa::Keepwright::Data
