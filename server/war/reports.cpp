/*
 * Turns the state of a war into what each player is sent. WriteMap describes the field to a player
 * who joins and fixes the scale in which hall health is told, so it must have run before a state
 * is written. Each tick Collect comes first: it takes the war's news, hands them to the viewers
 * and advances the tick count by which WriteTails then decides what is due. News wait with their
 * viewer until the next state carries them.
 */
#include "server/war/reports.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "net/wire/rooms/war.hpp"
#include "server/war/simulation/war.hpp"
#include "sim/war_map/war_field.hpp"

namespace Orvessa::Keepwright::Server {

using Kharu::Soldier;
using Kharu::Village;
using Kharu::War;

namespace {

constexpr int kMostSoldiers = 300;  ///< in one snapshot
constexpr int kTicksOfAState = 2;   ///< between two states of the field
// Collect and WriteTails both test the tick count against this, so an overview is sent in the very
// tick in which it was refreshed.
constexpr int kTicksOfAnOverview = 15;

// Limits the value before the cast, which would otherwise wrap: 40000 becomes 32767 and -5 becomes
// 0.
std::int16_t ToShort(int value) {
    return static_cast<std::int16_t>(Clamp(value, 0, 32767));
}

BfCodes::Npc NpcOf(int kind) {
    if (kind == WarKind::kCart) {
        return BfCodes::BK_CART;
    }
    if (KvRankOf(kind) == WarRank::Siege) {
        return BfCodes::BK_SIEGE;
    }
    return KV_UNITS[kind].ranged ? BfCodes::BK_ARCHER : BfCodes::BK_MELEE;
}

/// Players see one swing for each blow. It is told of three times, should one be lost.
bool HasJustStruck(const Soldier& soldier, const Kharu::Squad& squad) {
    // Six ticks, the span of three states. A soldier counts as having struck while his reload time
    // is still within that span of its full length.
    constexpr float kStrikeShows = 3 * kTicksOfAState * ZarnMpCore::DT;
    return soldier.reloadIn > squad.figures.reload - kStrikeShows;
}

BfNpcState StateOf(const War& war, const Soldier& soldier) {
    constexpr float kTurn = 256.0f;
    constexpr float kFullHealth = 255.0f;
    const Kharu::Squad& squad = war.troops.squads[soldier.squad];
    // A share of a full turn between -0.5 and 0.5, with 0 along z. The mask below wraps negative
    // ones into a byte: -0.25 gives -64, which becomes 192.
    const float turns = std::atan2(soldier.facing.x, soldier.facing.z) / (2 * kPi);
    const int kindAndTeam = NpcOf(squad.kind) | (soldier.team == 1 ? BfNpcState::kTeamBit : 0);
    return {
        .id = static_cast<std::int16_t>(soldier.id),
        .kindAndTeam = static_cast<std::uint8_t>(kindAndTeam),
        .x = ToBfUnits(soldier.at.x),
        .z = ToBfUnits(soldier.at.z),
        .health = Fit<std::uint8_t>(CeilToInt(kFullHealth * soldier.health / squad.figures.health)),
        .act = static_cast<std::uint8_t>(HasJustStruck(soldier, squad) ? 1 : 0),
        .yaw = static_cast<std::uint8_t>(RoundToInt(turns * kTurn) & 0xFF)};
}

/// Those nearest to either place. Whoever was `listed` last time stays unless he is much farther
/// than others, so that nobody at the edge comes and goes.
std::vector<BfNpcState> SoldiersNear(const War& war, MpPoint first, MpPoint second,
                                     std::vector<int>& listed) {
    // It scales squared distances, so the advantage in metres is its root, about 0.77: a listed
    // soldier 100 metres away competes like a new one at 77.
    constexpr float kStays = 0.6f;
    struct Near {
        float distance = 0.0f;
        const Soldier* soldier = nullptr;
    };
    std::vector<Near> near;
    for (const Soldier& soldier : war.troops.soldiers) {
        if (soldier.HoldsSlot()) {
            const float distance = std::min((soldier.at - first).SquaredLength(),
                                            (soldier.at - second).SquaredLength());
            // The search needs the ids in ascending order, which is why they are sorted again at
            // the end. The old list may be cleared only after this loop.
            const bool wasListed = std::ranges::binary_search(listed, soldier.id);
            near.push_back({wasListed ? kStays * distance : distance, &soldier});
        }
    }
    if (Count(near) > kMostSoldiers) {
        // Only splits the nearest 300 from the rest without ordering them, which is cheaper than a
        // full sort. The size check keeps the middle position inside the list.
        std::ranges::nth_element(near, near.begin() + kMostSoldiers, {}, &Near::distance);
        near.resize(kMostSoldiers);
    }
    std::vector<BfNpcState> states;
    listed.clear();
    for (const Near& each : near) {
        states.push_back(StateOf(war, *each.soldier));
        listed.push_back(each.soldier->id);
    }
    std::ranges::sort(listed);
    return states;
}

/// As a side hears of it. A hall that falls pays only the other.
BfEvent EventFor(const War& war, int team, const Kharu::News& news) {
    // For a fallen hall, b holds the plot's index plus CODE_BLD plus 1, so plot 4 comes as
    // CODE_BLD + 5. The type is tested first, since b of other news need not lead to a plot. The
    // losing side still gets the event, with a value of 0.
    const bool isLoss = news.type == BfCodes::BE_BDOWN &&
                        war.map.PlotTeam.at(news.b - BfCodes::CODE_BLD - 1) == team;
    return {.type = news.type,
            .a = static_cast<std::int16_t>(news.a),
            .b = static_cast<std::int16_t>(news.b),
            .value = ToShort(isLoss ? 0 : news.value),
            .x = ToBfUnits(news.at.x),
            .z = ToBfUnits(news.at.z)};
}

}  // namespace

// Makes room for a village that has no title yet. The reference holds only until the titles are
// resized again, here or in Collect.
VillageTitle& WarReports::TitleOf(int village) {
    titles_.resize(std::max(titles_.size(), static_cast<std::size_t>(village) + 1));
    return titles_[village];
}

void WarReports::NameVillage(int village, const std::string& name) {
    VillageTitle& title = TitleOf(village);
    // The version rises only when the name really changes, so naming a village the same again does
    // not mark its title as new.
    if (title.name != name) {
        title.name = name;
        ++title.version;
    }
}

void WarReports::WriteMap(const War& war, Packet& joined) {
    BfMap map{.bfSize = war.rules.teamSize, .bfL = war.map.SizeX, .bfW = war.map.SizeZ};
    // Has to be read before the loop, which fills the list. Later joiners get the figures of the
    // first call, so all clients measure halls on one scale even if a hall's health limit changes.
    const bool isFirst = hallHealth_.empty();
    for (int number = 0; number < Count(war.lords); ++number) {
        const Village& village = war.villages.all[number];
        const Kharu::House& hall = war.villages.houses[village.hall];
        if (isFirst) {
            // In blows as the news tell of them.
            hallHealth_.push_back(CeilToInt(hall.maxHealth / war.rules.strength.againstHalls));
        }
        map.structures.push_back({.id = Fit<std::uint8_t>(war.lords[number].plot + 1),
                                  .kind = BfCodes::BB_HALL,
                                  .team = Fit<std::uint8_t>(village.team),
                                  .place = hall.At(),
                                  .r = hall.Radius(),
                                  .maxHp = hallHealth_[number]});
    }
    for (int team = 0; team < Count(war.carts); ++team) {
        const Kharu::Cart& cart = war.carts[team];
        map.bfCart[team] = {cart.start, cart.depot};
        map.camps[team] = {.bfSpawn = cart.depot,
                           .bfKho = cart.depot,
                           .bfDepot = cart.start,
                           .bfGenPost = cart.depot};
    }
    map.bfMatchS = ToInt(war.rules.battleSeconds);
    joined.Write(WarMapHead::kTag);
    WriteLayout(joined,
                WarMapHead{.seed = kPlayedWarMap, .active = Fit<std::uint8_t>(war.rules.teamSize)});
    WriteBfMap(joined, map);
}

void WarReports::Collect(War& war, const Field& field) {
    constexpr float kInView = 90.0f;  // metres
    // One title for each lord, named or not, as the village reports are given the whole list.
    titles_.resize(war.lords.size());
    for (const RoomEvent& event : field.events) {
        if (event.kind == MpCodes::EV_DEATH) {
            ++scores_[event.target].deaths;
            ++scores_[event.source].kills;
            // Added before the news are taken below, so that kills go out with the news of the
            // same tick.
            war.news.push_back({.type = BfCodes::BE_KILL, .a = event.source, .b = event.target});
        }
    }
    // Leaves the war's list empty, so no item is handed out twice.
    const std::vector<Kharu::News> all = std::exchange(war.news, {});
    for (const RoomHero& hero : field.heroes) {
        if (hero.isBot) {
            continue;  // nobody looks
        }
        Viewer& viewer = viewers_[hero.who.account];
        std::ranges::copy_if(all, std::back_inserter(viewer.news), [&](const Kharu::News& news) {
            // Until a player has told where he looks, the distance is measured from the news to
            // itself. That is 0, so he hears of everything.
            return !news.isNear || Distance(viewer.view.value_or(news.at), news.at) < kInView;
        });
    }
    // Counts every tick, even with no players there, and before WriteTails reads the count.
    if (++ticks_ % kTicksOfAnOverview == 0) {
        overview_.Update(war);
    }
}

void WarReports::WriteTails(const War& war, const Field& field, const RoomHero& hero, int lord,
                            Packet& snapshot) {
    Viewer& viewer = viewers_[hero.who.account];
    if (ticks_ % kTicksOfAState == 0) {
        WriteState(war, field, hero, lord, viewer, snapshot);
    }
    // Sent once to each viewer, and again after BeginAnew has replaced him with a fresh one.
    if (std::exchange(viewer.isNew, false)) {
        WarArmyTail{.cap = ToShort(war.lords[lord].cap),
                    .sqMax = Fit<std::uint8_t>(war.rules.squads)}
            .Write(snapshot);
    }
    if (ticks_ % kTicksOfAnOverview == 0) {
        const WarOverviewTail squads = overview_.SquadsFor(war, lord);
        squads.Write(snapshot);
        WarOverview::OwnersOf(war, squads).Write(snapshot);
        WarOverview::CartsOf(war).Write(snapshot);
    }
    viewer.villages.Write(war, titles_, lord, snapshot);
}

std::vector<BfStructureState> WarReports::Halls(const War& war) const {
    constexpr double kJustNow = 0.2;  // seconds
    std::vector<BfStructureState> halls;
    for (int number = 0; number < Count(war.lords); ++number) {
        const Village& village = war.villages.all[number];
        const Kharu::House& hall = war.villages.houses[village.hall];
        // The lower limits keep a hall beaten below 0 at 0 and avoid a division by zero. A hall
        // with 250 of 1000 health and a told maximum of 334 gives 83.5, sent as 84.
        const float share = std::max(hall.health, 0.0f) / std::max(hall.maxHealth, 1.0f);
        const int flags = (village.fallen ? BfStructureState::DEAD : BfStructureState::ATTACKABLE) |
                          (war.seconds - village.attackedAt < kJustNow ? BfStructureState::HIT : 0);
        halls.push_back({.id = Fit<std::uint8_t>(war.lords[number].plot + 1),
                         .hp = CeilToInt(share * static_cast<float>(hallHealth_[number])),
                         .flags = static_cast<std::uint8_t>(flags)});
    }
    return halls;
}

void WarReports::WriteState(const War& war, const Field& field, const RoomHero& hero, int lord,
                            Viewer& viewer, Packet& snapshot) {
    const Score& score = scores_[hero.ent];
    // The result is asked first, so a decided war is over whatever else holds.
    const BfCodes::Phase phase = war.result          ? BfCodes::OVER
                                 : war.IsPreparing() ? BfCodes::PREPARING
                                                     : BfCodes::FIGHTING;
    const Kharu::Result result = war.result.value_or(Kharu::Result());
    BfTail tail;
    tail.state = {.bfPhase = phase,
                  .bfLeft = ToShort(CeilToInt(Kharu::SecondsLeft(war))),
                  .bfS0 = ToShort(Kharu::DestroyedPercent(war, 1)),
                  .bfS1 = ToShort(Kharu::DestroyedPercent(war, 0)),
                  .bfWin = Fit<std::uint8_t>(result.winner),
                  .bfWinReason = Fit<std::uint8_t>(result.reason),
                  .bfDeadT = ToShort(hero.downTicks),
                  .bfMaxHp = ToShort(hero.maxHealth),
                  .bfTeam = Fit<std::uint8_t>(hero.Team()),
                  .bfK = Fit<std::uint8_t>(score.kills),
                  .bfD = Fit<std::uint8_t>(score.deaths)};
    tail.structures = Halls(war);
    // Soldiers are picked around two places, the player's view and his hero. Before he has sent a
    // view, the gate of his own village takes its place.
    tail.npcs = SoldiersNear(war, viewer.view.value_or(war.villages.all[lord].gate), hero.Place(),
                             viewer.listedSoldiers);
    tail.heroes.emplace();
    for (const RoomHero& other : field.heroes) {
        const bool isHeld = other.isBot && other.who.account != 0;  // for an absent player
        tail.heroes->push_back({.ent = other.ent,
                                .maxHp = ToShort(other.maxHealth),
                                .flags = isHeld ? BfHeroExtra::kHeldByMachine : std::uint8_t{0}});
    }
    // What everybody hears of is not lost in the noise of a battle.
    std::ranges::stable_partition(viewer.news,
                                  [](const Kharu::News& news) { return !news.isNear; });
    // Empties the viewer's list while converting it, so each item goes into one state only.
    std::ranges::transform(
        std::exchange(viewer.news, {}), std::back_inserter(tail.events),
        [&](const Kharu::News& news) { return EventFor(war, war.lords[lord].team, news); });
    snapshot.Write(static_cast<std::uint8_t>(BfCodes::TAIL_STATE));
    WriteBfTail(snapshot, tail);
}

}  // namespace Orvessa::Keepwright::Server
