/*
 * Points the layer's one arrow at a target for the current frame, after translating its word.
 */
#include "realtime/marks/objective_arrow.hpp"

#include "realtime/mp_lab.hpp"
#include "services/translation/i18n.hpp"

namespace Orvessa::Keepwright {

void MpObjectiveArrow::ObjArrowAt(Vec3 target, std::string_view word, float top) {
    arrow_.PointAt(lab.scene, {.at = target, .text = ZARN_I18N::T(word), .top = top});
}

}  // namespace Orvessa::Keepwright
