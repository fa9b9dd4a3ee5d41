/*
 * Dresses the hero on the gear screen, then saves stills, logs and films of the preview there. A
 * phase brings the worn items to the wanted state, through E2SetGear, PutOn or single slots, and
 * the longer films go through CsRecord, which steps game time evenly and pairs each picture with a
 * row of a table. The effect phases play one effect after another on the same preview, and stop
 * the last before the next starts. They share the one preview that Current() gives, which can be
 * missing, so it is asked for again after waits.
 */
#include "autopilot/scenarios/looks/gear_screen.hpp"

#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/verdict.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "heroes/preview/preview_lab.hpp"
#include "launch/option.hpp"
#include "screens/hero/slice_ui.hpp"
#include "skills/particles/particle_files.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kTwelfth = 1.0f / 12;

// Draws the room at the moment of the call and reads that picture back. Current() is not checked
// here, so a caller needs a preview; CsRecord makes sure of it just before.
Bitmap PictureOfPreview() {
    PreviewRoom& room = *ZARN_Char3DPreview::Current();
    room.Render();
    return room.Texture()->ReadBack();
}

// The order of the values has to stay that of the header line in CsRecord. Frame 3 at twelve a
// second starts with "3,0.250".
std::string Row(int frame, float elapsed, const PreviewMotion& motion) {
    return fmt::format("{},{},{},{}\n", frame, Format::Number(elapsed, "0.000"), motion.LastEvent,
                       Format::Number(motion.IdleTime(), "0.000"));
}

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
    // The worn items are changed one by one and nothing is taken off here first. The second set
    // names no helm or boots, so this loop does nothing about those of the first.
    for (const std::string& item : set.items) {
        co_await EquipKey(run, item);
        // EquipKey's outcome is read from the run's flag, so a failure from an earlier step ends
        // the run here as well.
        if (run.failed) {
            throw Driver::Stop();
        }
    }
    // Two views of the same gear, the hero's state and the preview's own account, so that the log
    // shows where they part.
    run.L("BO {}: hinh {}", set.name, Autopilot::S()->heroVisual);
    run.L("XEM TRUOC {}", PreviewInfo());
}

// "OFF" covers two cases: no preview at all, and a preview without Energy.
std::string EnergyTier() {
    const PreviewRoom* room = ZARN_Char3DPreview::Current();
    return room != nullptr && room->Energy ? room->Energy->E.tier : "OFF";
}

// Names parted by commas. EfkNcBake puts "NC/" before each, so the prefix does not belong in the
// option.
constexpr TextOption FilmedEffects{"-zarnncbake",
                                   "SL_IMPACT,SK24_PEEL,SK24_HIT,SL_EDGE,NM_WATER_HIT"};
constexpr NumberOption EffectScale{"-zarnncbakescale", 0.8f};

constexpr float kThirtieth = 1.0f / 30;
constexpr float kSealScale = 0.62f;

constexpr const char* kSeals[] = {"GOLD_SEAL", "BLUE_SEAL", "S03_SEAL", "S04_SEAL",
                                  "S05_SEAL",  "S06_SEAL",  "S07_SEAL", "S08_SEAL",
                                  "S09_SEAL",  "S10_SEAL",  "S11_SEAL", "S12_SEAL"};

// Leaves the gear panel open with the top outfit on, which the effect phases build on. `who` only
// marks the message when there is no preview to play effects on.
Steps ShowBestGear(Autopilot& run, std::string who) {
    co_await EnterTown(run);
    co_await E2SetGear(run, kTopOutfit);
    co_await Seconds(1);
    if (ZARN_Char3DPreview::Current() == nullptr) {
        run.Abort("{} khong co preview", who);
    }
}

/// Gives time to the last effect to be gone.
Steps ClearEffects() {
    ZARN_EfkLab::StopAll();
    co_await Seconds(0.3f);
}

}  // namespace

std::string PreviewInfo() {
    const PreviewRoom* room = ZARN_Char3DPreview::Current();
    return room != nullptr ? room->ModInfo : "null";
}

Steps EnterTown(Autopilot& run) {
    // Both are needed: later steps open panels of the town and read the state without a check of
    // their own.
    co_await run.Require([] { return Autopilot::Home() && Autopilot::S(); }, 30, "vao thanh");
}

Steps E2SetGear(Autopilot& run, Outfit gear) {
    co_await OpenGearPanel(run);
    // Slot names beside the wanted keys. Going from the low to the top outfit changes all three;
    // an outfit with just the starter sabre takes off armour and helm, and leaves that sabre alone
    // if it is worn.
    const std::pair<std::string, std::string> wanted[] = {
        {"ao", gear.ao}, {"non", gear.non}, {"vukhi", gear.vukhi}};
    for (const auto& [slot, key] : wanted) {
        // Looked up anew for each slot, as the step before may have changed what is worn.
        const ZarnItem* worn = Eq(slot);
        if (key.empty() && worn != nullptr) {
            co_await UnequipSlot(run, slot);
        } else if (!key.empty() && (worn == nullptr || worn->key != key)) {
            co_await EquipKey(run, key);
        }
    }
    // The pause comes even when nothing had to change, so callers can count on it.
    co_await Seconds(1.5f);
}

Steps CsRecord(Autopilot& run, std::string tag, float seconds, float every) {
    FrameSeries pictures(run.PathFor("cs_" + tag), {.prefix = "", .digits = 4, .ending = ".png"});
    std::string table = "i,t,event,idleT\n";
    // Held until the film ends, also when it ends early. At a twelfth, 3.6 seconds give 44
    // pictures: number 43 is at 3.583, and the next would be at 3.667.
    const FixedStep onePictureAFrame(every);
    const float began = Time::Now();
    for (float elapsed = 0; elapsed < seconds; elapsed = Time::Now() - began) {
        co_await EndOfFrame();
        // The preview can go away between two frames, so no pointer to it is kept over a wait.
        // Without one, the film ends before its table is saved.
        const PreviewRoom* room = ZARN_Char3DPreview::Current();
        if (room == nullptr) {
            run.Fail("CS khong co preview");
            co_return;
        }
        // The row is written before the capture, while Count() is still the number of the picture
        // to come. So row 0 belongs to 0000.png.
        table += Row(pictures.Count(), elapsed, room->motion);
        run.Capture(pictures, PictureOfPreview);
        // Moves on to the next frame, or the loop would take the same moment again.
        co_await NextFrame();
    }
    run.Save(pictures.Folder() / "frames.csv", table);
    run.L("CS {} ghi {} khung | {}", tag, pictures.Count(), PreviewInfo());
}

Steps VrGear(Autopilot& run) {
    co_await OpenGearPanel(run);
    run.L("TAN THU: {}", Look());
    co_await run.Shot("vr_gear_00_TAN_THU");
    for (const GearSet& set : kSets) {
        co_await PutOn(run, set);
        co_await run.Shot("vr_gear_" + set.name);
    }
    // With the panel closed, the last picture shows the town's map by itself.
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

Steps E25CharScreen(Autopilot& run) {
    co_await EnterTown(run);
    co_await E2SetGear(run, kLowOutfit);
    co_await Seconds(1);
    co_await run.Shot("cs_SCREEN_LOW");
    run.L("CS PREVIEW {}", PreviewInfo());
    co_await CsRecord(run, "idle", 9, kTwelfth);

    // Started right before the film, so that the film has the variation from its beginning.
    if (PreviewRoom* room = ZARN_Char3DPreview::Current()) {
        room->motion.ForceVariation();
    }
    co_await CsRecord(run, "var", 3.6f, kTwelfth);
    co_await run.Shot("cs_SCREEN_LOW_after_var");

    // The helm comes off and goes on again, each change with its own film. The films start when
    // the step is done, so they show what follows the change.
    co_await UnequipSlot(run, "non");
    co_await CsRecord(run, "unequip_head", 2.2f, kTwelfth);
    co_await run.Shot("cs_SCREEN_NO_HEAD");

    co_await EquipKey(run, kLowOutfit.non);
    co_await CsRecord(run, "equip_head", 2.2f, kTwelfth);
    co_await run.Shot("cs_SCREEN_LOW_again");
    run.L("CS KET THUC: {}", Look());
    // A film without a preview marks the run as failed but lets the steps go on, so the failure
    // takes effect only here, after the last picture.
    EndIfFailed(run);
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
    // Half of a twelfth gives 24 pictures a second, twice as many as the idle film: 63 for these
    // 2.6 seconds.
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
    // Asked again because the shot took time. The check also keeps a missing preview from failing
    // the run, as CsRecord would do.
    if (ZARN_Char3DPreview::Current() != nullptr) {
        co_await CsRecord(run, "sect_idle", 4, kTwelfth);
    }
    ZARN_SliceUI::I->OpenSect();
    co_await Seconds(2);
    co_await run.Shot("cs_SCREEN_VODUONG");
}

Steps EfkBake(Autopilot& run) {
    co_await ShowBestGear(run, "EFK");
    // CsRecord sets a step for its own film; this one also covers the waits between the films.
    const FixedStep frames(kThirtieth);  // or a slow frame outlasts a seal
    for (const std::string seal : kSeals) {
        co_await ClearEffects();
        PreviewLab::EfkPreview(seal, kSealScale, /*hideModel=*/false);
        co_await NextFrame();
        co_await CsRecord(run, "efkbake_" + seal, 2, kThirtieth);
    }
    ZARN_EfkLab::StopAll();
    // The gear panel is closed and opened again, so GOLD does not follow straight on the last
    // seal.
    co_await CloseToHome(run);
    co_await OpenGearPanel(run);
    co_await Seconds(1);
    PreviewLab::EfkPreview("GOLD", kSealScale, /*hideModel=*/false);
    // The film of GOLD starts about 1.2 seconds into the effect and ends after about 4.2.
    co_await Seconds(1.2f);
    co_await CsRecord(run, "efk_withhero_GOLD", 3, kThirtieth);
    co_await run.Shot("efk_SCREEN_GOLD");
    ZARN_EfkLab::StopAll();
    run.L("EFK BAKE xong plays {}", ZARN_EfkLab::Plays);
}

Steps EfkNcBake(Autopilot& run) {
    co_await ShowBestGear(run, "EFKNC");
    const FixedStep frames(kThirtieth);
    for (const std::string& name : Strings::Split(FilmedEffects(), ',')) {
        co_await ClearEffects();
        const Handle<Node> effect =
            PreviewLab::EfkPreview("NC/" + name, EffectScale(), /*hideModel=*/true);
        // An effect that could not be made is told by "exists" in the log; its film is taken all
        // the same.
        run.L("EFKNC BAKE {} exists={}", name, Format::Bool(static_cast<bool>(effect)));
        co_await CsRecord(run, "ncbake_" + name, name == "SL_EDGE" ? 1.5f : 1.6f, kThirtieth);
        // EfkPreview was told to hide the hero, so it is shown again after each film.
        PreviewLab::EfkShowModel();
    }
    ZARN_EfkLab::StopAll();
}

}  // namespace Orvessa::Keepwright
