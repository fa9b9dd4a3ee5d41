/*
 * Implements the driver that the account phases run on. Start-up creates it for a phase with the
 * account prefix; it then loads the login data, waits for the start scene or the game, and passes
 * itself to the routine found in the phase table. The routines call back into it to wait, press,
 * photograph and log. What they learn comes from static state of the panel, the player and the
 * start scene, so the driver itself keeps little more than the text to type.
 */
#include "autopilot/scenarios/account/auth_autopilot.hpp"

#include "autopilot/scenarios/account/phases.hpp"
#include "base/home/ui_main.hpp"
#include "core/format.hpp"
#include "core/strings.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/scene/registry.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "session/account/login.hpp"
#include "session/player.hpp"
#include "session/start/start_loading.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The account that the phases register and sign in to.
constexpr TextOption LoginName{"-zarnauthlogin", "zt_ui"};
constexpr TextOption Password{"-zarnauthpass"};
constexpr TextOption DisplayName{"-zarnauthname", "Kiem Thu"};

// Gives an empty password when the asset is missing. Space around the text is cut off, so a final
// line break in the asset does no harm.
std::string DefaultPassword() {
    const Ref<TextAsset> setting = ZARN_Res::Load<TextAsset>("ZARN_AUTH_TEST_PASSWORD");
    return setting ? std::string(Strings::Trim(setting->text)) : "";
}

}  // namespace

void ZARN_AuthAutopilot::Boot() {
    const std::string name = ChosenPhase();
    if (name.starts_with(kAccountPrefix) && !FindFirst<ZARN_AuthAutopilot>()) {
        CreatePersistent<ZARN_AuthAutopilot>("~ZARN_AuthAutopilot", name);
    }
}

StepsOf<bool> ZARN_AuthAutopilot::Play() {
    login = LoginName();
    // The asset's password is the fallback for a run without the option.
    password = Password.Or(DefaultPassword());
    displayName = DisplayName();
    L("phase={} device={} co phien luu={}", phase, ZARN_Device::Id(),
      Format::Bool(!ZARN_Login::Token().empty()));
    co_await Wait([] { return StartLoading::instanse || InGame(); }, 20);
    co_await Seconds(3);
    if (const auto* row = FindRow(kAccountPhases, phase)) {
        co_await row->routine(*this);
    }
    co_return true;
}

std::string ZARN_AuthAutopilot::Echo(std::string_view /*text*/, std::string_view stamped) const {
    return fmt::format("[AUTH_AP] {}", stamped);
}

Steps ZARN_AuthAutopilot::Linger() {
    co_await Seconds(2);
}

// Returns in the same way whether the condition came true or the time ran out, so callers test it
// again. The time is the sum of the 0.2 s polls, not a clock reading.
Steps ZARN_AuthAutopilot::Wait(std::function<bool()> condition, float limit) {
    constexpr float kPoll = 0.2f;
    for (float waited = 0; !condition() && waited < Patience(limit); waited += kPoll) {
        co_await Seconds(kPoll);
    }
}

bool ZARN_AuthAutopilot::AsksForSignIn() {
    // The order matters: without a start scene the instance must not be called.
    return StartLoading::instanse &&
           (ZARN_Login::IsOpen() || StartLoading::instanse->ZarnNeedsInput());
}

std::string ZARN_AuthAutopilot::Why() {
    using Format::Bool;
    const Handle<Player> player = Player::instanse;
    const Handle<UI_Main> home = UI_Main::instanse;
    // The buildings are read only once lastUpdate differs from its default value; before that the
    // log shows -1.
    const bool synced = player && player->lastUpdate != DateTime();
    return fmt::format("Player={} data={} nha={} UI_Main={} active={} login={} msgbox={} token={}",
                       Bool(bool(player)), Bool(synced),
                       synced ? Count(player->data.buildings) : -1, Bool(bool(home)),
                       Bool(home && home->isActive()), Bool(ZARN_Login::IsOpen()),
                       Bool(MessageBox::isActive()), Bool(!ZARN_Login::Token().empty()));
}

Steps ZARN_AuthAutopilot::Shot(std::string name) {
    // Waiting for the end of the frame lets the picture show a frame that is fully drawn.
    co_await EndOfFrame();
    Capture(PathFor(name + ".png"));
    co_await Seconds(0.4f);
    L("anh {}", name);
}

Steps ZARN_AuthAutopilot::AccountId(std::string tag) {
    const std::optional<ZarnAuthState>& state = ZARN_Login::state;
    ZARN_Login::Send(ZARN_Login::STATUS);
    // A state that already has an ID ends this wait before the new answer is there. A caller that
    // needs a fresh one clears the state first.
    co_await Wait([&] { return state && state->accountId > 0; }, 8);
    if (state) {
        L("{}: ID nhan vat {} lien ket={} ten='{}' phien={} may={}", tag, state->accountId,
          Format::Bool(state->linked), state->loginName, state->sessions, state->devices.size());
    } else {
        L("{}: ID nhan vat ?", tag);
    }
}

StepsOf<bool> ZARN_AuthAutopilot::Submit(std::string button, float limit) {
    // Compares with the count from before the press, so earlier answers do not pass for this one.
    const auto answered = [before = ZARN_Login::results] { return ZARN_Login::results > before; };
    if (!ZARN_Login::TestClick(button)) {
        Abort("NO BUTTON {}", button);
    }
    co_await Wait(answered, limit);
    // Evaluated anew after the wait, so an answer that came with the last poll still counts.
    co_return answered();
}

}  // namespace Orvessa::Keepwright
