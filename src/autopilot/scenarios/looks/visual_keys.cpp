/*
 * Changes the hero's gear step by step and checks after each change that the look matches an
 * expected key. The first scenario sets known gear, walks through the table and leaves a certain
 * outfit on; the second expects that outfit after the client has been started again, so it has to
 * run after the first.
 */
#include "autopilot/scenarios/looks/gear_look.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/hero_panels.hpp"

namespace Orvessa::Keepwright {
namespace {

struct GearStep {
    const char* tag;
    const char* wear;     ///< an item's key; null for nothing
    const char* takeOff;  ///< a slot; null for none
    const char* visual;
};

// The steps build on each other: a key also holds what earlier rows left on, as the h11 of S2 does
// up to S4. Moving a row changes the keys after it.
constexpr GearStep kSteps[] = {
    {"S0_default", nullptr, nullptr, "VYP:a0:h0:w7"},
    {"S1_armor011", "ITEM_ARMOR_T1", nullptr, "VYP:a11:h0:w7"},
    {"S2_head011", "ITEM_HELM_T1", nullptr, "VYP:a11:h11:w7"},
    {"S3_weapon8_unbuilt", "ITEM_DAO_T1", nullptr, "VYP:a11:h11:w8"},
    {"S4_swapback_unequip_armor", "ITEM_DAO_STARTER", "ao", "VYP:a0:h11:w7"},
};

// What E2Equip leaves behind: S4 ends at a0:h11:w7, and putting ITEM_ARMOR_T1 back on turns a0
// into a11.
constexpr const char* kKept = "VYP:a11:h11:w7";

}  // namespace

Steps E2Equip(Autopilot& run) {
    co_await EnterTown(run);
    run.L("E2 BAT DAU: {}", Look());
    co_await E2SetGear(run, {.vukhi = "ITEM_DAO_STARTER"});
    bool allMatch = true;
    for (const GearStep& step : kSteps) {
        co_await OpenGearPanel(run);
        if (step.wear != nullptr) {
            co_await EquipKey(run, step.wear);
        }
        if (step.takeOff != nullptr) {
            co_await UnequipSlot(run, step.takeOff);
        }
        const BattleLook look = co_await E2Step(run, step.tag, step.visual);
        // The step has been awaited before this test, so a mismatch does not keep the later steps
        // from running.
        allMatch = allMatch && look.matches;
    }
    co_await OpenGearPanel(run);
    co_await EquipKey(run, "ITEM_ARMOR_T1");
    co_await CloseToHome(run);
    run.L("E2 KET THUC (bo LOW de kiem khoi dong lai): {}", Look());
    run.failed = run.failed || !allMatch;
}

Steps E2Persist(Autopilot& run) {
    co_await EnterTown(run);
    run.L("E2 PERSIST sau khoi dong lai client: {}", Look());
    const BattleLook look = co_await E2Step(run, "S5_after_restart", kKept);
    run.failed = run.failed || !look.matches;
}

}  // namespace Orvessa::Keepwright
