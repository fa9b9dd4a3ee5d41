// What the market's four services have in common.
#pragma once

#include <string>
#include <string_view>

#include "engine/text/rich_text.hpp"
#include "features/channel/belongings.hpp"
#include "features/channel/feature_channel.hpp"
#include "features/channel/input_lock.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

/// What the tabs share: the lock of the buttons that deal, the outcome of the last deal, and the
/// wallet as the latest answer has it.
struct MarketCounter {
    static inline InputLock lock{{.unanswered = 2, .afterAnswer = 0.6f}};
    static inline bool lastOk = false;
    static inline std::string lastMessage;
    static inline std::int64_t knb = 0;
    static inline std::int64_t silver = 0;

    /// For the next account.
    static void Forget() {
        lastMessage.clear();
        knb = 0;
        silver = 0;
    }
};

/// A channel whose requests are an operation and three strings, and what the player has chosen on
/// its tab but not sent: his `Desk`, which is cleared when the account changes.
template <class State, class Desk>
class DealModel : public FeatureChannel<State> {
public:
    DealModel(RequestsID id, std::string_view tag) : FeatureChannel<State>(id, tag) {
        SessionEvents::accountChanged.Connect(&subscriber_, [this] { desk = {}; });
    }

    Desk desk;

    Signal<> changed;   ///< there is something new to draw
    Signal<> outdated;  ///< whoever shows the state should ask for it again

protected:
    /// Keeps the answer. An outcome becomes the message line, and a good one brings the town and
    /// the bag up to date.
    void Accept(State answer) {
        this->Keep(std::move(answer));
        if (!this->state->hasResult) {
            return;
        }
        MarketCounter::lastOk = this->state->ok;
        MarketCounter::lastMessage = this->state->message;
        if (this->state->ok) {
            RefreshBelongings();
        }
    }

private:
    Subscriber subscriber_;
};

}  // namespace Orvessa::Keepwright
