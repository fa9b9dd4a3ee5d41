/*
 * Holds the quads that are alive, ages them and turns them into vertices. Add puts a quad into one
 * shared list and returns a QuadRef, which looks it up by id at each use, since quads move in
 * memory as others come and go. Tick ages, removes and moves them, and Emit then fills the batches
 * of their sheets from what is left. The sheets are cached here by texture path and outlive the
 * quads that point to them.
 */
#include "skills/quads/live_quads.hpp"

#include <algorithm>
#include <map>
#include <memory>
#include <stdexcept>

#include "core/log.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "skills/skill_bench.hpp"
#include "world3d/fx_ground.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Null for a texture that is missing.
std::map<std::string_view, std::unique_ptr<AtlasSheet>> sheets;

Ref<Material> MaterialFor(const std::string& name, std::string_view shader,
                          const Ref<Texture>& texture) {
    const auto material = std::make_shared<Material>(
        ZARN_Res::Load<Shader>(fmt::format("ZARN_World3D/{}", shader)), name);
    material->SetMainTexture(texture);
    return material;
}

// Sorted without any sorting: ids only grow, new quads go to the end, and removal keeps the order.
// Find depends on this.
std::vector<Fx> fxs;  ///< sorted by id
// Not reset by Clear, so a QuadRef from before cannot come to mean a newer quad.
int lastId = 0;

// A binary search. The pointer is good only until the list next changes, as adding can move the
// whole list and removing shifts what follows.
Fx* Find(int id) {
    const auto found = std::ranges::lower_bound(fxs, id, {}, &Fx::id);
    return found != fxs.end() && found->id == id ? &*found : nullptr;
}

/// Flat quads lie on the ground, and not over everything that stands there.
constexpr OnWhenOne GroundAmongScenery{"-zarnfxground", true};

constexpr float kUnseen = 0.004f;

Corners CornersOf(const Fx& quad, const QuadView& view) {
    const float size = SZ() * quad.SizeNow();
    if (quad.picture.atlas->stands) {
        // The height swings by 8 parts in 100 either way, about 3.7 times a second (23 / 2π). The
        // random start of a film shifts the swing, so that flames side by side do not flicker in
        // step.
        return view.BillTall(quad.p, size / 2,
                             size * (1 + 0.08f * std::sin(23 * quad.t + 9 * quad.fbT0)));
    }
    switch (quad.k) {
        case FK::STRETCH:
            // The second point is the far end, found by going the present length along the quad's
            // direction.
            return view.Stretch(quad.p, quad.p + quad.d * quad.LengthNow(), size);
        case FK::GROUND:
            return QuadView::Ground(quad.p, size, quad.rot);
        case FK::BILL:
            break;
    }
    return view.Bill(quad.p, size, quad.rot);
}

void Append(std::vector<Vertex>& vertices, const Corners& corners, const Rect& region,
            Color color) {
    const Vec2 uvs[] = {
        region.Min(), {region.Right(), region.y}, region.Max(), {region.x, region.Top()}};
    for (std::size_t i = 0; i < corners.size(); ++i) {
        vertices.push_back({.position = corners[i], .uv = uvs[i], .color = Color32::From(color)});
    }
}

}  // namespace

AtlasSheet::AtlasSheet(const Atlas& atlas, std::string name, const Ref<Texture>& texture)
    : name_(std::move(name)),
      isFlame_(atlas.stands),
      materials_{
          MaterialFor("BENCH_" + name_ + "_ADD", "ZARN_W3DFxAdd", texture),
          MaterialFor("BENCH_" + name_ + (atlas.shines ? "_ALPHA" : "_TEXALPHA"),
                      atlas.shines ? "ZARN_W3DFxAlpha" : "ZARN_W3DFxTexAlpha", texture),
      } {}

// Never makes a second sheet for a path, so the plain pointers held by the quads stay good: the
// map owns the sheets and nothing here removes one.
AtlasSheet* AtlasSheet::Of(const Atlas& atlas) {
    const auto [entry, isNew] = sheets.try_emplace(atlas.path);
    if (isNew) {
        const std::string name(atlas.path.substr(atlas.path.rfind('/') + 1));
        if (const Ref<Texture> texture = ZARN_Res::Load<Texture>(atlas.path)) {
            entry->second.reset(new AtlasSheet(atlas, name, texture));
        } else {
            Log::Warning("[BENCH] thieu {}", name);
        }
    }
    return entry->second.get();
}

// Sheets that failed to load are null in the map, and a batch not yet asked for is an empty
// handle; both are passed over.
void AtlasSheet::ClearBatches() {
    for (const auto& [path, sheet] : sheets) {
        if (!sheet) {
            continue;
        }
        for (const auto& planes : sheet->batches_) {
            for (const Handle<QuadBatch>& batch : planes) {
                if (batch) {
                    batch->vertices.clear();
                }
            }
        }
    }
}

QuadBatch& AtlasSheet::Batch(bool alpha, QuadPlane plane) {
    // After all solid things, and flames after the smoke.
    constexpr float kAfterSolids = -1000;
    constexpr float kAfterSmoke = -1001;
    const bool onGround = plane == QuadPlane::Ground;
    // A false flag counts as 0 and a true one as 1, so adding and covering quads, on the ground or
    // not, have four separate batches.
    Handle<QuadBatch>& batch = batches_[alpha][onGround];
    if (!batch) {
        batch = QuadBatch::Make(
            "~BENCH_" + name_ + (alpha ? "_alpha" : "_add") + (onGround ? "_ground" : ""),
            ZARN_SkillBench::Ensure().GetNode(),
            onGround ? ZARN_World3D::LAYER : ZARN_World3D::FX_LAYER, materials_[alpha]);
        if (!onGround) {
            batch->sortingBias = isFlame_ ? kAfterSmoke : kAfterSolids;
        }
    }
    return *batch;
}

// False once the quad has faded or the list was cleared. Ask this before using the arrow, which
// throws in that case.
QuadRef::operator bool() const {
    return Find(id_) != nullptr;
}

// Looks the quad up anew at each use. Do not keep the pointer across Add, Tick or Clear.
Fx* QuadRef::operator->() const {
    if (Fx* quad = Find(id_)) {
        return quad;
    }
    throw std::logic_error("this quad has faded away");
}

QuadRef LiveQuads::Add(FK kind, const Picture& picture, const QuadLook& look) {
    AtlasSheet* sheet = AtlasSheet::Of(*picture.atlas);
    const float life = look.life();
    // A missing texture or a life of zero or less adds nothing and gives an empty reference. The
    // life was read once above, so the value tested is the value stored.
    if (sheet == nullptr || life <= 0) {
        return {};
    }
    // A film starts at a random point, so that copies do not play in step, and a single picture at
    // 0. If the atlas says whether it covers, that wins over the look; otherwise the look decides.
    fxs.push_back({.id = ++lastId,
                   .k = kind,
                   .sheet = sheet,
                   .picture = picture,
                   .p = look.at,
                   .v = look.v,
                   .d = look.d,
                   .c = look.color,
                   .life = life,
                   .s0 = look.size.from(),
                   .s1 = look.size.to(),
                   .rot = look.rot(),
                   .spin = look.spin(),
                   .len = look.len,
                   .fin = look.fin,
                   .hold = look.hold,
                   .floor = look.floor,
                   .fbFps = look.fps,
                   .fbT0 = picture.IsFilm() ? Random::Shared().Value() : 0,
                   .alpha = picture.atlas->covers.value_or(look.alpha),
                   .grav = look.grav,
                   .flipX = look.flipX});
    return QuadRef(lastId);
}

void LiveQuads::Tick(float seconds) {
    for (Fx& quad : fxs) {
        quad.t += seconds;
    }
    // Ageing comes before this and moving after it, so a quad at its end is gone at once: with a
    // life of 0.5 and an age of 0.48, a tick of 0.03 makes 0.51 and removes it. Its references
    // turn false from here on.
    std::erase_if(fxs, [](const Fx& quad) { return quad.life <= quad.t; });
    for (Fx& quad : fxs) {
        quad.Move(seconds);
    }
}

void LiveQuads::Clear() {
    fxs.clear();
}

// With the ground plane off, flat quads are drawn over the sprites like the others, so any quad at
// all counts.
bool LiveQuads::AnyAboveGround() {
    return !fxs.empty() && (!GroundOn() || std::ranges::any_of(fxs, [](const Fx& quad) {
        return quad.k != FK::GROUND;
    }));
}

const std::vector<Fx>& LiveQuads::All() {
    return fxs;
}

// Needs both the option and the 3D camera.
bool LiveQuads::GroundOn() {
    return GroundAmongScenery() && ZARN_World3D::Cam3();
}

int LiveQuads::Emit(const std::optional<Vec3>& nearest) {
    AtlasSheet::ClearBatches();
    QuadView view = QuadView::Now();
    if (nearest) {
        // Replaces the point that the view's bias is worked out from; without one the view keeps
        // its own.
        view.biasAt = {*nearest};
    }
    const bool groundOn = GroundOn();
    int vertexCount = 0;
    for (const Fx& quad : All()) {
        const Color color = quad.ColorNow();
        // Quads that are almost clear or have no size add no vertices, but they stay in the list
        // and go on ageing.
        if (color.a <= kUnseen || quad.SizeNow() <= 0) {
            continue;
        }
        Corners corners = CornersOf(quad, view);
        const bool onGround = quad.k == FK::GROUND && groundOn;
        for (Vec3& corner : corners) {
            // Each corner is laid on the land by itself, so a flat quad can follow a slope. The
            // others are biased instead, and no corner gets both.
            corner = onGround ? FxGround::OntoLand(corner) : view.Bias(corner);
        }
        const QuadPlane plane = onGround ? QuadPlane::Ground : QuadPlane::Effects;
        // Vertices are added to the end, so within one batch the older quads come first.
        Append(quad.sheet->Batch(quad.alpha, plane).vertices, corners, quad.RegionNow(), color);
        vertexCount += Count(corners);
    }
    return vertexCount;
}

}  // namespace Orvessa::Keepwright::Skills
