// The cards of the player's armies, and a line about all troops.
#pragma once

#include <vector>

#include "core/periodic.hpp"
#include "engine/input/press_time.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "realtime/layer.hpp"
#include "realtime/war/command/army_cards.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// The card of one army, at the bottom of the screen.
class KvArmyCard {
public:
    /// Whatever the actions use must outlive the card. `place` counts from the left.
    KvArmyCard(Handle<Node> bar, int place, Action onTap, Action onHold);

    void Show(const KvArmy& army, const WarCard& card);
    /// In every frame: an army that is being hit glows red. `pulse` is from 0 to 1.
    void KvCardPulse(bool selected, float pulse);
    void Hide();
    /// The `id` of the army that a press means. For a moment after the card has changed, that is
    /// the army that it showed before, if it showed any.
    int Meant() const { return changed_.IsFresh() && former_ != 0 ? former_ : shown_; }

private:
    void Note(int id);

    Handle<Image> plate_;
    Handle<Image> picture_;
    Handle<Label> text_;
    Handle<Image> health_;
    Handle<Image> swords_;  ///< while it fights
    bool isHit_ = false;
    int shown_ = 0;
    int former_ = 0;
    PressTime changed_;
};

class MpArmyBar : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// The cards change at once, not at the next turn.
    void Refresh() { kvCardT.Hurry(); }
    /// What a player does first who has selected nobody.
    std::string FirstStep() const;

private:
    void RefreshHud() override;

    void Build();
    void ShowCards();
    void Tap(int id);
    /// Once, when the player first sees the war.
    void TellFirstStep();

    Handle<LayoutRect> kvCards;
    Handle<Label> kvArmyT;
    std::vector<KvArmyCard> kvCardGo;
    std::optional<WarCardTaps> taps_;
    Periodic kvCardT{.seconds = 0.2f};  ///< the cards are written anew
    bool hasCalled_ = false;            ///< what a player does first
};

}  // namespace Orvessa::Keepwright
