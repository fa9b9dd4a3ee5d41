// The lines in which the combat phases describe skills and a battle.
#pragma once

#include <string>

#include "combat/controls/hero_link.hpp"
#include "core/format.hpp"
#include "core/strings.hpp"
#include "data/hero_state.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// One text for each element, joined.
template <class Range, class Describe>
std::string JoinEach(const Range& range, std::string_view separator, Describe describe) {
    std::vector<std::string> texts;
    for (const auto& element : range) {
        texts.emplace_back(std::invoke(describe, element));
    }
    return Strings::Join(texts, separator);
}

/// "co_<tag>_<what>", for a picture.
std::string TaggedName(std::string_view what);

/// "ACTIVE[a,b] PASSIVE[] AURA[]" of the held state, or "-".
std::string LoadoutStr();
/// A slot's skill with its reach and its effects.
std::string SlotStr(const Data::ZarnHeroSlot& skill);

/// What the hero's skills have done in the battle at hand, or "-".
std::string CoStat();
/// The accepted casts of each slot: "2,0,1,0".
std::string CastsBySlotStr();
/// "12.50,3.25".
std::string PointStr(Vec2 point);
std::string_view StateName(Combat::BtnState state);

}  // namespace Orvessa::Keepwright
