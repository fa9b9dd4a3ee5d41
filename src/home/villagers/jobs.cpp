/*
 * Fills a town with people, finds their workplaces and steps its soldiers. Populate houses
 * villagers first, then guards, archers and sparrers in the home town, and all of them pass
 * through Settle, which gives them a body before they join the crowd. AssignJob picks buildings by
 * trade, while WorkSpot, Plaza and GuardPost turn a person's number or lane, or the crowd's luck,
 * into a place to stand. Guard and Spar then move the soldiers between those places through
 * Crowd::Go. Since the random numbers come from one seeded source, the order of the draws decides
 * how the town turns out.
 */
#include "home/villagers/jobs.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "home/villagers/routine.hpp"

namespace Orvessa::Keepwright {

// ---- Work

namespace {

/// The types of building that a trade works in and carries to, the best first.
struct Job {
    std::string_view kind;
    std::vector<std::string_view> work{};
    std::vector<std::string_view> deliver{};
};

// Built once and kept, so that AssignJob can compare an iterator from one call with the end from
// another.
const std::vector<Job>& Jobs() {
    static const std::vector<Job> jobs = {
        {.kind = "WORKER", .work = {"GOLD_MINE"}, .deliver = {"WAREHOUSE", "HALL"}},
        {.kind = "FARMER", .work = {"FARM"}, .deliver = {"GRANARY", "HALL", "WAREHOUSE"}},
        {.kind = "BLACKSMITH", .work = {"BLACKSMITH"}},
        {.kind = "PORTER", .work = {"GRANARY", "FARM"}, .deliver = {"HALL", "WAREHOUSE"}}};
    return jobs;
}

// Measures from the person's home, door to door, so `civ.home` must be set. Sites that are not
// alive or cannot be reached from home are passed over, and on a tie the earlier site stays.
SitePtr Nearest(const TownMap& town, const Civ& civ, std::string_view type) {
    SitePtr nearest;
    for (const SitePtr& site : town.SitesOf({type})) {
        const auto away = [&](const SitePtr& other) {
            return Distance(other->door, civ.home->door);
        };
        if (site->Alive() && (!nearest || away(site) < away(nearest)) &&
            town.AreConnected(site->doorOut, civ.home->doorOut)) {
            nearest = site;
        }
    }
    return nearest;
}

SitePtr NearestOf(const TownMap& town, const Civ& civ, const std::vector<std::string_view>& types) {
    // The order of types outweighs distance: a worker delivers to a warehouse across the town even
    // with the hall next door, and turns to the hall only when no warehouse qualifies.
    for (const std::string_view type : types) {
        if (const SitePtr site = Nearest(town, civ, type)) {
            return site;
        }
    }
    return nullptr;
}

}  // namespace

void AssignJob(const TownMap& town, Civ& civ) {
    // Both places are written on every call, so none is left over from before. A plain villager is
    // not in the table and gets null for both, and a blacksmith gets no place to deliver to.
    const auto job = std::ranges::find(Jobs(), civ.kind, &Job::kind);
    const bool hasTrade = job != Jobs().end();
    civ.work = hasTrade ? NearestOf(town, civ, job->work) : nullptr;
    civ.deliver = hasTrade ? NearestOf(town, civ, job->deliver) : nullptr;
}

Vec2 WorkSpot(Crowd& crowd, const Civ& civ) {
    if (!civ.work) {
        return Plaza(crowd, civ);
    }
    const Vec2 door = civ.work->doorOut;
    const Vec2 out = OutDir(civ.work->doorSide);
    // Numbers give three columns, -1, 0 and 1: id 4 stands in the middle, and id 5 in column 1.
    const auto column = static_cast<float>(civ.id % 3 - 1);
    if (civ.Is("FARMER")) {  // in two rows before the field
        // Parity picks the row, so columns and rows together make six places. Farmer 5 stands 0.8
        // to the left of the door's outward direction and 1.1 out from it.
        const float row = civ.id % 2 == 0 ? 0.5f : 1.1f;
        return door + LeftOf(out) * (0.8f * column) + out * row;
    }
    if (civ.Is("BLACKSMITH")) {
        return door + LeftOf(out) * 0.6f;
    }
    return door + (civ.Is("WORKER") ? Vec2(0.55f * column, -0.15f) : Vec2(civ.lane, 0));
}

// Tries random spots in a square of ten cells a side around the core, taking the first that is
// free, inside the grid and reachable from where the person is. After twenty misses they get the
// spot outside their own home.
Vec2 Plaza(Crowd& crowd, const Civ& civ) {
    constexpr int kTries = 20;
    constexpr float kReach = 5;
    const TownMap& town = crowd.town;
    for (int i = 0; i < kTries; ++i) {
        // Drawn in separate statements because C++ leaves the order of evaluating arguments open,
        // and x and y could otherwise trade their numbers.
        const float x = crowd.random.Range(-kReach, kReach);
        const float y = crowd.random.Range(-kReach, kReach);
        const Vec2 spot = town.Core() + Vec2(x, y);
        if (town.IsFree(CellAt(spot)) && town.grid.IsInside(CellAt(spot)) &&
            town.AreConnected(spot, civ.pos)) {
            return spot;
        }
    }
    return civ.home->doorOut;
}

// ---- Who lives there

namespace {

/// The villagers' trades in turn.
constexpr std::string_view ROSTER[] = {"WORKER",   "FARMER",   "BLACKSMITH", "PORTER",   "WORKER",
                                       "FARMER",   "VILLAGER", "PORTER",     "WORKER",   "FARMER",
                                       "VILLAGER", "WORKER",   "FARMER",     "PORTER",   "VILLAGER",
                                       "WORKER",   "FARMER",   "BLACKSMITH", "VILLAGER", "PORTER"};

/// The work clip of a trade; the rest do their body's usual work.
std::string WorkKey(const Civ& civ) {
    if (civ.Is("WORKER")) {
        return "DIG";
    }
    if (civ.Is("FARMER")) {
        return "HARVEST";
    }
    return civ.Is("BLACKSMITH") ? "HAMMER" : "";
}

void Embody(Crowd& crowd, Civ& civ) {
    constexpr float kFullTurn = 360;
    civ.body = Body::Load(civ.bodyKey);
    // A key without a model falls back to the "MALE" body. `bodyKey` keeps the key that was asked
    // for.
    if (!civ.body->src) {
        civ.body = Body::Load("MALE");
    }
    // baseWork keeps the trade's clip, since SwapWork changes only workClip.
    civ.workClip = civ.baseWork = civ.body->Work(WorkKey(civ));
    civ.stature = crowd.random.Range(0.96f, 1.04f);
    civ.yaw = crowd.random.Range(0.0f, kFullTurn);
    // A random start keeps people in the same clip from moving in step.
    civ.actT = crowd.random.Range(0.0f, 3.0f);
}

/// Puts someone on the map who is yet to choose where to go.
void Settle(Crowd& crowd, Civ civ, Vec2 place) {
    // Both places are set alike, so that the first step does not see a jump from the origin.
    civ.pos = civ.lastPos = crowd.town.FreePoint(place);
    Embody(crowd, civ);
    // Adding to the vector can move everyone in it, so references to earlier people must not be
    // held across this call.
    crowd.civs.push_back(std::move(civ));
}

void AddVillager(Crowd& crowd, const SitePtr& home, int index, const std::string& womanBody) {
    constexpr float kBetweenDepartures = 0.35f;
    // The roster of twenty starts over, so villager 21 is a farmer like villager 1.
    const std::string_view kind = ROSTER[index % Count(ROSTER)];
    Civ civ{.id = index,
            .kind = std::string(kind),
            .bodyKey = kind == "VILLAGER" ? womanBody : "MALE",
            .home = home,
            .speedMul = crowd.random.Range(0.92f, 1.08f),
            .lane = 0.11f * static_cast<float>(index % 5 - 2),
            .dur = 0.5f + kBetweenDepartures * static_cast<float>(index)};
    // Needs the kind and the home, which are set above.
    AssignJob(crowd.town, civ);
    const float x = crowd.random.Range(-0.6f, 0.6f);
    const float y = crowd.random.Range(-0.4f, 0.0f);
    Settle(crowd, std::move(civ), home->doorOut + Vec2(x, y));
}

/// A guard's post by the gate, or an archer's by a watchtower. `atHall` asks for the guard's second
/// one, which nobody keeps in danger.
Vec2 GuardPost(const Crowd& crowd, const Civ& civ, bool atHall) {
    const TownMap& town = crowd.town;
    const SitePtr gate = town.First("GATE");
    const SitePtr hall = town.First("HALL");
    const Vec2 core = town.grid.CoreCell;
    // Points from the gate to the core. Without a gate, a fixed direction and the core itself
    // stand in.
    const Vec2 inward = gate ? Normalized(core - gate->door) : Vec2(0, -1);
    const Vec2 aside = LeftOf(inward);
    const Vec2 base = gate ? gate->door + inward * 1.6f : core;

    if (civ.Is("ARCHER")) {
        // Odd numbers stand on one side and even ones on the other. With two towers, archer 103
        // takes the second, 0.4 cells aside; without towers, they flank the base by 1.8.
        const float sign = civ.id % 2 != 0 ? 1.0f : -1.0f;
        const std::vector<SitePtr> towers = town.SitesOf({"WATCHTOWER"});
        return towers.empty() ? base + aside * (sign * 1.8f)
                              : towers[civ.id % Count(towers)]->doorOut + aside * (sign * 0.4f);
    }
    // Danger overrides `atHall`, so even a guard due at the hall is given the gate.
    if (hall && atHall && !crowd.Danger()) {
        return hall->doorOut + aside * (civ.lane * 4) +
               Normalized(hall->doorOut - hall->door) * 0.8f;
    }
    // Lanes of -0.2, 0 and 0.2 spread the guards to 0.6 cells either side of the middle.
    return base + aside * (civ.lane * 3);
}

void AddGuard(Crowd& crowd, const SitePtr& home, int index, bool isArcher) {
    constexpr int kFirstGuard = 100;
    Civ civ{.id = kFirstGuard + index,
            .kind = isArcher ? "ARCHER" : "GUARD",
            .bodyKey = isArcher ? "NPC_ARCHER" : "NPC_SOLDIER",
            .home = home,
            .speedMul = crowd.random.Range(0.95f, 1.05f),
            .lane = 0.2f * static_cast<float>(index % 3 - 1),
            .st = St::SOCIAL_IDLE,
            .dur = crowd.random.Range(1.0f, 4.0f)};
    // Worked out before the civ is moved into Settle, as GuardPost reads its number, kind and
    // lane.
    const Vec2 post = GuardPost(crowd, civ, /*atHall=*/false);
    Settle(crowd, std::move(civ), post);
}

/// Two pairs on the side of the army camp that has the most room.
void SpawnSparrers(Crowd& crowd) {
    constexpr int kFirstSparrer = 200;
    const auto camp = std::ranges::find_if(crowd.town.sites, [](const SitePtr& site) {
        return !site->decor && site->asset == "W_TRAIQUAN";
    });
    if (camp == crowd.town.sites.end()) {
        Log::Info("[CITY] khong co Trai Quan -> khong co thao truong");
        return;
    }
    const CityGrid::Yard yard = crowd.town.grid.OpenSide(**camp);
    // The yard's direction turned by a quarter, so it runs along the side of the camp.
    const Vec2 across(-yard.direction.y, yard.direction.x);
    constexpr int kSparrers = 4;
    for (int i = 0; i < kSparrers; ++i) {
        const auto pair = static_cast<float>(i / 2);
        const Vec2 middle =
            yard.center + across * (pair == 0 ? -0.95f : 0.95f) + yard.direction * (0.35f * pair);
        // When the middle of a pair is blocked, both partners shift 1.2 further out and stay
        // together.
        const Vec2 place =
            crowd.town.IsFree(CellAt(middle)) ? middle : middle + yard.direction * 1.2f;
        // Partners stand 0.68 cells apart, before FreePoint adjusts either of them.
        const Vec2 spot = crowd.town.FreePoint(place + across * (i % 2 == 0 ? -0.34f : 0.34f));
        Settle(crowd,
               {.id = kFirstSparrer + i,
                .kind = "SPARRER",
                .bodyKey = "NPC_SOLDIER",
                .home = *camp,
                .workSpot = spot,
                .st = St::SOCIAL_IDLE},
               spot);
        // Replaces the random start that Embody gave, so the four are evenly 0.7 seconds apart.
        crowd.civs.back().actT = 0.7f * static_cast<float>(i);
    }
    Log::Info("[CITY] thao truong: {} linh tap vo truoc Trai Quan", kSparrers);
}

}  // namespace

Crowd Populate(TownMap town, const CrowdSize& size, float now) {
    Crowd crowd{.town = std::move(town), .LevelSince = now, .now = now, .battleT0 = now};
    const std::vector<SitePtr> houses = crowd.town.SitesOf({"HOUSE", "HALL"});
    // Everyone needs a home, so a town without houses or a hall stays empty.
    if (houses.empty()) {
        return crowd;
    }
    for (int i = 0; i < size.villagers; ++i) {
        // Homes are handed out in turn: with three of them, villager 7 lives in the second.
        AddVillager(crowd, houses[i % Count(houses)], i, size.womanBody);
    }
    if (crowd.town.isHome) {
        for (int i = 0; i < size.guards + size.archers; ++i) {
            // Archers carry on the guards' numbering: after three guards, the first archer is 103.
            AddGuard(crowd, houses.front(), i, /*isArcher=*/i >= size.guards);
        }
        if (size.sparrers) {
            SpawnSparrers(crowd);
        }
    }
    return crowd;
}

// ---- Soldiers

namespace {

void CallToPost(const Crowd& crowd, Civ& civ) {
    civ.watch = Watch::Called;
    crowd.Go(civ, St::TRAVEL_TO_WORK, GuardPost(crowd, civ, /*atHall=*/false));
}

void Patrol(const Crowd& crowd, Civ& civ) {
    civ.watch = Watch::Peaceful;
    crowd.Go(civ, St::TRAVEL_TO_WORK, GuardPost(crowd, civ, /*atHall=*/civ.loops % 2 != 0));
}

void TakePost(Crowd& crowd, Civ& civ) {
    civ.watch = crowd.Danger() ? Watch::Holding : Watch::Peaceful;
    civ.st = St::SOCIAL_IDLE;
    civ.t = 0;
    civ.dur = crowd.random.Range(5.0f, 9.0f);
    civ.FaceTo(crowd.Danger() ? crowd.ThreatDir(civ.pos) : crowd.town.grid.CoreCell);
}

void KeepPost(const Crowd& crowd, Civ& civ) {
    constexpr float kLastLook = 1;
    if (crowd.Danger()) {
        // Turning is repeated on every step, so the guard follows the nearest enemy as it changes.
        civ.FaceTo(crowd.ThreatDir(civ.pos));
        if (civ.watch != Watch::Holding) {
            CallToPost(crowd, civ);
        }
    } else if (civ.watch == Watch::Holding) {
        civ.watch = Watch::Peaceful;
        // The watch ends with one more second at the post, after which a guard goes on patrol.
        // Archers fail the check on the kind below and stay.
        civ.t = 0;
        civ.dur = kLastLook;
    } else if (civ.t >= civ.dur && civ.Is("GUARD")) {
        ++civ.loops;
        Patrol(crowd, civ);
    }
}

void LeaveYard(const Crowd& crowd, Civ& civ) {
    if (civ.hidden) {
        return;
    }
    // Go is called once only; on later steps the state is already RETURN_HOME, and the walk goes
    // on until it ends indoors.
    if (civ.st != St::RETURN_HOME) {
        crowd.Go(civ, St::RETURN_HOME, civ.home->doorOut);
    } else if (civ.Arrived()) {
        civ.hidden = true;
    }
}

void ComeOut(const Crowd& crowd, Civ& civ) {
    if (civ.hidden) {
        // Someone inside starts again from the door, while one still on the way turns round where
        // they are.
        civ.pos = civ.lastPos = crowd.town.FreePoint(civ.home->doorOut);
    }
    crowd.Go(civ, St::TRAVEL_TO_WORK, civ.workSpot);
}

/// Two partners have the numbers 2n and 2n + 1.
void FacePartner(const Crowd& crowd, Civ& civ) {
    const auto partner = std::ranges::find(crowd.civs, civ.id ^ 1, &Civ::id);
    // A sparrer whose partner is not in the crowd keeps their heading.
    if (partner != crowd.civs.end()) {
        civ.FaceTo(partner->pos);
    }
}

/// Blows and pauses follow each other; the second partner is two of them ahead.
Ref<AnimationClip> NextMove(const Civ& civ) {
    constexpr std::string_view kRound[] = {"ATTACK", "ATTACK2", "HIT", "", ""};
    // Counts on from `t`, which Go sets back to 0, so a return to the yard begins the round
    // afresh. The empty names at the end are the pauses.
    const int move = (ToInt(civ.t) + 2 * (civ.id % 2)) % Count(kRound);
    return civ.body ? civ.body->Knows(std::string(kRound[move])) : nullptr;
}

void StartMove(Crowd& crowd, Civ& civ) {
    float seconds = crowd.random.Range(0.7f, 1.3f);
    const Ref<AnimationClip> clip = NextMove(civ);
    // Ends the previous move before the new one is set, so that it cannot undo the new clip.
    EndLife(civ);
    civ.act = C_IDLE;
    if (clip) {
        civ.lifeMode = LifeMode::Sparring;
        civ.SwapWork(clip);
        civ.actT = 0;
        seconds = Clamp(clip->length, 0.6f, 1.6f);
    }
    civ.lifeUntil = crowd.now + seconds;
    // Moves the round on by the length of the blow, or by a whole place for a pause.
    civ.t += clip ? seconds : 1;
}

}  // namespace

void Guard(Crowd& crowd, Civ& civ) {
    civ.hidden = false;
    if (civ.st == St::SOCIAL_IDLE) {
        KeepPost(crowd, civ);
    } else if (civ.st != St::TRAVEL_TO_WORK) {
        Patrol(crowd, civ);
    } else if (crowd.Danger() && civ.watch != Watch::Called) {
        CallToPost(crowd, civ);
    } else if (civ.Arrived()) {
        TakePost(crowd, civ);
    }
}

void Spar(Crowd& crowd, Civ& civ) {
    if (crowd.Danger()) {
        LeaveYard(crowd, civ);
        return;
    }
    // Reached only once danger is over, so those still on their way in turn back too.
    if (civ.hidden || civ.st == St::RETURN_HOME) {
        ComeOut(crowd, civ);
        return;
    }
    if (!civ.Arrived()) {
        return;
    }
    civ.st = St::SOCIAL_IDLE;
    FacePartner(crowd, civ);
    // `lifeUntil` is the end of the running move or pause, and the next starts only after it.
    if (crowd.now >= civ.lifeUntil) {
        StartMove(crowd, civ);
        SweatNow(crowd, civ, {4, 7}, /*drops=*/2);
    }
}

}  // namespace Orvessa::Keepwright
