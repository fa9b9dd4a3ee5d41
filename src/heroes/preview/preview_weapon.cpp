/*
 * Fits the weapon to its bearer and dresses it by glow level. RarityGlow settles the level first,
 * because the materials, the lamp and the sparks all read their values from kGlows at that index.
 * It then dresses each weapon mesh and gathers the bounds of the glowing ones into one box, which
 * places the lamp and the sparks. It can be called again after a change of gear: old glows are
 * removed first, and lamp and sparks are made once and reused.
 */
#include "heroes/preview/preview_weapon.hpp"

#include "core/strings.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/look/model_parts.hpp"
#include "heroes/look/weapon_energy.hpp"
#include "heroes/preview/preview_set.hpp"
#include "heroes/preview/preview_source.hpp"
#include "heroes/sects.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Improved weapons glow in the preview.
constexpr OnUnlessZero WeaponsGlow{"-zarncsglow"};

/// A weapon that is too large for its bearer is made to fit.
constexpr OnUnlessZero FitsWeapon{"-zarncswscale"};

// The halo values are for the extra material laid over a weapon outside the studio, the studio
// values for the one that replaces its materials there. Light and sparks apply to both.
struct Glow {
    Color color = kWhite;
    struct {
        float thickness = 1;
        float intensity = 0;
        float sweep = 0;
    } halo{};
    struct {
        float gem = 0;
        float edge = 0;
        float sweep = 0;
    } studio{};
    float light = 0;
    float sparksPerSecond = 0;
};

// The index is the glow level, and WantedLevel takes its upper limit from the size of this table.
// EquippedLevel gives 2 at most, so the last row is reached through DevGlow.
constexpr Glow kGlows[] = {
    {},
    {.color = {0.45f, 0.7f, 1},
     .halo = {.intensity = 0.35f},
     .studio = {.gem = 0.9f, .edge = 1, .sweep = 0.6f}},
    {.color = {1, 0.78f, 0.32f},
     .halo = {.thickness = 1.25f, .intensity = 1.05f, .sweep = 1},
     .studio = {.gem = 2.6f, .edge = 2.4f, .sweep = 2.2f},
     .light = 0.55f,
     .sparksPerSecond = 4.5f},
    {.color = {1, 0.45f, 0.1f},
     .halo = {.thickness = 1.5f, .intensity = 1.5f, .sweep = 1},
     .studio = {.gem = 4, .edge = 3.8f, .sweep = 3.6f},
     .light = 0.9f,
     .sparksPerSecond = 9},
};

// Without a session, a weapon or a known rarity the level is 0. If several equipped items sit in
// the weapon slot, the last one in the list counts.
int EquippedLevel() {
    int level = 0;
    if (const auto state = ZARN_SliceClient::state) {
        for (const ZarnItem& item : state->items) {
            if (item.equipped && item.slot == "vukhi") {
                level = item.rarity == "vang" ? 2 : item.rarity == "xanh" ? 1 : 0;
            }
        }
    }
    return level;
}

// Switching the glow off beats DevGlow. A forced level is cut to the last row, so 7 becomes 3,
// while a negative one leaves the choice to the equipped weapon.
int WantedLevel() {
    if (!WeaponsGlow()) {
        return 0;
    }
    const int forced = PreviewWeapon::DevGlow;
    return forced >= 0 ? std::min(forced, Count(kGlows) - 1) : EquippedLevel();
}

// Makes the sparks without colour, rate or box size, which Sparks sets on each call. At 9 a second
// and a life of 2.2 seconds about 20 are alive, well within the capacity of 40.
Handle<ParticleSystem> AddSparks(Handle<Node> room) {
    const ParticleEffect rising{
        .loops = true,
        .capacity = 40,
        .shape = {.kind = ShapeKind::Box},
        .start = {.life = 2.2f, .size = {0.018f, 0.034f}},
        .motion = {.gravity = -0.012f, .velocity = {{-0.02f, 0.03f, 0}, {0.02f, 0.08f, 0}}},
        .overLife = {.color = {.alpha = {{0, 0}, {0.25f, 1}, {1, 0}}}}};
    const auto material =
        std::make_shared<Material>(ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_Additive"));
    material->SetMainTexture(ZARN_VfxTex::Make("PrevSpark", {32, 32}, [](float u, float v) {
        // The square makes the dot fade softly: halfway out, the alpha is 0.25 instead of 0.5.
        const float inside = Clamp01(1 - Length(Vec2(u, v)));
        return ZARN_VfxTex::Texel{.alpha = inside * inside};
    }));
    const Handle<Node> node = Node::Create("~PrevWpnSparks", room);
    node->SetLayer(kPreviewLayer);
    return node->Add<ParticleSystem>(rising, material);
}

}  // namespace

// The weapon is to be 0.6 of the height from the model's origin to its crown, or 1.08 if there is
// no crown node. Width and thickness get only three quarters of the length's factor. For a hero 2
// high and a weapon 1.5 long, 1.2 is wanted, so the length is scaled by 0.8 and the rest by 0.6.
void PreviewWeapon::PresentationWeaponScale() {
    if (!SectHeroOf(source_.Sect).posesInStudio || source_.IsPres() || !FitsWeapon()) {
        return;
    }
    const Handle<Node> crown = LastNamed(model_, "HeadTop_End");
    const float wanted = 0.6f * (crown ? crown->Position().y - model_->Position().y : 1.8f);
    for (const Handle<MeshRenderer>& weapon : RigidMeshesOf(model_, kSectWeapon)) {
        const Handle<Node> node = weapon->GetNode();
        // The insertion comes last, so only nodes that are really scaled are remembered. Without
        // that memory a second call would narrow the weapon again, as its width shrinks by a
        // quarter more than its length.
        if (!weapon->mesh || Strings::Contains(node->Name(), "_DTB") ||
            !wscaled_.insert(node).second) {
            continue;
        }
        const Bounds& bounds = weapon->mesh->LocalBounds();
        const LongAxis axis(bounds);
        // Measured through the world matrix, so the scales of the node's parents count as well.
        const Vec3 span = TransformVector(node->WorldMatrix(), bounds.Size() * axis.Scale(1, 0));
        // The lower limit keeps a mesh without length from dividing by zero.
        const float factor = wanted / std::max(Length(span), 0.0001f);
        node->SetLocalScale(node->LocalScale() * axis.Scale(factor, 0.75f * factor));
    }
}

void PreviewWeapon::RarityGlow() {
    GlowLevel = WantedLevel();
    std::optional<Bounds> box;
    for (const Handle<MeshRenderer>& weapon : RigidMeshesOf(model_, kSectWeapon)) {
        // Dress has to stand first in the condition: a weapon must get its material even at levels
        // that have no light. Those levels leave the box empty, which puts out lamp and sparks.
        if (Dress(*weapon) && kGlows[GlowLevel].light > 0) {
            box = box.value_or(weapon->WorldBounds());
            box->Encapsulate(weapon->WorldBounds());
        }
    }
    Shine(box);
    Sparks(box);
}

bool PreviewWeapon::Dress(MeshRenderer& weapon) const {
    // Comes before any early return, so that a weapon whose level has dropped to 0 loses its halo,
    // and a repeated call does not stack a second one.
    RemoveGlows(weapon);
    if (!weapon.Enabled() || (!source_.Studio && GlowLevel < 1)) {
        return false;
    }
    if (source_.Studio) {
        StudioWeapon(weapon);
    } else if (Ref<Material> halo = HaloMat(weapon)) {
        weapon.materials.push_back(std::move(halo));
    }
    return true;
}

// Replaces all materials of the weapon by one. Without the shader it leaves them alone, though
// Dress still reports the weapon as dressed.
void PreviewWeapon::StudioWeapon(MeshRenderer& weapon) const {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_CsWeapon");
    if (!shader || weapon.materials.empty()) {
        return;
    }
    const std::vector<std::string> words = Strings::Split(NameOf(weapon), '_');
    // The tier is the third word of the mesh name, so "A_B_C" gives "C"; shorter names count as
    // the low tier.
    const std::string tier = words.size() >= 3 ? words[2] : kLowTier;
    const LongAxis axis(weapon.mesh ? weapon.mesh->LocalBounds()
                                    : Bounds{.center = Vec3(0), .extents = Vec3(0.5f)});
    const Glow& glow = kGlows[GlowLevel];

    const auto steel = std::make_shared<Material>(shader, fmt::format("CS_WEAPON_{}", GlowLevel));
    // Read before the list is replaced below, since the colour map comes from the weapon's present
    // material.
    steel->SetMainTexture(weapon.GetMaterial()->MainTexture());
    steel->SetTexture("_EmisTex", Texture::ForSurface(LoadOfSect<Texture>(
                                      source_.Sect, "SPEAR_" + tier + "_emissive")));
    steel->SetColor("_GlowColor", glow.color);
    steel->SetVector("_Axis", Vec4(axis.towardsTip, 0));
    steel->SetFloat("_Len", axis.reach);
    steel->SetFloat("_Gem", glow.studio.gem);
    steel->SetFloat("_Edge", glow.studio.edge);
    steel->SetFloat("_Sweep", glow.studio.sweep);
    steel->SetFloat("_Metallic", GlowLevel == 0 ? 0.45f : 0.7f);
    steel->SetFloat("_Glossiness", GlowLevel == 0 ? 0.45f : 0.65f);
    weapon.materials = {steel};
}

Ref<Material> PreviewWeapon::HaloMat(const MeshRenderer& weapon) const {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_WeaponHalo");
    if (!shader || !weapon.mesh) {
        return nullptr;
    }
    const Vec3 size = weapon.mesh->LocalBounds().Size();
    const LongAxis axis(weapon.mesh->LocalBounds());
    const float length = std::max(axis.reach, 0.01f);
    const float across = std::min({size.x, size.y, size.z});
    const Glow& glow = kGlows[GlowLevel];

    const auto halo = std::make_shared<Material>(shader, "WPN_GLOW_HALO");
    halo->SetColor("_GlowColor", glow.color);
    halo->SetVector("_Axis", Vec4(axis.towardsTip, 0));
    halo->SetFloat("_Len", length);
    // The thickness follows the weapon's thinnest side, but stays within 0.6 and 1.1 percent of
    // its length. At a length of 1.5 and a side of 0.04 it is 0.014, between 0.009 and 0.0165;
    // level 2 then makes it 0.0175.
    halo->SetFloat("_Thick",
                   Clamp(0.35f * across, 0.006f * length, 0.011f * length) * glow.halo.thickness);
    halo->SetFloat("_Intensity", glow.halo.intensity);
    halo->SetFloat("_Sweep", glow.halo.sweep);
    return halo;
}

// The lamp hangs beside the model, not under it, so turning the model does not move it. Its range
// is 1.6 times the box's half diagonal, but at least 0.6: a half diagonal of 0.5 gives 0.8.
void PreviewWeapon::Shine(const std::optional<Bounds>& box) {
    if (!glowLight_) {
        glowLight_ = AddPreviewLamp("~PrevWpnGlowLight", model_->Parent());
    }
    glowLight_->SetEnabled(box.has_value());
    if (box) {
        glowLight_->GetNode()->SetPosition(box->center);
        glowLight_->color = kGlows[GlowLevel].color;
        glowLight_->intensity = kGlows[GlowLevel].light;
        glowLight_->range = std::max(0.6f, 1.6f * Length(box->extents));
    }
}

void PreviewWeapon::Sparks(const std::optional<Bounds>& box) {
    if (!sparks_) {
        sparks_ = AddSparks(model_->Parent());
    }
    if (!box) {
        // Stopping ends new sparks, and clearing removes those still in the air.
        sparks_->Stop();
        sparks_->Clear();
        return;
    }
    sparks_->effect.start.color = kGlows[GlowLevel].color;
    sparks_->effect.emission.perSecond = kGlows[GlowLevel].sparksPerSecond;
    sparks_->effect.shape.size = box->Size() * 0.9f;
    sparks_->GetNode()->SetPosition(box->center);
    sparks_->Play();
}

}  // namespace Orvessa::Keepwright
