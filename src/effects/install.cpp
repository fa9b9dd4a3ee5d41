#include "effects/install.hpp"

#include "effects/feedback.hpp"
#include "effects/hooks.hpp"
#include "effects/playback/pool.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {

void InstallEffects() {
    using namespace EffectHooks;
    Hooks::Declare({&captureShots, &skillLayerOn});

    // Or the last blows of a battle would go on burning over the town.
    Stage::battleClosed.Connect(&ZARN_VfxPool::ReleaseAll);
    InstallFeedback();
}

}  // namespace Orvessa::Keepwright
