/*
 * Photographs the hero preview in many looks that are forced through global developer overrides.
 * Options choose the model codes, the glow codes and the number of film frames. Each pass sets its
 * overrides, reopens the gear screen so that they take effect, waits for the frame's end and then
 * captures. The overrides outlive a pass, so a pass has to set or clear those it depends on, and a
 * guard in the entry phase clears them all at the end.
 */
#include "autopilot/scenarios/bag/phases.hpp"
#include "autopilot/steps/bag.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "core/strings.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/preview/preview_lab.hpp"
#include "heroes/preview/preview_weapon.hpp"
#include "launch/option.hpp"
#include "screens/hero/gear/item_icons.hpp"
#include "screens/hero/slice_ui.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Model codes, parted by commas.
constexpr TextOption Codes{"-zarncscodes",
                           "TV,TVC,NM,NMK,DM,DMT,ND,NDC,TY,TYD,CB,CBC,TN,TND,VD,CL,CLK,MG,MGL,DT,"
                           "DTK,TLC"};
// Adds four more pictures for each model code, one for each entry of kTiers.
constexpr OnWhenOne ShowsTiers{"-zarncstiers"};
constexpr TextOption GlowCodes{"-zarncsglowcodes"};
/// The weapon's tier follows the level of its glow.
constexpr OnWhenOne GlowSetsTier{"-zarncsglowtier"};
// Filming takes place only above 0. With a wait of 1/24 second before each picture, 48 frames
// cover at least two seconds.
constexpr IntegerOption FrameCount{"-zarncsframes"};
// Used by FilmGlow alone, and independent of the two lists of codes.
constexpr TextOption FrameCode{"-zarncsframecode", "NMK"};

/// By the level of the glow.
constexpr const char* kTiers[] = {"LOW", "MID", "HIGH", "TOP"};

/// Gives the hero its own look back at the end.
class OwnLook {
public:
    OwnLook() = default;
    // Runs when the owning coroutine's frame unwinds, so an exception in the middle of a phase
    // clears the overrides too. Any new override that a pass sets belongs here as well.
    ~OwnLook() {
        HeroModels::DevSectOverride.reset();
        GearTiers::DevBodyTier.reset();
        GearTiers::DevSpearTier.reset();
        PreviewWeapon::DevGlow = -1;
    }
    OwnLook(const OwnLook&) = delete;
    OwnLook& operator=(const OwnLook&) = delete;
};

/// Builds the preview anew, in the look that is set.
Steps Reopen(float pause) {
    ZARN_SliceUI::I->OpenGear();
    co_await Seconds(pause);
    co_await EndOfFrame();
}

// Waits for the end of the frame, so that a capture right after it sees the new angle and not the
// old one.
Steps TurnTo(float yaw) {
    PreviewLab::DevSetYaw(yaw);
    co_await Seconds(0.3f);
    co_await EndOfFrame();
}

std::string CaptureAs(Autopilot& run, const std::string& name) {
    return PreviewLab::DevCapture(run.PathFor(name + ".png"));
}

std::string CloseUp(Autopilot& run, const std::string& name, const char* bone, float halfHeight) {
    return PreviewLab::DevCaptureZoom(run.PathFor(name + ".png"), bone, halfHeight);
}

std::string WeaponText() {
    // Stays "none" when no weapon is worn. The text comes from the session's items, so it tells of
    // the hero's real weapon even while a model code is forced.
    std::string text = "none";
    for (const ZarnItem& item : Autopilot::S()->items) {
        if (item.equipped && item.slot == Items::kWeaponSlot) {
            text = fmt::format("{}({}) -> {}", item.key, item.weaponType,
                               Items::SlotWeaponSource(item));
        }
    }
    return text;
}

Steps ShowTiers(Autopilot& run, std::string code) {
    for (const char* tier : kTiers) {
        GearTiers::DevBodyTier = tier;
        GearTiers::DevSpearTier = tier;
        co_await Reopen(1.6f);
        run.L("CS {} {} {}", code, tier, CaptureAs(run, fmt::format("CS_{}_T_{}", code, tier)));
    }
}

Steps ShowCode(Autopilot& run, std::string code) {
    HeroModels::DevSectOverride = code;
    // ShowTiers leaves both tiers at TOP. Without these resets the next code's front picture would
    // show that tier instead of the hero's own.
    GearTiers::DevBodyTier.reset();
    GearTiers::DevSpearTier.reset();
    co_await Reopen(2.2f);
    co_await TurnTo(0);
    run.L("CS {} front {}", code, CaptureAs(run, fmt::format("CS_{}_front", code)));
    run.L("CS {} SLOT {}", code, WeaponText());
    co_await run.Shot("CSG_" + code);
    co_await EndOfFrame();
    const std::string name = "CSZ_" + code;
    // C++ does not fix the order in which these three captures run, which is harmless because each
    // has its own bone and file name.
    run.L("CS {} zoom face {} rhand {} lhand {}", code,
          CloseUp(run, name + "_face", "Head", 0.075f),
          CloseUp(run, name + "_rhand", "RightHand", 0.11f),
          CloseUp(run, name + "_lhand", "LeftHand", 0.11f));
    co_await TurnTo(35);
    run.L("CS {} q34 {}", code, CaptureAs(run, fmt::format("CS_{}_q34", code)));
    // Needs no wait here: the next capture comes after a Reopen, which pauses long enough. The
    // tier pictures are thus taken from the front.
    PreviewLab::DevSetYaw(0);
    if (ShowsTiers()) {
        co_await ShowTiers(run, code);
    }
}

Steps SetGlow(int level) {
    PreviewWeapon::DevGlow = level;
    PreviewLab::DevRefreshGlow();
    co_await Seconds(0.5f);
    co_await EndOfFrame();
}

Steps ShowGlow(Autopilot& run, std::string code) {
    constexpr std::size_t kProbeStart = 12;
    HeroModels::DevSectOverride = code;
    co_await Reopen(2);
    // The table bounds the levels and also names their tiers, so level 2 goes with HIGH. A tier
    // needs a Reopen to show, and that comes before SetGlow so that the glow is refreshed on the
    // new preview.
    for (int level = 0; level < Count(kTiers); ++level) {
        if (GlowSetsTier()) {
            GearTiers::DevSpearTier = kTiers[level];
            co_await Reopen(1.6f);
        }
        co_await SetGlow(level);
        run.L("CS {} GLOWFULL {} {}", code, level,
              CaptureAs(run, fmt::format("CSGLOWFULL_{}_{}", code, level)).substr(0, kProbeStart));
        run.L("CS {} GLOW {} {}", code, level,
              CloseUp(run, fmt::format("CSGLOW_{}_{}", code, level), "RightHand", 0.34f));
    }
    // Takes back the forced level; -1 is also what OwnLook restores.
    co_await SetGlow(-1);
}

Steps FilmGlow(Autopilot& run, int frames) {
    constexpr float kRate = 24;
    HeroModels::DevSectOverride = FrameCode();
    // The last entry, TOP, is matched below by glow level 3, the highest that ShowGlow goes
    // through.
    GearTiers::DevSpearTier = kTiers[Count(kTiers) - 1];
    co_await Reopen(2);
    co_await SetGlow(Count(kTiers) - 1);
    const std::filesystem::path folder = run.PathFor("frames");
    std::filesystem::create_directories(folder);
    for (int frame = 0; frame < frames; ++frame) {
        co_await Seconds(1 / kRate);
        co_await EndOfFrame();
        // Four digits keep the files in order when sorted by name, from f0000.png up to f9999.png.
        PreviewLab::DevCapture(folder / fmt::format("f{:04}.png", frame));
    }
}

}  // namespace

Steps RunPreviewLab(Autopilot& run) {
    // Declared before the first step, so that it covers the whole phase, including an early end.
    const OwnLook restored;
    co_await ArriveWithBag(run);
    co_await OpenGearPanel(run, "man trang bi");
    // A code yields six pictures: front, whole screen, face, two hands and a turned view. With the
    // tiers it is ten.
    for (const std::string& code : Strings::Split(Codes(), ',')) {
        co_await ShowCode(run, code);
    }
    for (const std::string& code : Strings::Words(GlowCodes(), ",")) {
        co_await ShowGlow(run, code);
    }
    if (FrameCount() > 0) {
        co_await FilmGlow(run, FrameCount());
    }
}

}  // namespace Orvessa::Keepwright
