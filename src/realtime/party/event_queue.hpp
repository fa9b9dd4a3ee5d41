// The registration for a scheduled event: an icon on the home screen, and the panel behind it.
#pragma once

#include "engine/scene/component.hpp"
#include "engine/scene/node.hpp"
#include "features/channel.hpp"
#include "realtime/party/event_icon.hpp"
#include "realtime/party/queue_event.hpp"

namespace Orvessa::Keepwright {

class EventQueue;

/// The panel of an event's queue: its hours and rules, and the buttons to take part.
class QueuePanel {
public:
    /// Hidden at first.
    void Build(EventQueue& queue);
    void Show(bool shows);
    /// Nothing while it is hidden.
    void Rebuild(EventQueue& queue);

private:
    void AddTexts(const EventQueue& queue) const;
    void AddButtons(EventQueue& queue) const;

    Handle<Node> panel;
    Handle<Node> root_;  ///< holds all texts and buttons
};

/// The queue lives as long as the program, and shows what the server tells. The server moves
/// whoever has registered into the battle; see `MatchCall`.
class EventQueue : public Component {
public:
    explicit EventQueue(const QueueEvent& event);

    /// `PARTY` with this operation.
    static void Send(std::int32_t operation);

    void Open();
    void Close();
    void Register();
    void Cancel();
    /// Goes back into the battle that the player has left. `toast` says so.
    void Rejoin(std::string_view toast);

    /// A status from the server, positioned at its fields.
    void Take(Packet& packet);
    /// For the log of a scenario.
    std::string Describe() const;

    const QueueEvent& event;
    QueueState state;
    EventIcon icon;

protected:
    void OnCreated() override;
    void Update() override;

    std::string played_;  ///< the match of this event in which the player was last

    /// While the home screen shows.
    virtual bool ShowsIcon() const = 0;
    virtual std::string IconText() const = 0;
    /// Beside a button of the home screen, in each frame that shows the icon.
    virtual void PlaceIcon() const = 0;
    virtual bool IsCalm() const { return false; }
    /// In each frame of the home screen.
    virtual void TickHome() {}

    /// The word, and below it what goes on.
    std::string TwoLines(std::string_view pattern) const;

private:
    void TickIcon(bool isHome);
    void AnnounceRegistration();
    void AskNowAndThen();

    QueuePanel panel_;
    PanelRefresh refresh_;
    bool open = false;
    bool isRegistering_ = false;    ///< the server has not yet said that the player takes part
    float nextHello = 0.0f;         ///< unscaled time
    std::int64_t announcedDay = 0;  ///< on which the registration was announced last
};

/// The queue of the battlefield.
class ZARN_BfQueue : public EventQueue {
public:
    static inline Handle<ZARN_BfQueue> I;

    ZARN_BfQueue() : EventQueue(kBattlefieldEvent) {}

    static void Boot();
    static void OnStatus(Packet& packet);
    /// "null" before it exists.
    static std::string Diag();

private:
    bool ShowsIcon() const override;
    std::string IconText() const override;
    void PlaceIcon() const override;
    void TickHome() override;

    void TodayToast();

    bool todayDone = false;  ///< the day's summary has been considered
};

/// The queue of the war.
class ZARN_KvQueue : public EventQueue {
public:
    static inline Handle<ZARN_KvQueue> I;

    ZARN_KvQueue() : EventQueue(kWarEvent) {}

    static void Boot();
    static void OnStatus(Packet& packet);
    /// When the day's wars begin, once the server has told.
    static std::optional<std::string> SlotsToday();
    /// Empty while it is hidden.
    static Handle<LayoutRect> Icon();

private:
    bool ShowsIcon() const override { return true; }
    std::string IconText() const override;
    void PlaceIcon() const override;
    bool IsCalm() const override { return state.status.window <= BfQueueStatus::CLOSED; }

    /// To whoever has just left a war.
    void TellThatItWaits();
};

}  // namespace Orvessa::Keepwright
