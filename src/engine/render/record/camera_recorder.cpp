/*
 * Fills a job from one camera: pass settings and lights, then draws, shadow casters, effects and
 * counters. The view is set first, because the lights, the levels of detail and the draw queue all
 * work from it.
 */
#include "engine/render/record/camera_recorder.hpp"

#include "core/clock.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/lod_group.hpp"
#include "engine/render/record/draw_queue.hpp"
#include "engine/render/record/shadow_casters.hpp"
#include "engine/render/render_counters.hpp"

namespace Orvessa {
namespace {

void SetUpPass(const Camera& camera, RenderPass& pass) {
    pass.viewport = camera.PixelArea();
    if (camera.clear == CameraClear::Color) {
        pass.clearColor = camera.background;
    }
    // Every mode but Nothing clears the depth, while only Color sets a clear colour.
    pass.clearDepth = camera.clear != CameraClear::Nothing;
    pass.invertCulling = Graphics::Settings().invertCulling;
    pass.view = camera.View();
    pass.lighting.Collect(pass.view);
    pass.globals = ShaderGlobals();
}

void CollectDraws(const Camera& camera, RenderPass& pass) {
    const float lodBias = Graphics::Settings().lodBias;
    // The hidden flags sit on the renderers, which all cameras share, so each camera chooses anew
    // before it offers any.
    LodGroup::ForEachActive([&](const LodGroup& group) { group.Choose(pass.view, lodBias); });

    // Reused by every camera to keep its memory. Finish empties it, so one recording has to end
    // before another begins.
    static DrawQueue queue;
    queue.Begin(pass);
    // These skip the layer test below and the view test in Offer.
    for (const EarlyDraw& early : camera.earlyDraws) {
        if (early.renderer && early.material) {
            queue.OfferFirst(*early.renderer, early.material, early.subMesh);
        }
    }
    Renderer::ForEachActive([&](Renderer& renderer) {
        const int layer = renderer.GetNode()->Layer();
        if ((camera.layers & LayerBit(layer)) != 0) {
            queue.Offer(renderer, layer);
        }
    });
    queue.Finish();
}

}  // namespace

void RecordCamera(const Camera& camera, RenderJob& job) {
    const double started = Clock::MachineSeconds();
    SetUpPass(camera, job.pass);
    CollectDraws(camera, job.pass);
    RecordShadows(camera.layers, job.pass, job.shadowCasters);
    PostEffect::ForEachActive([&](PostEffect& effect) {
        if (effect.GetNode() == camera.GetNode()) {
            job.effects.emplace_back(&effect);
        }
    });

    job.pass.AddToCounters();
    FrameCounters& counters = GetRenderCounters().thisFrame;
    ++counters.cameras;
    counters.recordMilliseconds += (Clock::MachineSeconds() - started) * 1000;
}

}  // namespace Orvessa
