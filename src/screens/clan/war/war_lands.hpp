// The two sides of the war map, of which one is in view.
#pragma once

#include "engine/ui/scroll_view.hpp"

namespace Orvessa::Keepwright {

/// Each side is as wide as the screen, scrolls over four times its height, and has a place for
/// every member of the largest war.
class WarLands : public Component {
public:
    enum Side { kHome, kEnemy };

    /// Empty when the side has no such place.
    Handle<Node> PlaceOf(Side side, int warPos) const;
    /// Destroys all that stands on the places, and shows the top of the home side.
    void Reset();
    /// Takes a second, and keeps the height to which the map is scrolled.
    void SlideTo(Side side);

    Signal<Side> arrived;
    std::array<Handle<ScrollView>, 2> maps;

private:
    void OnCreated() override;
    void BuildSide(Side side);
    Steps Slide(Side side);
    /// 0 shows the home side, 1 the enemy's.
    void Pan(float share);

    std::array<std::vector<Handle<Node>>, 2> places_;
    RunningSteps slide_;
};

}  // namespace Orvessa::Keepwright
