// The bars over the units and buildings of a battlefield.
#pragma once

#include <string>
#include <unordered_map>

#include "base/widgets/ui_bar.hpp"
#include "launch/option.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright {

/// Makes the bars, and knows when a live battle shows them. A replay shows those of the hurt.
class HealthBars {
public:
    /// Bars always show; otherwise, only for a while after a change.
    static constexpr OnWhenOne ZarnBarsAll{"-zarnbarsall", true};
    /// Fills the bar and puts it over a world point, or hides it. It may have been destroyed.
    static void Show(Handle<UI_Bar> bar, bool shown, float fill, Vec3 point);

    explicit HealthBars(std::string name);

    /// Full and hidden.
    Handle<UI_Bar> Add(Handle<UI_Bar> pattern) const;
    void RemoveAll() const { healthBarGrid->DestroyChildren(); }
    /// For a new battle.
    void Reset();

    bool ShowsFor(int index, const Battle::Unit& unit);
    bool ShowsFor(int index, const Battle::Building& building);

    const Handle<Node> healthBarGrid;

private:
    struct Change {
        float health = 0;
        float time = 0;
    };

    /// Hurt, and changed no more than `hold` seconds ago.
    bool BarVisible(int key, float health, float maxHealth, float hold);

    std::unordered_map<int, Change> lastChanges_;
    bool showsAll_ = true;
};

}  // namespace Orvessa::Keepwright
