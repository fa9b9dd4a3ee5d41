/*
 * Runs the queue of one event on the home screen: the icon, the panel and the requests to the
 * server. Update asks for the status at intervals, Take stores each answer in `state`, and icon
 * and panel are drawn from that state. Register and Cancel change the state at once, without
 * waiting for an answer. Everything that differs between events in texts and operations comes from
 * `event`.
 */
#include "realtime/queue/event_queue.hpp"

#include "core/clock.hpp"
#include "core/format.hpp"
#include "engine/scene/time.hpp"
#include "realtime/doors.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/party/party.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "session/send.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

// Starting from the usual hours lets the texts name times before the server has answered.
EventQueue::EventQueue(const QueueEvent& queueEvent) : event(queueEvent), state(queueEvent.usual) {}

void EventQueue::Send(std::int32_t operation) {
    SendRequest(RequestsID::PARTY, operation);
}

void EventQueue::OnCreated() {
    // The choice is made at the moment of the click: with a key to a running battle the icon leads
    // back into it, otherwise it opens the panel.
    icon.Build(GetNode(), event.icon,
               [this] { state.status.rejoinKey.empty() ? Open() : Rejoin(event.rejoins); });
    panel_.Build(*this);
    // Registration and rejoin key belong to the former account, so they must not outlive it.
    SessionEvents::accountChanged.Connect(this, [this] { state = event.usual; });
}

// ---- Each frame

void EventQueue::Update() {
    const bool isHome = ZARN_MpParty::HomeShown() && Player::instanse;
    // Comes before TickIcon, which hides the icon while the panel is open and so needs the new
    // value of `open`.
    if (open && !isHome) {
        Close();
    }
    TickIcon(isHome);
    if (isHome) {
        AnnounceRegistration();
        TickHome();
        AskNowAndThen();
    }
    // Take only marks the panel as stale; the rebuilding happens here, in the frame, and only
    // while the panel is open.
    if (open && refresh_.IsDue()) {
        panel_.Rebuild(*this);
    }
}

void EventQueue::TickIcon(bool isHome) {
    const bool shows = isHome && !open && ShowsIcon();
    icon.Show(shows);
    if (shows) {
        const bool canRejoin = !state.status.rejoinKey.empty();
        icon.Tick(canRejoin ? "VÀO LẠI " + std::string(event.word) : IconText(), IsCalm());
        PlaceIcon();
    }
}

Handle<LayoutRect> EventQueue::Neighbour() const {
    return Kit::SceneButton("Button_Setting");
}

/// Clear of the home screen's own buttons.
void EventQueue::PlaceIcon() const {
    const Handle<LayoutRect> own = icon.icon->Get<LayoutRect>();
    // The icon is raised above the shop button only if it could be pinned beside its neighbour.
    if (Kit::PinLeftOf(own, Neighbour())) {
        Kit::KeepAbove(own, icon.iconT, Kit::SceneButton("Button_Shop"));
    }
}

std::string EventQueue::TwoLines(std::string_view pattern) const {
    return fmt::format("{}\n<size=16>{}</size>", event.word, state.Say(pattern, Clock::Seconds()));
}

/// Once a day.
void EventQueue::AnnounceRegistration() {
    // A whole number of days, so it changes at midnight of this clock and the news can come again.
    const std::int64_t today = Clock::Now().ticks / TimeSpan::kTicksPerDay;
    if (state.status.window == BfQueueStatus::REGISTERING && announcedDay != today) {
        announcedDay = today;
        News(state.Say(event.announcement, Clock::Seconds()));
    }
}

void EventQueue::AskNowAndThen() {
    constexpr float kSeconds = 15.0f;
    constexpr float kSecondsWhileOn = 5.0f;
    const float now = Time::Unscaled();
    // Unscaled time keeps the requests going when the game's time is slowed or stopped. Asked at
    // 100 with the window closed, the next request goes out at 115; with it open, at 105. The
    // pause is chosen when asking, so the faster pace starts one request after the window is seen
    // to open.
    if (now >= nextHello) {
        nextHello =
            now + (state.status.window > BfQueueStatus::CLOSED ? kSecondsWhileOn : kSeconds);
        Send(event.operations.status);
    }
}

// ---- What the player does

void EventQueue::Open() {
    open = true;
    panel_.Show(true);
    Send(event.operations.status);
    // Shows what is known already; the answer to the request brings another rebuild through Take.
    panel_.Rebuild(*this);
}

void EventQueue::Close() {
    open = false;
    panel_.Show(false);
}

void EventQueue::Register() {
    Send(event.operations.enroll);
    // Set ahead of the answer, so that the next drawing already shows the player as registered.
    state.status.registered = true;
    Toast(state.status.window == BfQueueStatus::REGISTERING ? event.registers
                                                            : event.registersLate);
}

void EventQueue::Cancel() {
    Send(event.operations.cancel);
    state.status.registered = false;
}

void EventQueue::Rejoin(std::string_view toast) {
    // A battle is already running here, so a second entry is refused and the key is kept.
    if (ZARN_MpLab::Active()) {
        return;
    }
    Close();
    Toast(toast);
    // The key is taken out of the state in the same step in which it is handed over.
    EnterWorldRoom(std::exchange(state.status.rejoinKey, ""));
}

// ---- What the server tells

void EventQueue::Take(Packet& packet) {
    refresh_.Soon();
    state.Read(packet, Clock::Seconds());
}

// Reads the icon's nodes, so it may be called only after OnCreated has built them.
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

}  // namespace Orvessa::Keepwright
