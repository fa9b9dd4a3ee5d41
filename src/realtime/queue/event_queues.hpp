// The queues of the battlefield and of the war.
#pragma once

#include "realtime/queue/event_queue.hpp"

namespace Orvessa::Keepwright {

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
    Handle<LayoutRect> Neighbour() const override;
    void TickHome() override;

    void TodayToast();

    bool todayDone = false;  ///< the day's summary has been considered
};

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
    bool IsCalm() const override { return state.status.window <= BfQueueStatus::CLOSED; }
};

}  // namespace Orvessa::Keepwright
