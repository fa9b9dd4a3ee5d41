/*
 * Turns a visual into what the modular model shows, by switching renderers on and off and swapping
 * their materials. ModApplyModel resolves each slot to part names through a Wardrobe and enables
 * the meshes whose names begin with those parts. ModApplyLod and ModApplyEnergy then work from the
 * enabled flags it left, so it has to come first. Running the level of detail before the energy
 * puts the effect only on meshes that stay visible. Materials sit in static caches and are shared,
 * so a change to one shows on all figures that use it.
 */
#include "heroes/look/modular_gear.hpp"

#include <algorithm>
#include <map>
#include <set>

#include <fmt/format.h>

#include "core/log.hpp"
#include "core/strings.hpp"
#include "heroes/look/hero_look.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

// ---- Materials

namespace {

using Cache = std::map<std::string, Ref<Material>>;

// The name alone is the key: a second source with the same name gets the material built from the
// first.
Ref<Material> ModMaterial(const ModMat& source) {
    static Cache modMats;
    // The reference points into the map itself, so the assignment below fills the cache. A result
    // of null stays null there and is tried again on the next call.
    Ref<Material>& material = modMats[source.name];
    if (!material) {
        material = SurfaceMaterial({.name = "MOD_" + source.name,
                                    .baseColor = TextureAt(source.basecolor),
                                    .normal = TextureAt(source.normal),
                                    .metalSmooth = TextureAt(source.metalsmooth),
                                    .smoothness = source.gloss});
    }
    return material;
}

// The variant is part of the key, so one part can have a different energy material in each
// variant.
std::string KeyOf(const ModEnergy& energy) {
    return energy.part + "/" + energy.variant;
}

Ref<Shader> EnergyShader() {
    return FindShader("ZARN_Shaders/ZARN_WeaponEnergy", "ZARN/WeaponEnergy");
}

}  // namespace

// The key leaves out the source: for a part and variant, the source passed on the first successful
// call decides the textures.
Ref<Material> EnergyMaterial(const ModEnergy& energy, const ModMat& source) {
    static Cache modEnergyMats;
    Ref<Material>& material = modEnergyMats[KeyOf(energy)];
    if (material) {
        return material;
    }
    const Ref<Shader> shader = EnergyShader();
    // The cache entry stays null here, so the plain material is not stored as the energy one and
    // the shader is looked up again next time.
    if (!shader) {
        Log::Warning("[ZARN3D] thieu shader ZARN/WeaponEnergy");
        return ModMaterial(source);
    }
    material = SurfaceMaterial({.name = "MODE_" + energy.part,
                                .baseColor = TextureAt(source.basecolor),
                                .normal = TextureAt(source.normal),
                                .metallic = energy.metallic,
                                .smoothness = energy.gloss},
                               shader);
    // The description above carries no metalSmooth texture; this shader takes it under a property
    // name of its own.
    material->SetTexture("_MetalGloss", Texture::ForSurface(TextureAt(source.metalsmooth)));
    material->SetTexture("_EnergyMask", Texture::ForSurface(TextureAt(energy.mask)));
    // A missing mask is only reported. The material is already cached, so the warning comes once
    // per part and variant and the weapon is drawn without the mask.
    if (!material->GetTexture("_EnergyMask")) {
        Log::Warning("[ZARN3D] thieu mask {}", energy.mask);
    }
    return material;
}

Ref<Material> AuraMaterial(const ModEnergy& energy) {
    static Cache modAuraMats;
    // While the shader can't be loaded the entry stays null, and later calls try again.
    Ref<Material>& material = modAuraMats[KeyOf(energy)];
    if (material) {
        return material;
    }
    if (const Ref<Shader> shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_WeaponAura")) {
        material = std::make_shared<Material>(shader, "MODA_" + KeyOf(energy));
        material->SetFloat("_Speed", energy.auraSpeed);
        material->SetFloat("_Burst", energy.tier == "TOP_SIGNATURE" ? 1 : 0);
        // The colour already in the new material serves as the fallback when the entry has fewer
        // than three channels.
        material->SetColor("_AuraColor", ZARN_WeaponEnergy::Col(energy.auraColor,
                                                                material->GetColor("_AuraColor")));
    }
    return material;
}

// ---- Dressing

namespace {

/// Strong weapons have an aura, and an energy that flows along them.
constexpr OnUnlessZero WeaponsHaveAura{"-zarnwpnaura"};
constexpr OnUnlessZero WeaponsHaveEnergy{"-zarnwpnenergy"};

constexpr std::string_view kAura = "_AURA";

using PartMaterials = std::map<std::string, std::string>;

std::vector<Handle<MeshRenderer>> PiecesOf(Handle<Node> root) {
    return root->GetAllInTree<MeshRenderer>(Inactive::Include);
}

/// The last entry that matches in the wanted variant, else the last without a variant.
template <class Entry, class Matches>
const Entry* InVariant(const std::vector<Entry>& entries, const Matches& matches) {
    // The wanted variant is searched through completely before the plain entries get a turn, so a
    // variant entry wins wherever it stands in the list. The result points into the vector and is
    // valid only while that is unchanged.
    for (const std::string& variant : {ModVariant(), std::string()}) {
        const auto found = std::find_if(entries.rbegin(), entries.rend(), [&](const Entry& entry) {
            return entry.variant == variant && matches(entry);
        });
        if (found != entries.rend()) {
            return &*found;
        }
    }
    return nullptr;
}

// Rows with a variant don't count here. With plain rows 1, 3 and 6, level 5 gives row 3 and level
// 1 gives null; of two equal rows the first stays.
const ModRow* NearestLower(const ModSlot& slot, int level) {
    const ModRow* lower = nullptr;
    for (const ModRow& row : slot.rows) {
        if (row.variant.empty() && row.row < level && (!lower || row.row > lower->row)) {
            lower = &row;
        }
    }
    return lower;
}

/// The longest key that the name begins with.
const PartMaterials::value_type* PartOf(const PartMaterials& parts, std::string_view name) {
    // With keys A and A_B, a mesh named A_B_L1 begins with both and belongs to A_B. Levels of
    // detail and aura shells thus fall to the part they are named after.
    const PartMaterials::value_type* longest = nullptr;
    for (const auto& part : parts) {  // of two such keys, the longer sorts later
        longest = name.starts_with(part.first) ? &part : longest;
    }
    return longest;
}

/// What a visual asks for, before any model is touched.
struct Wardrobe {
    // Order matters: the definition's own assignments come first, then those of each slot in turn,
    // so a slot's override replaces the default and a later slot replaces an earlier one.
    Wardrobe(const ModDef& definition, const std::string& visual)
        : shown(definition.always.begin(), definition.always.end()) {
        SetMaterials(definition.parts);
        GearLevels levels = ParseVyp(visual);
        for (const ModSlot& slot : definition.slots) {
            const SlotChoice choice = ResolveSlot(slot, levels[slot.key]);
            shown.insert(choice.pieces.begin(), choice.pieces.end());
            descriptions.push_back(choice.description);
            SetMaterials(choice.matOverrideNow);
        }
        // Done after the loop, because both the pieces always shown and a slot's choice may have
        // put the sabre in.
        if (HidesSabre()) {
            shown.erase("EQ_WPN_007");
            std::erase_if(shown, [](const std::string& part) { return part.starts_with(kSabre); });
        }
    }

    void SetMaterials(const std::vector<std::string>& entries) {
        for (const auto& [part, material] : Assignments(entries)) {
            materials[part] = material;
        }
    }

    // Names of parts, not of meshes. A part here has an effect only if materials has a key for it
    // too, since meshes are matched through those keys.
    std::set<std::string> shown;
    PartMaterials materials;
    std::vector<std::string> descriptions;
};

// Needs the shells hidden beforehand, as ModApplyEnergy does: each early return leaves the shell
// as it was.
Handle<Renderer> LightAura(Handle<Node> root, const ModEnergy& energy) {
    const Handle<Node> node = root->FindDeep(energy.part + std::string(kAura));
    const Handle<Renderer> shell = node ? node->Get<Renderer>() : nullptr;
    if (!shell || energy.aura <= 0 || !WeaponsHaveAura()) {
        return nullptr;
    }
    const Ref<Material> material = AuraMaterial(energy);
    // Checked before the shell is enabled, so without the aura shader it doesn't appear in the
    // material of the weapon.
    if (!material) {
        return nullptr;
    }
    shell->FillMaterials(material);
    shell->SetEnabled(true);
    return shell;
}

/// A piece's name without a last "_L" and digit, which mark a level of detail.
std::string_view BaseName(std::string_view name) {
    // SWORD_L1 becomes SWORD, while SWORD_L12 and a bare _L1 stay whole. The result is a view into
    // the given name and must not outlive it.
    constexpr std::size_t kEnding = std::string_view("_L1").size();
    const bool isLevel = name.size() > kEnding && name.substr(name.size() - kEnding, 2) == "_L" &&
                         std::isdigit(static_cast<unsigned char>(name.back()));
    return isLevel ? name.substr(0, name.size() - kEnding) : name;
}

}  // namespace

// Tries, in order, the base for level 0 or below, a row for exactly this level, a placeholder by
// the slot's unbuilt rule, and the base again. The description records which case was taken, for
// the summary.
SlotChoice ResolveSlot(const ModSlot& slot, int level) {
    const std::string head = fmt::format("{}={}->", slot.slot, level);
    if (level <= 0) {
        return {slot.baseShow, head + "BASE"};
    }
    if (const ModRow* row = InVariant(slot.rows, [&](auto& each) { return each.row == level; })) {
        const std::string variant = row->variant.empty() ? "" : "[" + row->variant + "]";
        return {row->show, head + row->asset + variant, row->matOverride};
    }
    // Without a lower row this rule falls through to the base at the end. A placeholder carries no
    // material overrides, even if the lower row has some.
    if (const ModRow* lower = NearestLower(slot, level); lower && slot.unbuilt == "nearest_lower") {
        return {lower->show, head + "PLACEHOLDER(" + lower->asset + ")"};
    }
    if (slot.unbuilt == "fixed") {
        return {slot.unbuiltShow,
                head + "PLACEHOLDER(" + Strings::Join(slot.unbuiltShow, "+") + ")"};
    }
    return {slot.baseShow, head + "BASE(unbuilt)"};
}

// Without a definition or a root nothing is touched, and the outfit has only the info NO_DEF with
// empty counts.
ModOutfit ModApplyModel(Handle<Node> root, const std::string& visual,
                        const Ref<const ModDef>& definition) {
    if (!definition || !root) {
        return {.info = "NO_DEF"};
    }
    const Wardrobe wardrobe(*definition, visual);
    ModOutfit outfit;
    std::vector<std::string> on;
    for (const Handle<MeshRenderer>& piece : PiecesOf(root)) {
        const auto* part = PartOf(wardrobe.materials, NameOf(*piece));
        // A mesh that belongs to no part keeps both its visibility and its materials.
        if (!part) {
            continue;
        }
        // This enables the part's levels of detail and its aura shell as well; the two later
        // passes choose among them.
        piece->SetEnabled(wardrobe.shown.contains(part->first));
        // A material name unknown to the definition leaves the piece in its current material,
        // still shown.
        if (const ModMat* material = definition->FindMaterial(part->second)) {
            piece->FillMaterials(ModMaterial(*material));
        }
        if (piece->Enabled()) {
            on.push_back(part->first);
            outfit.counts.Add(*piece);
        }
    }
    // Sorted so that the summary doesn't depend on the order of meshes in the tree.
    std::ranges::sort(on);
    outfit.info = fmt::format("{} base={} profile={} visual={} | {} | on={} | tris={}",
                              definition->version, definition->baseId, definition->bodyProfile,
                              visual, Strings::Join(wardrobe.descriptions, " "),
                              Strings::Join(on, ","), outfit.counts.triangles);
    return outfit;
}

void ModApplyLod(Handle<Node> root, int level) {
    std::map<std::string, Handle<MeshRenderer>> byName;
    for (const Handle<MeshRenderer>& piece : PiecesOf(root)) {
        byName[NameOf(*piece)] = piece;
    }
    for (const auto& [name, variant] : byName) {
        const auto base = byName.find(std::string(BaseName(name)));
        // Skips the base pieces themselves, and variants that have no base piece to stand in for.
        if (base == byName.end() || base->first == name) {
            continue;
        }
        // Handling _L1 may already have switched the base off, so the variant's own flag must
        // count too, or _L2 would be taken for hidden.
        const bool visible = base->second->Enabled() || variant->Enabled();
        const bool exists = byName.contains(fmt::format("{}_L{}", base->first, level));
        // With only SWORD_L1 present, level 1 shows it and hides SWORD; level 2 has no mesh,
        // becomes 0 and shows SWORD.
        const int wanted = level < 1 || exists ? level : 0;
        const int digit = name.back() - '0';
        variant->SetEnabled(visible && digit == wanted);
        if (digit == 1 || digit == 2) {
            base->second->SetEnabled(visible && wanted == 0);
        }
    }
}

Handle<ZARN_WeaponEnergy> ModApplyEnergy(Handle<Node> root, int layer, float worldScale) {
    const Ref<const ModDef> definition = LoadModDef();
    if (!definition || !root) {
        return nullptr;
    }
    // A shell's name begins as its weapon's does, so it was shown with it, as solid steel.
    for (const Handle<MeshRenderer>& piece : PiecesOf(root)) {
        piece->SetEnabled(piece->Enabled() && !NameOf(*piece).ends_with(kAura));
    }
    // With the option off the loop still runs, so effects from an earlier call are detached.
    const bool wanted = WeaponsHaveEnergy();
    // Either mark may be null; the effect then goes without its axis, lamp and motes.
    const ZARN_WeaponEnergy::Mount mount{.markRoot = root->FindDeep("MARK_ROOT"),
                                         .markTip = root->FindDeep("MARK_TIP"),
                                         .layer = layer,
                                         .worldScale = worldScale};
    Handle<ZARN_WeaponEnergy> last;
    for (const Handle<MeshRenderer>& piece : PiecesOf(root)) {
        // A level of detail takes the energy entry of its base piece.
        const std::string_view base = BaseName(NameOf(*piece));
        const ModEnergy* energy =
            InVariant(definition->energy, [&](auto& each) { return each.part == base; });
        if (wanted && energy && piece->Enabled()) {
            if (const ModMat* material = definition->FindMaterial(energy->mat)) {
                piece->FillMaterials(EnergyMaterial(*energy, *material));
            }
            last = ZARN_WeaponEnergy::Attach(piece, *energy, mount);
            // Set on each call, since Attach leaves it alone; null clears a shell from an earlier
            // entry.
            last->AuraR = LightAura(root, *energy);
        } else if (const auto lit = piece->GetNode()->Get<ZARN_WeaponEnergy>()) {
            lit->Detach();
        }
    }
    return last;
}

}  // namespace Orvessa::Keepwright
