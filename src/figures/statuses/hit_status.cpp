/*
 * Hangs an element's particles on a struck host and tints its 3D figure, if it has one, until a
 * deadline passes. OnHeroHit and DemoTick choose hosts and call Apply, which sets the deadline and
 * starts the particle layers through Loop. LateUpdate then repaints the figure and, once the time
 * is up, calls Clear, which also runs on disabling. A filled layers_ marks a status as present:
 * Apply builds layers only when it is empty, and Clear resets the figure only when it is not.
 */
#include "figures/statuses/hit_status.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "effects/flat/fx.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/time.hpp"
#include "figures/statuses/status_looks.hpp"
#include "figures/troops/npc_3d.hpp"
#include "launch/option.hpp"
#include "sprites/dir_sprite.hpp"
#include "sprites/skins/guard_skin.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright {
namespace {

using El = WorldImpact::El;

// Indexed by the value of El in NameOf and turned back into El in ForcedOr, so the order must
// match that enum.
constexpr std::array<std::string_view, 7> kNames{"HOA", "BANG", "THUY", "DOC", "KIM", "THO", "LOI"};
constexpr int kApplicationsLogged = 5;
constexpr float kSkillSeconds = 4;
constexpr float kBlowSeconds = 2.5f;
constexpr float kTintFadeSeconds = 0.6f;
constexpr float kFrozenPace = 0.35f;

std::string_view NameOf(El element) {
    return kNames.at(static_cast<std::size_t>(element));
}

/// The name of the element that every blow leaves.
constexpr TextOption ForcedElement{"-zarnhitstatusel"};

/// See `DemoTick`.
constexpr OnWhenOne IsDemo{"-zarnhitstatusdemo"};

El ForcedOr(El element) {
    const auto name = std::ranges::find(kNames, ForcedElement());
    return name == kNames.end() ? element : static_cast<El>(name - kNames.begin());
}

Ref<Material> MaterialOf(const StatusLayer& layer) {
    // Built on first use, then shared by the layers that have no tile. The formula gives 1 at
    // length 0.5 and 0 at length 1.
    static const Ref<Material> dot = EffectMaterial(
        "HITSTATUS_DOT", PaintAlpha({32, 32}, [](Vec2 point) { return 2 * (1 - Length(point)); }),
        /*additive=*/false);
    return layer.tile ? EffectSheet::Get()->MaterialOf(layer.additive) : dot;
}

bool IsShadow(const Material& material) {
    return Strings::Contains(material.Name(), "SHADOW") ||
           Strings::Contains(material.GetShader()->Name(), "Shadow");
}

}  // namespace

void ZARN_HitStatus::OnHeroHit(Handle<Node> building, bool skill, float splash) {
    if (!On() || !building) {
        return;
    }
    const El element = ForcedOr(ZARN_WorldReact::HeroElement());
    // With a splash of 1 the reach is 1.5 cells, measured between node positions. A splash of 0
    // leaves only the struck building.
    const float reach = (splash + 0.5f) * ZARN_FX::CellSize();
    for (const Stage::BattlePiece& other : Stage::Buildings()) {
        const auto guard = other.node ? other.node->Get<ZARN_GuardSkin>() : nullptr;
        if (!guard || !guard->ds) {
            continue;
        }
        const float gap = Length(Vec2(other.node->Position() - building->Position()));
        if (other.node == building || (splash > 0 && gap <= reach)) {
            Apply(guard->ds, element, skill ? kSkillSeconds : kBlowSeconds);
        }
    }
}

void ZARN_HitStatus::Apply(Handle<Node> host, El element, float seconds) {
    if (!host || !EffectSheet::Get()) {
        return;
    }
    ZARN_HitStatus& status = *host->GetOrAdd<ZARN_HitStatus>();
    if (element != status.el_) {
        // Emptying the layers here is what makes the block below build those of the new element.
        // It comes before npc_ is set again, since Clear resets the figure held until now.
        status.Clear();
    }
    status.el_ = element;
    status.until_ = Time::Now() + seconds;
    status.npc_ = host->Get<ZARN_Npc3D>();
    if (status.npc_) {
        status.body_ = status.npc_->BodyRenderers();
    }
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
    // Renewed after 3 s but applied for 3.5 s, so that the status does not lapse between rounds.
    demoT = Time::Now() + 3;
    for (const Handle<ZARN_Npc3D>& figure : ZARN_Npc3D::All()) {
        if (figure && figure->Enabled()) {
            Apply(figure, ForcedOr(El::HOA), 3.5f);
        }
    }
}

Handle<Node> ZARN_HitStatus::Loop(const StatusLayer& layer) const {
    const float cell = ZARN_FX::CellSize();
    // The layer's node is a child of the host, so world lengths are divided by the host's scale:
    // at scale 2, a radius of 1 cell becomes half a cell locally. The floor keeps a scale of 0
    // from dividing by zero.
    const Vec3 hostScale = glm::max(GetNode()->WorldScale(), Vec3(1e-4f));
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
    particles->sortingOrder = (sprite ? sprite->sortingOrder : 0) + layer.order;
    particles->Play();
    return node;
}

void ZARN_HitStatus::LateUpdate() {
    t_ += Time::Delta();
    if (Time::Now() >= until_) {
        // Reached on later frames too, but does nothing once the layers are gone.
        Clear();
    } else if (npc_ && !layers_.empty()) {
        // Over the last 0.6 s the tint fades to white; with 0.3 s left it is at half strength.
        Paint(Lerp(kWhite, StatusTintOf(el_, t_), (until_ - Time::Now()) / kTintFadeSeconds));
        npc_->Freeze = el_ == El::BANG ? kFrozenPace : 1;
    }
}

void ZARN_HitStatus::Clear() {
    if (npc_ && !layers_.empty()) {
        Paint(kWhite);
        npc_->Freeze = 1;
    }
    // The list is emptied as the nodes are let go, so a new status can start while the old
    // particles die out.
    for (const Handle<Node>& layer : std::exchange(layers_, {})) {
        LetDieOut(layer, 1.5f);
    }
}

void ZARN_HitStatus::Paint(Color tint) const {
    for (const Handle<Renderer>& part : body_) {
        for (int slot = 0; part && slot < Count(part->materials); ++slot) {
            if (const Ref<Material>& material = part->materials[slot];
                material && !IsShadow(*material)) {
                // Starts from the material's own colour each time, so tints do not build up from
                // frame to frame, and painting with white gives the plain look back.
                part->Overrides(slot).SetColor(kMainColor, material->MainColor() * tint);
            }
        }
    }
}

}  // namespace Orvessa::Keepwright
