#include "session/start/start_loading.hpp"

#include "core/clock.hpp"
#include "core/numbers.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "net/client.hpp"
#include "net/tidewire.hpp"
#include "services/patch/patch.hpp"
#include "session/account/login.hpp"
#include "session/notices.hpp"
#include "session/scene_index.hpp"
#include "session/start/recovery_form.hpp"
#include "session/version.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The progress of a scene that is ready and held back.
constexpr float kReadyProgress = 0.9f;

}  // namespace

void StartLoading::Start() {
    Tidewire::OnPacketReceived.Connect(this, &StartLoading::ReceivedPaket);
    Tidewire::OnConnectingToServerResult.Connect(this, &StartLoading::ConnectionResponse);
    recovery_->nameChosen.Connect(this, [this] { termsPanel_->SetActive(true); });
    recovery_->finished.Connect(this, &StartLoading::ZarnAuthenticate);
    ZARN_Patch::Begin([self = Handle<StartLoading>(this)] {
        if (self) {
            self->Connect();
        }
    });
}

void StartLoading::Connect() {
    Tidewire::Connect();
    if (Client::instance()->isConnected()) {
        greetingDue_ = Clock::MachineSeconds() + greetingLimit;
    }
}

void StartLoading::Update() {
    // A server that takes the connection but never greets raises no result.
    if (greetingDue_ &&
        (!Client::instance()->isConnected() || Clock::MachineSeconds() > *greetingDue_)) {
        Client::instance()->Disconnect(false);
        ConnectionResponse(false);
    }
}

void StartLoading::ConnectionResponse(bool successful) {
    Tidewire::OnConnectingToServerResult.Disconnect(this);
    greetingDue_.reset();
    if (!successful) {
        Notices::NoConnection(false, [] { Scenes::Load(kStartScene); });
        return;
    }
    ZarnVersion::Send();
    if (!ZARN_Login::Token().empty()) {
        ZarnAuthenticate();
    } else if (ZARN_Device::TestMode()) {
        recovery_->RecoveryPanel();
    } else {
        ZARN_Login::ShowLogin();
    }
}

void StartLoading::ReceivedPaket(Packet& packet) {
    try {
        switch (static_cast<RequestsID>(packet.ReadInt())) {
            case RequestsID::SENDCODE:
                return recovery_->RecoverSendResponse(packet);
            case RequestsID::CONFIRMCODE:
                return recovery_->RecoverConfirmResponse(packet);
            case ZARN_Login::ID:
                return ZARN_Login::OnPacket(packet);
            case ZarnVersion::ID:
                return ZarnVersion::OnPacket(packet);
            default:
                return;
        }
    } catch (const std::exception&) {
        // An answer that cannot be read counts as none.
    }
}

bool StartLoading::ZarnNeedsInput() const {
    return recovery_->GetNode()->ActiveSelf() || termsPanel_->ActiveSelf();
}

StartLoading::NewAccountControls StartLoading::Controls() const {
    return {._buttonCreate = recovery_->buttonCreate_,
            ._inputName = recovery_->inputName_,
            ._buttonConfirm = recovery_->buttonConfirm_,
            ._buttonAccept = buttonAccept_};
}

void StartLoading::ZarnShowTerms() {
    zarnTermsOnly_ = true;
    termsPanel_->SetActive(true);
}

void StartLoading::AcceptTerms() {
    if (!zarnTermsOnly_) {
        recovery_->CreateAccount();
    }
    RejectTerms();
}

void StartLoading::RejectTerms() {
    zarnTermsOnly_ = false;
    termsPanel_->SetActive(false);
}

void StartLoading::ZarnAuthenticate() {
    loadingPanel_->SetActive(true);
    recovery_->GetNode()->SetActive(false);
    if (!loading_.IsRunning()) {
        loading_ = Run(LoadGame());
    }
}

Steps StartLoading::LoadGame() {
    const float started = Time::Real();
    co_await EndOfFrame();

    SceneLoad load = Scenes::LoadHeld(kGameScene);
    barStarted.Raise();
    for (bool ready = false; !ready && !load.IsDone();) {
        progressBar->fillAmount = Clamp01(load.Progress() / kReadyProgress) * realLoadPortion;
        ready = load.Progress() >= kReadyProgress;
        co_await NextFrame();
    }
    // A bar that only flashes by reads as a glitch.
    for (float left = minLoadTime - (Time::Real() - started); left > 0; left -= Time::Delta()) {
        progressBar->fillAmount = Lerp(1.0f, realLoadPortion, left / minLoadTime);
        co_await NextFrame();
    }
    progressBar->fillAmount = 1.0f;
    load.Activate();
}

}  // namespace Orvessa::Keepwright
