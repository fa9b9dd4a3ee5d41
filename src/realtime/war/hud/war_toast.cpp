/*
 * Keeps one line of text at the top of the war's HUD and decides which village alarms may use it.
 * MpVillageAlarm turns hits on the own side's halls into KvAlert calls, after asking MayAlert. Two
 * countdowns drive the line: kvToastT for the text, and alertT_ for how long a tap leads to the
 * attacked village. RefreshHud runs both down and shows, blanks or hides the label to match.
 */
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

// In seconds.
constexpr float kShown = 2.5f;
constexpr float kLateTap = 0.5f;  ///< a tap still follows an alarm that has just gone

}  // namespace

void MpWarToast::KvToast(std::string_view text) {
    if (text.empty()) {
        return;
    }
    if (!kvToast) {
        Build();
    }
    kvToast->SetText(text);
    kvToast->GetNode()->SetActive(true);
    kvToastT = kShown;
    // A plain line that replaces an alarm leaves its tap half a second at most.
    alertT_ = std::min(alertT_, kLateTap);
}

void MpWarToast::KvAlert(std::string_view text, int plot) {
    KvToast(text);
    kvAlertPlot = plot;
    // Must follow KvToast, which restarts kvToastT and cuts alertT_ short: 2.5 + 0.5 gives three
    // seconds for the tap.
    alertT_ = kvToastT + kLateTap;
}

bool MpWarToast::MayAlert(bool isUrgent) const {
    const float read = isUrgent ? 0.5f : 1.5f;  // or quick orders would keep every alarm off
    // An urgent alarm waits until a line has stood for 0.5 seconds, that is kvToastT at 2.0 or
    // less; another one waits for 1.0 and for the last alarm's tap to run out.
    return kvToastT <= kShown - read && (isUrgent || alertT_ <= 0.0f);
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
    // Adds back the 1 that KvHallHit takes off the hall's id.
    const BfB* hall =
        lab.Find<MpBattlefield>()->match.StructureOf(BfCodes::CODE_BLD + kvAlertPlot + 1);
    if (alertT_ > 0.0f && hall != nullptr) {
        lab.Find<MpWarCamera>()->LookAt(hall->place);
    }
}

void MpWarToast::RefreshHud() {
    if (!kvToast) {
        return;
    }
    const float dt = Time::UnscaledDelta();
    alertT_ = std::max(alertT_ - dt, 0.0f);
    // The first test keeps the text from being blanked again after it has run out; an alarm's
    // label stays active, but empty, for the last half second.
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
    constexpr float kAllysGap = 20.0f;
    const int plot = hall.id - 1;
    const float now = Time::Unscaled();
    const auto& villages = lab.Find<MpWarVillages>()->villages;
    const auto found = villages.find(plot);
    const WarVillage* village = found != villages.end() ? &found->second : nullptr;
    const bool isOwn = village != nullptr && village->mine;
    MpWarToast& line = *lab.Find<MpWarToast>();
    if (now < kvAlertT[plot] || !line.MayAlert(isOwn)) {
        return;  // the server tells of it again within two seconds
    }
    // Stamped only when the alarm is shown, so a refused one costs no waiting. Told at 30 seconds,
    // an own village is quiet until 36, an ally's until 50.
    kvAlertT[plot] = now + (isOwn ? kGap : kAllysGap);
    line.KvAlert(Worded("{} ĐANG BỊ ĐÁNH! ({}%) — chạm để xem", LabelOf(village),
                        RoundToInt(100 * hall.Health())),
                 plot);
}

std::string MpVillageAlarm::LabelOf(const WarVillage* village) {
    // The own village is named as such even with no owner's name on hand.
    if (village == nullptr || (!village->mine && village->kvOwner.empty())) {
        return ZARN_I18N::T("Làng đồng minh");
    }
    return village->mine ? ZARN_I18N::T("LÀNG CỦA BẠN")
                         : Worded("Làng {}", Literal(village->kvOwner));
}

}  // namespace Orvessa::Keepwright
