/*
 * Holds back the acts of other heroes, so that they show in step with figures drawn INTERP_MS
 * behind the server. Take queues an act, ReplayDue hands it to Begin when its time has come, and
 * Begin tells the layers and queues the blow that follows. The blow reaches the layers later as
 * Struck, through the second queue.
 */
#include "realtime/entities/remote_acts.hpp"

#include <fmt/format.h>

#include "realtime/control/targeting.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace ZarnMpCore;

int FiredOf(const RoomEvent& event) {
    switch (event.kind) {
        case MpCodes::EV_ATK:
            return Fired::kAttack;
        case MpCodes::EV_SKILL:
            return Fired::Skill(event.a);
        case MpCodes::EV_DASH:
            return Fired::kDash;
        default:
            return Fired::kNothing;
    }
}

/// Hands over what is due, the newest first.
template <class Waiting, class Call>
void TakeDue(std::vector<Waiting>& queue, double now, Call call) {
    // Walking from the back keeps the indices still to come valid when an entry is erased. The
    // entry is copied first, because erasing would leave a reference to it pointing at something
    // else.
    for (std::size_t i = queue.size(); i-- > 0;) {
        if (queue[i].dueMs <= now) {
            const Waiting due = queue[i];
            queue.erase(queue.begin() + static_cast<std::ptrdiff_t>(i));
            call(due);
        }
    }
}

}  // namespace

void MpRemoteActs::Take(const RoomEvent& event, int serverMs) {
    const int fired = FiredOf(event);
    if (fired == Fired::kNothing || event.source == lab_.link.myEnt) {
        return;
    }
    // The due time carries no delay, since ReplayDue takes it off the clock instead: an act of
    // 5000 ms begins once the server's clock reads 5100.
    pendingRemoteActs_.push_back({.dueMs = static_cast<double>(serverMs),
                                  .beganMs = static_cast<double>(serverMs),
                                  .act = {.ent = event.source,
                                          .fired = fired,
                                          .seq = event.c,
                                          .degrees = event.b,
                                          .target = event.target}});
}

void MpRemoteActs::ReplayDue() {
    const double now = lab_.SrvNow() - MpMotion::INTERP_MS;
    TakeDue(pendingRemoteActs_, now, [this](const Waiting& waiting) { Begin(waiting); });
    // Runs after the acts, so that an act that came very late can begin and strike in the same
    // frame. The blow of a hero who has left meanwhile is dropped.
    TakeDue(pendingStrikes_, now, [this](const Waiting& waiting) {
        if (lab_.entities.Find(waiting.act.ent) != nullptr) {
            lab_.EachLayer([&](MpLayer& layer) { layer.Struck(waiting.act); });
        }
    });
}

void MpRemoteActs::Clear() {
    pendingRemoteActs_.clear();
    pendingStrikes_.clear();
}

void MpRemoteActs::Begin(const Waiting& waiting) {
    MpAct act = waiting.act;
    const Ent* actor = lab_.entities.Find(act.ent);
    // Logged before the check, so an act whose hero is gone still leaves a line, with 0 for acc.
    lab_.log.L(fmt::format("SEEN,{},{},{},{},{},{}", F(lab_.SrvNow()), act.ent,
                           actor != nullptr ? actor->acc : 0, act.fired, act.seq,
                           F(waiting.beganMs)));
    if (actor == nullptr) {
        return;
    }
    act.from = actor->vis;
    act.way = InRoom(DirectionOf(act.degrees));
    // A dash and skill 1 keep the direction the server told. The others turn to the nearest foe,
    // unless that vector is shorter than 0.1.
    if (act.fired != Fired::kDash && act.fired != Fired::Skill(1)) {
        const Vec3 toFoe = MpTargeting::NearestTo(lab_.entities.ents, *actor);
        act.way = glm::length(toFoe) >= 0.1f ? toFoe : act.way;
    }
    lab_.EachLayer([&](MpLayer& layer) { layer.Acted(act); });
    if (act.fired != Fired::kDash) {
        // Counted from the server's start of the act and not from now, so a late frame does not
        // put off the blow.
        const double strikes = waiting.beganMs + HitTicksOf(act.fired) * TICK_MS;
        pendingStrikes_.push_back({.dueMs = strikes, .beganMs = waiting.beganMs, .act = act});
    }
}

}  // namespace Orvessa::Keepwright
