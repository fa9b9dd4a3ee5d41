// The card of one army at the bottom of the screen.
#pragma once

#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "realtime/war/command/army_cards.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

class KvArmyCard {
public:
    /// It must outlive whatever the actions use. `place` counts from the left.
    KvArmyCard(Handle<Node> bar, int place, Action onTap, Action onHold);

    void Show(const KvArmy& army, const WarCard& card);
    /// In every frame: an army that is being hit glows red. `pulse` is from 0 to 1.
    void KvCardPulse(bool selected, float pulse);
    void Hide() { plate_->GetNode()->SetActive(false); }

private:
    Handle<Image> plate_;
    Handle<Image> picture_;
    Handle<Label> text_;
    Handle<Image> health_;
    Handle<Image> swords_;  ///< while it fights
    bool isHit_ = false;
};

}  // namespace Orvessa::Keepwright
