/*
 * Holds the figure, options and events that the slice parts share, and turns the weapon about its
 * blade.
 */
#include "heroes/blade/slice/slice_swing.hpp"

#include "core/format.hpp"
#include "core/log.hpp"

namespace Orvessa::Keepwright {

SliceSwing::SliceSwing(HeroRig& figure)
    : rig(figure), options(figure.graph.core ? SliceOptions::Read() : SliceOptions()) {
    if (rig.graph.core) {
        BuildEvents();
    }
}

// Called again after SliceTarget has moved the hits, since the events are made from the sequence's
// segments and do not follow them by themselves.
void SliceSwing::BuildEvents() {
    events.BuildEvents(rig.graph.core->coreSegs);
    Log::Info("[ZARN3D] SLICE lop '{}' roll {} marks {}{}", options.SLICE,
              Format::Number(options.SLICE_ROLL), Format::Bool(static_cast<bool>(rig.marks.mTip)),
              events.Describe());
}

void SliceSwing::ApplyRoll(float weight) const {
    constexpr float kLeastDegrees = 0.01f;
    const HeroMarks& marks = rig.marks;
    if (weight <= 0 || std::abs(options.SLICE_ROLL) < kLeastDegrees || !marks.wPivot ||
        !marks.mTip || !marks.mMid) {
        return;
    }
    const Vec3 blade = Normalized(marks.mTip->Position() - marks.mMid->Position());
    // The roll is multiplied on the right, so its axis must be in the pivot's own frame. It adds
    // to the present rotation: a second call on the same pose would turn the weapon twice. A roll
    // of -100 at weight 0.5 turns it by -50 degrees.
    const Quat roll =
        AngleAxis(options.SLICE_ROLL * weight, Inverse(marks.wPivot->Rotation()) * blade);
    marks.wPivot->SetLocalRotation(marks.wPivot->LocalRotation() * roll);
}

}  // namespace Orvessa::Keepwright
