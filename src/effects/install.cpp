#include "effects/install.hpp"

#include "effects/hooks.hpp"

namespace Orvessa::Keepwright {

void InstallEffects() {
    using namespace EffectHooks;
    Hooks::Declare({&captureShots, &deferToContact, &skillLayerOn});
}

}  // namespace Orvessa::Keepwright
