/*
 * Takes stock of a running scene in three ways. SceneCensus walks through the live cameras, render
 * textures, renderers, lights and particle systems and returns one line of text for each question,
 * keeping nothing between calls. RendererGroups assigns a renderer to a part of the scene by its
 * kind, shader, names and size. ZARN_QoUsage does keep state: Loaded ties keys to textures, Scan
 * adds up which of them are shown, and Dump writes the result to a file again and again.
 */
#include "devtools/probes/scene_census.hpp"

#include <algorithm>

#include "battle/screen/ui_battle.hpp"
#include "core/files.hpp"
#include "core/format.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/platform/folders.hpp"
#include "engine/render/light.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/image.hpp"
#include "launch/option.hpp"
#include "world3d/post.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A file lists the sheets that were seen.
constexpr OnUnlessZero ListsSeenSheets{"-zarnqoaudit"};
/// Names that file.
constexpr TextOption UsageTag{"-zarntag", "play"};

// Tells where a sprite was found: its node, the active scene and whether a battle was on. While
// there is no battle screen, the null test settles that as false.
std::string PlaceInWorld(const SpriteRenderer& renderer) {
    const bool inBattle = UI_Battle::instanse && UI_Battle::instanse->isActive();
    return fmt::format("{} (canh: {}, tran: {})", renderer.GetNode()->Name(), Scenes::ActiveName(),
                       Format::Bool(inBattle));
}

}  // namespace

namespace SceneCensus {

namespace {

// The value of the enum is the index, so the names must stand in the enum's order, and a new value
// needs a name here.
std::string_view NameOf(CameraClear clear) {
    constexpr std::string_view kNames[] = {"Color", "DepthOnly", "Nothing"};
    return kNames[static_cast<int>(clear)];
}

/// What a camera may do follows from what it draws into.
std::string_view AbilitiesOf(const Camera& camera) {
    if (!camera.target) {
        return " msaa dyn";
    }
    return camera.target->Options().halfFloat ? " msaa hdr" : " msaa";
}

// The leading bar lets the parts be joined without a separator. A camera that draws to the screen
// reads like " | Main d0 Color msaa dyn ->screen rect 1x1".
std::string Describe(const Camera& camera) {
    const std::string target =
        camera.target ? fmt::format("RT {}x{} aa{}", camera.target->Width(),
                                    camera.target->Height(), camera.target->Options().samples)
                      : "->screen";
    return fmt::format(" | {} d{} {}{}{} {} rect {}x{}", camera.GetNode()->Name(),
                       Format::Number(camera.depth, "0"), NameOf(camera.clear), AbilitiesOf(camera),
                       camera.GetNode()->Get<ZARN_Post>() ? " POST" : "", target,
                       Format::Number(camera.viewport.width, "0.##"),
                       Format::Number(camera.viewport.height, "0.##"));
}

// Counts of visible renderers. Each one goes into exactly one of the first six counters;
// transparent is counted on top, so a see-through sprite raises both sprites and transparent.
struct Seen {
    int meshes = 0;
    int skinned = 0;
    int particles = 0;
    int sprites = 0;
    int lines = 0;
    int others = 0;
    int transparent = 0;

    int& CounterFor(const Renderer& renderer) {
        // The argument is a null pointer that only carries the type: Kind is deduced from it, and
        // it is never read.
        const auto is = [&]<class Kind>(const Kind*) {
            return dynamic_cast<const Kind*>(&renderer) != nullptr;
        };
        // dynamic_cast also accepts derived kinds, so where one kind derives from another the
        // narrower test has to come first.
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
            // The one material that GetMaterial returns decides, and a queue of exactly 3000
            // counts. A renderer without a material adds 0.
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
        // A sample count of 0 is taken as 1, or the texture would add no bytes.
        const int samples = std::max(texture->Options().samples, 1);
        // The 64-bit factor stands first, so the product with the samples is worked out in 64
        // bits. 2048 x 1024 with 4 samples adds 33,554,432 bytes, logged as 32 MB by the shift.
        bytes += kBytesPerPixel * pixels * samples;
        // The limit is an area, so 1024 x 256 is as big as 512 x 512. Once eight are listed the
        // rest still count in the totals.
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
    // Particles are counted for systems that play, whether or not they are visible, unlike the
    // renderers above.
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

}  // namespace SceneCensus

namespace RendererGroups {

namespace {

using Strings::ContainsAny;
using Strings::StartsWithAny;

template <class Kind>
bool Is(const Renderer& renderer) {
    return dynamic_cast<const Kind*>(&renderer) != nullptr;
}

std::string ParentName(const Renderer& renderer) {
    const Handle<Node> parent = renderer.GetNode()->Parent();
    return parent ? parent->Name() : "";
}

// Tells the group by the first test that fits. Kind goes before shader and name, so a line
// renderer called "Ground" is "particles"; ground goes before vegetation, so a mesh node
// "Ground_veg" is "ground".
std::string_view GroupOf(const Renderer& renderer) {
    const std::string& name = renderer.GetNode()->Name();
    const std::string shader = ShaderName(renderer);
    if (Is<ParticleSystem>(renderer) || Is<TrailRenderer>(renderer) || Is<LineRenderer>(renderer)) {
        return "particles";
    }
    if (Is<SkinnedMeshRenderer>(renderer)) {
        return "characters";
    }
    if (ContainsAny(shader, {"Ground", "Terrain"}) || ContainsAny(name, {"Ground", "ground"})) {
        return "ground";
    }
    if (ContainsAny(shader, {"Foliage"}) || ContainsAny(name, {"veg", "~HS_"}) ||
        StartsWithAny(name, {"W_TREE", "W_BUSH", "W_GRASS", "W_FLOWER", "W_BAMBOO"})) {
        return "vegetation";
    }
    return "other";
}

// Splits plain meshes. Names of barriers come first, also from the parent, so that the pieces of a
// "Wall" node count as walls whatever their size; the rest goes by the longest side, with 1.4 a
// prop and 1.5 a house.
std::string_view GroupOfMesh(const Renderer& renderer) {
    constexpr float kSmallestHouse = 1.5f;
    const std::string name = Unicode::ToUpper(renderer.GetNode()->Name());
    const std::string parent = Unicode::ToUpper(ParentName(renderer));
    if (ContainsAny(name, {"PALISADE", "WALL", "FENCE", "GATE"}) ||
        ContainsAny(parent, {"PALISADE", "WALL"})) {
        return "walls";
    }
    const Vec3 size = renderer.WorldBounds().Size();
    return std::max({size.x, size.y, size.z}) < kSmallestHouse ? "props" : "houses";
}

}  // namespace

std::string_view GroupOfFull(const Renderer& renderer) {
    const std::string_view group = GroupOf(renderer);
    return group == "other" && Is<MeshRenderer>(renderer) ? GroupOfMesh(renderer) : group;
}

std::string_view VegKind(const Renderer& renderer) {
    constexpr struct {
        std::string_view beginning;
        std::string_view name;
    } kKinds[] = {{"W_TREE", "veg_tree"},
                  {"W_BUSH", "veg_bush"},
                  {"W_GRASS", "veg_grass"},
                  {"W_FLOWER", "veg_grass"},
                  {"W_BAMBOO", "veg_bamboo"}};
    const std::string& name = renderer.GetNode()->Name();
    const std::string parent = ParentName(renderer);
    for (const auto& kind : kKinds) {
        // The parent's name counts too, so a node "leaves" below "W_FLOWER_2" becomes "veg_grass",
        // the kind that flowers share with grass.
        if (name.starts_with(kind.beginning) || parent.starts_with(kind.beginning)) {
            return kind.name;
        }
    }
    return ContainsAny(name, {"~HS_"}) ? "veg_hs" : "veg_other";
}

std::string ShaderName(const Renderer& renderer) {
    const Ref<Material> material = renderer.GetMaterial();
    return material ? material->GetShader()->Name() : "";
}

}  // namespace RendererGroups

// Does nothing while the option is off. Otherwise the first sheet creates the component, and later
// ones find it and add to it.
void ZARN_QoUsage::Loaded(const std::string& key, const Ref<Texture>& sheet) {
    if (!ListsSeenSheets()) {
        return;
    }
    Handle<ZARN_QoUsage> usage = FindFirst<ZARN_QoUsage>();
    if (!usage) {
        usage = CreatePersistent<ZARN_QoUsage>("~ZARN_QoUsage");
    }
    usage->loaded[key] = true;
    usage->texKey[sheet->Id()] = key;
}

void ZARN_QoUsage::Update() {
    if (scanT.IsDue(Time::Unscaled())) {
        Scan();
    }
    if (dumpT.IsDue(Time::Unscaled())) {
        Dump();
    }
}

void ZARN_QoUsage::Scan() {
    constexpr float kFaintest = 0.05f;
    ++scans;
    seenNow_.clear();
    for (const Handle<SpriteRenderer>& renderer : FindAll<SpriteRenderer>()) {
        if (renderer->IsActive() && renderer->IsVisible() && renderer->color.a >= kFaintest) {
            See(renderer->sprite, [&] { return PlaceInWorld(*renderer); });
        }
    }
    for (const Handle<Image>& image : FindAll<Image>()) {
        if (image->IsActive()) {
            See(image->sprite, [&] { return "UI " + image->GetNode()->Name(); });
        }
    }
    // See has already made the entry for each of these keys, so the first sighting goes from 0 to
    // 1.
    for (const std::string& key : seenNow_) {
        ++visible[key].seenN;
    }
}

void ZARN_QoUsage::See(const Ref<Sprite>& picture,
                       const std::function<std::string()>& describePlace) {
    const auto key = picture ? texKey.find(picture->texture->Id()) : texKey.end();
    if (key == texKey.end()) {
        return;
    }
    seenNow_.insert(key->second);
    if (!visible.Contains(key->second)) {
        visible[key->second].place = describePlace();
    }
}

// Writes everything gathered so far, so that each text is complete by itself: first the seen
// sheets with their counts and places, then the keys that were loaded and have not been seen.
void ZARN_QoUsage::Dump() const {
    std::string text = fmt::format("VISIBLE {} | quet {}\n", visible.size(), scans);
    for (const auto& [key, sighting] : visible) {
        text += fmt::format("{}\t{}\t{}\n", key, sighting.seenN, sighting.place);
    }
    text += "LOADED_ONLY\n";
    for (const auto& [key, isLoaded] : loaded) {
        if (!visible.Contains(key)) {
            text += key + "\n";
        }
    }
    const std::string name = Files::SafeName(fmt::format("qo_usage_{}.txt", UsageTag()));
    // A failure is made good by the next writing.
    static_cast<void>(Files::WriteText(Folders::Data() / name, text));
}

}  // namespace Orvessa::Keepwright
