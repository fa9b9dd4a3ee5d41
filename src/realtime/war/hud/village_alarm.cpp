/*
 * Turns hits on the own side's halls into alarm lines for the player. Start subscribes to the
 * battlefield's events, KvHallHit drops repeats for the same plot, and LabelOf words which village
 * it is before the text goes to MpWarToast.
 */
#include "realtime/war/hud/village_alarm.hpp"

#include "engine/scene/time.hpp"
#include "engine/text/rich_text.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/wording.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/hud/war_toast.hpp"
#include "realtime/war/village/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "services/translation/i18n.hpp"

namespace Orvessa::Keepwright {

void MpVillageAlarm::Start() {
    lab.Find<MpBattlefield>()->bfEvent.Connect([this](const BfEvent& event) {
        const BfB* hall = lab.Find<MpBattlefield>()->match.StructureOf(event.b);
        // StructureOf may give null, so the hall is tested before its team is read.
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
    // The last plot stays quiet for six seconds, but a hit on another plot is told at once and
    // takes over both fields.
    if (now < kvAlertT && plot == kvAlertPlot) {
        return;
    }
    kvAlertT = now + kGap;
    kvAlertPlot = plot;
    // The max keeps the division defined when maxHp is 0; 450 of 600 gives 75.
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
