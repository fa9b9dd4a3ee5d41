/*
 * Steps soldiers through their duty, one call per person and step. Guard moves between standing at
 * a post and walking to one, with `watch` recording whether danger has already been answered. Spar
 * sends its people indoors during danger and brings them out afterwards, then starts a move
 * whenever the last has run out. Both rely on Crowd::Go to reset the state's time and path.
 */
#include "home/villagers/duty.hpp"

#include <algorithm>

#include "home/villagers/jobs.hpp"
#include "home/villagers/routine.hpp"

namespace Orvessa::Keepwright {
namespace {

void CallToPost(const Crowd& crowd, Civ& civ) {
    civ.watch = Watch::Called;
    crowd.Go(civ, St::TRAVEL_TO_WORK, GuardPost(crowd, civ, /*atHall=*/false));
}

void Patrol(const Crowd& crowd, Civ& civ) {
    civ.watch = Watch::Peaceful;
    // An odd number of loops asks for the hall, an even one for the gate. The first patrol from
    // the gate makes it 1 and so leads to the hall.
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
        civ.FaceTo(crowd.ThreatDir(civ.pos));
        // A guard caught at the hall is not yet Holding, so they are called to the gate; once
        // there, TakePost sets Holding and this stays quiet.
        if (civ.watch != Watch::Holding) {
            CallToPost(crowd, civ);
        }
    } else if (civ.watch == Watch::Holding) {
        civ.watch = Watch::Peaceful;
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
    if (civ.st != St::RETURN_HOME) {
        crowd.Go(civ, St::RETURN_HOME, civ.home->doorOut);
    } else if (civ.Arrived()) {
        civ.hidden = true;
    }
}

void ComeOut(const Crowd& crowd, Civ& civ) {
    // Has to be read before Go, which clears `hidden`.
    if (civ.hidden) {
        civ.pos = civ.lastPos = crowd.town.FreePoint(civ.home->doorOut);
    }
    crowd.Go(civ, St::TRAVEL_TO_WORK, civ.workSpot);
}

/// Two partners have the numbers 2n and 2n + 1.
void FacePartner(const Crowd& crowd, Civ& civ) {
    const auto partner = std::ranges::find(crowd.civs, civ.id ^ 1, &Civ::id);
    if (partner != crowd.civs.end()) {
        civ.FaceTo(partner->pos);
    }
}

/// Blows and pauses follow each other; the second partner is two of them ahead.
Ref<AnimationClip> NextMove(const Civ& civ) {
    constexpr std::string_view kRound[] = {"ATTACK", "ATTACK2", "HIT", "", ""};
    // At t = 0 the even partner plays "ATTACK" while the odd one, two ahead, plays "HIT".
    const int move = (ToInt(civ.t) + 2 * (civ.id % 2)) % Count(kRound);
    return civ.body ? civ.body->Knows(std::string(kRound[move])) : nullptr;
}

void StartMove(Crowd& crowd, Civ& civ) {
    float seconds = crowd.random.Range(0.7f, 1.3f);
    const Ref<AnimationClip> clip = NextMove(civ);
    EndLife(civ);
    civ.act = C_IDLE;
    if (clip) {
        civ.lifeMode = LifeMode::Sparring;
        civ.SwapWork(clip);
        civ.actT = 0;
        // A clip of 2.4 seconds holds the move for 1.6, and one of 0.3 seconds for 0.6.
        seconds = Clamp(clip->length, 0.6f, 1.6f);
    }
    civ.lifeUntil = crowd.now + seconds;
    civ.t += clip ? seconds : 1;
}

}  // namespace

void Guard(Crowd& crowd, Civ& civ) {
    civ.hidden = false;
    if (civ.st == St::SOCIAL_IDLE) {
        KeepPost(crowd, civ);
    } else if (civ.st != St::TRAVEL_TO_WORK) {
        // Covers states that are neither standing at a post nor walking to one.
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
    if (civ.hidden || civ.st == St::RETURN_HOME) {
        ComeOut(crowd, civ);
        return;
    }
    if (!civ.Arrived()) {
        return;
    }
    civ.st = St::SOCIAL_IDLE;
    FacePartner(crowd, civ);
    if (crowd.now >= civ.lifeUntil) {
        StartMove(crowd, civ);
        SweatNow(crowd, civ, {4, 7}, /*drops=*/2);
    }
}

}  // namespace Orvessa::Keepwright
