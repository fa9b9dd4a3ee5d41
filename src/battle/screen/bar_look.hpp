// How the deploy bar looks: the portraits and names on its cards, and its place and size.
#pragma once

#include <vector>

#include "battle/screen/deploy_bar.hpp"
#include "engine/scene/steps.hpp"
#include "engine/ui/layout_groups.hpp"

namespace Orvessa::Keepwright {

namespace BarDecoration {

/// The sect's portrait in a gold frame, and the hero's wounds.
void DecorateHeroSlot(Handle<UI_BattleUnit> slot);
/// The cards of the troops that have a visual.
void DecorateBar(const std::vector<Handle<UI_BattleUnit>>& slots);

}  // namespace BarDecoration

/// Keeps the deploy bar in the lower left of the screen, whatever the army. Every fit starts from
/// the scale and place as they were built, so that fits never compound. The result is published in
/// `Stage::deployBar`.
class BarFit {
public:
    // Shares of the screen.
    static constexpr float BAR_MAX_H = 0.27f;
    static constexpr float kRightLimit = 0.585f;

    /// `grid` holds the cards, in a `HorizontalLayout`.
    explicit BarFit(Handle<LayoutRect> grid);

    /// At once, and again when the cards and their texts have settled.
    Steps FitBarLater();
    /// Scales the bar about its lower left corner.
    void FitBar();

private:
    /// As each battle's bar starts.
    void OneRow();
    /// Undoes the last fit, but for its rows.
    void Restore();
    /// Once a battle, if there are many cards.
    void TwoRows();
    float FitScale(float limit) const;
    void Publish() const;
    /// Round the cards, in pixels.
    Rect Ext() const;
    /// Of the cards and their labels.
    float Top(Inactive labels) const;

    Handle<LayoutRect> grid_;
    Placement home_;  ///< where it was built
    LinearOptions rowOptions_;
};

}  // namespace Orvessa::Keepwright
