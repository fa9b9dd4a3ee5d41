/*
 * Times frames in which a hundred animated troops are moved, told to attack and drawn. Troops are
 * handled in pairs: the even one walks and the odd one after it attacks. Time advances by a fixed
 * step for each frame, so the movement does not depend on how fast the machine is.
 */
#include <benchmark/benchmark.h>

#include "engine/frame.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/npc_3d.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kTroops = 100;
constexpr float kFrameSeconds = 1.0f / 60;
constexpr int kFramesBetweenAttacks = 60;

/// Every kind in turn, all in view.
std::vector<Handle<ZARN_Npc3D>> DeployArmy() {
    const Handle<Camera> camera = Node::Create("Camera")->Add<Camera>();
    camera->isMain = true;
    camera->orthographic = true;
    camera->orthographicSize = 12;
    camera->GetNode()->SetPosition({0, 0, -20});

    std::vector<Handle<ZARN_Npc3D>> army;
    for (int i = 0; i < kTroops; ++i) {
        const auto& visuals = ZARN_TempArt::TROOP_VISUAL;
        // The remainder wraps round the table of visuals, so kinds repeat once there are more
        // troops than entries.
        const auto& [id, visual] = *std::next(visuals.begin(), i % Count(visuals));
        const Handle<Node> unit = Node::Create("Unit");
        // Ten columns from x = -10 to 8, while y climbs with each troop from -8 to 7.84. That
        // stays within the camera's vertical reach of 12 either way.
        unit->SetPosition({i % 10 * 2 - 10, static_cast<float>(i) * 0.16f - 8, 0});
        army.push_back(ZARN_Npc3D::Attach(unit, ZARN_DirSprite::Attach(unit, visual), id));
    }
    return army;
}

/// Whole frames without the driver. Half of the troops walk in circles, and half attack.
void TroopFrame(benchmark::State& state) {
    Graphics::Settings().drawMode = DrawMode::OnDemand;
    Time::SetCaptureStep(kFrameSeconds);
    const std::vector<Handle<ZARN_Npc3D>> army = DeployArmy();

    for (auto _ : state) {
        for (int i = 0; i < kTroops; i += 2) {
            const Handle<Node> walker = army[i];
            const Vec3 heading(std::cos(Time::Now()), std::sin(Time::Now()), 0);
            // At speed 2, with a heading that turns one radian a second, the path is a circle of
            // radius 2.
            walker->SetPosition(walker->Position() + heading * 2.0f * kFrameSeconds);
            // Adding `i` spreads the attacks over the 60 frames. At frame 58, i = 2 gives 60 and i
            // = 62 gives 120, so troops 3 and 63 attack together.
            if ((Time::FrameCount() + i) % kFramesBetweenAttacks == 0) {
                army[i + 1]->driver->PlayOnce(SpriteAction::kAttack);
            }
        }
        Frame::Run();
    }
    const FrameCounters& frame = GetRenderCounters().lastFrame;
    state.counters["draws"] = frame.draws;
    state.counters["triangles"] = static_cast<double>(frame.triangles);

    Scenes::DestroyEverything();
    // The step is global, so it is put back for the benchmarks that run afterwards.
    Time::SetCaptureStep(0);
}

BENCHMARK(TroopFrame)->Name("troops/atlas")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
