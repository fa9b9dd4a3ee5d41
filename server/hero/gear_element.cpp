#include "server/hero/gear_element.hpp"

#include <algorithm>
#include <array>

#include <fmt/format.h>

#include "data/elements.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

TierElement Worn(const Hero& hero, std::string_view slot) {
    const OwnedItem* item = hero.WornIn(slot);
    return item == nullptr ? TierElement() : hero.KindOf(*item).tier->element;
}

}  // namespace

void AddGearElement(const Hero& hero, Data::Unit& unit) {
    if (const TierElement weapon = Worn(hero, kWeaponSlot); weapon.blow > 0) {
        unit.zarnWeaponElem = unit.zarnElement;
        unit.zarnWeaponFx = weapon.blow;
        unit.zarnElemPower = weapon.power;
    }
    if (const TierElement armour = Worn(hero, kArmourSlot); armour.resistance > 0) {
        unit.zarnResistElem = OvercomerOf(unit.zarnElement);
        unit.zarnResistPct = armour.resistance;
    }
}

std::string_view EffectOfWeapon(int element) {
    constexpr std::array<std::string_view, 6> kEffects = {"",
                                                          "đòn nặng hơn",
                                                          "hạ độc mục tiêu",
                                                          "làm chậm mục tiêu",
                                                          "thiêu đốt mục tiêu",
                                                          "làm choáng mục tiêu"};
    return kEffects.at(element);
}

int OvercomerOf(int element) {
    return static_cast<int>(std::ranges::find(Data::ZARN_KHAC, element) - Data::ZARN_KHAC.begin());
}

std::string DescribeElement(const Hero& hero, const ItemKind& kind) {
    if (!hero.HasSect()) {
        return "";
    }
    const int own = hero.OwnSect().element;
    if (kind.family->slot == kWeaponSlot && kind.tier->element.blow > 0) {
        return fmt::format(" Mang hệ {}: {}.", Data::ZARN_ELEM_NAME.at(own), EffectOfWeapon(own));
    }
    if (kind.family->slot == kArmourSlot && kind.tier->element.resistance > 0) {
        return fmt::format(" Kháng hệ {}.", Data::ZARN_ELEM_NAME.at(OvercomerOf(own)));
    }
    return "";
}

}  // namespace Orvessa::Keepwright::Server
