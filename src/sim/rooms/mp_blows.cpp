/*
 * Judges hits by shape: a strip in front of the caster for the line skill, a circle for everything
 * else.
 */
#include "sim/rooms/mp_blows.hpp"

namespace Orvessa::Keepwright::ZarnMpCore {
namespace {

bool IsOnLine(MpPoint from, int degrees, MpPoint foe) {
    constexpr float kBehind = 0.4f;
    constexpr float kHalfWidth = SK_LINE_W / 2 + R_HERO;
    const MpPoint way = DirectionOf(degrees);
    const MpPoint toFoe = foe - from;
    const float ahead = Dot(toFoe, way);
    // Taking off the part along `way` leaves the offset to the side. A foe up to 0.4 behind still
    // counts.
    const float aside = (toFoe - way * ahead).Length();
    return ahead >= -kBehind && ahead <= SK_R[1] && aside <= kHalfWidth;
}

}  // namespace

bool Reaches(int fired, MpPoint from, int degrees, MpPoint foe) {
    if (Fired::IsSkill(fired) && ShapeOf(Fired::SlotOf(fired)) == Shape::Line) {
        return IsOnLine(from, degrees, foe);
    }
    return Distance(from, foe) <= RangeOf(fired);
}

}  // namespace Orvessa::Keepwright::ZarnMpCore
