/*
 * Draws at once for a delay of zero or less; otherwise it waits with a handle in place of the
 * rig's reference, and draws only if the hero and its rig still live.
 */
#include "skills/timeline/later.hpp"

#include "heroes/figure/char_3d.hpp"
#include "skills/timeline/pieces.hpp"
#include "stage/runner.hpp"

namespace Orvessa::Keepwright {

void ZARN_TLSkillFx::Later(const HeroRig& rig, float seconds,
                           std::function<void(const Pieces&)> show) {
    if (seconds <= 0) {
        show(Pieces(rig));
        return;
    }
    Runner::After(seconds, [hero = rig.figure.As<ZARN_Char3D>(), show = std::move(show)] {
        if (hero && hero->Rig().IsAlive()) {
            show(Pieces(hero->Rig()));
        }
    });
}

}  // namespace Orvessa::Keepwright
