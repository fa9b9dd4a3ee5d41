/*
 * Loads the modular appearance file and answers lookups in it, up to the sprite of an item's icon.
 * The definition and the sprites sit in static storage, shared by all callers for the rest of the
 * run.
 */
#include "heroes/look/modular_def.hpp"

#include <map>

#include "core/log.hpp"
#include "data/json.hpp"
#include "engine/assets/text_asset.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/look/model_parts.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

const ModMat* ModDef::FindMaterial(const std::string& name) const {
    const ModMat* found = nullptr;
    for (const ModMat& material : materials) {
        // The scan goes on after a hit, so a later duplicate replaces an earlier one; the pointer
        // reaches into this definition's own list.
        found = material.name == name ? &material : found;
    }
    return found;
}

Ref<const ModDef> LoadModDef() {
    constexpr const char* kPath = "ZARN_3D/MODULAR/SHAOLIN_MODULAR_APPEARANCE";
    static Ref<const ModDef> modDef;
    // Only a success is kept: after a failed load, the next call tries again and warns again.
    if (modDef) {
        return modDef;
    }
    if (const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>(kPath)) {
        Guarded([&] { modDef = std::make_shared<ModDef>(Data::FromJson<ModDef>(file->text)); });
    }
    if (!modDef) {
        Log::Warning("[ZARN3D] MODULAR thieu {}", kPath);
    }
    return modDef;
}

std::string ModIconName(const ModDef& definition, const std::string& itemKey) {
    const std::string variant = ModVariant();
    std::string plain;
    for (const auto& [item, icon] : Assignments(definition.itemIcons)) {
        // An entry for the variant wins wherever it stands; the plain one is only remembered, and
        // the first of those is kept.
        if (!variant.empty() && item == itemKey + "@" + variant) {
            return icon;
        }
        plain = plain.empty() && item == itemKey ? icon : plain;
    }
    return plain;
}

Ref<Sprite> ModItemIcon(const std::string& itemKey, const ModDef& definition) {
    const bool served = itemKey == "ITEM_BOOTS_T1" ||
                        (HeroSwitches::NATIVE() && HeroSwitches::MODULAR(HeroModels::SectCode()));
    const std::string name = served && !itemKey.empty() ? ModIconName(definition, itemKey) : "";
    if (name.empty()) {
        return nullptr;
    }
    static std::map<std::string, Ref<Sprite>> modIcons;
    const auto [icon, isNew] = modIcons.try_emplace(name);
    // The entry is made before loading, so a sprite that is missing is remembered as null and not
    // looked for again.
    if (isNew) {
        icon->second = ZARN_Res::Load<Sprite>("ZARN_3D/MODULAR/ICONS/ICON_" + name);
    }
    return icon->second;
}

Ref<Sprite> ModItemIcon(const std::string& itemKey) {
    const Ref<const ModDef> definition = LoadModDef();
    return definition ? ModItemIcon(itemKey, *definition) : nullptr;
}

}  // namespace Orvessa::Keepwright
