/*
 * Works out which squads each side can see and where fighting goes on, and cuts that down to what
 * one player is sent. Update rebuilds one list of sightings and one of fights for both sides
 * together. SquadsFor filters the sightings for one lord and adds current figures from the war, so
 * it lists no squads before the first Update. The owners are derived from a finished squads' tail,
 * while carts are read straight from the war, whether or not a side sees them.
 */
#include "server/war/overview.hpp"

#include <algorithm>
#include <functional>
#include <map>
#include <span>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Server {

using Kharu::Squad;
using Kharu::War;

namespace {

constexpr float kSight = 50.0f;  ///< metres from a squad, a general or a village of one's own

std::uint8_t Percent(float share) {
    return static_cast<std::uint8_t>(Clamp(CeilToInt(100 * share), 0, 100));
}

/// From where a side looks about.
std::vector<MpPoint> LookoutsOf(const War& war, int team) {
    std::vector<MpPoint> lookouts;
    for (const Kharu::Village& village : war.villages.all) {
        if (village.team == team && !village.fallen) {
            lookouts.push_back(village.centre);
        }
    }
    for (const Kharu::Lord& lord : war.lords) {
        if (lord.team == team && !lord.general.isDown) {
            lookouts.push_back(lord.general.at);
        }
    }
    // The first man looks out for his whole squad. This relies on living squads having at least
    // one man, since front() of an empty list is undefined. Carts are not skipped here, so they
    // look about too.
    for (const int number : war.troops.living) {
        const Squad& squad = war.troops.squads[number];
        if (squad.team == team) {
            lookouts.push_back(war.troops.soldiers[squad.men.front()].at);
        }
    }
    return lookouts;
}

// Without places the answer is no: a side that has no lookouts left sees no enemies, and the first
// fight of an update is listed.
bool IsNearAny(const std::vector<MpPoint>& places, MpPoint at, float reach) {
    return std::ranges::any_of(
        places, [&](MpPoint place) { return (place - at).SquaredLength() < reach * reach; });
}

/// Where somebody of the squad stands, as near to its middle as may be. Of two men, who are both as
/// near, it is always the same one.
MpPoint StandsAt(const War& war, const Squad& squad) {
    const MpPoint middle = war.troops.PlaceOf(squad);
    const auto at = [&](int slot) { return war.troops.soldiers[slot].at; };
    // Distances count in whole metres, so men 0.8 and 1.2 metres away both count as 1 and the
    // earlier in the list wins. Small steps thus seldom move the mark from man to man. The squad
    // must not be empty.
    return at(*std::ranges::min_element(
        squad.men, {}, [&](int slot) { return RoundToInt(Distance(at(slot), middle)); }));
}

/// Players' panels list kinds and pick squads in this order: the kind with the most troops first,
/// and of each the newest squad, which has yet to march.
void SortOwn(std::span<WarOverviewTail::Squad> own) {
    std::map<int, int> troops;
    for (const WarOverviewTail::Squad& squad : own) {
        troops[squad.kind] += KvPer(squad.kind);
    }
    // Reversing first and then sorting stably keeps the later squads of a kind in front. Kinds
    // with equal totals go by the lower number: 40 troops each of kinds 2 and 5 compare as (40,
    // -2) and (40, -5), so kind 2 leads.
    std::ranges::reverse(own);
    std::ranges::stable_sort(own, std::greater(), [&](const WarOverviewTail::Squad& squad) {
        return std::pair(troops[squad.kind], -squad.kind);
    });
}

WarSquadState StateOf(const War& war, const Squad& squad) {
    constexpr float kJustNow = 1.5f;  // seconds
    const int state = (squad.foughtSeconds < kJustNow ? WarSquadState::kFights : 0) |
                      (squad.hitSeconds < kJustNow ? WarSquadState::kIsHit : 0);
    return {.hp = Percent(war.troops.HealthOf(squad)),
            .state = static_cast<std::uint8_t>(state),
            .level = static_cast<std::uint8_t>(squad.level)};
}

}  // namespace

void WarOverview::Update(const War& war) {
    constexpr float kOneFight = 15.0f;  // metres
    constexpr float kJustNow = 1.5f;
    const std::array lookouts = {LookoutsOf(war, 0), LookoutsOf(war, 1)};
    squads_.clear();
    fights_.clear();
    for (const int number : war.troops.living) {
        const Squad& squad = war.troops.squads[number];
        if (squad.kind == WarKind::kCart) {
            continue;
        }
        Sighting sighting{.squad = number, .at = StandsAt(war, squad)};
        sighting.seenBy[squad.team] = true;
        // Sides are 0 and 1, so 1 minus the team is the other side, whose lookouts decide.
        sighting.seenBy[1 - squad.team] = IsNearAny(lookouts[1 - squad.team], sighting.at, kSight);
        squads_.push_back(sighting);
        // A fight close to a listed one adds no spot: squads fighting at 0, 10 and 20 metres along
        // a line, met in that order, leave spots at 0 and 20.
        if (squad.foughtSeconds < kJustNow && !IsNearAny(fights_, sighting.at, kOneFight)) {
            fights_.push_back(sighting.at);
        }
    }
}

WarOverviewTail WarOverview::SquadsFor(const War& war, int lord) const {
    const int team = war.lords[lord].team;
    WarOverviewTail tail{.spots = fights_, .gold = ToInt(war.lords[lord].gold)};
    // A squad may have fallen since they were seen.
    for (const Sighting& sighting : squads_) {
        // The place is from the last Update, but men and health are read from the war as it is
        // now.
        const Squad& squad = war.troops.squads[sighting.squad];
        if (!sighting.seenBy[team] || squad.men.empty()) {
            continue;
        }
        tail.squads.push_back({.at = sighting.at,
                               .team = static_cast<std::uint8_t>(squad.team),
                               .men = static_cast<std::uint8_t>(squad.men.size()),
                               .sid = static_cast<std::int16_t>(sighting.squad),
                               .kind = static_cast<std::uint8_t>(squad.kind)});
        if (squad.lord == lord) {
            tail.squads.back().own = StateOf(war, squad);
        }
    }
    const auto others = std::ranges::stable_partition(
        tail.squads, [&](const WarOverviewTail::Squad& squad) { return squad.own.has_value(); });
    SortOwn({tail.squads.begin(), others.begin()});
    return tail;
}

WarOwnersTail WarOverview::OwnersOf(const War& war, const WarOverviewTail& squads) {
    WarOwnersTail tail;
    for (const WarOverviewTail::Squad& squad : squads.squads) {
        const int lord = war.troops.squads[squad.sid].lord;
        // Nobody has to be ruled out first, because the lord serves as an index.
        if (lord != Squad::kNobody && war.lords[lord].general.ent != 0) {
            tail.owners.push_back(
                {.sid = squad.sid,
                 .owner = static_cast<std::uint8_t>(war.lords[lord].general.ent)});
        }
    }
    return tail;
}

WarCartsTail WarOverview::CartsOf(const War& war) {
    WarCartsTail tail;
    for (const Kharu::Cart& cart : war.carts) {
        if (cart.squad != 0) {
            const Squad& squad = war.troops.squads[cart.squad];
            tail.carts.push_back({.at = war.troops.PlaceOf(squad),
                                  .team = static_cast<std::uint8_t>(squad.team),
                                  .hp = Percent(war.troops.HealthOf(squad))});
        }
    }
    return tail;
}

}  // namespace Orvessa::Keepwright::Server
