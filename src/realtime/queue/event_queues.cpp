#include "realtime/queue/event_queues.hpp"

#include "core/clock.hpp"
#include "core/format.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/registry.hpp"
#include "session/slice_client.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kPlaying = "ĐANG ĐÁNH {left}";

}  // namespace

// ---- The battlefield

void ZARN_BfQueue::Boot() {
    if (!I) {
        I = CreatePersistent<ZARN_BfQueue>("~ZARN_BfQueue");
    }
}

void ZARN_BfQueue::OnStatus(Packet& packet) {
    if (I) {
        I->Take(packet);
    }
}

std::string ZARN_BfQueue::Diag() {
    return I ? I->Describe() : "null";
}

// A rejoin key shows the icon in any window. Without one, open registration shows it to everybody,
// but a battle that is under way only to those who registered.
bool ZARN_BfQueue::ShowsIcon() const {
    const BfQueueStatus& status = state.status;
    return status.window == BfQueueStatus::REGISTERING || !status.rejoinKey.empty() ||
           (status.window >= BfQueueStatus::PLAYING && status.registered);
}

std::string ZARN_BfQueue::IconText() const {
    // This also covers a closed window: ShowsIcon lets the icon through for a rejoin key alone,
    // and it then reads as playing.
    if (state.status.window != BfQueueStatus::REGISTERING) {
        return TwoLines(kPlaying);
    }
    return TwoLines(state.status.registered ? "ĐÃ BÁO DANH {left}" : "BÁO DANH {left}");
}

Handle<LayoutRect> ZARN_BfQueue::Neighbour() const {
    const Handle<LayoutRect> war = ZARN_KvQueue::Icon();
    return war ? war : EventQueue::Neighbour();
}

void ZARN_BfQueue::TickHome() {
    const auto& player = ZARN_SliceClient::state;
    if (state.got && ZARN_KvQueue::SlotsToday() && player && player->sectChosen) {
        TodayToast();
    }
}

/// At most once a day on this device.
void ZARN_BfQueue::TodayToast() {
    constexpr const char* kLastShown = "zarn_today_toast";
    // The flag is set by the first call, so later ticks end here without formatting a date or
    // reading the preferences.
    if (std::exchange(todayDone, true)) {
        return;
    }
    const std::string today = Clock::Now().Format("yyyyMMdd");
    if (Preferences::GetString(kLastShown) != today) {
        Preferences::SetString(kLastShown, today);
        News(fmt::format("HÔM NAY: Trận Địa {} · Kharu {} — báo danh trước 10 phút.",
                         state.status.opn, ZARN_KvQueue::I->state.Slots(", ")));
    }
}

// ---- The war

void ZARN_KvQueue::Boot() {
    if (!I) {
        I = CreatePersistent<ZARN_KvQueue>("~ZARN_KvQueue");
    }
}

void ZARN_KvQueue::OnStatus(Packet& packet) {
    if (I) {
        I->Take(packet);
    }
}

std::optional<std::string> ZARN_KvQueue::SlotsToday() {
    return I && I->state.got ? std::optional(I->state.slots) : std::nullopt;
}

Handle<LayoutRect> ZARN_KvQueue::Icon() {
    return I && I->icon.hud->ActiveSelf() ? I->icon.icon->Get<LayoutRect>() : Handle<LayoutRect>();
}

std::string ZARN_KvQueue::IconText() const {
    switch (state.status.window) {
        case BfQueueStatus::REGISTERING:
            return TwoLines(state.status.registered ? "ĐÃ BÁO DANH {left}" : "BÁO DANH {left}");
        case BfQueueStatus::PLAYING:
            return TwoLines(kPlaying);
        default:
            return TwoLines("{times}");
    }
}

}  // namespace Orvessa::Keepwright
