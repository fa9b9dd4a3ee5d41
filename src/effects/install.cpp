/*
 * Connects the effect layer to the events and hooks through which it is driven. InstallEffects
 * declares the layer's own hooks and ties the effect pool to the end of a fight, then
 * InstallFeedback fills two world hooks and connects the numbers, arrows and camera effects.
 * Nothing is played here; the connected functions do their work when the events fire.
 */
#include "effects/install.hpp"

#include "effects/hooks.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "effects/numbers/elem_feedback.hpp"
#include "effects/numbers/float_text.hpp"
#include "effects/numbers/held_numbers.hpp"
#include "effects/playback/pool.hpp"
#include "effects/shots/arrow_3d.hpp"
#include "effects/weight/camera_motion.hpp"
#include "effects/weight/hit_stop.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/fight_end.hpp"
#include "stage/raid.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

// A step without a live battle is skipped. The shared pointer keeps the battle alive until Consume
// returns.
void ShowElementHits() {
    if (const std::shared_ptr<Battle> battle = Stage::LiveBattle()) {
        ZARN_ElemFeedback::Consume(*battle);
    }
}

// Gathers the three values at each call, so whoever uses the hook gets the current ones and not
// those at the time of installing.
WorldHooks::CinePunch PunchNow() {
    return {.weight = ZARN_CinePunch::Bars(),
            .rush = ZARN_CinePunch::Rush(),
            .focus = ZARN_CinePunch::Focus()};
}

/// Ties numbers, glints, hit-stops and arrows to the events that cause them.
void InstallFeedback() {
    WorldHooks::hitStop.Fill(&ZARN_HitStop::Do);
    WorldHooks::cinePunch.Fill(&PunchNow);

    UI_Projectile::fired.Connect(&ZARN_Arrow3D::Hook);
    // These handlers drop what belongs to one fight, so that numbers and camera moves don't carry
    // over into what follows.
    Stage::fightEnded.Connect(&NumberHolders::Clear);
    Stage::fightEnded.Connect(&ZARN_FloatText::ReleaseAll);
    Stage::fightEnded.Connect(&ZARN_CinePunch::End);
    Stage::fightEnded.Connect(&ZARN_TLSkillFx::CamPush::End);
    Stage::fightEnded.Connect(&ZARN_TLSkillFx::CamImpulse::End);
    WorldEvents::cameraSyncing.Connect(&ZARN_TLSkillFx::CamImpulse::PreSync);
    Stage::RaidEvents::stepped.Connect(&ShowElementHits);
    Stage::RaidEvents::figuresPlaced.Connect(&ZARN_DamageFeedback::Tick);
}

}  // namespace

void InstallEffects() {
    using namespace EffectHooks;
    Hooks::Declare({&captureShots, &skillLayerOn});

    // Or the last blows of a fight would go on burning over the town.
    Stage::fightEnded.Connect(&ZARN_VfxPool::ReleaseAll);
    InstallFeedback();
}

}  // namespace Orvessa::Keepwright
