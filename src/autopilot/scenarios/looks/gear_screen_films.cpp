/*
 * Films the hero's preview on the gear screen: idling, changing its helm, showing its weapon's
 * energy, and as a member of its sect. Each phase enters the town, opens the gear panel, directly
 * or through E2SetGear, and gives it a moment before the first still. CsRecord then films one
 * stretch after another, each under its own tag.
 */
#include "autopilot/scenarios/looks/gear_look.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/scenarios/looks/preview_film.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "screens/hero/host/slice_ui.hpp"

namespace Orvessa::Keepwright {
namespace {

// Gives "OFF" both without a preview and for a preview that has no Energy.
std::string EnergyTier() {
    const PreviewRoom* room = ZARN_Char3DPreview::Current();
    return room != nullptr && room->Energy ? room->Energy->E.tier : "OFF";
}

}  // namespace

Steps E25CharScreen(Autopilot& run) {
    co_await EnterTown(run);
    co_await E2SetGear(run, kLowOutfit);
    co_await Seconds(1);
    co_await run.Shot("cs_SCREEN_LOW");
    run.L("CS PREVIEW {}", PreviewInfo());
    co_await CsRecord(run, "idle", 9, kTwelfth);

    // The variation is set off just before its film. The pointer is fetched here because the films
    // before it took many frames.
    if (PreviewRoom* room = ZARN_Char3DPreview::Current()) {
        room->motion.ForceVariation();
    }
    co_await CsRecord(run, "var", 3.6f, kTwelfth);
    co_await run.Shot("cs_SCREEN_LOW_after_var");

    co_await UnequipSlot(run, "non");
    co_await CsRecord(run, "unequip_head", 2.2f, kTwelfth);
    co_await run.Shot("cs_SCREEN_NO_HEAD");

    co_await EquipKey(run, kLowOutfit.non);
    co_await CsRecord(run, "equip_head", 2.2f, kTwelfth);
    co_await run.Shot("cs_SCREEN_LOW_again");
    run.L("CS KET THUC: {}", Look());
}

Steps E3WeaponScreen(Autopilot& run) {
    co_await EnterTown(run);
    co_await E2SetGear(run, kLowOutfit);
    co_await Seconds(1.5f);
    run.L("E3 PREVIEW {}", PreviewInfo());
    co_await run.Shot("e3_SCREEN");
    co_await CsRecord(run, "wpn_idle", 6, kTwelfth);
    if (PreviewRoom* room = ZARN_Char3DPreview::Current()) {
        room->DemoActivation();
    }
    // Filmed at 24 pictures a second instead of 12, so 2.6 seconds give 63.
    co_await CsRecord(run, "wpn_activate", 2.6f, kTwelfth / 2);
    run.L("E3 KET THUC energy={}", EnergyTier());
}

Steps Sp3CharScreen(Autopilot& run) {
    co_await EnterTown(run);
    co_await OpenGearPanel(run);
    co_await Seconds(1.5f);
    const PreviewRoom* room = ZARN_Char3DPreview::Current();
    run.L("SP3 CS sect={} preview={}", HeroModels::SectCode(),
          room != nullptr ? room->ModInfo + " " + room->FrameInfo : "null");
    co_await run.Shot("cs_SCREEN_SECT");
    // A missing preview is passed over here; CsRecord would fail the run for it.
    if (ZARN_Char3DPreview::Current() != nullptr) {
        co_await CsRecord(run, "sect_idle", 4, kTwelfth);
    }
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(2);
    co_await run.Shot("cs_SCREEN_VODUONG");
}

}  // namespace Orvessa::Keepwright
