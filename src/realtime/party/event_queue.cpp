/*
 * Keeps the player's place in two scheduled battles and shows it as an icon and a panel. A status
 * packet enters through a static `OnStatus`, and `Take` stores it, makes the panel due and hands
 * the rejoin key to `MatchCall`. Presses go the other way, as `PARTY` operations through `Send`;
 * registering and cancelling also change the local state at once, ahead of the answer. The base
 * class runs the frame, while the subclasses decide when the icon shows, what it says and where it
 * stands. `Boot` has to come before the first status, which is dropped otherwise.
 */
#include "realtime/party/event_queue.hpp"

#include <cmath>

#include "core/clock.hpp"
#include "core/format.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "net/sender.hpp"
#include "realtime/doors.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/party/match_call.hpp"
#include "realtime/party/party.hpp"
#include "screens/hero/panel_parts.hpp"
#include "session/events.hpp"
#include "session/slice_client.hpp"
#include "stage/stage.hpp"
#include "ui/layout/middle_page.hpp"
#include "ui/palette.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
namespace {

constexpr Color DIM{0.72f, 0.66f, 0.56f, 1.0f};
constexpr Color kCard{0.09f, 0.065f, 0.05f, 0.97f};
constexpr Color kTakesPart{0.5f, 0.95f, 0.55f, 1.0f};

// Picks the sentence for the present window; `QueueState::Say` later fills in marks such as
// {left}. The tests build on each other: once closed and registering are ruled out, whatever
// remains counts as a battle under way.
std::string_view StagePattern(const EventQueue& queue) {
    const BfQueueStatus& status = queue.state.status;
    if (status.window <= BfQueueStatus::CLOSED) {
        return queue.event.closed;
    }
    if (status.window == BfQueueStatus::REGISTERING) {
        return status.registered ? "Bạn ĐÃ BÁO DANH — tới {opn} tự vào trận (còn {left})."
                                 : "Đang BÁO DANH — bấm để giữ chỗ (còn {left} tới giờ đánh).";
    }
    if (status.registered) {
        return "Đang đánh — hệ thống đang xếp bạn vào trận…";
    }
    return queue.state.HasLaterSlot()
               ? "Trận đang đánh (còn {left}) — đã KHOÁ báo danh. Hẹn trận sau!"
               : "Trận đang đánh (còn {left}) — đã KHOÁ báo danh. Hẹn hôm sau, báo danh từ {reg}.";
}

constexpr std::string_view kPlaying = "ĐANG ĐÁNH {left}";

}  // namespace

void QueuePanel::Build(EventQueue& queue) {
    // The callback holds a reference, so the queue must outlive the page. It does as its parent
    // node's component.
    panel = Kit::MakePage(std::string(queue.event.panel), queue.event.panelOrder,
                          [&queue] { queue.Close(); });
    panel->SetParent(queue.GetNode());
    Show(false);
}

void QueuePanel::Show(bool shows) {
    panel->SetActive(shows);
}

void QueuePanel::Rebuild(EventQueue& queue) {
    if (!panel->ActiveSelf()) {
        return;
    }
    // Everything is thrown away and made again, buttons included. A rebuild in the middle of a
    // press would take the button from under the finger, so `Update` asks `PanelRefresh` first.
    panel->DestroyChildren();
    Kit::Veil(panel, "Dim", kBlack.WithAlpha(0.66f));
    root_ = MiddlePage::AddRoot(panel)->GetNode();
    ZARN_NoTheme::Mark(root_);
    AddTexts(queue);
    AddButtons(queue);
}

void QueuePanel::AddTexts(const EventQueue& queue) const {
    const QueueEvent& event = queue.event;
    const char* practice =
        queue.state.status.practice ? " Luyện trận mở mọi lúc, không có thưởng." : "";
    const auto say = [&](std::string_view pattern) {
        return queue.state.Say(pattern, Clock::Seconds());
    };
    AddCard(root_, "Bg", {360, 120, 1560, 960}, kCard);
    AddHeading(root_, "Title", std::string(event.mode.name) + " 10v10", {400, 140, 1300, 210}, 50);
    AddText(root_, "Sched", say(event.hours), {400, 220, 1520, 262},
            {.size = 28, .color = kPageInk});
    AddLine(root_, "St", say(StagePattern(queue)), {400, 290, 1520, 336},
            {.size = 28, .color = queue.state.status.registered ? kTakesPart : kPageInk});
    AddText(root_, "Cnt", say(event.enrolled), {400, 348, 1520, 386}, {.size = 24, .color = DIM});
    AddText(root_, "Rules", event.rules, event.rulesPlace,
            {.size = event.rulesSize, .color = kPageInk, .align = TextAlign::TopLeft});
    AddText(root_, "Note",
            fmt::format("Trận đã báo danh có thưởng, kho đầy thì mất phần dư.{}\n"
                        "Lính và làng ở nhà còn nguyên sau mọi trận.",
                        practice),
            {400, 720, 1520, 800}, {.size = 22, .color = DIM, .align = TextAlign::TopLeft});
}

void QueuePanel::AddButtons(EventQueue& queue) const {
    const BfQueueStatus& status = queue.state.status;
    // At most one of these three shows, as they share one place. A battle to go back to comes
    // before all else; cancelling is offered from REGISTERING upwards, so also to a registered
    // player while the battle runs.
    if (!status.rejoinKey.empty()) {
        AddButton(root_, "Rj", "VÀO LẠI TRẬN ĐANG DIỄN RA", {400, 600, 960, 680}, {.size = 26},
                  [&queue] { queue.Rejoin(queue.event.panelRejoins); });
    } else if (status.registered && status.window >= BfQueueStatus::REGISTERING) {
        AddButton(root_, "Cx", "HUỶ BÁO DANH", {400, 600, 800, 690}, {.size = 26, .primary = false},
                  [&queue] { queue.Cancel(); });
    } else if (status.window == BfQueueStatus::REGISTERING) {
        AddButton(root_, "Reg", "BÁO DANH", {400, 600, 900, 690}, {.size = 28},
                  [&queue] { queue.Register(); });
    }
    // Independent of the choice above. It begins at x 1000, right of the widest of those buttons,
    // which ends at 960.
    if (status.practice) {
        AddButton(root_, "Pr", "LUYỆN TRẬN (đánh với máy)", {1000, 600, 1520, 690},
                  {.size = 22, .primary = false},
                  [&queue] { EventQueue::Send(queue.event.operations.practice); });
    }
    AddButton(root_, "X", "ĐÓNG", {1300, 860, 1520, 935}, {.primary = false},
              [&queue] { queue.Close(); });
}

// ---- The queue

EventQueue::EventQueue(const QueueEvent& queueEvent) : event(queueEvent), state(queueEvent.usual) {}

void EventQueue::Send(std::int32_t operation) {
    SendRequest(RequestsID::PARTY, operation);
}

void EventQueue::OnCreated() {
    // The choice is made at the press, not here, so it follows the latest status.
    icon.Build(GetNode(), event.icon,
               [this] { state.status.rejoinKey.empty() ? Open() : Rejoin(event.rejoins); });
    panel_.Build(*this);
    SessionEvents::accountChanged.Connect(this, [this] {
        // The status belonged to the former account. The flag goes too, or the new account could
        // be told of a registration it never asked for.
        state = event.usual;
        isRegistering_ = false;
    });
}

// ---- Each frame

void EventQueue::Update() {
    const bool isHome = ZARN_MpParty::HomeShown();
    if (open && !isHome) {
        Close();
    }
    // Noted while the player is inside, because the key is needed after he has left. A room of
    // another mode leaves the former value as it is.
    if (ZARN_MpLab::Active()) {
        const std::string room = ZARN_MpLab::KeyOverride.value_or("");
        played_ = event.mode.Has(room) ? room : played_;
    }
    TickIcon(isHome);
    if (isHome) {
        TickHome();
        AnnounceRegistration();
        AskNowAndThen();
    }
    // `open` is tested first: `IsDue` moves its timer on when it says yes, and a closed panel
    // should not use that up.
    if (open && refresh_.IsDue()) {
        panel_.Rebuild(*this);
    }
}

void EventQueue::TickIcon(bool isHome) {
    const bool shows = isHome && !open && ShowsIcon();
    icon.Show(shows);
    if (shows) {
        // A battle to go back to replaces the subclass's text, whatever the window is.
        const bool canRejoin = !state.status.rejoinKey.empty();
        icon.Tick(canRejoin ? "VÀO LẠI " + std::string(event.mode.name) : IconText(), IsCalm());
        PlaceIcon();
    }
}

std::string EventQueue::TwoLines(std::string_view pattern) const {
    return fmt::format("{}\n<size=16>{}</size>", event.mode.name,
                       state.Say(pattern, Clock::Seconds()));
}

/// Once a day.
void EventQueue::AnnounceRegistration() {
    const std::int64_t today = Clock::Now().ticks / TimeSpan::kTicksPerDay;
    // The day is marked only when the toast line is free. If it is busy, the next frame at home
    // tries again.
    if (state.status.window == BfQueueStatus::REGISTERING && announcedDay != today &&
        ToastLine::IsFree()) {
        announcedDay = today;
        Toast(state.Say(event.announcement, Clock::Seconds()));
    }
}

void EventQueue::AskNowAndThen() {
    constexpr float kSeconds = 15.0f;
    constexpr float kSecondsWhileOn = 5.0f;
    const float now = Time::Unscaled();
    // Starts at zero, so the first frame at home asks at once. The wait is fixed when asking:
    // asked at 100 s while closed, the next request is due at 115 s, even if the window opens in
    // between.
    if (now >= nextHello) {
        nextHello =
            now + (state.status.window > BfQueueStatus::CLOSED ? kSecondsWhileOn : kSeconds);
        Send(event.operations.status);
    }
}

// ---- What the player does

void EventQueue::Open() {
    open = true;
    // Shown before `Rebuild`, which does nothing for a hidden panel. The first view comes from
    // what is already known, and the answer to the request renews it.
    panel_.Show(true);
    Send(event.operations.status);
    panel_.Rebuild(*this);
}

void EventQueue::Close() {
    open = false;
    panel_.Show(false);
}

void EventQueue::Register() {
    Send(event.operations.enroll);
    // Assumed before the server answers, so that the next rebuild already offers to cancel.
    // `isRegistering_` makes `Take` confirm it once.
    state.status.registered = true;
    isRegistering_ = true;
}

void EventQueue::Cancel() {
    Send(event.operations.cancel);
    state.status.registered = false;
    isRegistering_ = false;
}

void EventQueue::Rejoin(std::string_view toast) {
    if (ZARN_MpLab::Active()) {
        return;
    }
    Close();
    Toast(toast);
    // The key is taken out of the state, so the icon stops offering this battle until a status
    // names it again.
    EnterWorldRoom(std::exchange(state.status.rejoinKey, ""));
}

// ---- What the server tells

void EventQueue::Take(Packet& packet) {
    refresh_.Soon();
    state.Read(packet, Clock::Seconds());
    // The flag is cleared only once a status says registered. If an answer to an earlier question
    // still says no, the confirmation waits for the next one.
    if (state.status.registered && std::exchange(isRegistering_, false)) {
        Toast(state.status.window == BfQueueStatus::REGISTERING ? event.registers
                                                                : event.registersLate);
    }
    // Passed on with each status, also with an empty key: a match that was put off gets its chance
    // to begin here.
    MatchCall::Follow(event.mode, state.status.rejoinKey);
}

std::string EventQueue::Describe() const {
    const auto word = [](bool value) { return value ? "True" : "False"; };
    const Vec3 place = icon.icon->Position();
    return fmt::format(
        "window {} reg {} count {} practice {} hud {} home {} iconPos ({:.0f}, "
        "{:.0f}, {:.0f})",
        state.status.window, word(state.status.registered), state.status.count,
        word(state.status.practice), word(icon.hud->ActiveSelf()), word(ZARN_MpParty::HomeShown()),
        place.x, place.y, place.z);
}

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

// Registration concerns everyone, a running battle only those registered or with a place to return
// to.
bool ZARN_BfQueue::ShowsIcon() const {
    const BfQueueStatus& status = state.status;
    return status.window == BfQueueStatus::REGISTERING || !status.rejoinKey.empty() ||
           (status.window >= BfQueueStatus::PLAYING && status.registered);
}

std::string ZARN_BfQueue::IconText() const {
    if (state.status.window != BfQueueStatus::REGISTERING) {
        return TwoLines(kPlaying);
    }
    return TwoLines(state.status.registered ? "ĐÃ BÁO DANH {left}" : "BÁO DANH {left}");
}

void ZARN_BfQueue::PlaceIcon() const {
    const Handle<LayoutRect> own = icon.icon->Get<LayoutRect>();
    const Handle<LayoutRect> war = ZARN_KvQueue::Icon();
    // Pinned beside the ranking button first, because the overlap is measured from that position.
    // If the centres are less than one icon height apart, this icon moves on to the left of the
    // war's.
    if (Kit::PinLeftOf(own, Kit::SceneButton("Button_Ranking")) && war) {
        const float apart = std::abs(own->WorldRect().Center().y - war->WorldRect().Center().y);
        if (apart < own->WorldRect().height) {
            Kit::PinLeftOf(own, war);
        }
    }
}

void ZARN_BfQueue::TickHome() {
    const auto& player = ZARN_SliceClient::state;
    // `SlotsToday` has a value only once the war queue exists and has its status, and `TodayToast`
    // relies on that when it reads `ZARN_KvQueue::I`.
    if (state.got && ZARN_KvQueue::SlotsToday() && player && player->sectChosen) {
        TodayToast();
    }
}

/// At most once a day on this device.
void ZARN_BfQueue::TodayToast() {
    constexpr const char* kLastShown = "zarn_today_toast";
    // A busy toast line returns before `todayDone` is set, so a later frame tries again. Once set,
    // the stored date is not read again in this run.
    if (!ToastLine::IsFree() || std::exchange(todayDone, true)) {
        return;
    }
    const std::string today = Clock::Now().Format("yyyyMMdd");
    if (Preferences::GetString(kLastShown) != today) {
        Preferences::SetString(kLastShown, today);
        Toast(fmt::format("HÔM NAY: Trận Địa kế tiếp {} · Kharu {} — báo danh trước 10 phút.",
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
    if (!I) {
        return;
    }
    // Looked up before `Take` overwrites it: the toast is for the moment a key appears, not for
    // each status that repeats it.
    const bool waited = !I->state.status.rejoinKey.empty();
    I->Take(packet);
    if (!waited) {
        I->TellThatItWaits();
    }
}

void ZARN_KvQueue::TellThatItWaits() {
    const std::string& key = state.status.rejoinKey;
    // `played_` is emptied even if the keys differ, so one stay in a war brings at most one such
    // toast. A war he was not in last stays unmentioned.
    if (!key.empty() && std::exchange(played_, "") == key) {
        Toast("Kharu giữ chỗ của bạn — bấm KHARU để vào lại.");
    }
}

std::optional<std::string> ZARN_KvQueue::SlotsToday() {
    return I && I->state.got ? std::optional(I->state.slots) : std::nullopt;
}

Handle<LayoutRect> ZARN_KvQueue::Icon() {
    // Needs `I` to be built already, as `hud` is read. The empty handle tells the battlefield's
    // icon that nothing is in its way.
    return I && I->icon.hud->ActiveSelf() ? I->icon.icon->Get<LayoutRect>() : Handle<LayoutRect>();
}

/// Clear of the shop's button.
void ZARN_KvQueue::PlaceIcon() const {
    const Handle<LayoutRect> own = icon.icon->Get<LayoutRect>();
    if (Kit::PinLeftOf(own, Kit::SceneButton("Button_Setting"))) {
        Kit::KeepAbove(own, icon.iconT, Kit::SceneButton("Button_Shop"));
    }
}

std::string ZARN_KvQueue::IconText() const {
    switch (state.status.window) {
        case BfQueueStatus::REGISTERING:
            return TwoLines(state.status.registered ? "ĐÃ BÁO DANH {left}" : "BÁO DANH {left}");
        case BfQueueStatus::PLAYING:
            return TwoLines(kPlaying);
        // With no registration and no battle, the icon still shows and gives the times.
        default:
            return TwoLines("{times}");
    }
}

}  // namespace Orvessa::Keepwright
