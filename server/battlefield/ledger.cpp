/*
 * Keeps each hero's supplies, kills and glory, and handles what it buys and drinks.
 * BfLedger::Advance drops the records of heroes who have left, pays the regular supplies, and then
 * reads the tick's events and falls. Hits are noted by striker and tick, and a later death uses
 * those notes to find the killer and the helpers. Buying and drinking change the same records,
 * which Of creates on first use.
 */
#include "server/battlefield/ledger.hpp"

#include <algorithm>

#include "data/battlefield_shop.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kStreak = 3;  ///< kills that the whole field hears of

/// The last hero who struck the victim and still stands, while that counts; 0 is nobody.
int LastStriker(const Field& field, const BfRecord& victim, int since) {
    // Raising since to each accepted tick leaves the latest blow. With since 100 and blows 3:120,
    // 5:110, 7:120, striker 3 is taken, 5 is too old by then, and 7 wins the tie because the map
    // runs by rising id.
    int last = 0;
    for (const auto& [ent, tick] : victim.blows) {
        const RoomHero* striker = field.Find(ent);
        if (striker != nullptr && !striker->IsDown() && tick >= since) {
            since = tick;
            last = ent;
        }
    }
    return last;
}

}  // namespace

void BfLedger::Advance(Battleground& ground, Field& field) {
    // A hero who comes back after this starts afresh with the starting supplies. Its id can still
    // stand in the blows of others, so those ids are looked up in the field before they count.
    std::erase_if(records_, [&](const auto& entry) { return field.Find(entry.first) == nullptr; });
    // With a period of 100 ticks, tick 200 pays one supply to each record and tick 201 pays none.
    const bool isPayday = ground.tick % ToTicks(ground.rules.heroes.supplyEverySeconds) == 0;
    for (auto& [ent, record] : records_) {
        record.manaCdTicks = std::max(record.manaCdTicks - 1, 0);
        record.supplies += isPayday ? 1 : 0;
    }
    // The loop walks a copy, so that an event added while a death is counted cannot upset it.
    for (const RoomEvent& event : std::vector(field.events)) {
        if (event.kind == MpCodes::EV_HIT && event.source != 0) {
            // A later hit by the same striker overwrites the tick, so the assist window runs from
            // its last blow.
            Of(event.target).blows[event.source] = ground.tick;
        } else if (event.kind == MpCodes::EV_DEATH) {
            CountDeath(ground, field, event);
        }
    }
    for (const BfFall& fall : ground.falls) {
        CountFall(ground, field, fall);
    }
}

void BfLedger::CountDeath(Battleground& ground, Field& field, const RoomEvent& death) {
    const BfHeroRules& rules = ground.rules.heroes;
    if (RoomHero* victim = field.Find(death.target)) {
        victim->downTicks = ToTicks(rules.downSeconds);
    }
    // This reference stays good while Of adds other records below, because a std::map does not
    // move its entries.
    BfRecord& victim = Of(death.target);
    const int since = ground.tick - ToTicks(rules.assistSeconds);
    // A death without a source goes to the last striker in the window. At tick 1000 with a window
    // of 200 ticks, a blow from tick 850 counts and one from 790 does not.
    const int killer = death.source != 0 ? death.source : LastStriker(field, victim, since);
    ++victim.deaths;
    if (const RoomHero* hero = field.Find(killer)) {
        ground.teams.at(hero->Team()).points += rules.killPoints;
        CountKill(ground, killer, death.target);
    } else {
        ground.Announce(BfCodes::BE_KILL, 0, death.target, 0);
    }
    // Helpers are paid even when no hero gets the kill. Unlike the last striker, they may be down
    // themselves.
    for (const auto& [ent, tick] : victim.blows) {
        if (ent != killer && tick >= since && field.Find(ent) != nullptr) {
            BfRecord& helper = Of(ent);
            ++helper.assists;
            helper.supplies += rules.assistSupplies;
            helper.glory += ground.rules.glory.assist;
        }
    }
    // Cleared last: the loop above needs the blows, and CountKill needs the old streak to tell
    // that it has ended.
    victim.blows.clear();
    victim.streak = 0;
}

void BfLedger::CountKill(Battleground& ground, int killer, int victim) {
    BfRecord& record = Of(killer);
    ++record.kills;
    ++record.streak;
    record.supplies += ground.rules.heroes.killSupplies;
    record.glory += ground.rules.glory.kill;
    ground.Announce(BfCodes::BE_KILL, killer, victim, 0);
    // The exchange sets the flag and returns its old value, so just the first kill of the match
    // passes.
    if (!std::exchange(hasFirstBlood_, true)) {
        ground.Announce(BfCodes::BE_FIRSTBLOOD, killer, victim, 0);
    }
    if (record.streak >= kStreak) {
        ground.Announce(BfCodes::BE_STREAK, killer, 0, record.streak);
    }
    if (Of(victim).streak >= kStreak) {
        ground.Announce(BfCodes::BE_STREAKEND, killer, victim, Of(victim).streak);
    }
}

void BfLedger::CountFall(const Battleground& ground, const Field& field, const BfFall& fall) {
    const BfGloryRules& glory = ground.rules.glory;
    const bool isBuilding = BfCodes::IsStructure(fall.code);
    // The whole enemy team is paid for a building, even if no hero felled it. Glory goes to the
    // hero with the last blow.
    if (isBuilding) {
        GiveTeam(field, 1 - fall.team, ground.rules.structures.Of(fall.kind).supplies);
    }
    if (field.Find(fall.killer) == nullptr) {
        return;
    }
    BfRecord& killer = Of(fall.killer);
    // Zero for a building, as the killer has had its share through GiveTeam.
    killer.supplies += isBuilding ? 0 : ground.rules.soldiers.Of(fall.kind).supplies;
    killer.glory += isBuilding                      ? glory.structure
                    : fall.kind == BfCodes::BK_GEN  ? glory.general
                    : fall.kind == BfCodes::BK_CART ? glory.cart
                                                    : glory.soldier;
}

void BfLedger::GiveTeam(const Field& field, int team, int supplies) {
    for (const RoomHero& hero : field.heroes) {
        if (hero.Team() == team) {
            Of(hero.ent).supplies += supplies;
        }
    }
}

std::vector<BfGloryRow> BfLedger::Board(const Battleground& ground, const Field& field) {
    std::vector<BfGloryRow> board;
    for (const RoomHero& hero : field.heroes) {
        const BfRecord& record = Of(hero.ent);
        board.push_back({.ent = hero.ent,
                         .points = Fit<std::int16_t>(record.glory),
                         .kills = Fit<std::uint8_t>(record.kills),
                         .deaths = Fit<std::uint8_t>(record.deaths),
                         .assists = Fit<std::uint8_t>(record.assists),
                         .streak = Fit<std::uint8_t>(record.streak)});
    }
    // Heroes with equal points keep their order in the field.
    std::ranges::stable_sort(board, std::greater(), &BfGloryRow::points);
    // Equals share the title of the last of them, so at first nobody is a marshal.
    const std::vector<int>& ranks = ground.rules.glory.titleRanks;
    for (BfGloryRow& row : board) {
        const auto isNoWorse = [&](const BfGloryRow& other) { return other.points >= row.points; };
        // The title is the index of the first rank that is not below the number of rows at least
        // as good, this one included. With ranks 1, 3, 10 and points 50, 20, 20 the counts are 1,
        // 3, 3 and the titles 0, 1, 1. The ranks must ascend for the search to work.
        const auto title = std::ranges::lower_bound(ranks, std::ranges::count_if(board, isNoWorse));
        row.title = Fit<std::uint8_t>(static_cast<int>(title - ranks.begin()));
    }
    return board;
}

// ---- What a hero buys at its own spawn, and drinks

namespace {

// Held refers to the counter itself, in the hero or in its record, so Trade can raise it without
// knowing which.
struct Offer {
    const BfShop::Goods& goods;
    int& held;
};

std::optional<Offer> OfferTo(RoomHero& buyer, BfRecord& record, int item) {
    switch (item) {
        case BfCodes::POTION:
            return Offer{BfShop::kPotion, buyer.mover.pot};
        case BfCodes::SCROLL:
            return Offer{BfShop::kScroll, buyer.mover.scr};
        case BfCodes::MANA:
            return Offer{BfShop::kMana, record.mana};
        default:
            return std::nullopt;
    }
}

// The order of the checks decides which refusal is told: a poor buyer with a full bag hears FULL.
// Nothing changes until all three have passed.
BfCodes::Purchase Trade(const Battleground& ground, const RoomHero& buyer, BfRecord& record,
                        const Offer& offer) {
    if (!IsAtShop(ground, buyer)) {
        return BfCodes::NOT_AT_HOME;
    }
    if (offer.held >= offer.goods.most) {
        return BfCodes::FULL;
    }
    if (record.supplies < offer.goods.price) {
        return BfCodes::TOO_POOR;
    }
    record.supplies -= offer.goods.price;
    ++offer.held;
    return BfCodes::BOUGHT;
}

}  // namespace

bool IsAtShop(const Battleground& ground, const RoomHero& hero) {
    const MpPoint spawn = ground.map.camps.at(hero.Team()).bfSpawn;
    return !hero.IsDown() && Distance(hero.Place(), spawn) < BfShop::kReach;
}

void Buy(Battleground& ground, RoomHero& buyer, BfRecord& record, int item) {
    if (const auto offer = OfferTo(buyer, record, item)) {
        const BfCodes::Purchase result = Trade(ground, buyer, record, *offer);
        // Refusals are announced as well as purchases.
        ground.Announce(BfCodes::BE_BUY, buyer.ent, item, result, buyer.Place());
    }
}

void DrinkMana(Battleground& ground, RoomHero& drinker, BfRecord& record) {
    if (drinker.IsDown() || record.mana < 1 || record.manaCdTicks > 0) {
        return;
    }
    --record.mana;
    record.manaCdTicks = BfShop::kManaCooldown;
    HalveCooldowns(drinker);
    ground.Announce(BfCodes::BE_POT, 0, 0, 0, drinker.Place());
}

void BfPotions::Advance(Battleground& ground, Field& field) {
    for (RoomHero& hero : field.heroes) {
        // A cooldown that has risen since the last tick means that a potion was emptied. The new
        // value is stored even for a hero who is down, so that potion does not heal it later.
        const int before = std::exchange(cooldowns_[hero.ent], hero.mover.potCd);
        if (hero.mover.potCd > before && !hero.IsDown()) {
            const float healed =
                ground.rules.heroes.potionHeals * static_cast<float>(hero.maxHealth);
            // With a share of 0.25 and 200 at most, a hero at 170 would gain 50 but stops at 200.
            hero.health = std::min(hero.health + ToInt(healed), hero.maxHealth);
            ground.Announce(BfCodes::BE_POT, 0, 0, 0, hero.Place());
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
