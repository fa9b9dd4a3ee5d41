#include "realtime/war/hud/war_toast.hpp"

#include "engine/scene/time.hpp"
#include "engine/text/rich_text.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/wording.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/hud/war_widgets.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_camera.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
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
    AddTextStrip(kvToast);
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
    const float percent =
        100.0f * static_cast<float>(hall.hp) / static_cast<float>(std::max(hall.maxHp, 1));
    lab.Find<MpWarToast>()->KvAlert(
        Worded("{} ĐANG BỊ ĐÁNH! ({}%) — chạm để xem", LabelOf(plot), RoundToInt(percent)),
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
