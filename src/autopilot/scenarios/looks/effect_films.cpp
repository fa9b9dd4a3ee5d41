/*
 * Records particle effects on the hero's preview, one film for each. Both scripts first put on the
 * top outfit and give up if there is no preview, then clear the last effect, start the next and
 * record it. EfkBake plays the seals with the model in view and ends with the gold one on a panel
 * opened afresh; EfkNcBake takes its names from a launch option and hides the model.
 */
#include "autopilot/scenarios/looks/gear_look.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/scenarios/looks/preview_film.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "core/strings.hpp"
#include "engine/scene/fixed_step.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "heroes/preview/preview_lab.hpp"
#include "launch/option.hpp"
#include "skills/particles/efk_lab.hpp"

namespace Orvessa::Keepwright {
namespace {

// Names parted by commas, without the "NC/" that EfkNcBake puts in front.
constexpr TextOption FilmedEffects{"-zarnncbake",
                                   "SL_IMPACT,SK24_PEEL,SK24_HIT,SL_EDGE,NM_WATER_HIT"};
constexpr NumberOption EffectScale{"-zarnncbakescale", 0.8f};

// Both the fixed step of the game and the spacing of the recorded frames, so a film of 2 s has
// about 60 frames, one for each step.
constexpr float kThirtieth = 1.0f / 30;
constexpr float kSealScale = 0.62f;

constexpr const char* kSeals[] = {"GOLD_SEAL", "BLUE_SEAL", "S03_SEAL", "S04_SEAL",
                                  "S05_SEAL",  "S06_SEAL",  "S07_SEAL", "S08_SEAL",
                                  "S09_SEAL",  "S10_SEAL",  "S11_SEAL", "S12_SEAL"};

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

Steps EfkBake(Autopilot& run) {
    co_await ShowBestGear(run, "EFK");
    const FixedStep frames(kThirtieth);  // or a slow frame outlasts a seal
    for (const std::string seal : kSeals) {
        co_await ClearEffects();
        PreviewLab::EfkPreview(seal, kSealScale, /*hideModel=*/false);
        co_await NextFrame();
        co_await CsRecord(run, "efkbake_" + seal, 2, kThirtieth);
    }
    // The loop clears before each seal, not after it, so the last one is stopped here.
    ZARN_EfkLab::StopAll();
    co_await CloseToHome(run);
    co_await OpenGearPanel(run);
    co_await Seconds(1);
    PreviewLab::EfkPreview("GOLD", kSealScale, /*hideModel=*/false);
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
        // An empty handle is only logged. The film is recorded all the same, under the name that
        // was asked for.
        const Handle<Node> effect =
            PreviewLab::EfkPreview("NC/" + name, EffectScale(), /*hideModel=*/true);
        run.L("EFKNC BAKE {} exists={}", name, Format::Bool(static_cast<bool>(effect)));
        co_await CsRecord(run, "ncbake_" + name, name == "SL_EDGE" ? 1.5f : 1.6f, kThirtieth);
        // Undoes hideModel for each effect, so the preview also has its model back after the last
        // one.
        PreviewLab::EfkShowModel();
    }
    ZARN_EfkLab::StopAll();
}

}  // namespace Orvessa::Keepwright
