// The picture of an item, for every screen that shows one.
#pragma once

#include <string>

#include "data/hero_item.hpp"
#include "engine/render/assets/sprite.hpp"

namespace Orvessa::Keepwright::Items {

inline constexpr std::string_view kWeaponSlot = "vukhi";
inline constexpr std::string_view kArmourSlot = "ao";
inline constexpr std::string_view kHelmSlot = "non";

/// The best picture there is: of the item, of its family, or of its slot. Null without any.
Ref<Sprite> ItemIcon(const ZarnItem& item);
/// The picture of an icon key. Each path is looked up once.
Ref<Sprite> NewItemIcon(const std::string& key);

struct WornIcon {
    Ref<Sprite> icon;
    std::string note{};  ///< why the picture is not the item's own; empty when it is
};
/// For a worn item. A hero is seen with its branch's weapon, whatever the slot holds.
WornIcon SlotWeaponIcon(const ZarnItem& item);

// Where those pictures come from, for scenarios.
std::string IconSourceOf(const ZarnItem& item);
std::string SlotWeaponSource(const ZarnItem& item);

}  // namespace Orvessa::Keepwright::Items
