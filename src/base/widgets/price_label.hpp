// How the town's screens colour a price.
#pragma once

#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// White when the player can pay, else red. Gives `affordable` back.
inline bool ShowPrice(Label& label, int amount, bool affordable) {
    constexpr Color kTooDear{1, 0, 0, 1};
    label.SetText(std::to_string(amount));
    label.color = affordable ? kWhite : kTooDear;
    return affordable;
}

}  // namespace Orvessa::Keepwright
