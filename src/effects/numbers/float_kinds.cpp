/*
 * Gives a kind of floating number its motion, and an element its colour.
 */
#include "effects/numbers/float_kinds.hpp"

namespace Orvessa::Keepwright {

Color FloatKinds::ElemColor(int element, bool advantage) {
    constexpr Color kGrey{0.7f, 0.7f, 0.72f};
    const Color color = C_ELEM[Clamp(element, 0, Count(C_ELEM) - 1)];
    return advantage ? color : Lerp(color, kGrey, 0.4f);
}

const FloatMotion& FloatKinds::MotionOf(Kind kind) {
    // In the order of `Kind`, whose value is the index; a value outside the table moves as
    // `M_NORMAL`.
    static constexpr std::array<FloatMotion, kKindCount> kByKind{
        M_NORMAL, M_NORMAL, M_HEAVY, M_HEAL, M_ELEMENT, M_CRIT, M_DOT, M_REFLECT, M_SMALL};
    const int index = static_cast<int>(kind);
    return InRange(index, kByKind) ? kByKind[index] : M_NORMAL;
}

}  // namespace Orvessa::Keepwright
