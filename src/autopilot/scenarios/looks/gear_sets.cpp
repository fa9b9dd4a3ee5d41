/*
 * Plays tables of gear cases and tells whether the hero's look matches in each. A case holds the
 * outfit, the key expected from the server and the texts expected of the figure; E2Case does the
 * comparing, and E4Case films the preview before it. The results are gathered over the whole table
 * and reach the run's flag at the end. Another phase only puts on one chosen set and takes its
 * picture.
 */
#include "autopilot/scenarios/looks/gear_look.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/scenarios/looks/preview_film.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The set to put on: "LOW", or else the best.
constexpr TextOption ChosenSet{"-zarne4set", "HIGH_TOP"};

constexpr const char* kStarter = "ITEM_DAO_STARTER";
// The number before the arrow is the one in the server's key: "armor=11" goes with "a11",
// "helm=14" with "h14", "weapon=7" with "w7". A case has to change both together.
constexpr const char* kBareBody = "armor=0->BASE";
constexpr const char* kLowBody = "armor=11->EQ-BODY-011";
constexpr const char* kHighBody = "armor=14->EQ-BODY-014";
constexpr const char* kBareHead = "helm=0->BASE";
constexpr const char* kLowHead = "helm=11->EQ-HEAD-011";
constexpr const char* kHighHead = "helm=14->EQ-HEAD-014";
constexpr const char* kStarterSabre = "weapon=7->EQ-WPN-007";
constexpr const char* kTopSabre = "weapon=11->EQ-WPN-T01";

// The armour and the helm are left empty, so E2SetGear takes them off.
const GearCase kBare{"BASE",    {.vukhi = kStarter}, "VYP:a0:h0:w7",
                     kBareBody, kBareHead,           kStarterSabre};
const GearCase kLow{"LOW", kLowOutfit, "VYP:a11:h11:w7", kLowBody, kLowHead, kStarterSabre};

// Works on its own copy, so the shared case keeps its tag.
GearCase Named(std::string tag, GearCase gearCase) {
    gearCase.tag = std::move(tag);
    return gearCase;
}

/// The weapon of the last has no model of its own yet.
std::vector<GearCase> ContextCases() {
    return {Named("A_BASE", kBare),
            Named("B_LOW", kLow),
            {"C_MIXED",
             {.non = "ITEM_HELM_T1", .vukhi = "ITEM_DAO_T2"},
             "VYP:a0:h11:w9",
             kBareBody,
             kLowHead,
             "weapon=9->PLACEHOLDER(WEAPON_DAI_DAO)"}};
}

// The order matters at the end: E4Sets leaves the hero in the last outfit, and its closing log
// line says that this is the top one.
std::vector<GearCase> SetCases() {
    return {kBare,
            kLow,
            {"HIGH",
             {"ITEM_ARMOR_YELLOW", "ITEM_HELM_YELLOW", kStarter},
             "VYP:a14:h14:w7",
             kHighBody,
             kHighHead,
             kStarterSabre},
            {"MIX_LOWBODY_HIGHHEAD_TOPWPN",
             {"ITEM_ARMOR_T1", "ITEM_HELM_YELLOW", "ITEM_DAO_YELLOW"},
             "VYP:a11:h14:w11",
             kLowBody,
             kHighHead,
             kTopSabre},
            {"MIX_HIGHBODY_LOWHEAD_LOWWPN",
             {"ITEM_ARMOR_YELLOW", "ITEM_HELM_T1", kStarter},
             "VYP:a14:h11:w7",
             kHighBody,
             kLowHead,
             kStarterSabre},
            {"HIGH_TOP", kTopOutfit, "VYP:a14:h14:w11", kHighBody, kHighHead, kTopSabre}};
}

StepsOf<bool> E4Case(Autopilot& run, GearCase gearCase) {
    co_await E2SetGear(run, gearCase.gear);
    co_await Seconds(1.2f);
    // Four pictures, at 0, 0.25, 0.5 and 0.75 seconds. They are taken here because E2SetGear has
    // left the gear panel open.
    co_await CsRecord(run, "e4_" + gearCase.tag, /*seconds=*/1, /*every=*/0.25f);
    co_return co_await E2Case(run, gearCase);
}

}  // namespace

Steps E2CrossContext(Autopilot& run) {
    co_await EnterTown(run);
    bool allPass = true;
    for (const GearCase& gearCase : ContextCases()) {
        // Awaited on its own line: behind `allPass &&` the cases after a failed one would be
        // skipped.
        const bool passed = co_await E2Case(run, gearCase);
        allPass = allPass && passed;
    }
    // The cases end in mixed gear, so the low outfit is put back before the closing log line.
    co_await E2SetGear(run, kLowOutfit);
    co_await CloseToHome(run);
    run.L("XC KET THUC: {}", Look());
    // A failure noted during the cases stays, even when the comparisons passed.
    run.failed = run.failed || !allPass;
}

Steps E4Sets(Autopilot& run) {
    co_await EnterTown(run);
    bool allPass = true;
    for (const GearCase& gearCase : SetCases()) {
        const bool passed = co_await E4Case(run, gearCase);
        allPass = allPass && passed;
    }
    co_await CloseToHome(run);
    run.L("E4 KET THUC (de lai HIGH+TOP): {}", Look());
    run.failed = run.failed || !allPass;
}

Steps E4SetOnly(Autopilot& run) {
    const std::string set = ChosenSet();
    co_await EnterTown(run);
    co_await E2SetGear(run, set == "LOW" ? kLowOutfit : kTopOutfit);
    co_await Seconds(1);
    // The name of the picture has the option's text as it was given, not the outfit that was
    // picked.
    co_await run.Shot("e4_set_" + set);
    co_await CloseToHome(run);
    run.L("E4 SET {}: {} | server hinh {}", set, Look(), Autopilot::S()->heroVisual);
}

}  // namespace Orvessa::Keepwright
