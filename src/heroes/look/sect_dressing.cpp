/*
 * Picks, out of a model that carries all its tiers and levels of detail, the one body and weapon
 * to show. SectApply first adds borrowed gauntlets, then lowers tiers that the model lacks, and
 * only then lets DressBody and a WeaponDresser set visibility and materials. The gauntlets must
 * come first because their copies are listed and dressed with the other weapons. Visibility is set
 * before materials and glows, which depend on it.
 */
#include "heroes/look/sect_dressing.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/render/assets/model.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/look/model_parts.hpp"
#include "heroes/look/weapon_energy.hpp"
#include "heroes/sects.hpp"
#include "launch/option.hpp"
#include "services/quality/web_env.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The detail of sect models: 0 is the most.
constexpr IntegerOption ForcedDetail{"-zarnsectlod"};

/// The weapons of the two highest tiers glow.
constexpr OnUnlessZero WeaponsGlow{"-zarnwpnglow"};

constexpr NumberOption SpearThickness{"-zarnspearthick", 1};

/// Two sects wear the hand guards of a third.
constexpr OnUnlessZero LendsHandGear{"-zarnhandgear"};

using Meshes = std::vector<Handle<MeshRenderer>>;

constexpr std::string_view kHandGear = "_DTB";

bool AnyNameContains(const Meshes& meshes, std::string_view part) {
    return std::ranges::any_of(
        meshes, [&](const auto& mesh) { return Strings::Contains(NameOf(*mesh), part); });
}

/// A room holds many heroes, so they are lighter there.
int WantedDetail() {
    // Outside a room the detail is 0; in a room it is 2 on iOS and 1 elsewhere. The option
    // overrides all three.
    const int inRoom = ZARN_WebEnv::IOS() ? 2 : 1;
    const int automatic = Stage::room.isOpen ? inRoom : 0;
    return ForcedDetail.Or(automatic);
}

int DetailOf(std::string_view skinName) {
    if (skinName.ends_with("_LOD1")) {
        return 1;
    }
    return skinName.ends_with("_LOD2") ? 2 : 0;
}

// The tier is enclosed on both sides, as in _HIGH_MESH, so it matches only as a whole word of the
// name.
std::string BodyMark(std::string_view tier) {
    return fmt::format("_{}_MESH", tier);
}

std::string WeaponPrefix(std::string_view tier) {
    return fmt::format("{}_{}", kSectWeapon, tier);
}

/// Gives the triangles on show.
int DressBody(const Meshes& skins, const std::string& code, const std::string& tier, int detail) {
    // A skin without _MESH in its name belongs to every tier, so it stays on whichever body is
    // worn.
    const auto isOfTier = [&](const std::string& name) {
        return Strings::Contains(name, BodyMark(tier)) || !Strings::Contains(name, "_MESH");
    };
    // If the tier has no skin at the wanted detail, the full one is shown: with only _LOD1
    // present, detail 2 gives 0, not 1. Otherwise the body would vanish.
    const bool hasDetail = std::ranges::any_of(skins, [&](const auto& skin) {
        return isOfTier(NameOf(*skin)) && DetailOf(NameOf(*skin)) == detail;
    });
    MeshCounts shown;
    for (const Handle<MeshRenderer>& skin : skins) {
        const std::string& name = NameOf(*skin);
        skin->SetEnabled(isOfTier(name) && DetailOf(name) == (hasDetail ? detail : 0));
        if (!skin->Enabled()) {
            continue;
        }
        // The low tier is left in its current materials.
        if (tier != kLowTier) {
            skin->FillMaterials(NativeBodyMaterial(code, tier));
        }
        shown.Add(*skin);
    }
    return shown.triangles;
}

/// The weapon meshes of one model at one tier.
class WeaponDresser {
public:
    // Both textures may be null. Whether there is a palette decides which of the two ways Dress
    // takes for all weapons of the model.
    WeaponDresser(const std::string& code, const std::string& tier)
        : code_(code),
          tier_(tier),
          palette_(LoadOfSect<Texture>(code, "SPEAR_palette")),
          tierTexture_(LoadOfSect<Texture>(code, "SPEAR_" + tier + "_basecolor")) {}

    /// False when the weapon keeps the materials that it came with.
    bool Dress(MeshRenderer& weapon) const {
        weapon.SetEnabled(NameOf(weapon).starts_with(WeaponPrefix(tier_)));
        // A palette weapon gets exactly one material and returns before the glow, so it doesn't
        // glow.
        if (palette_) {
            weapon.materials = {FromPalette(weapon)};
            return true;
        }
        const std::string key = PartKey(NameOf(weapon));
        const Ref<Texture> texture = TextureOf(key);
        if (texture) {
            weapon.materials = {
                SurfaceMaterial({.baseColor = texture, .metallic = 0.45f, .smoothness = 0.55f})};
        }
        // Clears old glows before adding one, so dressing again doesn't pile them up on a weapon
        // that keeps its own materials.
        RemoveGlows(weapon);
        if (weapon.Enabled() && Glows(key)) {
            if (Ref<Material> glow = WeaponGlowMat(weapon, tier_ == "TOP")) {
                weapon.materials.push_back(std::move(glow));
            }
        }
        // A glow alone doesn't count as new materials.
        return texture != nullptr;
    }

private:
    static std::string PartKey(std::string_view name) {
        // The fourth word names the part: A_B_C_CLAW gives CLAW. With fewer words, or with L in
        // that place, it is the weapon itself, WPN.
        const std::vector<std::string> words = Strings::Split(name, '_');
        return words.size() >= 4 && words[3] != "L" ? words[3] : "WPN";
    }

    Ref<Texture> TextureOf(const std::string& key) const {
        // The tier's texture applies only to the weapon proper. Other parts try their own texture,
        // then the common one, and null means that the materials stay.
        if (key == "WPN" && tierTexture_) {
            return tierTexture_;
        }
        const Ref<Texture> own = LoadOfSect<Texture>(code_, key + "_basecolor");
        return own ? own : LoadOfSect<Texture>(code_, "WPN_basecolor");
    }

    bool Glows(std::string_view key) const {
        return (tier_ == "HIGH" || tier_ == "TOP") && (key == "WPN" || key == "CLAW") &&
               WeaponsGlow();
    }

    Ref<Material> FromPalette(const MeshRenderer& weapon) const {
        // Above the low tier a visible weapon uses its tier's texture if there is one; the rest
        // use the palette.
        if (tier_ != kLowTier && tierTexture_ && weapon.Enabled()) {
            return SurfaceMaterial(
                {.baseColor = tierTexture_, .metallic = 0.3f, .smoothness = 0.45f});
        }
        // Point sampling keeps neighbouring palette colours from bleeding into each other. It is
        // set on the texture, so it holds wherever that is used.
        palette_->sampling.filter = TextureFilter::Point;
        return SurfaceMaterial({.baseColor = palette_, .metallic = 0.2f, .smoothness = 0.35f});
    }

    std::string code_;
    std::string tier_;
    Ref<Texture> palette_;
    Ref<Texture> tierTexture_;
};

void Thicken(const MeshRenderer& weapon, float factor) {
    // A factor within 0.01 of 1 leaves the node's scale alone.
    if (weapon.mesh && std::abs(factor - 1) > 0.01f) {
        const Vec3 scale = LongAxis(weapon.mesh->LocalBounds()).Scale(1, factor);
        weapon.GetNode()->SetLocalScale(weapon.GetNode()->LocalScale() * scale);
    }
}

bool CopyGauntlet(const Model& lender, const ModelNode& piece, Handle<Node> model) {
    // The parent is tested here because its index is read just below.
    const bool isGauntlet = piece.mesh && piece.parent &&
                            piece.name.starts_with(WeaponPrefix("")) &&
                            Strings::Contains(piece.name, kHandGear);
    // The hand is found by the name of the piece's parent in the lender, so the two skeletons must
    // name it alike; a piece without a match is skipped.
    const Handle<Node> hand =
        isGauntlet ? model->FindDeep(lender.nodes.at(*piece.parent).name) : nullptr;
    if (!hand) {
        return false;
    }
    const Handle<Node> copy = Node::Create(piece.name, hand);
    // The pose is relative to the parent, so the piece sits in this hand as it did in the
    // lender's.
    copy->SetLocalPose(piece.position, piece.rotation, piece.scale);
    copy->SetLayer(hand->Layer());
    copy->Add<MeshRenderer>(piece.mesh, nullptr)->materials = piece.materials;
    return true;
}

/// Some sects fight with the gauntlets of "DT", which are copied into their hands once.
void AttachHandGear(Handle<Node> model, const std::string& code) {
    // The copies keep their names, and with them the mark, so a second call finds them and adds
    // none.
    if (!SectHeroOf(code).borrowsGauntlets || !LendsHandGear() ||
        AnyNameContains(RigidMeshesOf(model), kHandGear)) {
        return;
    }
    const Ref<Model> lender = LoadOfSect<Model>("DT", kLowTier);
    if (!lender) {
        Log::Warning("[ZARN3D] HANDGEAR thieu SECT_DT_LOW");
        return;
    }
    int copied = 0;
    for (const ModelNode& piece : lender->nodes) {
        copied += CopyGauntlet(*lender, piece, model) ? 1 : 0;
    }
    Log::Info("[ZARN3D] HANDGEAR {} gắn {} mảnh bao tay (DTB)", code, copied);
}

}  // namespace

std::string SectApply(Handle<Node> model, const std::string& code,
                      const std::optional<std::string>& visual) {
    AttachHandGear(model, code);
    const Meshes skins = SkinsOf(model);
    GearTiers tiers = SectTiers(code, visual.value_or(OwnVisual()));
    // Without this step a tier that the model lacks would hide all skins that name a tier.
    if (!AnyNameContains(skins, BodyMark(tiers.body))) {
        tiers.body = kLowTier;
    }
    // Likewise, Dress hides weapons whose names don't begin with the tier's prefix, so a missing
    // tier would leave the hands empty.
    if (RigidMeshesOf(model, WeaponPrefix(tiers.spear)).empty()) {
        tiers.spear = kLowTier;
    }

    const int detail = WantedDetail();
    const int triangles = DressBody(skins, code, tiers.body, detail);
    const WeaponDresser dresser(code, tiers.spear);
    const float thickness = SpearThickness();
    int weaponMaterials = 0;
    // Goes through the weapons of all tiers, since those not wanted have to be hidden.
    for (const Handle<MeshRenderer>& weapon : RigidMeshesOf(model, kSectWeapon)) {
        if (dresser.Dress(*weapon)) {
            // The count of the last weapon given new materials, not a sum; it serves only the
            // summary.
            weaponMaterials = Count(weapon->materials);
        }
        Thicken(*weapon, thickness);
    }

    const std::string info = fmt::format(
        "SECT {} body {} spear {} LOD{} tris {} | spear mats {} thick {}", code, tiers.body,
        tiers.spear, detail, triangles, weaponMaterials, Format::Number(thickness, "0.00"));
    Log::Info("[ZARN3D] {}", info);
    return info;
}

}  // namespace Orvessa::Keepwright
