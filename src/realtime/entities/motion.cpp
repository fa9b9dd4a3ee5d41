#include "realtime/entities/motion.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kCorrectionFade = 14.0f;  // a second
constexpr double kLogGapMs = 100.0;

}  // namespace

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
    offset = offset * (1.0f - ClosingShare(kCorrectionFade, dt));
    for (auto& [number, entity] : lab_.entities.ents) {
        entity.lastVis = entity.vis;
        number == lab_.link.myEnt ? PlaceOwn(entity) : PlaceOther(entity);
        NoticeJump(entity, dt);
    }
    if (lab_.SrvNow() - lastPosLogMs_ >= kLogGapMs) {
        lastPosLogMs_ = lab_.SrvNow();
        LogPlaces();
    }
}

void MpMotion::PlaceOwn(Ent& own) {
    MpPredictor& hero = lab_.hero;
    if (hero.myDead && !own.buf.IsEmpty()) {
        own.vis = own.buf.Newest().Place();
        return;
    }
    constexpr float kMovedElsewhere = 0.01f;  // metres
    if (Distance(hero.predCur, hero.pred.Place()) > kMovedElsewhere) {
        hero.predPrev = hero.predCur = hero.pred.Place();
    }
    const float share = Clamp01(static_cast<float>(lab_.ticks.tickAcc) / ZarnMpCore::TICK_MS);
    own.vis = InRoom(hero.predPrev + (hero.predCur - hero.predPrev) * share + hero.visOff);
}

void MpMotion::PlaceOther(Ent& entity) {
    if (entity.buf.IsEmpty()) {
        return;
    }
    const double delay = lab_.entities.mayListSome ? DelayOf(entity.buf) : INTERP_MS;
    const MpSamples::Place place = entity.buf.At(lab_.SrvNow() - delay);
    entity.vis = place.at;
    extrapFrames += place.isKnown ? 0 : 1;
}

void MpMotion::NoticeJump(const Ent& entity, float dt) {
    const float jump = glm::length(entity.vis - entity.lastVis);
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
        if (number == lab_.link.myEnt) {
            const MpPoint pred = lab_.hero.pred.Place();
            lab_.log.L(fmt::format("OWN,{},{},{},{}", now, F2(pred.x), F2(pred.z), place));
        } else {
            lab_.log.L(
                fmt::format("POS,{},{},{},{}", now, F(lab_.SrvNow() - INTERP_MS), number, place));
        }
    }
}

}  // namespace Orvessa::Keepwright
