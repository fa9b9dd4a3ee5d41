// The widgets of the war map.
#pragma once

#include "screens/clan/clan_badge.hpp"
#include "screens/clan/war/war_lands.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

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
