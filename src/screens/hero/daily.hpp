// The daily quests that the server keeps, and their panel.
#pragma once

#include <functional>
#include <string_view>

#include "data/hero_state.hpp"
#include "net/wire/packet.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/events.hpp"

namespace Orvessa::Keepwright {

/// Holds the last list of quests. The server alone decides what is done, and when a day ends.
class ZARN_Daily {
public:
    static constexpr RequestsID ID = RequestsID::DAILY;
    static constexpr DailyOperation OP_STATE = DailyOperation::State;
    static constexpr DailyOperation OP_CLAIM = DailyOperation::Claim;

    static inline OfAccount<ZarnDailyState> state;
    /// What was last said to a claim that was granted. The hero's next state takes it, and repeats
    /// it below the news that it has of the reward.
    static inline std::string told;
    /// How many claims have been answered.
    static inline int Results = 0;
    /// Runs after every answer; the daily panel sets it.
    static inline std::function<void()> OnChanged;

    static void Install();
    static void Ask();
    static void Claim(std::string_view questId);
    /// Throws for an answer that cannot be read, and then keeps the old state.
    static void OnPacket(Packet& packet);

    /// How many quests are done and not yet claimed.
    static int Claimable();
};

/// The panel shows `ZARN_Daily::state`, and follows that in place of the hero's state.
class DailyScreen : public HeroPanel {
public:
    static constexpr const char* kName = "daily";

    void Build() override { BuildDaily(); }
    void OnOpening() override;
    bool FollowsState() const override { return false; }

private:
    static void BuildDaily();
};

}  // namespace Orvessa::Keepwright
