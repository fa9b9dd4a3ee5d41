#include "realtime/war/hud/war_toast.hpp"

#include "engine/scene/time.hpp"
#include "realtime/hud/hud_line.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/control/war_camera.hpp"
#include "services/translation/i18n_runner.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

void MpWarToast::KvToast(std::string_view text) {
    constexpr float kSeconds = 2.5f;
    if (text.empty()) {
        return;
    }
    if (!kvToast) {
        Build();
    }
    kvToast->SetText(text);
    kvToast->GetNode()->SetActive(true);
    kvToastT = kSeconds;
}

void MpWarToast::KvAlert(std::string_view text, MpPoint village) {
    constexpr float kLeadsFor = 6.0f;  // seconds
    alert_ = Alert{.village = village, .until = Time::Unscaled() + kLeadsFor};
    KvToast(text);
}

void MpWarToast::Build() {
    kvToast = AddLine(lab.Find<MpHud>()->safe, {.name = "kvToast",
                                                .anchor = Anchor::kTop,
                                                .min = {-600, -120},
                                                .max = {600, -70},
                                                .size = 30,
                                                .color = {1, 0.85f, 0.35f},
                                                .outline = 0.25f});
    kvToast->GetNode()->Add<Untranslated>();
    kvToast->catchesPointer = true;
    kvToast->GetNode()->Add<Button>()->clicked.Connect([this] { Follow(); });
}

void MpWarToast::Follow() const {
    if (alert_ && Time::Unscaled() < alert_->until) {
        lab.Find<MpWarCamera>()->LookAt(alert_->village);
    }
}

void MpWarToast::RefreshHud() {
    if (kvToastT > 0.0f) {
        kvToastT -= Time::UnscaledDelta();
        kvToast->GetNode()->SetActive(kvToastT > 0.0f);
    }
}

}  // namespace Orvessa::Keepwright
