#include "session/install.hpp"

#include "session/hooks.hpp"

namespace Orvessa::Keepwright {

void InstallSession() {
    using namespace SessionHooks;
    Hooks::Declare({&unconfirmedCosts, &settleMovedBuilding, &openStronghold, &applyElementProfile,
                    &maybeShowFirstNotice, &roomTakesDisconnect, &roomTakesScout, &enterRoom});
}

}  // namespace Orvessa::Keepwright
