// The cards of the player's armies, and a line about all troops.
#pragma once

#include <vector>

#include "core/periodic.hpp"
#include "realtime/layer.hpp"
#include "realtime/war/hud/army_card.hpp"

namespace Orvessa::Keepwright {

class MpArmyBar : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// The cards change at once, not at the next turn.
    void Refresh() { kvCardT.Hurry(); }

private:
    void RefreshHud() override;

    void Build();
    void ShowCards();
    void Tap(std::size_t card);
    /// Until the player has chosen an army for the first time.
    void TellFirstStep();

    Handle<LayoutRect> kvCards;
    Handle<Label> kvArmyT;
    std::vector<KvArmyCard> kvCardGo;
    std::optional<WarCardTaps> taps_;
    Periodic kvCardT{.seconds = 0.2f};  ///< the cards are written anew
    bool hasChosen_ = false;
    bool hasCalled_ = false;  ///< it has been called out, and is now only repeated
    Periodic hint_{.seconds = 8};
};

}  // namespace Orvessa::Keepwright
