/*
 * Finds the sprite for an item by mapping its key to an icon name through the definition's list,
 * then loading that name once into a static cache. An item that isn't served, has no entry or has
 * no sprite gives null.
 */
#include "heroes/look/modular_icons.hpp"

#include <map>

#include "heroes/figure/hero_switches.hpp"
#include "heroes/look/model_parts.hpp"

namespace Orvessa::Keepwright {

std::string ModIconName(const ModDef& definition, const std::string& itemKey) {
    const std::string variant = ModVariant();
    std::string plain;
    for (const auto& [item, icon] : Assignments(definition.itemIcons)) {
        // An entry such as KEY@VARIANT wins at once, wherever it stands; the plain one must wait
        // for the end of the list.
        if (!variant.empty() && item == itemKey + "@" + variant) {
            return icon;
        }
        // Keeps the first plain entry with a non-empty icon.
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
    // The null is stored before loading, so a missing sprite is looked for only once.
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
