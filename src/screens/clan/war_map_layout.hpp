// The widgets of the war map.
#pragma once

#include "engine/ui/scroll_view.hpp"
#include "screens/clan/clan_badge.hpp"
#include "ui/kit.hpp"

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

/// A clan's name with its banner.
struct ClanHeading {
    void Show(const Data::Clan& clan) const;

    ClanBadge badge;
    Handle<Label> name;
};

struct WarMapWidgets {
    Handle<WarLands> lands;
    std::array<ClanHeading, 2> headings;  ///< by `WarLands::Side`
    Handle<Label> _warTimer;
    Handle<Label> _warTimerText;  ///< the timer's caption
    Handle<Button> _warMapBack;

    Handle<Node> _mapNormalPanel;
    Handle<Button> _warMapEnemy, _warMapHome, _warEditLayout, _viewReportButton;
    Handle<Node> _warMapSelectPanel;
    Handle<Label> _warSelectedName;
    Handle<Button> _warSelectedAttack, _warSelectedScout;

    Handle<Node> _mapReportPanel;
    std::array<ClanHeading, 2> reportHeadings;
    Handle<Label> _reportTitle, _reportStars;
    Handle<Button> _confirmButton;
};

/// `panel` is the whole 1920 x 1080 layout.
WarMapWidgets BuildWarMap(Handle<Node> panel);

}  // namespace Orvessa::Keepwright
