/*
 * Takes stills of the hero as its gear changes, and logs its look beside them. One phase starts at
 * the choice of a sect and joins one; another puts on set after set with a picture of each; the
 * last films the hero at rest on the gear screen. The preview's account and the state's heroVisual
 * go to the log, to be held against the pictures.
 */
#include "autopilot/scenarios/looks/hero_phases.hpp"
#include "autopilot/scenarios/looks/preview_film.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/login.hpp"

namespace Orvessa::Keepwright {
namespace {

struct GearSet {
    std::string name;
    std::vector<std::string> items;  ///< put on in this order
};

const GearSet kSets[] = {
    {"01_BO_T1", {"ITEM_ARMOR_T1", "ITEM_HELM_T1", "ITEM_DAO_T1", "ITEM_BOOTS_T1"}},
    {"02_BO_T2", {"ITEM_ARMOR_T2", "ITEM_DAO_T2"}},
    {"03_BO_XANH", {"ITEM_ARMOR_BLUE", "ITEM_HELM_BLUE", "ITEM_DAO_BLUE"}},
    {"04_BO_VANG", {"ITEM_ARMOR_YELLOW", "ITEM_HELM_YELLOW", "ITEM_DAO_YELLOW"}},
};

/// A failed run ends at the first item that is not worn.
Steps PutOn(Autopilot& run, GearSet set) {
    for (const std::string& item : set.items) {
        co_await EquipKey(run, item);
        // Checked after each item, so no picture is taken of a set that is only partly on.
        if (run.failed) {
            throw Driver::Stop();
        }
    }
    run.L("BO {}: hinh {}", set.name, Autopilot::S()->heroVisual);
    run.L("XEM TRUOC {}", PreviewInfo());
}

}  // namespace

Steps VrNew(Autopilot& run) {
    co_await run.Require([] { return IsPanelOpen("choose"); }, 10, "man chon mon phai hien ra");
    co_await Seconds(1.5f);
    run.L("XEM TRUOC {}", PreviewInfo());
    co_await run.Shot("vr_choose_screen");
    co_await JoinForGood(run, "SECT_01", "server luu sectId");
    // Read after joining, so that the line has the sect and the look that came of it.
    const auto state = Autopilot::S();
    run.L("SAU KHI CHON: phai {} {} | hinh {} | {}", state->sectId, state->sectName,
          state->heroVisual, Look());
}

Steps VrGear(Autopilot& run) {
    co_await OpenGearPanel(run);
    run.L("TAN THU: {}", Look());
    co_await run.Shot("vr_gear_00_TAN_THU");
    // The sets follow each other without undressing; the second has no helm or boots of its own to
    // put on.
    for (const GearSet& set : kSets) {
        co_await PutOn(run, set);
        co_await run.Shot("vr_gear_" + set.name);
    }
    co_await CloseToHome(run);
    co_await Seconds(1);
    co_await run.Shot("vr_base_map_no_hero");
}

Steps VrIdle(Autopilot& run) {
    run.L("NGOAI HINH: {}", Autopilot::S()->heroVisual);
    co_await OpenGearPanel(run);
    co_await Seconds(1);
    co_await run.Shot("vr_idle_gear");
    co_await GifFrames(run, "vr_gif_IDLE_GEAR", 30, 0.05f);
}

}  // namespace Orvessa::Keepwright
