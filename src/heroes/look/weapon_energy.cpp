/*
 * Animates the energy on a weapon and builds the separate glow for sect weapons. Charge, Release
 * and Impact only record values; LateUpdate turns them into targets, eases level, front and edge
 * towards these, and passes the results to the shaders, the lamp and the motes. Attach has to run
 * first, as it supplies the weapon, the energy entry and the marks. The glow functions share no
 * state with the effect and depend on the weapon's mesh and the hero's element.
 */
#include "heroes/look/weapon_energy.hpp"

#include <algorithm>

#include "core/easing.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/math/random_points.hpp"
#include "engine/scene/time.hpp"
#include "heroes/look/model_parts.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {

// ---- ZARN_WeaponEnergy

namespace {

float Towards(float value, float target, float rise, float fall, float seconds) {
    return MoveTowards(value, target, seconds / (target > value ? rise : fall));
}

}  // namespace

Handle<ZARN_WeaponEnergy> ZARN_WeaponEnergy::Attach(Handle<Renderer> weapon,
                                                    const ModEnergy& energy, const Mount& mount) {
    // A weapon that is lit again keeps its component, and so its lamp and current level, rather
    // than gaining a second one.
    const Handle<ZARN_WeaponEnergy> effect = weapon->GetNode()->GetOrAdd<ZARN_WeaponEnergy>();
    effect->E = energy;
    effect->weapon_ = weapon;
    effect->mount_ = mount;
    effect->state_ = State::IDLE;
    effect->SetEnabled(true);
    // Comes after the entry and the mount are stored, because the lamp reads both.
    effect->ShowLamp();
    Log::Info("[ZARN3D] WPN_ENERGY gan {} tier={} idle={} flow={}", NameOf(*weapon), energy.tier,
              Format::Number(energy.idle), Format::Number(energy.flow));
    return effect;
}

// Holds for one frame: LateUpdate clears the progress after using it, so a charge must be reported
// every frame while it lasts.
void ZARN_WeaponEnergy::Charge(float progress, float cap) {
    chargeP_ = Clamp01(progress);
    chargeCap_ = cap;
}

void ZARN_WeaponEnergy::Release(float cap) {
    relCap_ = cap;
    release_ = 1;
    // Drops a charge reported earlier in the same frame, which would otherwise set the state back
    // to CHARGING.
    chargeP_.reset();
    state_ = State::RELEASE;
}

void ZARN_WeaponEnergy::Impact(float cap) {
    // A weaker hit doesn't cut short a stronger one that is still fading.
    impact_ = std::max(impact_, cap);
}

Color ZARN_WeaponEnergy::Col(std::span<const float> channels, Color fallback) {
    return channels.size() >= 3 ? Color{channels[0], channels[1], channels[2]} : fallback;
}

void ZARN_WeaponEnergy::LateUpdate() {
    constexpr float kLongestStep = 0.1f;
    if (!weapon_) {
        return;
    }
    // After a long stall the effect advances by 0.1 seconds at most, instead of skipping through
    // its phases.
    const float seconds = std::min(Time::Delta(), kLongestStep);
    Follow(AdvanceTimers(seconds), seconds);
    // The state settles only once the charge and release are over and the level has sunk to within
    // 0.01 of its rest.
    if (!chargeP_ && release_ <= 0 && state_ != State::IDLE && level_ <= RestingLevel() + 0.01f) {
        state_ = Ready ? State::COMBAT_READY : State::IDLE;
    }
    // Cleared only now, since the test above must still see this frame's charge.
    chargeP_.reset();

    FeedShaders();
    if (mount_.markRoot && mount_.markTip) {
        PlaceLamp();
        EmitMotes(seconds);
    }
}

// The lamp has a node of its own beside the weapon, so it must be switched along with the effect.
void ZARN_WeaponEnergy::OnEnabled() {
    if (lamp_) {
        lamp_->SetEnabled(true);
    }
}

void ZARN_WeaponEnergy::OnDisabled() {
    if (lamp_) {
        lamp_->SetEnabled(false);
    }
}

void ZARN_WeaponEnergy::ShowLamp() {
    // Made at most once, and not for an entry without a range. The colour below is set on each
    // call, so a new entry recolours the old lamp.
    if (!lamp_ && E.lightRange > 0) {
        lamp_ = Node::Create("~WpnEnergyLight", GetNode()->Parent())->Add<Light>();
        lamp_->GetNode()->SetLayer(mount_.layer);
        lamp_->kind = LightKind::Point;
        lamp_->layers = LayerBit(mount_.layer);
    }
    if (lamp_) {
        lamp_->color = Col(E.color, {1, 0.72f, 0.32f});
    }
}

ZARN_WeaponEnergy::Targets ZARN_WeaponEnergy::AdvanceTimers(float seconds) {
    constexpr float kReleaseTime = 0.55f;  // seconds for a change of 1
    constexpr float kImpactTime = 0.18f;   // seconds for a change of 1
    Targets targets{.level = RestingLevel()};
    if (chargeP_) {
        state_ = State::CHARGING;
        // At cap 1 the charge level runs from 0.3 to 0.85, and the edge starts to heat once
        // progress passes 0.55.
        targets = {.level = std::max(targets.level, (0.3f + 0.55f * *chargeP_) * chargeCap_),
                   .front = 0.05f + 1.15f * Easing::Smooth(*chargeP_),
                   .edge = chargeCap_ * Easing::Smooth(InverseLerp(0.55f, 1, *chargeP_))};
    }
    if (release_ > 0) {
        // The front is not given here, so it returns to its default, while level and edge keep the
        // larger of charge and release.
        targets = {.level = std::max(targets.level, relCap_ * release_),
                   .edge = std::max(targets.edge,
                                    relCap_ * Easing::Smooth(InverseLerp(0.35f, 1, release_)))};
        // Reduced after use, so the first frame has full strength; the release lasts 0.55 seconds
        // in all.
        release_ = MoveTowards(release_, 0, seconds / kReleaseTime);
        state_ = release_ > 0 ? state_ : State::SETTLE;
    }
    // A hit only raises the level: at strength 1 it asks for 0.8 and has faded after 0.18 seconds.
    targets.level = std::max(targets.level, 0.8f * impact_);
    impact_ = MoveTowards(impact_, 0, seconds / kImpactTime);
    return targets;
}

void ZARN_WeaponEnergy::Follow(const Targets& targets, float seconds) {
    constexpr float kLevelRise = 0.08f;  // seconds for a change of 1
    constexpr float kLevelFall = 0.45f;  // seconds for a change of 1
    constexpr float kEdgeRise = 0.06f;   // seconds for a change of 1
    constexpr float kEdgeFall = 0.25f;   // seconds for a change of 1
    constexpr float kFrontRise = 0.25f;  // seconds for a change of 1
    level_ = Towards(level_, targets.level, kLevelRise, kLevelFall, seconds);
    edge_ = Towards(edge_, targets.edge, kEdgeRise, kEdgeFall, seconds);
    // The front advances by up to 4 a second, so 0.2 in a step of 0.05, but drops to a lower
    // target at once.
    front_ = std::min(targets.front, front_ + seconds / kFrontRise);
}

void ZARN_WeaponEnergy::FeedShaders() {
    // Overrides belong to this renderer, which lets weapons that share a cached material each show
    // their own level.
    Properties& blade = weapon_->Overrides();
    blade.SetFloat("_Idle", E.idle);
    blade.SetFloat("_Flow", E.flow);
    blade.SetFloat("_Level", level_);
    blade.SetFloat("_Front", front_);
    blade.SetFloat("_EdgeHot", edge_);
    blade.SetColor("_EnergyColor", Col(E.color, {1, 0.72f, 0.3f}));
    blade.SetColor("_HotColor", Col(E.hot, {1, 0.95f, 0.8f}));
    // A boost of 0 or less means the default of ModEnergy.
    blade.SetFloat("_Boost", E.boost > 0 ? E.boost : ModEnergy().boost);
    if (mount_.markRoot && mount_.markTip) {
        // Both ends of the blade are given in the node's own space, so they stay right as the
        // weapon moves.
        blade.SetVector("_AxisO", Vec4(GetNode()->ToLocal(mount_.markRoot->Position()), 0));
        blade.SetVector("_AxisT", Vec4(GetNode()->ToLocal(mount_.markTip->Position()), 0));
    }
    if (AuraR) {
        // The shell is a separate renderer and would otherwise stay visible when the weapon is
        // hidden.
        AuraR->SetEnabled(weapon_->Enabled());
        AuraR->Overrides().SetFloat("_Aura", E.aura * (Ready ? 0.85f : 1));
        AuraR->Overrides().SetFloat("_Level", level_);
    }
}

// Reads both marks unchecked; LateUpdate calls it only when they exist.
void ZARN_WeaponEnergy::PlaceLamp() {
    if (lamp_) {
        lamp_->GetNode()->SetPosition(mount_.markRoot->Position() +
                                      kUp * (0.06f * mount_.worldScale));
        lamp_->range = mount_.worldScale * E.lightRange;
        // With lightIdle 2, idle 0.4 and flow 0.2 the resting part is 2 * (0.4 + 0.1) = 1; the
        // level adds to that.
        lamp_->intensity = E.lightIdle * (E.idle + 0.5f * E.flow) + level_ * E.lightCombat;
    }
}

void ZARN_WeaponEnergy::EmitMotes(float seconds) {
    // Returns before time is added, so a hidden weapon doesn't save up motes for its return.
    if (!MoteSpawner || !weapon_->Enabled()) {
        return;
    }
    Random& random = Random::Shared();
    const float scale = mount_.worldScale;
    // Fractions carry over between frames: at 10 motes a second, steps of 0.05 add 0.5 each, and
    // every second step emits one.
    for (moteAcc_ += seconds * (E.motesIdle + E.motesCombat * level_); moteAcc_ >= 1; --moteAcc_) {
        Vec3 at = Lerp(mount_.markRoot->Position(), mount_.markTip->Position(),
                       random.Range(0.15f, 0.95f));
        at += 0.02f * scale * RandomInSphere();
        const Vec3 rise = kUp * random.Range(0.05f, 0.14f);
        const Vec3 velocity = scale * (rise + 0.03f * RandomInSphere());
        MoteSpawner(at, random.Range(0.01f, 0.02f) * scale * (1 + level_),
                    0.55f + 0.4f * Clamp01(level_), velocity);
    }
}

// ---- The glow of a sect's weapon

namespace {

constexpr NumberOption GlowStrength{"-zarnwpnglowk", 1};

struct ElementGlow {
    std::string_view name;
    float mode = 0;  ///< how the shader moves it
    Color color;
};
constexpr ElementGlow kMetal{"", 0, {1, 0.82f, 0.3f}};
constexpr ElementGlow kElements[] = {{"Thủy", 1, {0.3f, 0.65f, 1}},
                                     {"Mộc", 2, {0.35f, 1, 0.35f}},
                                     {"Hỏa", 3, {1, 0.28f, 0.12f}},
                                     {"Thổ", 4, {0.85f, 0.62f, 0.25f}}};

// Spaces around the name are ignored. The result refers to a constant, so it may be kept.
const ElementGlow& GlowOf(std::string_view element) {
    const auto found = std::ranges::find(kElements, Strings::Trim(element), &ElementGlow::name);
    return found == std::end(kElements) ? kMetal : *found;
}

/// Gold, for metal, when the element is unknown.
Color ElemGlow(std::string_view element) {
    return GlowOf(element).color;
}

/// How the name of every glow material begins.
constexpr std::string_view kGlowMaterialPrefix = "WPN_GLOW";

}  // namespace

Ref<Material> WeaponGlowMat(const MeshRenderer& weapon, bool top) {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_WeaponGlow");
    // The mesh is needed for the bounds below, which give the length and the axis.
    if (!shader || !weapon.mesh) {
        return nullptr;
    }
    const auto& state = ZARN_SliceClient::state;
    const std::string element = state ? state->heroElementName : "";
    const LongAxis axis(weapon.mesh->LocalBounds());
    // The floor keeps a flat or empty mesh from giving a length of 0.
    const float length = std::max(axis.reach, 0.01f);

    // A new material on each call, because length and axis differ by mesh. RemoveGlows knows it by
    // how the name begins.
    const auto glow = std::make_shared<Material>(shader, "WPN_GLOW_" + element);
    glow->SetColor("_GlowColor", ElemGlow(element));
    glow->SetFloat("_Mode", GlowOf(element).mode);
    glow->SetFloat("_Len", length);
    glow->SetVector("_Axis", Vec4(axis.towardsTip, 0));
    // In proportion to the weapon: a length of 2 gives 0.024 for the top tier and 0.016 otherwise.
    glow->SetFloat("_Thick", length * (top ? 0.012f : 0.008f));
    glow->SetFloat("_Intensity", GlowStrength() * (top ? 0.9f : 0.55f));
    glow->SetFloat("_Speed", top ? 1 : 0.7f);
    glow->SetFloat("_Burst", top ? 1 : 0);
    return glow;
}

Ref<Material> WeaponGlowMatK(const MeshRenderer& weapon, bool top, float k, Color tint,
                             float tintAmount) {
    const Ref<Material> glow = WeaponGlowMat(weapon, top);
    if (glow) {
        // The new name keeps the common beginning, so RemoveGlows still finds it.
        glow->SetName("WPN_GLOW_CS");
        // Replaces the intensity set before, so neither the tier nor the strength option affects
        // it any more.
        glow->SetFloat("_Intensity", k);
        glow->SetColor("_GlowColor", Lerp(glow->GetColor("_GlowColor"), tint, tintAmount));
    }
    return glow;
}

void RemoveGlows(Renderer& weapon) {
    // Empty entries go too, and the remaining materials keep their order.
    std::erase_if(weapon.materials, [](const Ref<Material>& material) {
        return !material || material->Name().starts_with(kGlowMaterialPrefix);
    });
}

}  // namespace Orvessa::Keepwright
