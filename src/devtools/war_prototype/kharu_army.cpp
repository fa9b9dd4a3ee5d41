/*
 * Turns the player's list of units into squads of the fight and adds single troops to them later.
 * Room is counted in army slots, not in men. Gather must come before BuyOne, as it sets the cap
 * and the table of slots per kind that BuyOne checks against.
 */
#include "devtools/war_prototype/kharu_army.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "figures/troops/troop_library.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {

void KharuArmy::Gather(std::span<const Data::Unit> units, int capacity) {
    struct Troops {
        int count = 0;
        int level = 0;
    };
    OrderedMap<Data::UnitID, Troops> kinds;
    cap = capacity;
    int used = 0;
    for (const Data::Unit& unit : units) {
        if (!unit.ready && !unit.trained) {
            continue;
        }
        // At least one slot each, so that a unit listed with none still uses up room.
        const int slots = std::max(unit.hosing, 1);
        hosOf_[unit.id] = slots;
        if (std::ranges::count(owned, unit.id) == 0) {
            owned.push_back(unit.id);
        }
        // A unit that does not fit is passed over, but the loop goes on. With 8 of 10 slots used,
        // one of 5 stays out and a later one of 2 still fills the army.
        if (used + slots <= cap) {
            used += slots;
            Troops& troops = kinds[unit.id];
            ++troops.count;
            // The whole squad gets the best level among its men: levels 2 and 4 make a squad of
            // level 4.
            troops.level = std::max(troops.level, unit.level);
        }
    }
    for (const auto& [kind, troops] : kinds) {
        AddSquad(kind, troops.count, troops.level);
    }
    armyLog = fmt::format("quan that: {} loai, {} doi, {}/{} cho", Count(kinds), fight_.mine.size(),
                          used, cap);
    if (fight_.mine.empty()) {
        AddSquad(Data::UnitID::barbarian, Squad::kMostFigures, 1);
    }
    fight_.sel = fight_.mine.front();
}

Squad* KharuArmy::AddSquad(Data::UnitID kind, int count, int level) {
    const std::string* figures = TroopLibrary::KIND.Find(kind);
    return fight_.AddMine({.kind = figures ? *figures : "SOLDIER",
                           .label = ZARN_TempArt::TroopName(kind),
                           .uid = kind,
                           .count = count,
                           .level = level,
                           .hosing = SlotsOf(kind)});
}

int KharuArmy::SlotsOf(Data::UnitID kind) const {
    return hosOf_.ValueOr(kind, 1);
}

int KharuArmy::Used() const {
    int used = 0;
    for (const Squad* squad : fight_.mine) {
        used += squad->slots;
    }
    return used;
}

std::string KharuArmy::BuyOne(Data::UnitID kind) {
    const std::string name = ZARN_TempArt::TroopName(kind);
    const int slots = SlotsOf(kind);
    if (Used() + slots > cap) {
        return fmt::format("Hết chỗ: mỗi trận mang tối đa {} chỗ (đang {})", cap, Used());
    }
    const auto own = std::ranges::find(fight_.mine, kind, &Squad::uid);
    if (own != fight_.mine.end()) {
        constexpr float kLeastHealth = 0.5f;
        Squad& squad = **own;
        // The share of health is read before the squad grows and applied to maxHp after Stats. At
        // a quarter of its health it is lifted to half: with a new maxHp of 440, hp becomes 220.
        const float health = std::max(squad.Health(), kLeastHealth);
        ++squad.count;
        squad.slots += slots;
        squad.Stats();
        squad.hp = squad.maxHp * health;
        return "+1 " + name;
    }
    Squad* const raised = AddSquad(kind, 1, 1);
    if (!raised) {
        return fmt::format("Đã đủ {} đội quân", SquadFight::MAX_MINE);
    }
    fight_.sel = raised;
    return fmt::format("+1 {} ra cổng làng", name);
}

}  // namespace Orvessa::Keepwright
