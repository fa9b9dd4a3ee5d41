/*
 * Shows meshes, loaded or cut in code, as actors of an effect. A name is looked up once and kept
 * as a definition, a definition and a shader lead to one shared material, and an actor adds a node
 * and renderer of its own, which stay hidden until the first Place. A failed load ends in an empty
 * actor, on which the setters do nothing. Rocks build on this: they are made as actors, then
 * placed by a callback from their age alone, with no state carried over between calls.
 */
#include "skills/toolkit/mesh_actor.hpp"

#include <array>
#include <map>

#include "core/easing.hpp"
#include "core/log.hpp"
#include "engine/render/assets/model.hpp"
#include "engine/render/assets/primitives.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

std::optional<MeshDef> FindMesh(const std::string& name) {
    for (const std::string& path :
         {fmt::format("ZARN_BENCH/{0}/{0}", name), fmt::format("ZARN_VK/{0}/{0}", name),
          fmt::format("ZARN_VFX3D/{}", name)}) {
        const Ref<Model> model = ZARN_Res::Load<Model>(path);
        if (!model) {
            continue;
        }
        const auto part =
            std::ranges::find_if(model->nodes, [](const ModelNode& node) { return !!node.mesh; });
        // A model without any mesh does not end the search; the next folder is tried. The first
        // node with a mesh wins, and its turn goes along, as only the mesh is kept.
        if (part != model->nodes.end()) {
            const Vec3 sides = part->mesh->LocalBounds().Size();
            return MeshDef{.mesh = part->mesh,
                           .tex = ZARN_Res::Load<Texture>(path + "_basecolor"),
                           .size = std::max({sides.x, sides.y, sides.z}),
                           .bas = model->TurnOf(*part)};
        }
    }
    Log::Warning("[BENCH] thieu mesh {}", name);
    return std::nullopt;
}

/// Shared, so that equal actors are drawn together. Null without the shader.
Ref<Material> MaterialFor(const MeshDef& def, std::string_view shader) {
    // The key holds the address of the definition, so a definition has to stay in one place while
    // it is in use. Another one built later at the same address would be given the first one's
    // material.
    static std::map<std::pair<const MeshDef*, std::string>, Ref<Material>> materials;
    Ref<Material>& material = materials[{&def, std::string(shader)}];
    if (!material) {
        if (const auto loaded = ZARN_Res::Load<Shader>("ZARN_World3D/" + std::string(shader))) {
            material = std::make_shared<Material>(loaded, "BENCH_" + def.mesh->Name());
            material->SetMainTexture(def.tex);
        }
    }
    return material;
}

Ref<Mesh> MakeMesh(const std::string& name, Facets facets) {
    MeshData data{.positions = std::move(facets.corners), .uvs = std::move(facets.uvs)};
    for (int i = 0; i < Count(data.positions); ++i) {
        data.indices.push_back(i);
    }
    data.RecalculateNormals();
    return std::make_shared<Mesh>(std::move(data), name);
}

Ref<Texture> PaintIce(const IceColors& colors) {
    constexpr Int2 kSize{8, 64};
    Bitmap picture(kSize.x, kSize.y);
    for (int y = 0; y < kSize.y; ++y) {
        const float height = static_cast<float>(y) / (kSize.y - 1);
        const float above = (height - colors.middleAt) / (colors.tipAt - colors.middleAt);
        const Color ice = above < 0 ? Lerp(colors.foot, colors.middle, height / colors.middleAt)
                                    : Lerp(colors.middle, colors.tip, Easing::Smooth(above));
        for (int x = 0; x < kSize.x; ++x) {
            // Runs through 0 to 7 in a fixed pattern, so the grain lies between 0.94 and 1.045 of
            // the colour. At x 0 and y 1 it is 3, which gives 0.985.
            const int shade = (11 * y + 37 * x) % 8;
            const float light = colors.isGrained ? 0.94f + 0.015f * static_cast<float>(shade) : 1;
            picture.At(x, y) = Color32::From(ice * light);
        }
    }
    return std::make_shared<Texture>(std::move(picture), Sampling{});
}

void Place(const Rock& rock, float age) {
    constexpr float kLife = 1.6f;
    constexpr float kRestHeight = 0.06f;
    constexpr float kFadesFor = 0.5f;
    constexpr float kMostTumbling = 0.5f;  // once it lies on the ground
    constexpr float kHalfGravity = 4.9f;

    if (age > kLife) {
        rock.a.Hide();
        return;
    }
    const Vec3 at = rock.p + rock.v * age - kUp * (kHalfGravity * age * age);
    const bool lies = at.y < kRestHeight;
    // On the ground only the height and the turning are held; the sideways movement goes on, so
    // the rock slides.
    rock.a.Place({.at = Gd(at, std::max(at.y, kRestHeight)),
                  .size = rock.sz,
                  .rot = Euler(rock.w * (lies ? std::min(age, kMostTumbling) : age))});
    // Full until an age of 1.1, half at 1.35 and gone at 1.6.
    rock.a.Fade(Clamp01((kLife - age) / kFadesFor));
}

/// Brown, and darker towards one corner, so that each facet can have a shade of its own.
Ref<Texture> PaintStone() {
    constexpr int kSide = 16;
    Bitmap picture(kSide, kSide);
    for (int y = 0; y < kSide; ++y) {
        for (int x = 0; x < kSide; ++x) {
            const float light = Clamp01((x + y) / 30.0f);
            picture.At(x, y) =
                Color32::From(Lerp(Color{0.36f, 0.3f, 0.24f}, Color{0.58f, 0.5f, 0.4f}, light));
        }
    }
    return std::make_shared<Texture>(std::move(picture), Sampling{});
}

/// A little flat. Each facet has one shade.
Ref<Mesh> CutStone() {
    Random random(21);
    Facets stone{.corners = CutBall(random, 3, {0.7f, 1.2f}, [](Vec3 outward, float lump) {
                     return outward * Vec3(0.5f, 0.38f, 0.5f) * lump;
                 })};
    for (std::size_t corner = 0; corner < stone.corners.size(); corner += 3) {
        // All three corners get one spot, with u and v alike, so a facet takes one shade from the
        // diagonal on which PaintStone goes from dark to light.
        stone.uvs.insert(stone.uvs.end(), 3, Vec2(random.Value()));
    }
    return MakeMesh("TVC_ROCK", std::move(stone));
}

}  // namespace

const MeshDef* MeshDef::LoadMesh(const std::string& name) {
    // Failures are kept as well, so a missing mesh is searched for and logged once. Map entries do
    // not move, which keeps the returned pointers, and the material keys made from them, valid.
    static std::map<std::string, std::optional<MeshDef>> mdefs;
    const auto [entry, isNew] = mdefs.try_emplace(name);
    if (isNew) {
        entry->second = FindMesh(name);
    }
    return entry->second ? &*entry->second : nullptr;
}

MA MakeMA(Seq& fx, const std::string& name, std::string_view shader) {
    const MeshDef* def = MeshDef::LoadMesh(name);
    return def != nullptr ? MakeMA(fx, *def, shader) : MA();
}

MA MakeMA(Seq& fx, const MeshDef& def, std::string_view shader) {
    // Checked before the node is made, or the sequence would own a node with nothing on it.
    if (!MaterialFor(def, shader)) {
        return {};
    }
    return MakeMA(fx.Own(Node::Create("~MA_" + def.mesh->Name())), def, shader);
}

MA MakeMA(Handle<Node> node, const MeshDef& def, std::string_view shader) {
    const Ref<Material> material = MaterialFor(def, shader);
    if (!material) {
        return {};
    }
    node->SetLayer(ZARN_World3D::FX_LAYER);
    node->SetActive(false);
    return {def, node->Add<MeshRenderer>(def.mesh, material)};
}

void MA::Place(const MeshPlace& place) const {
    constexpr float kNoSize = 1e-4f;
    if (!mr) {
        return;
    }
    const Handle<Node> node = mr->GetNode();
    node->SetActive(true);
    // Scales by the wanted size over the mesh's own: 0.3 asked of a mesh that measures 1.2 gives
    // 0.25. The model's own turn is applied first, then the one asked for.
    node->SetLocalPose(place.at, place.rot * d->bas,
                       place.squash * (place.size / std::max(d->size, kNoSize)));
    const Vec3 middle = TransformPoint(node->WorldMatrix(), d->mesh->LocalBounds().center);
    const Bounds box = mr->WorldBounds();
    const Vec3 anchor = place.feet ? Vec3(box.center.x, box.Min().y, box.center.z) : middle;
    // Moves the node by what the anchor missed. If the anchor should be at height 1 and came out
    // at 1.3, the node goes to 0.7. The pose has to be set before this, since the anchor is
    // measured in the world.
    node->SetPosition(place.at + place.at - anchor);
}

void MA::Hide() const {
    if (mr) {
        mr->GetNode()->SetActive(false);
    }
}

std::optional<Vec3> MA::Middle() const {
    if (!mr || !mr->IsActive()) {
        return std::nullopt;
    }
    return TransformPoint(mr->GetNode()->WorldMatrix(), d->mesh->LocalBounds().center);
}

void MA::Tint(Color color) const {
    if (mr) {
        // Replaces the alpha too, so a Fade has to come after it.
        mr->color = color;
    }
}

void MA::Fade(float alpha) const {
    if (mr) {
        mr->color.a = alpha;
    }
}

void MA::Set(PropertyId property, float value) const {
    if (mr) {
        mr->Overrides().SetFloat(property, value);
    }
}

void MA::Set(PropertyId property, Color value) const {
    if (mr) {
        mr->Overrides().SetColor(property, value);
    }
}

std::vector<Vec3> CutBall(Random& random, float cells, Roll lump,
                          const std::function<Vec3(Vec3 outward, float lump)>& place) {
    std::map<std::array<int, 3>, float> lumps;
    std::vector<Vec3> corners;
    const MeshData& ball = Primitives::Sphere()->Data();
    for (const std::uint32_t index : ball.indices) {
        const Vec3 outward = Normalized(ball.positions[index]);
        // Corners are sorted into cells by direction, and a cell has one lump, so facets that
        // share a corner still meet there. With 3 cells, (0.6, 0.8, 0) falls into (2, 2, 0).
        const Vec3 cell = outward * cells;
        const auto [size, isNew] =
            lumps.try_emplace({RoundToInt(cell.x), RoundToInt(cell.y), RoundToInt(cell.z)});
        if (isNew) {
            size->second = random.Range(lump.low, lump.high);
        }
        corners.push_back(place(outward, size->second));
    }
    return corners;
}

MeshDef MakeIceDef(const std::string& name, Facets facets, const IceColors& colors) {
    const Ref<Mesh> mesh = MakeMesh(name, std::move(facets));
    const Vec3 sides = mesh->LocalBounds().Size();
    return {.mesh = mesh, .tex = PaintIce(colors), .size = std::max({sides.x, sides.y, sides.z})};
}

MA MakeIce(Seq& fx, const MeshDef& ice) {
    const MA actor = MakeMA(fx, ice);
    actor.Set("_Rim", {0.55f, 0.88f, 1, 0.55f});
    return actor;
}

const MeshDef& RockDef() {
    static const MeshDef def{.mesh = CutStone(), .tex = PaintStone()};
    return def;
}

MA MakeRock(Seq& fx) {
    const MA rock = MakeMA(fx, RockDef());
    rock.Set("_Rim", {1, 0.75f, 0.4f, 0.35f});
    return rock;
}

void ThrowRocks(Seq& fx, std::vector<Rock> rocks) {
    // Ages count from the throw and not from the start of the sequence, so rocks can fly off at
    // any moment of it.
    fx.AfterStep([rocks = std::move(rocks), thrownAt = fx.t](const Seq& running) {
        for (const Rock& rock : rocks) {
            Place(rock, running.t - thrownAt);
        }
    });
}

void SpawnRocks(Seq& fx, Vec3 at, int count, float power) {
    std::vector<Rock> rocks;
    for (int i = 0; i < count; ++i) {
        const MA actor = MakeRock(fx);
        if (!actor) {
            break;
        }
        constexpr Roll kTumble{-500, 500};
        const Vec3 outward = Compass(kAnyAngle());
        // Power scales speed and size alike. At 1 the steepest rise of 4 comes back to its
        // starting height after 4 / 4.9 = 0.82 s, well within the life of a rock.
        const Vec3 speed = outward * Roll(1.2f, 2.6f)() + kUp * Roll(2.2f, 4)();
        rocks.push_back({.a = actor,
                         .p = at + outward * 0.2f + kUp * 0.15f,
                         .v = speed * power,
                         .w = {kTumble(), kTumble(), kTumble()},
                         .sz = Roll(0.12f, 0.26f)() * power});
    }
    ThrowRocks(fx, std::move(rocks));
}

}  // namespace Orvessa::Keepwright::Skills
