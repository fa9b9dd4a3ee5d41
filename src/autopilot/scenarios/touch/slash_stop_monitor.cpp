/*
 * Turns a stream of hero samples into verdicts on sword swings. Watch first updates the stand and
 * the ring of recent frames, then looks at the figure's start count: a change closes any open
 * swing and opens the next, otherwise the open swing is followed. Measure keeps the greatest
 * distance from the swing's starting place, and SsEnd alone adds to the public findings. Samples
 * must come in frame order, since each is compared with the one before it.
 */
#include "autopilot/scenarios/touch/slash_stop_monitor.hpp"

#include <fmt/format.h>

#include "core/format.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Bool;
using Format::Number;

// In cells. Past the first bound a slide counts as begun; past the second it is a fault, unless
// the swing was cut.
constexpr float kLeastSlide = 0.001f;
constexpr float kMostSlide = 0.02f;
// Frames allowed from the first slide to the cut: a slide first seen in frame 100 may be cut in
// 101, but a cut in 102 is a fault.
constexpr int kMostCutLag = 1;
constexpr std::size_t kFramesKept = 20;
constexpr std::size_t kGoodSwingsLogged = 6;

/// Seconds.
constexpr float kShortestSwing = 0.1f;
constexpr float kLongestSwing = 1.2f;

std::string FrameLine(const SlashSample& now, float step) {
    return fmt::format(
        "{} f{} sim{} pos({},{}) d={} mv={} tay={} tgt={} path={} dir=({},{}) atk={} can={} "
        "mx={}/{}/{}",
        Number(now.time, "0.000"), now.frame, now.simFrame, Number(now.position.x, "0.000"),
        Number(now.position.y, "0.000"), Number(step, "0.000"), Bool(now.moving), Bool(now.manual),
        now.target, Bool(now.hasPath), Number(now.direction.x, "0.00"),
        Number(now.direction.y, "0.00"), Number(now.attackTimer, "0.00"), Number(now.push, "0.00"),
        now.MxStarts, now.MxCuts, now.MxContacts);
}

std::string WhySliding(const SlashSample& now, float elapsed) {
    return fmt::format(
        "luc truot: tay={} duong={} huong=({},{}) dich={} muc tieu={} y dinh={} can={} sau vung {} "
        "s",
        Bool(now.manual), Bool(now.hasPath), Number(now.direction.x, "0.00"),
        Number(now.direction.y, "0.00"), Bool(now.hasGoal), now.target, now.intent,
        Number(now.push, "0.00"), Number(elapsed, "0.00"));
}

}  // namespace

// The stand keeps its default of having moved, so the hero does not count as standing until a
// second sample shows it.
SlashStopMonitor::SlashStopMonitor(const SlashSample& first)
    : stand_{.sample = first, .lastMove = first.time} {}

void SlashStopMonitor::Watch(const SlashSample& now) {
    constexpr float kSquaredStep = 1e-8f;
    // Copied before stand_ changes, because Begin may need the earlier frame as the true start of
    // the swing.
    const Stand before = stand_;
    const Vec2 step = now.position - before.sample.position;
    stand_.sample = now;
    stand_.moved = LengthSquared(step) > kSquaredStep || now.moving;
    stand_.lastMove = stand_.moved ? now.time : before.lastMove;

    ssRing_.push_back(FrameLine(now, Length(step)));
    if (ssRing_.size() > kFramesKept) {
        ssRing_.pop_front();
    }
    if (swing_) {
        swing_->ssTrace.push_back(ssRing_.back());
    }

    if (now.MxStarts != before.sample.MxStarts) {
        // A new start means that the open swing ran out without a cut, so it is judged before its
        // record is replaced.
        if (swing_) {
            SsEnd(now, /*cancelled=*/false);
        }
        Begin(now, before);
    } else if (swing_) {
        Follow(now);
    }
}

/// The figure may have begun it late in the frame before, whose place then counts.
void SlashStopMonitor::Begin(const SlashSample& now, const Stand& before) {
    // If frame 51 reports a start made in frame 50, the place sampled in frame 50 is the origin,
    // and the step into frame 51 is already measured as slide.
    const bool beganEarlier = now.MxLastStartFrame >= 0 && now.MxLastStartFrame < now.frame;
    const Stand& start = beganEarlier ? before : stand_;
    swing_ = Swing{.start = start.sample,
                   .movedAtSwing = start.moved,
                   .gap = start.Gap(),
                   .ssTrace = {ssRing_.begin(), ssRing_.end()}};
    // Cuts and contacts counted up to this frame are put down to earlier swings, so Follow reacts
    // only to later ones.
    swing_->start.MxCuts = now.MxCuts;
    swing_->start.MxContacts = now.MxContacts;
    swing_->ssTrace.emplace_back("---- BAT DAU VUNG");
    if (beganEarlier) {
        Measure(now);
    }
}

void SlashStopMonitor::Follow(const SlashSample& now) {
    const float elapsed = now.time - swing_->start.time;
    const bool cut = now.MxCuts != swing_->start.MxCuts;
    const bool landed = now.MxContacts != swing_->start.MxContacts;
    // The blow landed before this frame, so the swing ends unmeasured and a step taken after the
    // contact is not held against it.
    const bool landedEarlier = landed && now.MxLastContactT < now.time;
    // The figure stopped swinging with neither cut nor contact. The least time keeps a swing that
    // has only just begun from being taken for a finished one.
    const bool faded =
        now.hasFigure && !now.MxSwinging && !cut && !landed && elapsed > kShortestSwing;
    if (faded || landedEarlier) {
        SsEnd(now, /*cancelled=*/false);
        return;
    }
    Measure(now);
    if (cut) {
        // Measure has just run, so a slide that begins in this very frame gives a lag of 0, as
        // does no slide at all.
        swing_->ssCutLag = now.frame - swing_->firstSlide.value_or(now.frame);
    }
    if (cut || landed || elapsed > kLongestSwing) {
        SsEnd(now, cut);
    }
}

void SlashStopMonitor::Measure(const SlashSample& now) {
    const float slide = Distance(now.position, swing_->start.position);
    if (slide > kLeastSlide && !swing_->firstSlide) {
        swing_->firstSlide = now.frame;
    }
    if (slide > kMostSlide && swing_->ssWhy.empty()) {
        swing_->ssWhy = WhySliding(now, now.time - swing_->start.time);
    }
    swing_->slide = std::max(swing_->slide, slide);
}

void SlashStopMonitor::SsEnd(const SlashSample& now, bool cancelled) {
    // Needs an open swing. It is taken out first, so that even the early return for a held hero,
    // whose swing is not counted, leaves none open.
    const Swing swing = *std::exchange(swing_, std::nullopt);
    if (now.isHeld) {
        return;
    }
    ++ssSwings;
    ssCancelled += cancelled ? 1 : 0;
    // A changed place while the simulation already says "not moving" is the last step of an
    // arrival, which is counted apart and is no fault.
    const bool beganWalking = swing.movedAtSwing && swing.start.moving;
    ssArrivalStarts += swing.movedAtSwing && !beganWalking ? 1 : 0;
    // A cut swing is judged by its lag alone, however far the hero went.
    const bool slid = cancelled ? swing.ssCutLag > kMostCutLag : swing.slide > kMostSlide;
    const bool isFault = beganWalking || slid;
    if (isFault) {
        ++ssViol;
        ssDump += fmt::format("==== VI PHAM #{} (huy={}, truot {})\n", ssSwings, Bool(cancelled),
                              Number(swing.slide, "0.000"));
        for (const std::string& line : swing.ssTrace) {
            ssDump += line + "\n";
        }
    } else {
        ssMinGap = std::min(ssMinGap.value_or(swing.gap), swing.gap);
    }
    // Faults are logged without limit, but good swings only while the log holds fewer than six
    // lines, faults included.
    if (isFault || ssLog.size() < kGoodSwingsLogged) {
        ssLog.push_back(Summary(swing, cancelled, isFault));
    }
}

// Reads ssSwings as the number of this swing, so SsEnd must have counted it already.
std::string SlashStopMonitor::Summary(const Swing& swing, bool cancelled, bool isFault) const {
    const std::string stop = swing.movedAtSwing
                                 ? "CHUA DUNG"
                                 : fmt::format("xac nhan truoc {} s", Number(swing.gap, "0.000"));
    const std::string cut =
        cancelled ? fmt::format(" | HUY NHAT vi tuong di, cat sau {} khung tu buoc dau ({})",
                                swing.ssCutLag, swing.ssWhy)
                  : "";
    return fmt::format("#{} MOVE(cuoi) -> STOP {} -> ATTACK START t={} | truot khi vung {} o{}{}",
                       ssSwings, stop, Number(swing.start.time, "0.00"),
                       Number(swing.slide, "0.000"), cut,
                       isFault ? " => VI PHAM | " + swing.ssWhy : "");
}

}  // namespace Orvessa::Keepwright
