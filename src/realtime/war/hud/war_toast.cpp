#include "realtime/war/hud/war_toast.hpp"

#include <algorithm>

#include "engine/scene/time.hpp"
#include "engine/text/rich_text.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/battlefield_hud.hpp"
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
namespace {

/// Seconds for which a tap still follows an alarm that has just gone.
constexpr float kLateTap = 0.5f;

}  // namespace

void MpWarToast::KvToast(std::string_view text) {
    constexpr float kSeconds = 2.5f;
    if (!text.empty()) {
        Show(text, kSeconds);
        alertT_ = std::min(alertT_, kLateTap);
    }
}

void MpWarToast::KvAlert(std::string_view text, MpPoint village) {
    constexpr float kSeconds = 6.0f;
    Show(text, kSeconds);
    alert_ = village;
    alertT_ = kSeconds + kLateTap;
}

void MpWarToast::EndAlert() {
    if (alertT_ > kLateTap) {
        alertT_ = kLateTap;
        kvToastT = 0.0f;
        kvToast->SetText("");
    }
}

void MpWarToast::Show(std::string_view text, float seconds) {
    if (!kvToast) {
        Build();
    }
    kvToast->SetText(text);
    kvToast->GetNode()->SetActive(true);
    kvToastT = seconds;
}

bool MpWarToast::HasTextAt(Vec2 screen) const {
    constexpr Vec2 kHalfName{70, 24};
    if (!IsShowing()) {
        return false;
    }
    const Rect words = kvToast->TextBounds();
    const Vec2 away = glm::abs(kvToast->GetRect()->ToLocal(screen) - words.Center());
    return glm::all(glm::lessThan(away, words.Size() / 2.0f + kHalfName));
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
    kvToast->GetNode()->SetActive(IsShowing() || alertT_ > 0.0f);
}

// ---- Alarms

void MpVillageAlarm::Start() {
    lab.Find<MpBattlefield>()->bfEvent.Connect([this](const BfEvent& event) {
        const BfB* hall = lab.Find<MpBattlefield>()->match.StructureOf(event.b);
        if (hall == nullptr || !lab.Find<MpWar>()->kv || hall->team != lab.link.myTeam) {
            return;
        }
        if (event.type == BfCodes::BE_HITB) {
            KvHallHit(*hall);
        } else if (event.type == BfCodes::BE_BDOWN) {
            TellFall(hall->id - 1);
        }
    });
}

void MpVillageAlarm::KvHallHit(const BfB& hall) {
    constexpr float kGap = 6.0f;     // seconds
    constexpr float kToRead = 2.5f;  // before another village takes its place
    const int plot = hall.id - 1;
    const float now = Time::Unscaled();
    const bool lasts = plot == kvAlertPlot || IsMine(kvAlertPlot);
    const float stays = lasts ? kGap : IsMine(plot) ? 0.0f : kToRead;
    const bool isSinking = plot == kvAlertPlot && hall.hp < alertHp_;
    if (!isSinking && now < kvAlertT - kGap + stays) {
        return;
    }
    alertHp_ = hall.hp;
    kvAlertT = now + kGap;
    kvAlertPlot = plot;
    lab.Find<MpWarToast>()->KvAlert(Worded("{} ĐANG BỊ ĐÁNH! Nhà Chính còn {}% — chạm để xem",
                                           LabelOf(plot), CeilToInt(100 * hall.Health())),
                                    hall.place);
}

void MpVillageAlarm::TellFall(int plot) {
    if (plot == kvAlertPlot) {
        lab.Find<MpWarToast>()->EndAlert();
        kvAlertPlot = -1;
        kvAlertT = 0.0f;
    }
    const bool isMine = IsMine(plot);
    const bool hasAllies =
        std::ranges::any_of(lab.Find<MpBattlefield>()->match.bfB, [&](const auto& entry) {
            const BfB& other = entry.second;
            return other.kind == BfCodes::BB_HALL && other.team == lab.link.myTeam && !other.dead &&
                   other.id - 1 != plot;
        });
    const char* mine =
        hasAllies ? "LÀNG CỦA BẠN ĐÃ MẤT — ĐỒNG MINH ĐÓN BẠN VỀ" : "LÀNG CỦA BẠN ĐÃ MẤT";
    lab.Find<MpBattlefieldHud>()->BfCall(
        {.text = isMine ? Worded(mine)
                        : Worded("TA MẤT MỘT LÀNG") + "\n<size=70%>" + LabelOf(plot) + "</size>",
         .color = BfNews::BAD,
         .prio = isMine ? BfNews::STREAK : BfNews::OBJECTIVE});
}

const WarVillage* MpVillageAlarm::VillageAt(int plot) const {
    const auto& villages = lab.Find<MpWarVillages>()->villages;
    const auto village = villages.find(plot);
    return village != villages.end() ? &village->second : nullptr;
}

bool MpVillageAlarm::IsMine(int plot) const {
    const WarVillage* village = VillageAt(plot);
    return village != nullptr && village->mine;
}

std::string MpVillageAlarm::LabelOf(int plot) const {
    if (IsMine(plot)) {
        return ZARN_I18N::T("LÀNG CỦA BẠN");
    }
    const WarVillage* village = VillageAt(plot);
    const bool isKnown = village != nullptr && !village->kvOwner.empty();
    return isKnown ? Worded("Làng {}", Literal(village->kvOwner)) : ZARN_I18N::T("Làng đồng minh");
}

}  // namespace Orvessa::Keepwright
