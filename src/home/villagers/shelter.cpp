/*
 * Takes people through an alarm and back to their day. StepShelter runs the handler for the state:
 * a fright, the flight, hiding, and a pause after coming out. PickShelter chooses a building and a
 * place in the line before it, or sends the person to a rally point when no building will do. It
 * is called again whenever the chosen shelter falls, and in each step of a flight without one.
 */
#include "home/villagers/shelter.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "home/villagers/jobs.hpp"
#include "home/villagers/routine.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kTooClose = 4;  ///< cells from a shelter's door to an enemy

std::string NameOf(const Civ& civ) {
    return fmt::format("{}#{}", civ.kind, civ.id);
}

/// The lower the better: near, and not toward the enemy.
float ShelterCost(const Site& site, const Civ& civ, Vec2 threat) {
    constexpr float kComfortable = 8;
    // Each cell by which the door is nearer to the enemy than 8 counts as 2 cells of way. A door
    // 10 away and 5 from the enemy costs 16, so one 14 away in a quiet place is better.
    return Distance(site.door, civ.pos) +
           2 * std::max(0.0f, kComfortable - Distance(site.door, threat));
}

/// Home if it is safe. Null when no building is.
SitePtr BestShelter(const Crowd& crowd, const Civ& civ, Vec2 threat) {
    const auto isSafe = [&](const SitePtr& site) {
        // IsAlive comes first, before the site is read. A building that cannot be reached on foot
        // from here does not count.
        return IsAlive(site) && Distance(site->door, threat) > kTooClose &&
               crowd.town.AreConnected(site->doorOut, civ.pos);
    };
    // A safe home wins without comparing costs, even if another building is nearer. A gate is not
    // taken as a home to hide in.
    if (civ.home->type != "GATE" && isSafe(civ.home)) {
        return civ.home;
    }
    std::vector<SitePtr> choices = crowd.town.SitesOf({"HOUSE", "HALL", "GRANARY", "WAREHOUSE"});
    std::erase_if(choices, std::not_fn(isSafe));
    const auto best = std::ranges::min_element(
        choices, {}, [&](const SitePtr& site) { return ShelterCost(*site, civ, threat); });
    return best == choices.end() ? nullptr : *best;
}

int QueueLength(const Crowd& crowd, const Civ& newcomer) {
    // Counts the others who run to the same shelter or are already in it, so the newcomer's
    // shelter must be set before the call.
    return static_cast<int>(std::ranges::count_if(crowd.civs, [&](const Civ& civ) {
        return civ.id != newcomer.id && !civ.deadT && civ.shelter == newcomer.shelter &&
               (civ.st == St::FLEE || civ.st == St::SHELTERED);
    }));
}

/// In rows of three before the door.
Vec2 QueuePlace(const Site& shelter, int slot) {
    const Vec2 out = OutDir(shelter.doorSide);
    const Vec2 aside(-out.y, out.x);
    // Slots 0, 1 and 2 stand at -0.38, 0 and 0.38 across the first row; slot 4 is in the middle of
    // the second, 0.45 further out.
    return shelter.doorOut + aside * (0.38f * static_cast<float>(slot % 3 - 1)) +
           out * (0.45f * static_cast<float>(slot / 3));
}

/// It is asked in every step until there is a shelter, and sets out again only for a new place.
void RunToRally(const Crowd& crowd, Civ& civ, Vec2 threat) {
    constexpr float kBeyondCore = 9;
    const Vec2 core = crowd.town.Core();
    // Nine cells beyond the core, on the side away from the enemy.
    const Vec2 rally = core + Normalized(core - threat) * kBeyondCore;
    // Read before rallyCell is overwritten, so that the log gets one line for a flight and not one
    // for each new place.
    const bool isNew = !civ.rallyCell;
    if (civ.rallyCell == CellAt(rally)) {
        return;
    }
    civ.rallyCell = CellAt(rally);
    crowd.Go(civ, St::FLEE, rally);
    if (isNew) {
        Log::Info("[CITY] {} -> DIEM TAP KET", NameOf(civ));
    }
}

void TakeFright(const Crowd& crowd, Civ& civ) {
    civ.FaceTo(crowd.ThreatDir(civ.pos));
    civ.act = C_SCARED;
    if (civ.t >= civ.dur) {
        civ.carrying = false;
        PickShelter(crowd, civ);
    }
}

void Flee(Crowd& crowd, Civ& civ) {
    if (!IsAlive(civ.shelter)) {
        PickShelter(crowd, civ);
        return;
    }
    if (!civ.Arrived()) {
        return;
    }
    // PickShelter set the limit to 0, which marks the arrival. The wait then grows with the place
    // in line: slot 3 waits 0.35 * 3 + 0.15 = 1.2 s.
    if (civ.dur <= 0) {
        civ.dur = 0.35f * static_cast<float>(civ.slot) + 0.15f;
        civ.t = 0;
        civ.FaceTo(civ.shelter->foot.Center());
    } else if (civ.t >= civ.dur && crowd.Enter(civ, civ.shelter)) {
        civ.t = 0;
        civ.st = St::SHELTERED;
        civ.hidden = true;
        Log::Info("[CITY] {} vao tru {} (slot {}) t={}s", NameOf(civ), civ.shelter->type, civ.slot,
                  Format::Number(crowd.now - crowd.battleT0, "0.0"));
    }
}

void StepOutAt(const Crowd& crowd, Civ& civ, Vec2 place) {
    civ.hidden = false;
    // lastPos moves along, or the jump to the door would count as distance walked.
    civ.pos = civ.lastPos = crowd.town.FreePoint(place);
}

void ComeOut(Crowd& crowd, Civ& civ) {
    StepOutAt(crowd, civ, civ.shelter->doorOut + Vec2(civ.lane, -0.1f));
    // Cleared so that the next alarm draws a new time.
    civ.returnAt.reset();
    civ.st = St::RETURN_TO_ROUTINE;
    civ.t = 0;
    civ.dur = crowd.random.Range(0.6f, 1.4f);
    civ.act = C_IDLE;
    civ.yaw = HeadingOf({0, -1});
}

void Hide(Crowd& crowd, Civ& civ) {
    civ.hidden = true;
    if (!IsAlive(civ.shelter)) {
        // The fallen site is still held and tells where its door was. The person must be outside
        // before a new way is sought from their place.
        StepOutAt(crowd, civ, civ.shelter->doorOut);
        Log::Info("[CITY] noi tru vo -> {} chay tiep", NameOf(civ));
        PickShelter(crowd, civ);
    } else if (crowd.Level == Alert::SAFE || crowd.Level == Alert::SAFE_RETURN) {
        if (!civ.returnAt) {
            // Drawn once for each person, so that they come out one after another within 1 to 6 s
            // and not all at once.
            civ.returnAt = crowd.now + crowd.random.Range(1.0f, 6.0f);
        }
        if (crowd.now >= *civ.returnAt) {
            ComeOut(crowd, civ);
        }
    }
}

void ReturnToRoutine(Crowd& crowd, Civ& civ) {
    if (civ.t < civ.dur) {
        return;
    }
    // The job is checked first, as the workplace may have been lost in the meantime.
    AssignJob(crowd.town, civ);
    if (civ.resume == St::SOCIAL_IDLE || !civ.work) {
        GoToPlaza(crowd, civ);
    } else {
        GoToWork(crowd, civ);
    }
}

}  // namespace

void StepShelter(Crowd& crowd, Civ& civ) {
    if (civ.st == St::ALERT) {
        TakeFright(crowd, civ);
    } else if (civ.st == St::FLEE) {
        Flee(crowd, civ);
    } else if (civ.st == St::SHELTERED) {
        Hide(crowd, civ);
    } else if (civ.st == St::RETURN_TO_ROUTINE) {
        ReturnToRoutine(crowd, civ);
    }
}

void PickShelter(const Crowd& crowd, Civ& civ) {
    const Vec2 threat = crowd.ThreatDir(civ.pos);
    // Tells Flee that the wait in line has not begun yet.
    civ.dur = 0;
    civ.shelter = BestShelter(crowd, civ, threat);
    if (!civ.shelter) {
        civ.slot = 0;
        RunToRally(crowd, civ, threat);
        return;
    }
    // Forgets the rally point, so that a later flight without a shelter sets out anew. The slot is
    // counted after the shelter is chosen, and the place depends on both.
    civ.rallyCell.reset();
    civ.slot = QueueLength(crowd, civ);
    crowd.Go(civ, St::FLEE, QueuePlace(*civ.shelter, civ.slot));
}

}  // namespace Orvessa::Keepwright
