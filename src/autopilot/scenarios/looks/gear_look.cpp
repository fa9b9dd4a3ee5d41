/*
 * Checks that an outfit looks the same on the gear screen and in battle, and that it has the
 * visual key expected of the server. A case puts the gear on, keeps the preview's description,
 * enters a battle, reads the unit and its figure there, and compares. Mismatches are gathered and
 * put on the run after the last case. The order of scripts matters too: E2Persist puts nothing on
 * and expects the outfit that E2Equip leaves behind.
 */
#include "autopilot/scenarios/looks/gear_screen.hpp"
#include "autopilot/scenarios/looks/hero_stage.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/verdict.hpp"
#include "core/strings.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

// An outfit and what it has to show. The texts for body, head and weapon are searched for in the
// preview's description, so they must appear there just as written.
struct GearCase {
    std::string tag;
    Outfit gear;
    std::string expectVis;  ///< the key that the server has to send
    // What the figure has to say of each slot
    std::string expBody;
    std::string expHead;
    std::string expWpn;
};

struct BattleLook {
    bool matches = false;        ///< unit and figure have the key that was expected
    std::string lastBattleInfo;  ///< the figure's `ModInfo`
};

/// The slots and the parts that are shown, without what only one of the two models has.
std::string Resolved(const std::string& info) {
    // A text such as "HIGH | armor=0->BASE | tris 900" gives "| armor=0->BASE": from the first bar
    // up to the last "| tris". Without both marks, in that order, the text comes back whole, so
    // that the comparison still has something to work on.
    const std::size_t start = info.find("| ");
    const std::size_t end = info.rfind("| tris");
    if (start == std::string::npos || end == std::string::npos || start >= end) {
        return info;
    }
    return std::string(Strings::Trim(info.substr(start, end - start)));
}

Steps ShootFromAside(Autopilot& run, Handle<ZARN_Char3D> figure, std::string name) {
    FaceOnScreen(figure, {1, -0.6f});
    co_await Seconds(0.8f);
    co_await run.Shot(name);
    // The turn is for this one picture; the figure gets its own facing back before the battle goes
    // on.
    ReleaseFacing(figure);
}

/// Looks at the hero in a stronghold battle, and comes back. A wrong look does not fail the run
/// yet, so that the other cases are played too.
StepsOf<BattleLook> E2Step(Autopilot& run, std::string tag, std::string expectVis) {
    co_await CloseToHome(run);
    run.L("E2 {} | server hinh {} | mong doi {} | {}", tag, Autopilot::S()->heroVisual, expectVis,
          Look());
    co_await EnterStage(run, {.rest = 2});

    const Handle<ZARN_Char3D> figure = ZARN_Char3D::Hero();  // the town's defender has one too
    if (!figure) {
        // Without a figure the battle is still ended, so that the next case does not start inside
        // it. The empty look has `matches` false, which fails this case.
        run.Fail("E2 {} KHONG CO 3D", tag);
        co_await run.Shot(fmt::format("e2_{}_game", tag));
        co_await EndBattle(run, "e2_" + tag);
        co_return {};
    }
    const HeroLook& look = *figure->Layers().look;
    const std::string unitVisual = BattleHero(run).zarnVisual;
    // Takes a copy of the description, since `look` points into a figure that the caller can't
    // count on after the battle.
    const BattleLook seen{.matches = look.ModVisual == expectVis && unitVisual == expectVis,
                          .lastBattleInfo = look.ModInfo};
    run.L("E2_RESULT {} {} | don vi tran {} | 3D {}", tag, seen.matches ? "PASS" : "FAIL",
          unitVisual, seen.lastBattleInfo);
    co_await run.Shot(fmt::format("e2_{}_game", tag));
    co_await ShootFromAside(run, figure, fmt::format("e2_{}_3q", tag));
    co_await EndBattle(run, "e2_" + tag);
    co_return seen;
}

/// Compares the gear screen with the battle. False when anything differs.
StepsOf<bool> E2Case(Autopilot& run, GearCase gearCase) {
    const std::string& tag = gearCase.tag;
    co_await E2SetGear(run, gearCase.gear);
    const PreviewRoom* room = ZARN_Char3DPreview::Current();
    const bool hasPreview = room != nullptr;
    // Copied now, because E2Step closes the panel and `room` must not be used after that.
    const std::string preview = hasPreview ? room->ModInfo : "KHONG CO PREVIEW";
    co_await run.Shot(fmt::format("xc_{}_CHARACTER_SCREEN", tag));
    run.L("XC {} EXPECTED body={} head={} weapon={} | server {}", tag, gearCase.expBody,
          gearCase.expHead, gearCase.expWpn, Autopilot::S()->heroVisual);
    run.L("XC {} CHARACTER_SCREEN {}", tag, preview);

    const BattleLook battle = co_await E2Step(run, "xc_" + tag, gearCase.expectVis);
    const std::string onScreen = Resolved(preview);
    const std::string inBattle = Resolved(battle.lastBattleInfo);
    const bool found = Strings::Contains(preview, gearCase.expBody) &&
                       Strings::Contains(preview, gearCase.expHead) &&
                       Strings::Contains(preview, gearCase.expWpn);
    // Equal texts alone would pass two models that are wrong in the same way, so the expected
    // parts and the server's key are asked for as well. Without a preview the filler text must not
    // count as a look.
    const bool passed = found && hasPreview && onScreen == inBattle &&
                        Autopilot::S()->heroVisual == gearCase.expectVis;
    run.L("XC_RESULT {} {} | CHARACTER_SCREEN [{}] | BATTLE [{}] | expected_ids_found={}", tag,
          passed ? "PASS" : "FAIL", onScreen, inBattle, Format::Bool(found));
    // The key check in battle has its own E2_RESULT line and joins only here, so a case can return
    // false after an XC_RESULT of PASS.
    co_return passed&& battle.matches;
}

/// The set to put on: "LOW", or else the best.
constexpr TextOption ChosenSet{"-zarne4set", "HIGH_TOP"};

constexpr const char* kStarter = "ITEM_DAO_STARTER";
// The number before the arrow goes with the one in the visual key: armor=11 with a11, helm=14 with
// h14, weapon=7 with w7. Change them together.
constexpr const char* kBareBody = "armor=0->BASE";
constexpr const char* kLowBody = "armor=11->EQ-BODY-011";
constexpr const char* kHighBody = "armor=14->EQ-BODY-014";
constexpr const char* kBareHead = "helm=0->BASE";
constexpr const char* kLowHead = "helm=11->EQ-HEAD-011";
constexpr const char* kHighHead = "helm=14->EQ-HEAD-014";
constexpr const char* kStarterSabre = "weapon=7->EQ-WPN-007";
constexpr const char* kTopSabre = "weapon=11->EQ-WPN-T01";

// Only the weapon is named; body and head stay empty, which is why the key has a0 and h0.
const GearCase kBare{"BASE",    {.vukhi = kStarter}, "VYP:a0:h0:w7",
                     kBareBody, kBareHead,           kStarterSabre};
const GearCase kLow{"LOW", kLowOutfit, "VYP:a11:h11:w7", kLowBody, kLowHead, kStarterSabre};

// Works on its own copy, so that the shared cases keep their tags.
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

// The top outfit has to stay last: E4Sets puts on nothing after it, and its closing log line says
// that this set is left on.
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
    // About four pictures of the preview. E2Case then puts the same gear on again before it
    // checks, so it does not depend on this film.
    co_await CsRecord(run, "e4_" + gearCase.tag, /*seconds=*/1, /*every=*/0.25f);
    co_return co_await E2Case(run, gearCase);
}

// One change to the outfit that the step before left. `wear` is done before `takeOff`, and
// `visual` is the key of the whole outfit after both.
struct GearStep {
    const char* tag;
    const char* wear;     ///< an item's key; null for nothing
    const char* takeOff;  ///< a slot; null for none
    const char* visual;
};

// The order can't be changed without new keys. S3 turns only w7 into w8; S4 puts the starter
// weapon back and empties "ao", so w7 and a0 return while h11 stays from S2.
constexpr GearStep kSteps[] = {
    {"S0_default", nullptr, nullptr, "VYP:a0:h0:w7"},
    {"S1_armor011", "ITEM_ARMOR_T1", nullptr, "VYP:a11:h0:w7"},
    {"S2_head011", "ITEM_HELM_T1", nullptr, "VYP:a11:h11:w7"},
    {"S3_weapon8_unbuilt", "ITEM_DAO_T1", nullptr, "VYP:a11:h11:w8"},
    {"S4_swapback_unequip_armor", "ITEM_DAO_STARTER", "ao", "VYP:a0:h11:w7"},
};

// What E2Equip leaves on: S4 ends with a0:h11:w7, and the ITEM_ARMOR_T1 put on after it turns a0
// into a11.
constexpr const char* kKept = "VYP:a11:h11:w7";

}  // namespace

Steps E2CrossContext(Autopilot& run) {
    co_await EnterTown(run);
    bool allPass = true;
    for (const GearCase& gearCase : ContextCases()) {
        // Awaited on its own line, because to the right of && it would be skipped after the first
        // failure, and the later cases would not be played.
        const bool passed = co_await E2Case(run, gearCase);
        allPass = allPass && passed;
    }
    // Leaves a known outfit, whatever the last case wore.
    co_await E2SetGear(run, kLowOutfit);
    co_await CloseToHome(run);
    run.L("XC KET THUC: {}", Look());
    // Keeps a failure that was noted earlier in the run, such as a missing figure.
    run.failed = run.failed || !allPass;
    EndIfFailed(run);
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

// Compares nothing: the picture, the look and the server's key are there to be read by a person.
Steps E4SetOnly(Autopilot& run) {
    const std::string set = ChosenSet();
    co_await EnterTown(run);
    co_await E2SetGear(run, set == "LOW" ? kLowOutfit : kTopOutfit);
    co_await Seconds(1);
    co_await run.Shot("e4_set_" + set);
    co_await CloseToHome(run);
    run.L("E4 SET {}: {} | server hinh {}", set, Look(), Autopilot::S()->heroVisual);
}

Steps E2Equip(Autopilot& run) {
    co_await EnterTown(run);
    co_await OpenGearPanel(run);
    run.L("E2 BAT DAU: {}", Look());
    // The ground for all steps: S0 changes nothing and expects just this, a0:h0:w7.
    co_await E2SetGear(run, {.vukhi = "ITEM_DAO_STARTER"});
    bool allMatch = true;
    for (const GearStep& step : kSteps) {
        // Opened for each step, since the one before closed it and went into battle.
        co_await OpenGearPanel(run);
        if (step.wear != nullptr) {
            co_await EquipKey(run, step.wear);
        }
        if (step.takeOff != nullptr) {
            co_await UnequipSlot(run, step.takeOff);
        }
        const BattleLook look = co_await E2Step(run, step.tag, step.visual);
        allMatch = allMatch && look.matches;
    }
    co_await OpenGearPanel(run);
    co_await EquipKey(run, "ITEM_ARMOR_T1");
    co_await CloseToHome(run);
    run.L("E2 KET THUC (bo LOW de kiem khoi dong lai): {}", Look());
    run.failed = run.failed || !allMatch;
    EndIfFailed(run);
}

Steps E2Persist(Autopilot& run) {
    co_await EnterTown(run);
    run.L("E2 PERSIST sau khoi dong lai client: {}", Look());
    // Needs E2Equip to have run before, as the hero is looked at in what it already wears.
    const BattleLook look = co_await E2Step(run, "S5_after_restart", kKept);
    run.failed = run.failed || !look.matches;
    EndIfFailed(run);
}

}  // namespace Orvessa::Keepwright
