/*
 * Turns the quality of worn gear into elemental effects, for battle in `AddGearElement` and as
 * item text in `DescribeElement`. The gear holds only strengths, and the hero's sect decides the
 * element: a weapon strikes with his own, while armour resists the one that overcomes it.
 * `OvercomerOf` supplies the latter.
 */
#include "server/hero/gear_element.hpp"

#include <algorithm>
#include <array>

#include <fmt/format.h>

#include "data/elements.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// An empty slot gives the default element, which the callers' tests for values above zero are
// there to filter out.
TierElement Worn(const Hero& hero, std::string_view slot) {
    const OwnedItem* item = hero.WornIn(slot);
    return item == nullptr ? TierElement() : hero.KindOf(*item).tier->element;
}

}  // namespace

// `unit.zarnElement` must be set beforehand. Each half is independent, and a piece that is not
// fine enough leaves its fields untouched.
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
    // Indexed by element, with a blank at zero for none. `at` throws beyond 5.
    constexpr std::array<std::string_view, 6> kEffects = {"",
                                                          "đòn nặng hơn",
                                                          "hạ độc mục tiêu",
                                                          "làm chậm mục tiêu",
                                                          "thiêu đốt mục tiêu",
                                                          "làm choáng mục tiêu"};
    return kEffects.at(element);
}

// Finds the position whose entry is `element`. If entry 3 held 5, the answer for 5 would be 3. An
// element absent from the table gives the table's size, so callers should pass one that is listed.
int OvercomerOf(int element) {
    return static_cast<int>(std::ranges::find(Data::ZARN_KHAC, element) - Data::ZARN_KHAC.begin());
}

void DescribeElement(const Hero& hero, const ItemKind& kind, ZarnItem& view) {
    // Without a sect there is no element to name.
    if (!hero.HasSect()) {
        return;
    }
    const auto add = [&view](int element, std::string line) {
        // The tag for the client and the readable line are added together so that they stay in
        // step.
        view.affix += fmt::format(";ELEM:{}", element);
        view.affixText.push_back(std::move(line));
    };
    const int own = hero.OwnSect().element;
    const int feared = OvercomerOf(own);
    // The slot is tested first, so the tier is read only for a weapon here and only for armour
    // below.
    if (kind.family->slot == kWeaponSlot && kind.tier->element.blow > 0) {
        add(own, fmt::format("Hệ phụ {} ({})", Data::ZARN_ELEM_NAME.at(own), EffectOfWeapon(own)));
    }
    if (kind.family->slot == kArmourSlot && kind.tier->element.resistance > 0) {
        add(feared, fmt::format("Hệ phụ kháng {}", Data::ZARN_ELEM_NAME.at(feared)));
    }
}

}  // namespace Orvessa::Keepwright::Server
