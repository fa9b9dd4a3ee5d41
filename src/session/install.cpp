/*
 * Wires the session to the rest of the program: it declares and fills hooks, connects listeners to
 * session events and registers readers for the server's answers. The connected functions run
 * later, when their event is raised. The three Boot functions wait for Application::started, so
 * this has to be called before that event.
 */
#include "session/install.hpp"

#include "engine/platform/application.hpp"
#include "session/account/login.hpp"
#include "session/answers/readers.hpp"
#include "session/events.hpp"
#include "session/hooks.hpp"
#include "session/player.hpp"
#include "session/router.hpp"
#include "session/slice_client.hpp"
#include "session/telemetry/client_errors.hpp"
#include "session/telemetry/funnel.hpp"
#include "session/version.hpp"
#include "ui/dialogs/confirm_box.hpp"
#include "ui/hooks.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

void InstallSession() {
    using namespace SessionHooks;
    Hooks::Declare({&unconfirmedCosts, &settleMovedBuilding, &openStronghold, &maybeShowFirstNotice,
                    &roomTakesDisconnect, &roomTakesScout, &enterRoom});
    UiHooks::restartGame.Fill(&Player::RestartGame);
    SessionEvents::synced.Connect(&ZARN_SliceClient::FollowTraining);
    // Player::RestartGame raises this event before it loads the start scene, so these listeners
    // run while the old session's objects still stand.
    SessionEvents::ended.Connect(ConfirmBox::CloseConfirm);
    SessionEvents::ended.Connect(&ZARN_Login::Hide);
    // Pages and battles that moved it go with their scene.
    SessionEvents::ended.Connect([] { ToastLine::MoveTo(ToastLine::Place::NearBottom); });

    // Player takes the answers to AUTH and SYNC.
    Player::RouteAnswers();
    Answers::RouteTownAnswers();
    Answers::RouteBattleAnswers();
    Answers::RouteClanAnswers();
    Answers::RouteHeroAnswers();
    AnswerRouter::Claim(ZARN_Login::ID, &ZARN_Login::OnPacket);
    AnswerRouter::Claim(ZarnVersion::ID, &ZarnVersion::OnPacket);

    Application::started.Connect(&ZARN_ClientErrors::Boot);
    Application::started.Connect(&ZARN_Funnel::Boot);
    Application::started.Connect(&ZARN_Login::Boot);
}

}  // namespace Orvessa::Keepwright
