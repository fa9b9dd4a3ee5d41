/*
 * Decides frame by frame which clip an animal plays, how fast it goes and what it may call. Behave
 * lets flight override everything, then looks for the kind among the strollers, and handles deer
 * and wolf on their own. What carries over between frames is in AnimalMind, whose t the caller
 * must advance before each call.
 */
#include "home/ambient/animals/habits.hpp"

#include "core/random_between.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Those who walk and stand by turns. Times are in seconds.
struct Stroller {
    std::string_view id;
    float settles = 0;  ///< before its first stop
    // Least and greatest seconds from one decision to the next.
    float stretch[2]{};
    float stopChance = 1;
    float stop[2]{};
    bool walksAfterStop = false;  ///< the next stretch is counted from the stop's end
    std::string_view walks;
    AnimalAct stands;
};

constexpr Stroller kStrollers[] = {
    {.id = "rabbit",
     .settles = 2,
     .stretch = {1.5f, 3},
     .stopChance = 0.5f,
     .stop = {1.5f, 3},
     .walksAfterStop = true,
     .walks = "HOP",
     .stands = {.clip = "IDLE"}},
    {.id = "boar",
     .settles = 4,
     .stretch = {6, 10},
     .stopChance = 0.7f,
     .stop = {2.5f, 4},
     .walks = "TROT",
     .stands = {.clip = "ROOT", .call = "wl_boar_grunt", .callVolume = 0.45f, .callChance = 0.5f}},
    {.id = "tiger",
     .settles = 3,
     .stretch = {5, 8},
     .stopChance = 0.6f,
     .stop = {2, 3.5f},
     .walks = "WALK",
     .stands = {.clip = "IDLE", .call = "wl_tiger_growl", .callVolume = 0.4f, .callChance = 0.3f}},
};

// A new decision falls due once the animal has settled and both times have passed. For a rabbit at
// 100 s, a stretch of 2 and a stop of 2.5 give pauseUntil 102.5 and stepUntil 104.5, so it stands
// first and then hops for 2 s. A boar's stop is taken out of its stretch: 8 and 3 leave 5 s of
// walking.
AnimalAct WalkAndRest(const Stroller& habit, float speed, AnimalMind& mind, float now) {
    if (now >= mind.pauseUntil && mind.t > habit.settles && now >= mind.stepUntil) {
        mind.stepUntil = now + RandomBetween(habit.stretch[0], habit.stretch[1]);
        if (Random::Shared().Chance(habit.stopChance)) {
            mind.pauseUntil = now + RandomBetween(habit.stop[0], habit.stop[1]);
            mind.stepUntil += habit.walksAfterStop ? mind.pauseUntil - now : 0;
        }
    }
    return now < mind.pauseUntil ? habit.stands : AnimalAct{.clip = habit.walks, .speed = speed};
}

/// It walks, listens, and bolts.
AnimalAct WalkAsDeer(const AnimalKind& kind, AnimalMind& mind, float now) {
    constexpr float kListens = 3;
    // The limit is drawn anew each frame, so the deer stays calm for at least 5 s and is alert
    // soon after, by 7 s at the latest. From Startled it does not calm down again.
    if (mind.phase == AnimalMood::Calm && mind.t > RandomBetween(5, 7)) {
        mind.phase = AnimalMood::Alert;
        mind.pauseUntil = now + kListens;
    } else if (mind.phase == AnimalMood::Alert && now >= mind.pauseUntil) {
        mind.phase = AnimalMood::Startled;
    }
    switch (mind.phase) {
        case AnimalMood::Calm:
            return {.clip = "WALK", .speed = kind.walk};
        case AnimalMood::Alert:
            return {.clip = "IDLE"};
        default:
            return {.clip = "RUN", .speed = kind.run, .call = "wl_deer_alert", .callVolume = 0.4f};
    }
}

AnimalAct Flee(const AnimalKind& kind) {
    constexpr float kHaste = 1.3f;
    const bool hops = kind.id == "rabbit";
    const bool trots = kind.id == "boar";
    return {.clip = hops ? "HOP" : trots ? "TROT" : "RUN", .speed = kind.run * kHaste};
}

}  // namespace

AnimalAct Behave(const AnimalKind& kind, AnimalMind& mind, float now) {
    constexpr float kWolfWalks = 5;
    if (mind.phase == AnimalMood::Fleeing) {
        return Flee(kind);
    }
    const auto* const stroller = std::ranges::find(kStrollers, kind.id, &Stroller::id);
    if (stroller != std::end(kStrollers)) {
        return WalkAndRest(*stroller, kind.walk, mind, now);
    }
    if (kind.id == "deer") {
        return WalkAsDeer(kind, mind, now);
    }
    // A wolf walks at 1.5 for its first 5 s, then runs at 4.5 for the rest of its way.
    return mind.t < kWolfWalks ? AnimalAct{.clip = "WALK", .speed = kind.walk}
                               : AnimalAct{.clip = "RUN", .speed = kind.run};
}

}  // namespace Orvessa::Keepwright
