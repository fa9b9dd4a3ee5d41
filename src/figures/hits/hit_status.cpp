/*
 * Keeps an element's lasting effect on a struck figure: looping particles, a tint on its body and,
 * for one element, a slower pace. OnHeroHit finds the guards that a blow reaches and calls Apply,
 * which adds the component to the host or renews it. LateUpdate then repaints the body each frame
 * until the time runs out, and Clear undoes it all. A filled layers_ marks a status as active, and
 * several steps depend on that.
 */
#include "figures/hits/hit_status.hpp"

#include <optional>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "effects/flat/fx.hpp"
#include "effects/shots/effect_sheet.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/npc_3d.hpp"
#include "sprites/dir_sprite.hpp"
#include "sprites/skins/guard_skin.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright {

/// One looping layer of particles. Lengths and speeds are in cells.
struct StatusLayer {
    std::optional<SheetTile> tile{};  ///< none: a plain dot
    bool additive = false;
    // Added to the sorting order of the host's sprite, so the -1 of a smoke layer puts it behind
    // the figure.
    int order = 2;  ///< over the figure's own
    float rate = 0;
    Between<float> life = 1;
    Between<float> size = 1;
    Color color = kWhite;
    // The range of vertical speed; a negative value sinks, and a range across zero lets particles
    // drift both ways.
    Between<float> rise = 0;
    float radius = 0.25f;
    float alpha = 1;  ///< at its peak
    float gravity = 0;
};

namespace {

using El = WorldImpact::El;

// Each call builds a fresh list, which Apply reads only when a status starts. Settings left out of
// an entry keep the defaults of StatusLayer, so an entry without a tile uses the plain dot.
std::vector<StatusLayer> StatusLayersOf(El element) {
    using enum El;
    using enum SheetTile;
    switch (element) {
        case HOA:
            return {{.tile = Spark,
                     .additive = true,
                     .rate = 18,
                     .life = {0.35f, 0.7f},
                     .size = {0.12f, 0.24f},
                     .color = {1, 0.6f, 0.2f},
                     .rise = {0.4f, 0.9f},
                     .radius = 0.3f,
                     .alpha = 0.2f},
                    {.tile = Glow,
                     .additive = true,
                     .order = 1,
                     .rate = 7,
                     .life = {0.25f, 0.45f},
                     .size = {0.35f, 0.55f},
                     .color = {1, 0.45f, 0.1f},
                     .rise = {0.2f, 0.5f},
                     .radius = 0.18f,
                     .alpha = 0.6f},
                    {.tile = Smoke,
                     .order = -1,
                     .rate = 5,
                     .life = {0.9f, 1.4f},
                     .size = {0.4f, 0.6f},
                     .color = {0.12f, 0.1f, 0.1f},
                     .rise = {0.5f, 0.9f},
                     .radius = 0.2f,
                     .alpha = 0.7f}};
        case BANG:
            return {{.rate = 14,
                     .life = {0.5f, 0.9f},
                     .size = {0.06f, 0.12f},
                     .color = {0.8f, 0.95f, 1},
                     .rise = {-0.05f, 0.15f},
                     .radius = 0.28f,
                     .alpha = 0.9f},
                    {.tile = Smoke,
                     .order = 1,
                     .rate = 4,
                     .life = {0.8f, 1.2f},
                     .size = {0.45f, 0.7f},
                     .color = {0.75f, 0.9f, 1},
                     .rise = {-0.1f, 0.1f},
                     .radius = 0.2f,
                     .alpha = 0.5f}};
        case THUY:
            return {{.rate = 12,
                     .life = {0.5f, 0.8f},
                     .size = {0.05f, 0.09f},
                     .color = {0.55f, 0.75f, 1},
                     .rise = {-0.6f, -0.3f},
                     .alpha = 0.9f,
                     .gravity = 0.6f}};
        case DOC:
            return {{.rate = 10,
                     .life = {0.6f, 1.1f},
                     .size = {0.07f, 0.15f},
                     .color = {0.45f, 0.95f, 0.3f},
                     .rise = {0.3f, 0.6f},
                     .alpha = 0.85f},
                    {.tile = Smoke,
                     .order = 1,
                     .rate = 4,
                     .life = {0.9f, 1.4f},
                     .size = {0.45f, 0.7f},
                     .color = {0.35f, 0.75f, 0.2f},
                     .rise = {0.1f, 0.3f},
                     .radius = 0.2f,
                     .alpha = 0.55f}};
        case THO:
            return {{.tile = Smoke,
                     .order = 1,
                     .rate = 5,
                     .life = {0.7f, 1.1f},
                     .size = {0.35f, 0.55f},
                     .color = {0.7f, 0.62f, 0.5f},
                     .rise = {0.05f, 0.2f},
                     .alpha = 0.6f},
                    {.rate = 8,
                     .life = {0.4f, 0.7f},
                     .size = {0.05f, 0.1f},
                     .color = {0.5f, 0.42f, 0.32f},
                     .rise = {-0.5f, -0.2f},
                     .gravity = 0.8f}};
        case LOI:
            return {{.tile = Spark,
                     .additive = true,
                     .rate = 22,
                     .life = {0.08f, 0.16f},
                     .size = {0.15f, 0.3f},
                     .color = {0.75f, 0.85f, 1},
                     .rise = {-0.3f, 0.3f},
                     .radius = 0.3f}};
        // Also serves KIM, which has no case of its own here or in StatusTintOf.
        default:
            return {{.tile = Spark,
                     .additive = true,
                     .rate = 10,
                     .life = {0.15f, 0.3f},
                     .size = {0.1f, 0.2f},
                     .color = {1, 0.92f, 0.65f},
                     .rise = {-0.2f, 0.4f}},
                    {.rate = 6,
                     .life = {0.4f, 0.7f},
                     .size = {0.04f, 0.08f},
                     .color = {0.5f, 0.02f, 0.02f},
                     .rise = {-0.5f, -0.2f},
                     .radius = 0.2f,
                     .gravity = 0.9f}};
    }
}

/// Multiplies the body; above 1 it brightens. Fire pulses with the age, and thunder flickers.
Color StatusTintOf(El element, float age) {
    using enum El;
    switch (element) {
        case HOA:
            // The weight swings between 0 and 0.5, so the body goes at most half way to the second
            // colour, to about (0.9, 0.58, 0.39). At 18 radians a second that is nearly three
            // pulses a second.
            return Lerp(Color{0.55f, 0.4f, 0.32f}, Color{1.25f, 0.75f, 0.45f},
                        0.25f * (1 + std::sin(18 * age)));
        case BANG:
            return {0.68f, 0.88f, 1.2f};
        case THUY:
            return {0.72f, 0.8f, 0.95f};
        case DOC:
            return {0.62f, 1, 0.5f};
        case THO:
            return {0.82f, 0.74f, 0.62f};
        case LOI:
            // Drawn anew at each call, and LateUpdate calls once a frame, so about one frame in
            // four flashes and the flicker depends on the frame rate.
            return Random::Shared().Chance(0.25f) ? Color{1.6f, 1.7f, 2} : kWhite;
        default:
            return kWhite;
    }
}

// In the order of El, since NameOf indexes it by the element and ForcedOr casts a position back:
// "BANG" is found at 1 and becomes the element with value 1.
constexpr std::array<std::string_view, 7> kNames{"HOA", "BANG", "THUY", "DOC", "KIM", "THO", "LOI"};

std::string_view NameOf(El element) {
    return kNames.at(static_cast<std::size_t>(element));
}

/// The name of the element that every blow leaves.
constexpr TextOption ForcedElement{"-zarnhitstatusel"};

/// See `DemoTick`.
constexpr OnWhenOne IsDemo{"-zarnhitstatusdemo"};

El ForcedOr(El element) {
    const auto name = std::ranges::find(kNames, ForcedElement());
    // A name that is not in the list, which includes an unset option as long as it yields none of
    // these names, leaves the element as it was.
    return name == kNames.end() ? element : static_cast<El>(name - kNames.begin());
}

Ref<Material> MaterialOf(const StatusLayer& layer) {
    static const Ref<Material> dot = EffectMaterial(
        "HITSTATUS_DOT", PaintAlpha({32, 32}, [](Vec2 point) { return 2 * (1 - Length(point)); }),
        /*additive=*/false);
    // The sheet is read without a check here; Apply has already returned if it is missing. Without
    // a tile the layer's additive setting has no effect, because the one dot material is shared by
    // all such layers.
    return layer.tile ? EffectSheet::Get()->MaterialOf(layer.additive) : dot;
}

// Matches either the material's name or its shader's, so that Paint leaves shadow parts alone.
bool IsShadow(const Material& material) {
    return Strings::Contains(material.Name(), "SHADOW") ||
           Strings::Contains(material.GetShader()->Name(), "Shadow");
}

}  // namespace

void ZARN_HitStatus::OnHeroHit(Handle<Node> building, bool skill, float splash) {
    constexpr float kSkillSeconds = 4;
    constexpr float kBlowSeconds = 2.5f;
    if (!On() || !building) {
        return;
    }
    const El element = ForcedOr(ZARN_WorldReact::HeroElement());
    // The half cell is added to the splash: a splash of 1.5 reaches 2 cells from the struck
    // building's position.
    const float reach = (splash + 0.5f) * ZARN_FX::CellSize();
    for (const Stage::BattlePiece& other : Stage::Buildings()) {
        const auto guard = other.node ? other.node->Get<ZARN_GuardSkin>() : nullptr;
        if (!guard || !guard->ds) {
            continue;
        }
        const float gap = Length(Vec2(other.node->Position() - building->Position()));
        // The struck building counts whatever the splash, while others need a splash above zero.
        // Without that test, the half cell in the reach could take in a close neighbour on a plain
        // blow.
        if (other.node == building || (splash > 0 && gap <= reach)) {
            Apply(guard->ds, element, skill ? kSkillSeconds : kBlowSeconds);
        }
    }
}

void ZARN_HitStatus::Apply(Handle<Node> host, El element, float seconds) {
    constexpr int kApplicationsLogged = 5;
    if (!host || !EffectSheet::Get()) {
        return;
    }
    ZARN_HitStatus& status = *host->GetOrAdd<ZARN_HitStatus>();
    // Clear must run while npc_, body_ and layers_ still belong to the old status. It also empties
    // layers_, which is what makes the new element's layers start below.
    if (element != status.el_) {
        status.Clear();
    }
    status.el_ = element;
    // Set from the latest hit, not added up: a skill at 10 s would last until 14, but a plain blow
    // at 11 s moves the end to 13.5.
    status.until_ = Time::Now() + seconds;
    // A host without this component still gets the particles, but no tint and no change of pace.
    status.npc_ = host->Get<ZARN_Npc3D>();
    if (status.npc_) {
        status.body_ = status.npc_->BodyRenderers();
    }
    // A repeated hit of the same element keeps its running layers and only moves the end, so
    // particles do not pile up.
    if (status.layers_.empty()) {
        for (const StatusLayer& layer : StatusLayersOf(element)) {
            status.layers_.push_back(status.Loop(layer));
        }
    }
    if (++Applied <= kApplicationsLogged) {
        Log::Info("[HITSTATUS] {} {}s tren {}", NameOf(element), Format::Number(seconds),
                  host->Name());
    }
}

void ZARN_HitStatus::DemoTick() {
    static float demoT = 0;
    if (Time::Now() < demoT || !IsDemo()) {
        return;
    }
    // Renewed every 3 s for 3.5 s, so the status does not run out between two rounds.
    demoT = Time::Now() + 3;
    for (const Handle<ZARN_Npc3D>& figure : ZARN_Npc3D::All()) {
        if (figure && figure->Enabled()) {
            Apply(figure, ForcedOr(El::HOA), 3.5f);
        }
    }
}

Handle<Node> ZARN_HitStatus::Loop(const StatusLayer& layer) const {
    const float cell = ZARN_FX::CellSize();
    // The radius and the height below are set in the host's space, so they are divided by its
    // scale to come out in cells: at a scale of 2, a height of 0.5 cells becomes 0.25. The lower
    // bound keeps a host scaled to zero from causing a division by zero.
    const Vec3 hostScale = glm::max(GetNode()->WorldScale(), Vec3(1e-4f));
    // Alpha climbs to the layer's peak at 15% of a particle's life, drops to 0.6 of it at 60%, and
    // then to nothing; a peak of 0.9 gives 0.54 there. The busiest layers hold about 13 particles
    // at once (14 a second for up to 0.9 s), so the capacity leaves room.
    const ParticleEffect effect{
        .loops = true,
        .capacity = 60,
        .emission = {.perSecond = layer.rate},
        .shape = {.kind = ShapeKind::Circle, .radius = layer.radius * cell / hostScale.x},
        .start = {.life = layer.life,
                  .size = {layer.size.low * cell, layer.size.high * cell},
                  .color = layer.color,
                  .rotation = {0, 360}},
        .motion = {.gravity = layer.gravity,
                   .velocity = {Vec3(-0.08f, layer.rise.low, 0) * cell,
                                Vec3(0.08f, layer.rise.high, 0) * cell}},
        .overLife = {.color = {.alpha = {{0, 0},
                                         {0.15f, layer.alpha},
                                         {0.6f, 0.6f * layer.alpha},
                                         {1, 0}}}},
        .sheet = layer.tile ? EffectSheet::Cell(*layer.tile) : ParticleSheet{}};
    const Handle<Node> node =
        Node::Create(fmt::format("~ZARN_HitStatus_{}", NameOf(el_)), GetNode());
    node->SetLocalPosition(kUp * (0.5f * cell / hostScale.y));
    const Handle<SpriteRenderer> sprite = GetNode()->Get<SpriteRenderer>();
    const Handle<ParticleSystem> particles = node->Add<ParticleSystem>(effect, MaterialOf(layer));
    // Read once as the layer starts; a host without a sprite counts as 0.
    particles->sortingOrder = (sprite ? sprite->sortingOrder : 0) + layer.order;
    particles->Play();
    return node;
}

void ZARN_HitStatus::LateUpdate() {
    constexpr float kTintFadeSeconds = 0.6f;
    constexpr float kFrozenPace = 0.35f;
    t_ += Time::Delta();
    if (Time::Now() >= until_) {
        Clear();
    } else if (npc_ && !layers_.empty()) {
        // In the last 0.6 s the tint's weight falls from 1 to 0, so with 0.3 s left the body is
        // half way back to white.
        Paint(Lerp(kWhite, StatusTintOf(el_, t_), (until_ - Time::Now()) / kTintFadeSeconds));
        npc_->Freeze = el_ == El::BANG ? kFrozenPace : 1;
    }
}

void ZARN_HitStatus::Clear() {
    // LateUpdate calls this on every frame after the end, so the test on layers_ makes the reset
    // happen once. Later frames then leave the figure's colour and pace to others.
    if (npc_ && !layers_.empty()) {
        Paint(kWhite);
        npc_->Freeze = 1;
    }
    // The exchange empties layers_ at once, which marks the status as over, while the old handles
    // live on until the loop ends.
    for (const Handle<Node>& layer : std::exchange(layers_, {})) {
        LetDieOut(layer, 1.5f);
    }
}

void ZARN_HitStatus::Paint(Color tint) const {
    for (const Handle<Renderer>& part : body_) {
        for (int slot = 0; part && slot < Count(part->materials); ++slot) {
            if (const Ref<Material>& material = part->materials[slot];
                material && !IsShadow(*material)) {
                // Starts from the material's own colour each time, not from the last override, so
                // tints do not build up over the frames and painting white brings the own colour
                // back.
                part->Overrides(slot).SetColor(kMainColor, material->MainColor() * tint);
            }
        }
    }
}

}  // namespace Orvessa::Keepwright
