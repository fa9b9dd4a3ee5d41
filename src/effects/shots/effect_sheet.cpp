/*
 * Cuts one atlas into tiles and builds particles, sprites and trails from it. EffectSheet::Get
 * loads the atlas on demand and keeps it; Stream and Burst turn a look into an effect through
 * EffectOf and start it through Play. Play and Spr use the result of Get unchecked, so callers
 * make sure beforehand that it isn't null. Looks are given in cells and become world units here.
 */
#include "effects/shots/effect_sheet.hpp"

#include "effects/flat/fx.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/record/effect_page.hpp"
#include "services/resources/res.hpp"
#include "sprites/frame_set.hpp"
#include "sprites/temp_art.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

EffectSheet Cut(const Ref<Texture>& atlas) {
    return {.alphaM = EffectMaterial("PROJFX_ALPHA", atlas, /*additive=*/false),
            .addM = EffectMaterial("PROJFX_ADD", atlas, /*additive=*/true),
            .tiles = SheetFrames(atlas, Int2(EffectSheet::kSide))};
}

}  // namespace

// A failed load leaves the optional empty, so the next call tries again. Once filled it is never
// reset, and the returned pointer stays valid.
const EffectSheet* EffectSheet::Get() {
    static std::optional<EffectSheet> sheet;
    if (!sheet) {
        if (const Ref<Texture> atlas = ZARN_Res::Load<Texture>("ZARN_BENCH/TN_ATLAS")) {
            sheet = Cut(atlas);
        }
    }
    return sheet ? &*sheet : nullptr;
}

// The enum's order is the cell's index, so Rock, with value 3, is the first tile of the second
// row. Reordering SheetTile would show the wrong pictures.
ParticleSheet EffectSheet::Cell(SheetTile tile) {
    return {.columns = kSide, .rows = kSide, .firstCell = static_cast<float>(tile)};
}

Ref<Material> EffectMaterial(std::string name, Ref<Texture> texture, bool additive) {
    const Ref<Shader> shader = additive ? ZARN_TempArt::Additive()->GetShader() : nullptr;
    const auto material = std::make_shared<Material>(shader, std::move(name));
    material->SetMainTexture(std::move(texture));
    // Comes last, when the texture is in place, because an admitted material may no longer change.
    EffectPage::Shared().Admit(*material);
    return material;
}

// Accepts an empty handle. What has been emitted lives on, so the delay should cover the longest
// particle life or trail time.
void LetDieOut(Handle<Node> emitter, float seconds) {
    if (!emitter) {
        return;
    }
    if (const Handle<ParticleSystem> particles = emitter->Get<ParticleSystem>()) {
        particles->Stop();
    }
    if (const Handle<TrailRenderer> trail = emitter->Get<TrailRenderer>()) {
        trail->emitting = false;
    }
    // Detached so that the end of its former parent doesn't take it along.
    emitter->SetParent(nullptr, Keep::WorldPose);
    emitter->DestroyAfter(seconds);
    Stage::EndWithFight(emitter);
}

namespace SheetParts {

namespace {

constexpr int kCapacity = 300;

template <class Value>
Between<Value> InUnits(const Between<Value>& cells) {
    return {cells.low * ZARN_FX::CellSize(), cells.high * ZARN_FX::CellSize()};
}

ParticleEffect EffectOf(const Particles& look, float radiusCells) {
    return {.capacity = kCapacity,
            .shape = {.kind = look.speed.high > 0 ? ShapeKind::Circle : ShapeKind::Point,
                      .radius = radiusCells * ZARN_FX::CellSize()},
            .start = {.life = look.life,
                      .speed = InUnits(look.speed),
                      .size = InUnits(look.size),
                      .color = look.color,
                      .rotation = look.turn},
            .motion = {.gravity = look.gravity, .velocity = InUnits(look.drift)},
            .overLife = {.color = {.alpha = {{0, look.fade.birth}, {0.35f, look.fade.mid}, {1, 0}}},
                         .size = look.grow},
            .sheet = EffectSheet::Cell(look.tile)};
}

Handle<ParticleSystem> Play(Handle<Node> parent, const Particles& look, ParticleEffect effect) {
    const auto particles =
        Node::Create(look.name, parent)
            ->Add<ParticleSystem>(std::move(effect), EffectSheet::Get()->MaterialOf(look.additive));
    particles->sortingOrder = look.order;
    particles->Play();
    return particles;
}

}  // namespace

// Overrides the look's one-shot default by looping until something stops it.
Handle<ParticleSystem> Stream(Handle<Node> parent, const Particles& look, Emission emission) {
    ParticleEffect effect = EffectOf(look, 0.15f);
    effect.loops = true;
    effect.emission = std::move(emission);
    // Turns a count per cell into one per world unit. With cells of 0.5 units, 9 per cell becomes
    // 18 per unit.
    effect.emission.perDistance /= ZARN_FX::CellSize();
    return Play(parent, look, std::move(effect));
}

Handle<ParticleSystem> Burst(Handle<Node> parent, int count, const Particles& look) {
    ParticleEffect effect = EffectOf(look, 0.1f);
    effect.duration = look.life.high;
    // The look's lower life and its turn are overwritten here. A life of 0.4 gives 0.28 to 0.4
    // seconds.
    effect.start.life.low = 0.7f * look.life.high;
    effect.start.rotation = {0, 360};
    effect.emission.bursts = {{.count = count}};
    return Play(parent, look, std::move(effect));
}

Handle<SpriteRenderer> Spr(Handle<Node> parent, std::string name, SheetTile tile, float size,
                           Color color) {
    const EffectSheet& sheet = *EffectSheet::Get();
    // Dividing by the parent's scale cancels it. A size of 0.9 with cells of 1 unit under a parent
    // scaled by 2 gives 0.45. The floor avoids a division by 0 under a parent scaled to nothing.
    const float scale =
        size * ZARN_FX::CellSize() / std::max(std::abs(parent->WorldScale().x), 1e-4f);
    const Handle<Node> node = Node::Create(std::move(name), parent);
    node->SetLocalScale({scale, scale, 1});
    const auto sprite = node->Add<SpriteRenderer>(sheet.tiles[static_cast<int>(tile)]);
    sprite->SetMaterial(sheet.addM);
    sprite->color = color;
    return sprite;
}

Handle<TrailRenderer> Trail(Handle<Node> parent, const Streak& look) {
    // Kept static so that the material is made and admitted once, not for each trail.
    static const Ref<Material> light =
        EffectMaterial("PROJFX_TRAIL", Texture::White(), /*additive=*/true);
    const TrailLook ribbon{.time = look.time,
                           .minVertexDistance = 0.02f,
                           .width = look.width * ZARN_FX::CellSize(),
                           .widthAlong = Curve::Linear(1, 0),
                           .color = Gradient::Linear(look.color, look.color.WithAlpha(0)),
                           .capVertices = 2};
    const auto trail = Node::Create(look.name, parent)
                           ->Add<TrailRenderer>(ribbon, look.additive ? light : nullptr);
    trail->sortingOrder = look.order;
    return trail;
}

bool PointAlong(Handle<SpriteRenderer> sprite, Vec3 motion) {
    // Without a clear direction the sprite keeps its present turn.
    if (!sprite || Length(motion) <= kNoLength) {
        return false;
    }
    sprite->GetNode()->SetRotation(Euler(0, 0, DegreesOf(motion)));
    return true;
}

}  // namespace SheetParts

}  // namespace Orvessa::Keepwright
