/*
 * Turns gear levels into tiers, and dresses a hero's model once, when the look is constructed. A
 * visual string is parsed into levels, a sect's tables map these to tiers, and launch options or
 * lab values can override the result. The constructor runs its dressing steps in a fixed order:
 * native body, sect gear, older bodies, sabre, modular outfit. The steps share the mesh counts and
 * the material text, which later ones may overwrite, so the report has to come last. The rig is
 * held by reference and must outlive the look.
 */
#include "heroes/look/hero_look.hpp"

#include "base/battle_pieces.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/json.hpp"
#include "engine/assets/text_asset.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/look/figure_reports.hpp"
#include "heroes/look/model_parts.hpp"
#include "heroes/look/modular_gear.hpp"
#include "heroes/look/sect_dressing.hpp"
#include "heroes/room_effects/wow_layer.hpp"
#include "heroes/sects.hpp"
#include "launch/option.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {

// ---- What a visual string says

GearLevels ParseVyp(std::string_view visual) {
    // The three letters are set before anything can return, because SectTiers reads "a" and "w"
    // with at(), which throws for a missing key.
    GearLevels levels{{"a", 0}, {"h", 0}, {"w", 0}};
    if (!visual.starts_with("VYP:") && !visual.starts_with("VYPF:")) {
        return levels;
    }
    // The cut starts at the colon, so both prefixes leave the same kind of list: "VYP:a6:w19"
    // gives "a6" and "w19", hence a = 6 and w = 19. An item whose rest is no number is skipped,
    // and a repeated letter keeps its last level.
    for (const std::string& item : Strings::Words(visual.substr(visual.find(':')), ":")) {
        if (const std::optional<int> level = Parse::Int(item.substr(1))) {
            levels[item.substr(0, 1)] = *level;
        }
    }
    return levels;
}

std::string OwnVisual() {
    return ZARN_SliceClient::state ? ZARN_SliceClient::state->heroVisual : "";
}

std::string SectTierOf(std::span<const std::string> table, int row) {
    // The first matching entry wins and no nearby level is tried: with only "5=HIGH", row 5 gives
    // "HIGH" but row 6 gives "LOW".
    for (const auto& [level, tier] : Assignments(table)) {
        if (Parse::Int(level) == row) {
            return tier;
        }
    }
    return kLowTier;
}

namespace {

/// A sect's appearance file: the tier of each level.
struct SectLook {
    std::vector<std::string> armor;
    std::vector<std::string> weapon;
};
RECORD(SectLook, armor, weapon);

SectLook LoadSectLook(const std::string& code) {
    const Ref<TextAsset> file = LoadOfSect<TextAsset>(code, "APPEARANCE");
    // A missing file and a damaged one end alike, with empty tables, in which no level finds a
    // tier of its own.
    try {
        return file ? Data::FromJson<SectLook>(file->text) : SectLook{};
    } catch (const Data::RecordError&) {
        return {};
    }
}

/// "LOW", "HIGH" or "TOP": the tiers of every sect hero's armour and weapon.
constexpr TextOption ForcedBodyTier{"-zarnsecttier"};
constexpr TextOption ForcedWeaponTier{"-zarnsectspear"};

/// Weapons show their tier.
constexpr OnUnlessZero WeaponsShowTier{"-zarnsectwpntier"};

/// The spear sect always wears its plainest armour.
constexpr OnWhenOne SpearSectIsPlain{"-zarnsecttierlow"};

std::string Forced(const std::string& tier, const TextOption& option,
                   const std::optional<std::string>& devTier) {
    const std::string given = Unicode::ToUpper(option());
    // A lab value comes first, then the launch option in capitals, then the tier from the table.
    return devTier.value_or(given.empty() ? tier : given);
}

}  // namespace

GearTiers SectTiers(const std::string& code, std::string_view visual) {
    const GearLevels levels = ParseVyp(visual);
    const SectLook look = LoadSectLook(code);
    const bool isSpearman = SectHeroOf(code).isSpearman;
    GearTiers tiers{.body = SectTierOf(look.armor, levels.at("a")),
                    .spear = SectTierOf(look.weapon, levels.at("w"))};
    // This comes before the forcing, so a forced weapon tier still shows on the other sects.
    if (!isSpearman && !WeaponsShowTier()) {
        tiers.spear = kLowTier;
    }
    tiers.body = Forced(tiers.body, ForcedBodyTier, GearTiers::DevBodyTier);
    tiers.spear = Forced(tiers.spear, ForcedWeaponTier, GearTiers::DevSpearTier);
    // Coming last, this switch beats even a forced body tier.
    if (isSpearman && SpearSectIsPlain()) {
        tiers.body = kLowTier;
    }
    return tiers;
}

// ---- HeroLook

namespace {

/// What every hero of the current family wears.
constexpr TextOption ForcedVisual{"-zarnmodvis"};

/// The material that the older families may have for their bodies.
Ref<Material> OlderBodyMaterial() {
    return StoredMaterial(HeroSwitches::VD() ? "ZARN_3D/VD3D_Body" : "ZARN_3D/TL3D_Body");
}

bool IsOlderBody(const MeshRenderer& skin) {
    return skin.mesh && Strings::Contains(NameOf(skin) + " " + skin.mesh->Name(), "QUORIL_BODY");
}

void MakeTwoSided(MeshRenderer& skin) {
    const Ref<Shader> shader = FindShader("ZARN_Shaders/ZARN_Body2Side", "ZARN/Body2Side");
    for (Ref<Material>& material : skin.materials) {
        if (!shader || !material) {
            continue;
        }
        // The slot gets a new material, so other meshes that share the old one keep their look;
        // the old one is held here until its properties and keywords are copied.
        const Ref<Material> old = std::exchange(material, std::make_shared<Material>(shader));
        material->Merge(*old);
        for (const std::string& keyword : old->Keywords()) {
            material->SetKeyword(keyword, true);
        }
    }
}

std::string ClipSummary(const Clip& clip) {
    return clip ? fmt::format("{}({}s,{}fps)", clip->Name(), Format::Number(clip->length, "0.00"),
                              Format::Number(clip->frameRate))
                : "-";
}

}  // namespace

HeroLook::HeroLook(HeroRig& rig) : rig_(rig) {
    const bool native = HeroSwitches::NATIVE();
    if (native) {
        DressNative();
    }
    if (rig.IsSect()) {
        DressSect();
    }
    // The native family has no replacement material: null makes the older bodies keep theirs and
    // the sabre fall back to the lit shader.
    const Ref<Material> bodyMat = native ? nullptr : OlderBodyMaterial();
    DressOlderBodies(bodyMat);
    if (HeroSwitches::WPN() == "quoril") {
        DressSabre(bodyMat);
    }
    // The outfit replaces the counts and the material text gathered so far, so it runs after the
    // other dressing.
    if (native && HeroSwitches::MODULAR(rig.code)) {
        ModApply(ModSourceVisual());
    }
    Report();
}

void HeroLook::SetAuraGlow(Color color, float k) const {
    Keepwright::SetAuraGlow(rig_.model, color, k);
}

std::string HeroLook::UnitVisual() const {
    const Handle<BattleUnit> unit = rig_.host->Get<BattleUnit>();
    return unit ? unit->data.zarnVisual : "";
}

std::string HeroLook::ModSourceVisual() const {
    // The first text that is not empty wins, so an empty launch option or instance value passes on
    // to the next source.
    for (const std::string& visual : {ForcedVisual(), rig_.instVisual.value_or(""), UnitVisual()}) {
        if (!visual.empty()) {
            return visual;
        }
    }
    return OwnVisual();
}

void HeroLook::DressNative() {
    if (HidesSabre()) {
        for (const Handle<MeshRenderer>& sabre : RigidMeshesOf(rig_.model, kSabre)) {
            sabre->SetEnabled(false);
        }
    }
    // A modular hero gets its outfit from ModApply at the end of the constructor, so only the
    // sabre is dealt with here.
    if (HeroSwitches::MODULAR(rig_.code)) {
        return;
    }
    const Ref<Material> material = NativeBodyMaterial(rig_.code, kLowTier);
    for (const Handle<MeshRenderer>& skin : SkinsOf(rig_.model)) {
        skin->FillMaterials(material);
        counts_.Add(*skin);
    }
    MatInfo = "NATIVE " + DescribeMaterial(material);
}

void HeroLook::DressSect() {
    // Unlike in ModSourceVisual, an instance value that is set but empty counts here and keeps the
    // unit's from being used. With neither, the visual is passed on unset.
    std::optional<std::string> visual = rig_.instVisual;
    if (!visual && !UnitVisual().empty()) {
        visual = UnitVisual();
    }
    SectInfo = SectApply(rig_.model, rig_.code, visual);
}

void HeroLook::DressOlderBodies(const Ref<Material>& bodyMat) {
    for (const Handle<MeshRenderer>& skin : SkinsOf(rig_.model)) {
        if (!IsOlderBody(*skin)) {
            continue;
        }
        // The order matters: the two-sided copy is made from whatever material the slot holds, so
        // it must follow the fill, and the text must describe the final one.
        if (bodyMat) {
            skin->FillMaterials(DebugMat(bodyMat));
        }
        if (HeroSwitches::FOUND()) {
            MakeTwoSided(*skin);
        }
        MatInfo = DescribeMaterial(skin->GetMaterial());
        counts_.Add(*skin);
    }
}

void HeroLook::DressSabre(const Ref<Material>& bodyMat) const {
    for (const Handle<MeshRenderer>& sabre : RigidMeshesOf(rig_.model, kSabre)) {
        Log::Info("[ZARN3D] dao quoril mat goc: {}", DescribeMaterial(sabre->GetMaterial()));
        sabre->FillMaterials(
            SurfaceMaterial({.baseColor = TextureAt("ZARN_3D/WPN_QUORIL_basecolor"),
                             .normal = TextureAt("ZARN_3D/WPN_QUORIL_normal"),
                             .metalSmooth = TextureAt("ZARN_3D/WPN_QUORIL_metalsmooth"),
                             .smoothness = 0.4f},
                            bodyMat ? bodyMat->GetShader() : Shader::Lit()));
        Log::Info("[ZARN3D] dao quoril mat moi: {}", DescribeMaterial(sabre->GetMaterial()));
    }
}

void HeroLook::ModApply(const std::string& visual) {
    const ModOutfit outfit = ModApplyModel(rig_.model, visual);
    ModVisual = visual;
    ModInfo = outfit.info;
    counts_ = outfit.counts;
    ModApplyLod(rig_.model, BATTLE_LOD());
    WpnEnergy = ModApplyEnergy(rig_.model, HeroRoom::LAYER, rig_.model->LocalScale().x);
    if (WpnEnergy) {
        WpnEnergy->Ready = true;
        // The lambda holds a handle to the figure and tests it at each call, so a mote without a
        // figure is dropped.
        WpnEnergy->MoteSpawner = [figure = rig_.host->Get<ZARN_Char3D>()](auto... mote) {
            if (figure) {
                figure->Layers().wow->WorldMote(mote...);
            }
        };
        ModInfo += " | energy=" + WpnEnergy->E.tier;
    }
    MatInfo = "MODULAR " + ModInfo;
    Log::Info("[ZARN3D] {}", MatInfo);
}

void HeroLook::Report() {
    std::vector<std::string> clips;
    std::ranges::transform(rig_.clips.slots, std::back_inserter(clips), ClipSummary);
    Info = fmt::format("tris {} | verts {} | clips {}", Tris(), Verts(), Strings::Join(clips, ","));
    Log::Info("[ZARN3D] MAT {}", MatInfo);
    Log::Info("[ZARN3D] dung xong {} | M={} | footVP {}", Info, Format::Number(rig_.M, "0.000"),
              Format::Vector(HeroRoom::Feet()));
}

}  // namespace Orvessa::Keepwright
