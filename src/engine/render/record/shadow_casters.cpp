#include "engine/render/record/shadow_casters.hpp"

#include <algorithm>
#include <bit>

#include <glm/ext/matrix_transform.hpp>

#include "core/numbers.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/record/draw_queue.hpp"
#include "engine/render/render_counters.hpp"

namespace Orvessa {
namespace {

/// The map's width changes in steps, this many for each doubling.
constexpr float kWidthSteps = 4;
/// Room for the filter, and for the rounding of the map's place.
constexpr float kMargin = 1.05f;
constexpr float kSmallestRadius = 0.01f;
/// How many radii towards the light something may lie, and still cast its shadow into the view.
constexpr float kReach = 3;

// In pixels of the map.
constexpr int kSmallestSide = 128;
constexpr float kSoftPixels = 1.2f;
constexpr float kLiftPixels = 2;

bool IsSolid(const Ref<Material>& material) {
    return material && material->queue < RenderQueue::kCutout;
}

bool Casts(const Renderer& renderer, LayerMask layers) {
    return (layers & LayerBit(renderer.GetNode()->Layer())) != 0 && !renderer.forcedOff &&
           IsSolid(renderer.GetMaterial()) && dynamic_cast<const MeshRenderer*>(&renderer);
}

/// It keeps to steps of width and to whole pixels, so that shadows lie still while a figure sways.
CameraView ViewAround(const Bounds& bounds, Vec3 direction, int side) {
    const float needed = std::max(Length(bounds.extents), kSmallestRadius) * kMargin;
    const float radius = std::exp2(std::ceil(std::log2(needed) * kWidthSteps) / kWidthSteps);
    const double pixel = 2.0 * radius / side;

    glm::dmat4 toWorld = glm::mat4_cast(glm::normalize(glm::dquat(LookRotation(direction))));
    toWorld[2] = -toWorld[2];
    glm::dmat4 view = glm::transpose(toWorld);
    const glm::dvec3 centre = view * glm::dvec4(bounds.center, 1);
    view[3] = glm::dvec4(-glm::round(centre / pixel) * pixel, 1);
    return {view,
            OrthographicProjection(-radius, radius, -radius, radius, -kReach * radius, radius)};
}

/// Leaves out glows and other see-through slots.
void KeepOnlyDepth(std::vector<DrawCall>& draws) {
    static const auto depth = std::make_shared<Material>(Shader::BuiltIn("Engine/ShadowCaster"));
    std::erase_if(draws, [](const DrawCall& draw) { return !IsSolid(draw.material); });
    for (DrawCall& draw : draws) {
        draw.material = depth;
    }
}

/// Only what the camera sees: other rooms may share its layers.
std::optional<Bounds> SolidsInView(const CameraView& view, LayerMask layers) {
    std::optional<Bounds> all;
    Renderer::ForEachActive([&](const Renderer& renderer) {
        if (!Casts(renderer, layers)) {
            return;
        }
        if (const Bounds own = renderer.WorldBounds(); view.Sees(own)) {
            all = all.value_or(own);
            all->Encapsulate(own);
        }
    });
    return all;
}

/// About as fine as the picture, in a few sizes.
int SideFor(const Bounds& bounds, const RenderPass& pass) {
    const float share = pass.view.ScreenShare(bounds.center, Length(bounds.Size()));
    const int largest = Graphics::Settings().shadowMapSide;
    const int pixels = Clamp(ToInt(share * static_cast<float>(pass.viewport.height)), 0, largest);
    const auto side = static_cast<int>(std::bit_floor(static_cast<unsigned>(pixels)));
    return std::min(std::max(side, kSmallestSide), largest);
}

void RecordCasters(LayerMask layers, RenderPass& casters) {
    static DrawQueue queue;
    queue.Begin(casters);
    Renderer::ForEachActive([&](Renderer& renderer) {
        if (Casts(renderer, layers)) {
            queue.Offer(renderer, 0);
        }
    });
    queue.Finish();
    KeepOnlyDepth(casters.draws);
    casters.AddToCounters();
    for (const DrawCall& draw : casters.draws) {
        GetRenderCounters().thisFrame.shadowCasters += static_cast<int>(draw.elements.count);
    }
}

/// For a camera that stands at `origin`.
ShadowLookup LookupOf(const RenderPass& casters, Vec3 origin) {
    const CameraView& view = casters.view;
    const Mat4 clipToMap = glm::scale(glm::translate(Mat4(1), Vec3(0.5f)), Vec3(0.5f));
    const Mat4 toMap = clipToMap * view.projection * view.relativeView;
    const float pixel = 1.0f / static_cast<float>(casters.viewport.width);
    const float worldWidth = 2 / view.projection[0][0];
    return {.toMap = glm::translate(toMap, origin - view.origin),
            .spread = Graphics::Settings().softShadows ? kSoftPixels * pixel : 0,
            .lift = kLiftPixels * pixel * worldWidth};
}

}  // namespace

void RecordShadows(LayerMask layers, RenderPass& pass, RenderPass& casters) {
    const std::optional<ShadowLight> light = pass.lighting.FindShadowLight(layers);
    const std::optional<Bounds> bounds = light && Graphics::Settings().shadowMapSide > 0
                                             ? SolidsInView(pass.view, light->layers)
                                             : std::nullopt;
    if (!bounds) {
        return;
    }
    const int side = SideFor(*bounds, pass);
    casters.viewport = {.width = side, .height = side};
    casters.clearDepth = true;
    casters.view = ViewAround(*bounds, light->direction, side);
    RecordCasters(light->layers, casters);
    if (!casters.draws.empty()) {
        pass.lighting.UseShadowMap(light->layers, LookupOf(casters, pass.view.origin));
    }
}

}  // namespace Orvessa
