// The appearance file of the modular hero: its gear pieces, their materials and their energy.
#pragma once

#include <string>
#include <vector>

#include "data/record.hpp"
#include "engine/assets/asset.hpp"
#include "engine/render/assets/sprite.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// The paths are of textures; the last two may be empty.
struct ModMat {
    std::string name{};
    std::string basecolor{};
    std::string normal{};
    std::string metalsmooth{};
    float gloss = 0.25f;
};
RECORD(ModMat, name, basecolor, normal, metalsmooth, gloss);

/// What one level of a slot shows.
struct ModRow {
    int row = 0;
    std::vector<std::string> show{};
    std::string asset{};
    std::string status{};
    std::string variant{};                   ///< chosen by `ModVariant`; empty: the default
    std::vector<std::string> matOverride{};  ///< "piece=material"
};
RECORD(ModRow, row, show, asset, status, variant, matOverride);

struct ModSlot {
    std::string slot{};
    std::string key{};      ///< its letter in the visual string
    std::string unbuilt{};  ///< for a level without a row: "nearest_lower", "fixed" or the base
    std::vector<std::string> baseShow{};
    std::vector<std::string> unbuiltShow{};
    std::vector<ModRow> rows{};
};
RECORD(ModSlot, slot, key, unbuilt, baseShow, unbuiltShow, rows);

/// The light that flows along one weapon.
struct ModEnergy {
    std::string part{};
    std::string variant{};
    std::string tier{};
    std::string mat{};
    std::string mask{};
    float aura = 0;  ///< the strength of the shell round it
    float auraThick = 0.028f;
    float auraSpeed = 0.9f;
    float idle = 0;
    float flow = 0;
    float ready = 0.12f;  ///< the level held in battle
    float boost = 2.2f;
    float metallic = 0.75f;
    float gloss = 0.62f;
    float lightRange = 0;
    float lightIdle = 0;
    float lightCombat = 0;
    float motesIdle = 0;  ///< a second
    float motesCombat = 0;
    std::vector<float> color{};
    std::vector<float> hot{};
    std::vector<float> auraColor{};
};
RECORD(ModEnergy, part, variant, tier, mat, mask, aura, auraThick, auraSpeed, idle, flow, ready,
       boost, metallic, gloss, lightRange, lightIdle, lightCombat, motesIdle, motesCombat, color,
       hot, auraColor);

/// For the gear screen.
struct ModPresentation {
    std::vector<float> weaponPivotEuler{};
    std::string idleClip{};
    std::string varClip{};
    std::string settleClip{};
};
RECORD(ModPresentation, weaponPivotEuler, idleClip, varClip, settleClip);

struct ModDef {
    /// The last of that name, or null.
    const ModMat* FindMaterial(const std::string& name) const;

    std::vector<std::string> itemIcons{};  ///< "item=icon" or "item@variant=icon"
    std::vector<ModEnergy> energy{};
    ModPresentation presentation{};
    std::string version{};
    std::string baseId{};
    std::string bodyProfile{};
    std::vector<ModMat> materials{};
    std::vector<std::string> parts{};  ///< "start of a piece's name=material"
    std::vector<std::string> always{};
    std::vector<ModSlot> slots{};
};
RECORD(ModDef, itemIcons, energy, presentation, version, baseId, bodyProfile, materials, parts,
       always, slots);

/// Null, with a warning, while the file is missing or damaged.
Ref<const ModDef> LoadModDef();

/// The variant that the launch options ask for; mostly empty.
constexpr TextOption ModVariant{"-zarnmodvariant"};

// ---- Item icons that show the modular hero's own gear

/// The icon's name in the appearance file; empty without an entry.
std::string ModIconName(const ModDef& definition, const std::string& itemKey);

/// The item's icon; null without one. A hero of a sect gets only that of the first boots.
Ref<Sprite> ModItemIcon(const std::string& itemKey, const ModDef& definition);
/// The item's icon, by the appearance file.
Ref<Sprite> ModItemIcon(const std::string& itemKey);

}  // namespace Orvessa::Keepwright
