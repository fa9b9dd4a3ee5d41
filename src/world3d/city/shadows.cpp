/*
 * Gives the 3D world two kinds of shadow. For planar ones, Tick scans the mesh renderers, or
 * Examine a single tree, and Judge takes each at most once until Reset: Skip filters it, and Mat
 * supplies a shared material that is appended to the renderer's own. SetSun hands the direction to
 * the shaders; SetAlpha recolours the materials already made, and later ones read the same
 * strength when created. BuildShadows stands apart: it reads the city's buildings and the ground
 * props once, so they must exist before it runs.
 */
#include "world3d/city/shadows.hpp"

#include <map>
#include <unordered_set>

#include "core/log.hpp"
#include "core/periodic.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/quality/quality_settings.hpp"
#include "services/resources/res.hpp"
#include "sprites/look.hpp"
#include "world3d/city/vegetation.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// ---- Shadows of models: each is drawn once more, flat on the ground

/// How dark the shadows are, of 1.
constexpr NumberOption Darkness{"-zarnshadowa", 0.32f};

/// Degrees below which the sun does not sink for them, so that none grows too long.
constexpr NumberOption LowestSun{"-zarnshadowelev", 50};

constexpr int kFramesBetweenLogs = 600;
// The weather strength that leaves Darkness as it is: 0.42 gives the factor 1, while 0.21 gives
// 0.5 and so an opacity of 0.16 by default.
constexpr float kNeutralStrength = 0.42f;
constexpr float kLeastHeight = 0.08f;
constexpr float kHighestFoot = 6;

constexpr std::string_view kShadowlessNames[] = {"Ground", "ground", "Overlay", "Shadow", "Cast",
                                                 "Trail",  "Aura",   "Ribbon",  "Beam",   "Ring"};
constexpr std::string_view kShadowlessShaders[] = {
    "Ground", "Fx",    "Contact",  "Glass",    "Shadow", "Sprite", "UI",
    "Hidden", "Error", "Particle", "Additive", "Add",    "Trail",  "Premul"};
constexpr std::string_view kLeafTextures[] = {"LEAF", "FOLIAGE", "BAMBOO"};

/// By whether both faces cast. Of a solid model the lit ones alone cover its whole shadow.
std::map<bool, Ref<Material>> solid;
// By main texture, whose alpha shapes the shadow; casters with the same texture share one
// material.
std::map<Ref<Texture>, Ref<Material>> cut;
// Those already judged, whether they got a shadow or were turned down by Skip.
std::unordered_set<Handle<Renderer>> done;
// Roots given to KeepOff; a Reset does not clear them.
std::vector<Handle<Node>> shadowless;
Periodic scan{.seconds = 0.5f};
LogQuota bigLog(12);
float alphaK = 1;

float Opacity() {
    return alphaK * Darkness();
}

// A foliage shader or a cut-out queue settles it. Otherwise the texture needs an alpha channel,
// and also a _Cutoff property or a leaf word in its name, so an opaque texture called LEAF stays
// solid.
bool IsCutOut(const Material& source) {
    if (Strings::Contains(source.GetShader()->Name(), "Foliage") ||
        (source.queue >= RenderQueue::kCutout && source.queue < RenderQueue::kTransparent)) {
        return true;
    }
    const Ref<Texture> texture = source.MainTexture();
    return texture &&
           (source.Has("_Cutoff") ||
            Strings::ContainsAny(Unicode::ToUpper(texture->Name()), kLeafTextures)) &&
           texture->HasAlpha();
}

bool IsTwoSided(const Material& source) {
    // A shader either fixes its culling or reads it from a material property, so two materials of
    // one shader can differ. The first pass decides.
    const StateValue& cull = source.GetShader()->Source().passes.front().state.cull;
    const int mode = cull.property ? RoundToInt(source.GetFloat(*cull.property)) : cull.fixed;
    return mode == static_cast<int>(CullMode::Off);
}

Ref<Material> MakeShadow(std::string name, Color color) {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DPlanarShadow");
    if (!shader) {
        return nullptr;
    }
    auto material = std::make_shared<Material>(shader, std::move(name));
    material->SetMainColor(color);
    return material;
}

Ref<Material> MakeCutShadow(const Ref<Texture>& texture) {
    Ref<Material> material =
        MakeShadow("ZARN_SHADOW_CUT", {0.05f, 0.07f, 0.10f, 0.85f * Opacity()});
    if (material) {
        material->SetMainTexture(texture);
        material->SetFloat("_Cutoff", 0.45f);
        material->SetKeyword("_CUTOUT", texture->HasAlpha());
    }
    return material;
}

void LogOversize(const Renderer& renderer) {
    constexpr float kLargest = 8;
    const Vec3 size = renderer.WorldBounds().Size();
    if (std::max({size.x, size.y, size.z}) > kLargest && bigLog.Take()) {
        const Node& node = *renderer.GetNode();
        Log::Info("[SHADOW] vat lon {} | cha {} | {} | {} | layer {}", node.Name(),
                  node.Parent() ? node.Parent()->Name() : "-",
                  renderer.GetMaterial()->GetShader()->Name(), Format::Vector(size, "0.0"),
                  node.Layer());
    }
}

void Judge(Handle<Renderer> renderer) {
    const Node& node = *renderer->GetNode();
    // On hills, those of figures would lie inside the land.
    const bool inWorld = node.Layer() == ZARN_World3D::LAYER ||
                         (node.Layer() == ZARN_Look::CHAR_LAYER && !ZARN_World3D::GroundH);
    const auto holdsNode = [&](Handle<Node> root) { return root && node.IsInside(root); };
    // The insert comes last: a renderer that is inactive, on another layer or kept off is not
    // marked, so a later scan can still take it up.
    if (!inWorld || !node.ActiveInHierarchy() || std::ranges::any_of(shadowless, holdsNode) ||
        !done.insert(renderer).second) {
        return;
    }
    // The home town's trees outlive a reset, and keep the shadows they have.
    if (std::ranges::any_of(renderer->materials, ZARN_W3DShadow::IsShadow) ||
        ZARN_W3DShadow::Skip(renderer)) {
        return;
    }
    // Without the shader this is null; the renderer then stays bare, but is marked as judged all
    // the same.
    if (Ref<Material> shadow = ZARN_W3DShadow::Mat(renderer->GetMaterial())) {
        LogOversize(*renderer);
        renderer->materials.push_back(std::move(shadow));
        ++ZARN_W3DShadow::Casters;
    }
}

bool IsOnShow(const SpriteRenderer& sprite) {
    // Reaches a tenth of the view beyond each edge. Without a camera the position does not count.
    constexpr Rect kAroundView{-0.1f, -0.1f, 1.2f, 1.2f};
    const Handle<Camera> camera = Camera::Main();
    return sprite.IsActive() && !sprite.forcedOff && sprite.sprite && sprite.color.a >= 0.05f &&
           (!camera || kAroundView.Contains(camera->WorldToViewport(sprite.WorldBounds().center)));
}

// ---- Contact shadows: soft blobs below buildings and props

constexpr float kAboveGround = 0.015f;

// In cells, by kind of prop; a kind that is not listed gets no blob.
const std::map<std::string, float> kPropSizes = {
    {"tree", 2.2f}, {"bush", 1.1f}, {"rock", 0.9f}, {"stone", 0.55f}};

/// In cells.
struct Blob {
    Vec2 foot;
    float shift = 0;  ///< of its middle along the shadows' direction
    float length = 0;
    float width = 0;
};

std::vector<Blob> BlobsOf(const City& city) {
    std::vector<Blob> blobs;
    for (const Live& live : city.lives) {
        // A footprint of 3 by 2 cells gets a blob 4.65 long and 2.7 wide, shifted by 0.66.
        const CellRect& foot = live.s.foot;
        blobs.push_back({.foot = foot.Center(),
                         .shift = 0.22f * foot.LongSide(),
                         .length = 1.55f * foot.LongSide(),
                         .width = 1.35f * foot.ShortSide()});
    }
    for (const GroundProp& prop : FindGroundProps().value_or(std::vector<GroundProp>())) {
        if (kPropSizes.contains(prop.kind)) {
            const float size = kPropSizes.at(prop.kind);
            blobs.push_back({.foot = prop.cell,
                             .shift = 0.35f * size,
                             .length = 1.5f * size,
                             .width = 0.9f * size});
        }
    }
    return blobs;
}

void AddBlob(MeshData& mesh, const City& city, const Blob& blob) {
    const Vec2 along = Normalized(ShadowDir);
    const Vec2 across(-along.y, along.x);
    // Taken before the corners are added, since the quad's indices must start after the vertices
    // of earlier blobs.
    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    for (const Vec2 uv : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
        // u runs along the shadow and v across it: a length of 4.65 puts the ends 2.325 to either
        // side of the shifted middle.
        const Vec2 corner = blob.foot + ShadowDir * blob.shift +
                            along * blob.length * (uv.x - 0.5f) +
                            across * blob.width * (uv.y - 0.5f);
        // Lifted a little, or the blob would flicker against ground at the same depth.
        mesh.positions.push_back(city.PointOf(corner) + kUp * kAboveGround);
        mesh.uvs.push_back(uv);
    }
    mesh.AddQuad(first, first + 1, first + 2, first + 3);
}

}  // namespace

bool ZARN_W3DShadow::Flag() {
    return ZARN_World3D::ShadowsOn() && Quality::Get().shadows != ShadowMode::Disable;
}

void ZARN_W3DShadow::Tick(bool force) {
    // A forced call does not wait out the half second, but Flag can still stop it.
    if (force) {
        scan.Hurry();
    }
    if (!Flag() || !scan.IsDue(Time::Unscaled())) {
        return;
    }
    // Handles of renderers that are gone test false; without this the set would grow with each
    // rebuilt town.
    std::erase_if(done, std::logical_not());
    std::ranges::for_each(FindAll<MeshRenderer>(Inactive::Include), Judge);
    if (force || (Casters > 0 && Time::FrameCount() % kFramesBetweenLogs == 0)) {
        Log::Info("[SHADOW] bong chieu phang: {} vat", Casters);
    }
}

void ZARN_W3DShadow::Examine(Handle<Node> root) {
    // Does not wait for the scan, yet Judge still passes over those already done.
    if (Flag()) {
        std::ranges::for_each(root->GetAllInTree<MeshRenderer>(), Judge);
    }
}

void ZARN_W3DShadow::DropShadow(Handle<Node> root) {
    for (const Handle<Renderer>& renderer : root->GetAllInTree<Renderer>(Inactive::Include)) {
        std::erase_if(renderer->materials, ZARN_W3DShadow::IsShadow);
        // Marked as judged, or the next scan would give the shadow back. The mark lasts until
        // Reset.
        done.insert(renderer);
    }
}

void ZARN_W3DShadow::KeepOff(Handle<Node> root) {
    // Only later judging is affected: a shadow already given stays, so the call belongs before the
    // models below the root are judged.
    std::erase_if(shadowless, std::logical_not());
    shadowless.push_back(root);
}

void ZARN_W3DShadow::Reset() {
    done.clear();
    Casters = 0;
    // A town that is built again must not stand without shadows until the next scan.
    scan.Hurry();
}

void ZARN_W3DShadow::SetSun(Handle<Light> sun) {
    if (!sun) {
        return;
    }
    Vec3 toSun = -sun->GetNode()->Forward();
    const float lowest = LowestSun() * kDegToRad;
    // With the limit at 50, a sun at 30 degrees keeps its bearing but is raised to 50, where a
    // shadow is about 0.84 times as long as its caster is high. The clamp keeps rounding from
    // pushing asin out of its range.
    if (lowest > std::asin(Clamp(toSun.y, -1, 1))) {
        const Vec3 level(toSun.x, 0, toSun.z);
        // A light that shines straight up has no bearing, and normalising it would divide by zero.
        const Vec3 bearing = LengthSquared(level) < 1e-6f ? kForward : Normalized(level);
        toSun = bearing * std::cos(lowest) + kUp * std::sin(lowest);
    }
    ShaderGlobals().SetVector("_ZarnSunDir", {toSun, 0});
}

void ZARN_W3DShadow::SetAlpha(float strength) {
    alphaK = strength < 0 ? 1 : strength / kNeutralStrength;
    // The materials are shared, so one new colour reaches all their casters at once. An entry is
    // null if the shader failed to load.
    const auto fade = [](const Ref<Material>& material) {
        if (material) {
            material->SetMainColor(material->MainColor().WithAlpha(Opacity()));
        }
    };
    for (const auto& [isTwoSided, material] : solid) {
        fade(material);
    }
    for (const auto& [texture, material] : cut) {
        fade(material);
    }
}

bool ZARN_W3DShadow::Skip(Handle<Renderer> renderer) {
    // The material is tested here because its shader's name is read below.
    if (!renderer.As<MeshRenderer>() || !renderer->Enabled() || !renderer->GetMaterial()) {
        return true;
    }
    const std::string& name = renderer->GetNode()->Name();
    // The first two are the names that GrassGo gives its tufts.
    if (name == "W_GRASS" || name == "W_FLOWER" || name.starts_with("~BENCH") ||
        name.starts_with("~ZARN3D") || Strings::ContainsAny(name, kShadowlessNames) ||
        Strings::ContainsAny(renderer->GetMaterial()->GetShader()->Name(), kShadowlessShaders)) {
        return true;
    }
    // Uses the bounds of this moment: a thing 0.05 high counts as flat, and one whose underside is
    // above 6 as off the ground.
    const Bounds box = renderer->WorldBounds();
    return box.Size().y < kLeastHeight || box.Min().y > kHighestFoot;
}

bool ZARN_W3DShadow::IsShadow(const Ref<Material>& material) {
    // Any new shadow material needs this prefix, or Judge could add a second shadow after a Reset
    // and DropShadow would miss it.
    return material && material->Name().starts_with("ZARN_SHADOW");
}

Ref<Material> ZARN_W3DShadow::Mat(const Ref<Material>& source) {
    // A cut-out without a main texture falls through to the solid shadow.
    if (const Ref<Texture> texture =
            source && IsCutOut(*source) ? source->MainTexture() : nullptr) {
        Ref<Material>& material = cut[texture];
        // A null from a failed load is not final; the next call tries again.
        material = material ? material : MakeCutShadow(texture);
        return material;
    }
    // A null source counts as two-sided, so that no face is left out of its shadow.
    const bool isTwoSided = !source || IsTwoSided(*source);
    Ref<Material>& material = solid[isTwoSided];
    if (!material) {
        material = MakeShadow("ZARN_SHADOW", {0.05f, 0.06f, 0.11f, Opacity()});
        if (material && !isTwoSided) {
            material->SetCull(CullMode::Back);
        }
    }
    return material;
}

std::string ZARN_W3DShadow::Census2D() {
    constexpr int kMostEntries = 40;
    std::map<std::string, int> counts;
    for (const Handle<SpriteRenderer>& sprite : FindAll<SpriteRenderer>()) {
        if (IsOnShow(*sprite)) {
            // Names are cut to 24 and 18 characters, so sprites that differ only beyond that are
            // counted together.
            ++counts[fmt::format("{:.24}|{:.18}", sprite->GetNode()->Name(),
                                 sprite->sprite->Name())];
        }
    }
    std::vector<std::pair<std::string, int>> ranked(counts.begin(), counts.end());
    // Stable, so equal counts keep the alphabetical order of the map.
    std::ranges::stable_sort(ranked, std::greater(), [](const auto& row) { return row.second; });

    std::vector<std::string> entries;
    for (int i = 0; i < std::min(Count(ranked), kMostEntries); ++i) {
        entries.push_back(fmt::format("{}x {}", ranked[i].second, ranked[i].first));
    }
    return Strings::Join(entries, " ; ");
}

// ---- Contact shadows

Ref<Material> ShadowMat() {
    static Ref<Material> _shadowMat;
    // Only a success is kept; while the shader is missing, each call tries to load it again.
    if (_shadowMat) {
        return _shadowMat;
    }
    if (const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_ContactShadow")) {
        _shadowMat = std::make_shared<Material>(shader, "W3D_CONTACT");
        _shadowMat->SetMainTexture(ZARN_Res::Load<Texture>("ZARN_World3D/w3d_contact"));
        _shadowMat->SetColor("_Shade", {0.42f, 0.40f, 0.36f});
        _shadowMat->SetFloat("_Strength", 0.85f);
    }
    return _shadowMat;
}

void BuildShadows(City& city) {
    const Ref<Material> material = ShadowMat();
    if (!material) {
        return;
    }
    MeshData mesh;
    for (const Blob& blob : BlobsOf(city)) {
        AddBlob(mesh, city, blob);
        ++city.counts.StatShadowBlobs;
    }
    AddWorldMesh("~W3D_shadows", city.cityRoot,
                 std::make_shared<Mesh>(std::move(mesh), "w3d_shadows"), material);
    Log::Info("[W3DCITY] bong tiep xuc: {} vet, huong {}", city.counts.StatShadowBlobs,
              Format::Vector(ShadowDir));
}

}  // namespace Orvessa::Keepwright
