/*
 * Keeps the monsters of one floor: brings them in, walks them about and says which of them strike.
 * In each tick Replace comes first and is the only step that adds or erases; Advance then moves
 * the living and gives pointers to the strikers, which hold until the next Replace. Harm to the
 * hero is left to the caller. Health and damage grow with the floor's strength, and a monster's
 * rank scales them further.
 */
#include "server/floors/monsters.hpp"

#include <algorithm>

#include "net/wire/battlefield/tail.hpp"
#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// For this long after a blow, State reports the monster as striking.
constexpr int kStrikeShows = 15;  // ticks

// A hero whose strength is S hits for about S / 10 and has about 2 S of health.
constexpr float kStrengthPerBlow = 10.0f;
constexpr float kHealthPerStrength = 2.0f;

}  // namespace

int Monster::Harm() const {
    // A damage of 20 under a weakness of 0.3 becomes 14.
    return RoundToInt(static_cast<float>(damage) * (weakTicks > 0 ? 1.0f - weakness : 1.0f));
}

void Monster::Suffer(const Data::ZarnHeroSlot& skill) {
    constexpr float kPercent = 100.0f;
    // The longer of the old and new time stays, so a short stun cannot cut a long one off.
    stunTicks = std::max(stunTicks, ToTicks(skill.stunSec));
    rootTicks = std::max(rootTicks, ToTicks(skill.rootSec));
    slowTicks = std::max(slowTicks, ToTicks(skill.slowSec));
    if (skill.weakenPct > 0.0f) {
        // The newest weakening replaces the old one whole, so that its length and its degree come
        // from the same skill.
        weakTicks = ToTicks(skill.weakenSec);
        weakness = skill.weakenPct / kPercent;
    }
}

TowerMonster Monster::State() const {
    constexpr float kFull = 255.0f;
    // Full health is 255. Rounding up keeps a living monster at 1 or more, so 0 means dead. The
    // kind shares its byte with the two rank bits and must stay below them.
    return {.id = Fit<std::int16_t>(id),
            .flags = static_cast<std::uint8_t>(kind + (isElite ? TowerMonster::kEliteBit : 0) +
                                               (isBoss ? TowerMonster::kBossBit : 0)),
            .x = ToBfUnits(place.x),
            .z = ToBfUnits(place.z),
            .health = Fit<std::uint8_t>(CeilToInt(kFull * health / mostHealth)),
            .act = static_cast<std::uint8_t>(strikeTicks > 0 ? 1 : 0),
            .yaw = yaw};
}

Monster* Monsters::Find(int code) {
    const auto found = std::ranges::find(all_, code - Monster::kFirstCode, &Monster::id);
    // A dead monster stays in the list for a while, but can no longer be found by its code.
    return found != all_.end() && found->Lives() ? &*found : nullptr;
}

const MonsterRank& Monsters::RankOf(const Monster& monster) const {
    // Static, because a reference to it is given away.
    static const MonsterRank usual;
    return monster.isBoss ? rules_.boss : monster.isElite ? rules_.elite : usual;
}

float Monsters::RadiusOf(const Monster& monster) const {
    return rules_.kinds.at(monster.kind).radius * RankOf(monster).size;
}

float Monsters::SpeedOf(const Monster& monster) const {
    const float slowed = monster.slowTicks > 0 ? ZarnMpCore::SLOW_MUL : 1.0f;
    // A root outweighs a slow. It stops the walking only, and a hero within reach is still struck.
    return monster.rootTicks > 0 ? 0.0f : rules_.kinds.at(monster.kind).speed * slowed;
}

std::vector<RoomTarget> Monsters::Targets() const {
    std::vector<RoomTarget> targets;
    for (const Monster& monster : all_) {
        if (monster.Lives()) {
            targets.push_back({.code = Monster::kFirstCode + monster.id,
                               .place = monster.place,
                               .radius = RadiusOf(monster)});
        }
    }
    return targets;
}

std::vector<Monster*> Monsters::Advance(Field& field, const RoomHero& hero) {
    std::vector<Monster*> striking;
    for (Monster& monster : all_) {
        for (int Monster::* ticks :
             {&Monster::coolTicks, &Monster::strikeTicks, &Monster::stunTicks, &Monster::rootTicks,
              &Monster::slowTicks, &Monster::weakTicks}) {
            monster.*ticks = std::max(monster.*ticks - 1, 0);
        }
        // An angry monster can follow a hero who hit it from beyond its usual sight.
        const float sight = monster.isAngry ? 2 * rules_.farthest : rules_.sight;
        // The counters have run already, so a stun with 1 tick left ends now and the monster acts.
        // A stunned one does not step aside either.
        if (!monster.Lives() || monster.stunTicks > 0) {
            continue;
        }
        if (hero.IsDown() || Distance(monster.place, hero.Place()) > sight) {
            // Once the hero is down or out of sight it calms, and needs the usual sight or a new
            // blow to come back.
            monster.isAngry = false;
            Roam(field, monster);
        } else if (Hunt(field, hero, monster)) {
            striking.push_back(&monster);
        }
        MakeRoom(field, hero, monster);
    }
    return striking;
}

/// A newcomer steps aside for those who were there before, and everyone for the hero, who would
/// hide what stands inside him.
void Monsters::MakeRoom(const Field& field, const RoomHero& hero, Monster& monster) const {
    constexpr float kPace = 1.5f;  // metres a second
    constexpr float kHeroRadius = 0.5f;
    const auto stepAway = [&](MpPoint from, float radius) {
        const MpPoint apart = monster.place - from;
        const float room = RadiusOf(monster) + radius;
        if (apart.SquaredLength() < room * room) {
            // Two at the very same point have no direction between them, so one goes along x.
            const MpPoint way = apart == MpPoint() ? MpPoint{1.0f, 0.0f} : Direction(apart);
            monster.place =
                WalkToward(field, /*team=*/1, monster.place, monster.place + way, kPace);
        }
    };
    for (const Monster& other : all_) {
        // Of each pair only the one with the higher id moves; otherwise both would give way at
        // once.
        if (other.id < monster.id && other.Lives()) {
            stepAway(other.place, RadiusOf(other));
        }
    }
    if (!hero.IsDown()) {
        stepAway(hero.Place(), kHeroRadius);
    }
}

void Monsters::Roam(Field& field, Monster& monster) const {
    constexpr float kRange = 3.0f;
    constexpr float kNear = 0.3f;
    constexpr float kPace = 0.35f;          // of its speed
    constexpr float kSetsOutAgain = 0.01f;  // in each tick
    if (Distance(monster.place, monster.goal) > kNear) {
        monster.yaw = ToYaw(monster.goal - monster.place);
        const float speed = SpeedOf(monster) * kPace;
        const MpPoint next = WalkToward(field, /*team=*/1, monster.place, monster.goal, speed);
        const bool isStuck = next == monster.place;
        monster.place = next;
        // Giving up a goal behind an obstacle lets it choose another later, instead of pushing on
        // for ever.
        monster.goal = isStuck ? monster.place : monster.goal;
    } else if (field.random.Chance(kSetsOutAgain)) {
        // Chosen around its home and not around where it stands, so that it does not drift away
        // over time.
        monster.goal = FreePlace(field, monster.home, 0.0f, kRange);
    }
}

/// Gives whether it strikes.
bool Monsters::Hunt(const Field& field, const RoomHero& hero, Monster& monster) const {
    const MonsterKind& kind = rules_.kinds.at(monster.kind);
    monster.yaw = ToYaw(hero.Place() - monster.place);
    // Measured from the monster's edge: 2.5 away with a radius of 0.6 leaves 1.9, which a reach of
    // 2 covers.
    if (Distance(monster.place, hero.Place()) - RadiusOf(monster) > kind.reach) {
        const ZarnMpGrid* grid = field.Grid();
        const bool isClear = grid == nullptr || grid->Clear(monster.place, hero.Place(), 1);
        // Straight ahead if the way is clear, else the next step of a path. When no path is found
        // it heads for the hero all the same.
        const MpPoint way =
            isClear ? hero.Place()
                    : grid->PathStep(monster.place, hero.Place(), 1).value_or(hero.Place());
        monster.place = WalkToward(field, /*team=*/1, monster.place, way, SpeedOf(monster));
        return false;
    }
    if (monster.coolTicks > 0) {
        return false;
    }
    monster.coolTicks = ToTicks(kind.everySeconds);
    monster.strikeTicks = kStrikeShows;
    return true;
}

void Monsters::Replace(Field& field, const RoomHero& hero, bool bossIsDue) {
    // A dead monster is marked in one Replace and erased in the next, so a snapshot in between can
    // still show it with no health.
    std::erase_if(all_, [](const Monster& monster) { return monster.wasMourned; });
    for (Monster& monster : all_) {
        monster.wasMourned = !monster.Lives();
    }
    // Read before the boss is added, since Add changes lastId_ and the first filling below would
    // not happen.
    const bool isNew = lastId_ == 0;
    const auto anywhere = [&] {
        return FreePlace(field, field.Centre(), rules_.nearest, rules_.farthest);
    };
    const bool hasBoss = std::ranges::any_of(
        all_, [](const Monster& monster) { return monster.isBoss && monster.Lives(); });
    if (bossIsDue && !hasBoss) {
        Add(field, isNew ? anywhere() : PlaceNear(field, hero), /*isBoss=*/true);
    }
    // A boss added above counts: of 8 places, 7 are left for the others.
    while (isNew && std::ssize(all_) < plan_.monsters) {
        Add(field, anywhere(), /*isBoss=*/false);
    }
    // The wait runs only while a place is free, and one monster comes at a time.
    if (std::ssize(all_) < plan_.monsters && --waitTicks_ <= 0) {
        waitTicks_ = ToTicks(rules_.respawnSeconds);
        Add(field, PlaceNear(field, hero), /*isBoss=*/false);
    }
}

/// So that a hero who attacks by itself finds the next one.
MpPoint Monsters::PlaceNear(Field& field, const RoomHero& hero) const {
    constexpr float kInView = 6.5f;
    return FreePlace(field, hero.Place(), rules_.sight, kInView);
}

void Monsters::Add(Field& field, MpPoint place, bool isBoss) {
    constexpr int kHighestId = 20'000;  // below the codes of structures
    const int pick = field.random.Range(0, Count(plan_.kinds));
    // Ids go from 1 to 20000 and then start at 1 again. They never return to 0, which would look
    // like a new floor to Replace.
    Monster monster{.id = lastId_ = lastId_ % kHighestId + 1,
                    .kind = isBoss ? rules_.bossKind : plan_.kinds.at(pick),
                    .isElite = !isBoss && field.random.Chance(rules_.eliteChance),
                    .isBoss = isBoss};
    const MonsterKind& kind = rules_.kinds.at(monster.kind);
    const MonsterRank& rank = RankOf(monster);
    monster.home = monster.place = monster.goal = place;
    // On a floor of strength 200 a blow is 20, so a kind with 5 blows of health gets 100 at a rank
    // of 1.
    monster.mostHealth = monster.health = kind.health * rank.health * strength_ / kStrengthPerBlow;
    // A kind's damage is a share of the hero's health: at strength 200 that is 400, and 0.05 of it
    // is 20. At least 1 is dealt, however weak the floor.
    monster.damage =
        std::max(1, RoundToInt(kind.damage * rank.damage * strength_ * kHealthPerStrength));
    all_.push_back(monster);
}

MpPoint Monsters::FreePlace(Field& field, MpPoint around, float nearest, float farthest) const {
    constexpr int kTries = 20;
    constexpr int kDegrees = 360;
    for (int i = 0; i < kTries; ++i) {
        const MpPoint way = ZarnMpCore::DirectionOf(field.random.Range(0, kDegrees));
        const MpPoint place = Toward(
            field.Centre(), around + way * field.random.Range(nearest, farthest), rules_.farthest);
        if (field.Grid() == nullptr || !field.Grid()->Hit(place, 1)) {
            return place;
        }
    }
    // After 20 blocked tries the middle of the search is taken as it is, without a look at the
    // grid.
    return around;
}

}  // namespace Orvessa::Keepwright::Server
