/*
 * Sets up a small picture with two figures that face each other, and tells a test which effects
 * are playing and which of them have something to draw. The effect database is forgotten before
 * and after each test, so that none hands its state to the next.
 */
#include "tests/support/effects/duel_test.hpp"

#include "effects/playback/pool.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "sprites/dir_sprite.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

DuelTest::DuelTest() : PixelTest(kWidth, kHeight) {
    LaunchWith({});
    ZARN_VfxDB::Forget();
    const Handle<Camera> camera = AddPixelCamera();
    camera->background = kGrass;
    // Half the height in world units: the view spans 4.4 units, from -1.1 to 3.3 with the camera
    // at 1.1. At 330 by 230 it reaches about 3.16 to either side, so both figures fit.
    camera->orthographicSize = 2.2f;
    camera->GetNode()->SetPosition({0, 1.1f, -10});
    ResetFigures();
}

DuelTest::~DuelTest() {
    ZARN_VfxDB::Forget();
}

DuelTest::Host DuelTest::AddFigure(Vec3 feet) {
    const Handle<Node> node = Node::Create("Figure");
    node->SetPosition(feet);
    // `-feet` points from the figure to the origin: the one at -2 looks right and the one at 1.5
    // looks left.
    ZARN_DirSprite::Attach(node, "ORIG_TL_QUORIL")->FaceScreen(-feet);
    const Host host = ZARN_VfxHost::Of(node);
    host->height = ZARN_Vfx::CharH();
    return host;
}

void DuelTest::ResetFigures() {
    for (const Handle<Node> figure : {caster, target}) {
        if (figure) {
            // On the first call, from the constructor, both handles are still empty and nothing is
            // destroyed.
            figure->DestroyNow();
        }
    }
    caster = AddFigure({-2, 0, 0});
    target = AddFigure({1.5f, 0, 0});
}

std::vector<Handle<Renderer>> DuelTest::Drawn(std::string_view key) {
    std::vector<Handle<Renderer>> drawn = FindAll<Renderer>();
    // Drops renderers outside any effect module, those of another key, and those with nothing to
    // show: no particles, or a trail of fewer than two points, which has no segment. An empty key
    // matches all modules.
    std::erase_if(drawn, [key](const Handle<Renderer>& renderer) {
        const auto owner = renderer->GetNode()->GetInParents<ZARN_VfxModule>();
        const auto particles = renderer.As<ParticleSystem>();
        const auto trail = renderer.As<TrailRenderer>();
        return !owner || (!key.empty() && owner->Key() != key) || !renderer->IsActive() ||
               (particles && particles->ParticleCount() == 0) || (trail && trail->PointCount() < 2);
    });
    return drawn;
}

int DuelTest::Playing(std::string_view key) {
    return static_cast<int>(std::ranges::count_if(
        FindAll<ZARN_VfxModule>(), [key](const auto& playing) { return playing->Key() == key; }));
}

}  // namespace Orvessa::Testing
