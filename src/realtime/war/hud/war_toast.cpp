#include "realtime/war/hud/war_toast.hpp"

#include <algorithm>

#include "engine/scene/time.hpp"
#include "engine/text/rich_text.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/hud/war_widgets.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_camera.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/language/wording.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Seconds for which a tap still follows an alarm that has just gone.
constexpr float kLateTap = 0.5f;

}  // namespace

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
    alertT_ = std::min(alertT_, kLateTap);
}

void MpWarToast::KvAlert(std::string_view text, MpPoint village) {
    KvToast(text);
    alert_ = village;
    alertT_ = kvToastT + kLateTap;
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
    AddTextStrip(kvToast);
    kvToast->GetNode()->Add<Button>()->clicked.Connect([this] { Follow(); });
}

void MpWarToast::Follow() const {
    if (alertT_ > 0.0f) {
        lab.Find<MpWarCamera>()->LookAt(alert_);
    }
}

void MpWarToast::RefreshHud() {
    if (!kvToast) {
        return;
    }
    const float dt = Time::UnscaledDelta();
    alertT_ = std::max(alertT_ - dt, 0.0f);
    if (kvToastT > 0.0f && (kvToastT -= dt) <= 0.0f) {
        kvToast->SetText("");
    }
    const bool isAlarm = alertT_ > 0.0f;
    kvToast->catchesPointer = isAlarm;  // other lines let taps through to the map
    kvToast->GetNode()->SetActive(IsShowing() || isAlarm);
}

// ---- Alarms

void MpVillageAlarm::Start() {
    lab.Find<MpBattlefield>()->bfEvent.Connect([this](const BfEvent& event) {
        const BfB* hall = lab.Find<MpBattlefield>()->match.StructureOf(event.b);
        if (event.type == BfCodes::BE_HITB && hall != nullptr && lab.Find<MpWar>()->kv &&
            hall->team == lab.link.myTeam) {
            KvHallHit(*hall);
        }
    });
}

void MpVillageAlarm::KvHallHit(const BfB& hall) {
    constexpr float kGap = 6.0f;  // seconds
    const int plot = hall.id - 1;
    const float now = Time::Unscaled();
    if (now < kvAlertT && plot == kvAlertPlot) {
        return;
    }
    kvAlertT = now + kGap;
    kvAlertPlot = plot;
    lab.Find<MpWarToast>()->KvAlert(Worded("{} ĐANG BỊ ĐÁNH! ({}%) — chạm để xem", LabelOf(plot),
                                           RoundToInt(100 * hall.Health())),
                                    hall.place);
}

std::string MpVillageAlarm::LabelOf(int plot) const {
    const auto& villages = lab.Find<MpWarVillages>()->villages;
    const auto village = villages.find(plot);
    if (village != villages.end() && village->second.mine) {
        return ZARN_I18N::T("LÀNG CỦA BẠN");
    }
    const bool isKnown = village != villages.end() && !village->second.kvOwner.empty();
    return isKnown ? Worded("Làng {}", Literal(village->second.kvOwner))
                   : ZARN_I18N::T("Làng đồng minh");
}

}  // namespace Orvessa::Keepwright
