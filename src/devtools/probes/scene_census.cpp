#include "devtools/probes/scene_census.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/strings.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/light.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/render/skinned_mesh_renderer.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "world3d/post/post.hpp"

namespace Orvessa::Keepwright::SceneCensus {
namespace {

std::string_view NameOf(CameraClear clear) {
    constexpr std::string_view kNames[] = {"Color", "DepthOnly", "Nothing"};
    return kNames[static_cast<int>(clear)];
}

std::string Describe(const Camera& camera) {
    const std::string target =
        camera.target ? fmt::format("RT {}x{} aa{}", camera.target->Width(),
                                    camera.target->Height(), camera.target->Options().samples)
                      : "->screen";
    return fmt::format(" | {} d{} {}{} {} rect {}x{}", camera.GetNode()->Name(),
                       Format::Number(camera.depth, "0"), NameOf(camera.clear),
                       camera.GetNode()->Get<ZARN_Post>() ? " POST" : "", target,
                       Format::Number(camera.viewport.width, "0.##"),
                       Format::Number(camera.viewport.height, "0.##"));
}

struct Seen {
    int meshes = 0;
    int skinned = 0;
    int particles = 0;
    int sprites = 0;
    int lines = 0;
    int others = 0;
    int transparent = 0;

    int& CounterFor(const Renderer& renderer) {
        const auto is = [&]<class Kind>(const Kind*) {
            return dynamic_cast<const Kind*>(&renderer) != nullptr;
        };
        if (is(static_cast<SkinnedMeshRenderer*>(nullptr))) {
            return skinned;
        }
        if (is(static_cast<MeshRenderer*>(nullptr))) {
            return meshes;
        }
        if (is(static_cast<ParticleSystem*>(nullptr))) {
            return particles;
        }
        if (is(static_cast<SpriteRenderer*>(nullptr))) {
            return sprites;
        }
        const bool isLine =
            is(static_cast<LineRenderer*>(nullptr)) || is(static_cast<TrailRenderer*>(nullptr));
        return isLine ? lines : others;
    }
};

Seen CountSeen() {
    constexpr int kTransparentQueue = 3000;
    Seen seen;
    for (const Handle<Renderer>& renderer : FindAll<Renderer>()) {
        if (renderer->IsActive() && renderer->IsVisible()) {
            ++seen.CounterFor(*renderer);
            const Ref<Material> material = renderer->GetMaterial();
            seen.transparent += material && material->queue >= kTransparentQueue ? 1 : 0;
        }
    }
    return seen;
}

}  // namespace

std::string DescribeCameras() {
    std::string text = "CAMS";
    for (const Handle<Camera>& camera : FindAll<Camera>()) {
        text += camera->IsActive() ? Describe(*camera) : "";
    }
    return text;
}

std::string DescribeRenderTextures() {
    constexpr int kBig = 512 * 512;
    constexpr std::size_t kMostListed = 8;
    constexpr std::int64_t kBytesPerPixel = 4;
    const std::vector<Ref<RenderTexture>> all = Asset::All<RenderTexture>();
    std::int64_t bytes = 0;
    std::vector<std::string> big;
    for (const Ref<RenderTexture>& texture : all) {
        const int pixels = texture->Width() * texture->Height();
        const int samples = std::max(texture->Options().samples, 1);
        bytes += kBytesPerPixel * pixels * samples;
        if (pixels >= kBig && big.size() < kMostListed) {
            big.push_back(fmt::format("{} {}x{} aa{} {}", texture->Name(), texture->Width(),
                                      texture->Height(), samples,
                                      texture->Options().halfFloat ? "half" : "rgba8"));
        }
    }
    return fmt::format("RT {} (~{} MB) | lon: {}", all.size(), bytes >> 20,
                       Strings::Join(big, " ; "));
}

std::string DescribeVisible() {
    const Seen seen = CountSeen();
    int lights = 0;
    for (const Handle<Light>& light : FindAll<Light>()) {
        lights += light->IsActive() ? 1 : 0;
    }
    int playing = 0;
    int living = 0;
    for (const Handle<ParticleSystem>& system : FindAll<ParticleSystem>()) {
        if (system->IsPlaying()) {
            ++playing;
            living += system->ParticleCount();
        }
    }
    // Every light here works on each pixel.
    return fmt::format(
        "VISIBLE mesh {} skin {} particleR {} sprite {} line/trail {} other {} | TRANSPARENT {} | "
        "lights {} (px-capable {}) | particle systems {} particles {}",
        seen.meshes, seen.skinned, seen.particles, seen.sprites, seen.lines, seen.others,
        seen.transparent, lights, lights, playing, living);
}

}  // namespace Orvessa::Keepwright::SceneCensus
