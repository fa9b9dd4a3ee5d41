/*
 * Places the heroes for each frame and replays what others did. The own hero is drawn from its
 * prediction, the others from samples a little in the past. MpRemoteActs holds their events back
 * by INTERP_MS, so that an act shows when its hero is drawn at that moment. Each act passes
 * through two queues: Begin tells the layers Acted and, unless it is a dash, queues the blow,
 * which later becomes Struck.
 */
#include "realtime/entities/motion.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "realtime/control/targets.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {
using namespace ZarnMpCore;
namespace {

constexpr float kCorrectionFade = 14.0f;  // a second
constexpr double kLogGapMs = 100.0;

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
    for (std::size_t i = queue.size(); i-- > 0;) {
        if (queue[i].dueMs <= now) {
            const Waiting due = queue[i];
            queue.erase(queue.begin() + static_cast<std::ptrdiff_t>(i));
            call(due);
        }
    }
}

}  // namespace

// Averages the last two gaps between samples and waits longer where they are sparse. Samples at
// 1000, 1100 and 1200 ms give a gap of 100 and a delay of 160 ms, or INTERP_MS if that is more. Up
// to a gap of 60 ms, or with fewer than three samples, it is INTERP_MS.
double MpMotion::DelayOf(const MpSamples& samples) {
    constexpr double kSparseMs = 60.0;
    const auto& snaps = samples.All();
    if (snaps.size() < 3) {
        return INTERP_MS;
    }
    const double gap = (snaps.back().t - snaps[snaps.size() - 3].t) / 2.0;
    return gap > kSparseMs ? std::max(INTERP_MS, 1.6 * gap) : INTERP_MS;
}

void MpMotion::PlaceAll(float dt) {
    MpPoint& offset = lab_.hero.visOff;
    // Shrinks the offset of a correction before PlaceOwn adds it, so the own hero slides to the
    // predicted place.
    offset = offset * (1.0f - ClosingShare(kCorrectionFade, dt));
    for (auto& [number, entity] : lab_.entities.ents) {
        // Kept before the hero is placed, since NoticeJump measures the step of this frame from
        // it.
        entity.lastVis = entity.vis;
        number == lab_.link.myEnt ? PlaceOwn(entity) : PlaceOther(entity, dt);
        NoticeJump(entity, dt);
    }
    if (lab_.SrvNow() - lastPosLogMs_ >= kLogGapMs) {
        lastPosLogMs_ = lab_.SrvNow();
        LogPlaces();
    }
}

void MpMotion::PlaceOwn(Ent& own) {
    MpPredictor& hero = lab_.hero;
    // A dead hero is not predicted: it lies where the newest snapshot has it.
    if (hero.myDead && !own.buf.IsEmpty()) {
        own.vis = own.buf.Newest().Place();
        return;
    }
    constexpr float kMovedElsewhere = 0.01f;  // metres
    // The prediction was moved outside the usual step. Both ends are set to the new place, or the
    // hero would be drawn between the old place and the new one.
    if (Distance(hero.predCur, hero.pred.Place()) > kMovedElsewhere) {
        hero.predPrev = hero.predCur = hero.pred.Place();
    }
    // The share of the current tick that has passed. Halfway from x = 2.0 to x = 2.2 the hero is
    // drawn at 2.1, plus the offset.
    const float share = Clamp01(static_cast<float>(lab_.ticks.tickAcc) / ZarnMpCore::TICK_MS);
    own.vis = InRoom(hero.predPrev + (hero.predCur - hero.predPrev) * share + hero.visOff);
}

void MpMotion::PlaceOther(Ent& entity, float dt) {
    if (entity.buf.IsEmpty()) {
        return;
    }
    const double delay = lab_.entities.mayListSome ? DelayOf(entity.buf) : INTERP_MS;
    const double moment = lab_.SrvNow() - delay;
    entity.vis = WalkOn(entity.vis, entity.buf, moment, dt);
    // Counts the frames for which the samples do not know the moment that is drawn.
    extrapFrames += entity.buf.At(moment).isKnown ? 0 : 1;
}

void MpMotion::NoticeJump(const Ent& entity, float dt) {
    const float jump = glm::length(entity.vis - entity.lastVis);
    // Counts steps between 0.6 and 2.5 m. A frame of 0.1 s or longer is left out, as a hero may
    // cover much ground in it, and so are the fallen and those with fewer than two samples.
    if (jump > 0.6f && jump < 2.5f && entity.buf.All().size() >= 2 && dt < 0.1f &&
        !entity.IsDown()) {
        ++teleports;
        lab_.log.L(fmt::format("TELE,{},{},{}", F(lab_.SrvNow()), entity.ent, F2(jump)));
    }
}

void MpMotion::LogPlaces() {
    const std::string now = F(lab_.SrvNow());
    for (const auto& [number, entity] : lab_.entities.ents) {
        const std::string place = F2(entity.vis.x) + "," + F2(entity.vis.z);
        // The own line holds the predicted place and the drawn one, so the two can be compared.
        if (number == lab_.link.myEnt) {
            const MpPoint pred = lab_.hero.pred.Place();
            lab_.log.L(fmt::format("OWN,{},{},{},{}", now, F2(pred.x), F2(pred.z), place));
        } else {
            lab_.log.L(
                fmt::format("POS,{},{},{},{}", now, F(lab_.SrvNow() - INTERP_MS), number, place));
        }
    }
}

// ---- The acts of others

void MpRemoteActs::Take(const RoomEvent& event, int serverMs) {
    const int fired = FiredOf(event);
    // Own acts are not replayed from the snapshots, and events other than attacks, skills and
    // dashes are no acts.
    if (fired == Fired::kNothing || event.source == lab_.link.myEnt) {
        return;
    }
    pendingRemoteActs_.push_back({.dueMs = static_cast<double>(serverMs),
                                  .beganMs = static_cast<double>(serverMs),
                                  .act = {.ent = event.source,
                                          .fired = fired,
                                          .seq = event.c,
                                          .degrees = event.b,
                                          .target = event.target}});
}

// Acts go before strikes, so a blow that is already due when its act begins still lands in the
// same call. An actor who has left in between strikes no more.
void MpRemoteActs::ReplayDue() {
    const double now = lab_.SrvNow() - MpMotion::INTERP_MS;
    TakeDue(pendingRemoteActs_, now, [this](const Waiting& waiting) { Begin(waiting); });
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
    // Logged even when the actor is unknown, with 0 for the account; the act itself then ends
    // here.
    lab_.log.L(fmt::format("SEEN,{},{},{},{},{},{}", F(lab_.SrvNow()), act.ent,
                           actor != nullptr ? actor->acc : 0, act.fired, act.seq,
                           F(waiting.beganMs)));
    if (actor == nullptr) {
        return;
    }
    // Where the hero is drawn now, so that effects start at the visible figure.
    act.from = actor->vis;
    if (!act.IsForItself()) {
        act.way = MpTargeting::WayOf(act.fired, act.degrees,
                                     MpTargeting::NearestTo(lab_.entities.ents, *actor));
    }
    lab_.EachLayer([&](MpLayer& layer) { layer.Acted(act); });
    if (act.fired != Fired::kDash) {
        constexpr int kAhead = 1;  // tick, by which its effect is seen before the blow is felt
        // Counted from when the act began, not from this frame, so a late frame does not delay the
        // blow. An act that hits after 6 ticks strikes 5 ticks after its beginning.
        const double strikes = waiting.beganMs + (HitTicksOf(act.fired) - kAhead) * TICK_MS;
        pendingStrikes_.push_back({.dueMs = strikes, .beganMs = waiting.beganMs, .act = act});
    }
}

}  // namespace Orvessa::Keepwright
