/*
 * Poses a scene by setting the HUD and the camera anew on every frame until it has settled, then
 * captures the picture at the end of a frame and logs its settings.
 */
#include "autopilot/recording/golden_stills.hpp"

#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hud.hpp"
#include "core/files.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "services/quality/platform_hd.hpp"
#include "services/quality/quality_settings.hpp"

namespace Orvessa::Keepwright {

std::filesystem::path GoldenDir(const Autopilot& run) {
    return run.PathFor("golden");
}

Steps GoldenShot(Autopilot& run, std::string tag, std::string name) {
    const std::filesystem::path file =
        GoldenDir(run) / Files::SafeName(fmt::format("GOLDEN_{}_{}.png", tag, name));
    co_await EndOfFrame();
    run.Capture(file);
    run.L("GOLDEN {} {} | {}x{} | q {} | scale {} | {}", tag, name, Screen::Width(),
          Screen::Height(), Quality::Get().levelName,
          Format::Number(ZARN_PlatformHD::RenderScale(), "0.00"), file.string());
}

Steps GoldenPose(Autopilot& run, std::string tag, GoldenScene scene) {
    // At a fixed step of a sixtieth, a settle of 1.5 holds the pose for about 90 frames. With 0
    // the loop never runs, and the picture is taken without aiming.
    const float began = Time::Now();
    while (Time::Now() - began < scene.settle) {
        HudVisible(/*show=*/false, scene.worldLabelsOff);
        Aim(scene.shot);
        co_await NextFrame();
    }
    co_await GoldenShot(run, tag, scene.name);
}

}  // namespace Orvessa::Keepwright
