#include "realtime/install.hpp"

#include "realtime/control/aim.hpp"
#include "realtime/control/mouse.hpp"
#include "realtime/control/room_bot.hpp"
#include "realtime/entities/own_status.hpp"
#include "realtime/entities/reactions.hpp"
#include "realtime/hooks.hpp"
#include "realtime/mp_lab.hpp"
#include "session/hooks.hpp"

namespace Orvessa::Keepwright {

void InstallRealtime() {
    Hooks::Declare({&RealtimeHooks::sigsOf});

    // A mode comes before what it replaces.
    MpLayers::Add<MpOwnStatus>();
    MpLayers::Add<MpReactions>();
    MpLayers::Add<MpRoomBot>();
    MpLayers::Add<MpMouse>();
    MpLayers::Add<MpAim>();

    ZARN_MpLab::ListenToServer();
    SessionHooks::roomTakesDisconnect.Fill(&ZARN_MpLab::HandleDisconnect);
    SessionHooks::roomTakesScout.Fill([](const Data::Player& town) {
        return ZARN_MpLab::I && ZARN_MpLab::I->arena.OnScout(*ZARN_MpLab::I, town);
    });
}

}  // namespace Orvessa::Keepwright
