// The result of a raid.
#pragma once

#include <array>

#include "engine/ui/controls.hpp"
#include "stage/raid.hpp"

namespace Orvessa::Keepwright {

/// The hero screens dress it further, by the names of its children.
struct EndPanel {
    static EndPanel Build(Handle<Node> elements);

    void ShowResult(Stage::RaidResult result) const;

    Handle<Node> _endPanel;
    Handle<Node> _endWinEffects;
    std::array<Handle<Node>, 3> endStars{};
    Handle<Label> _endText;
    Handle<Label> _endGoldText, _endElixirText, _endDarkText, _endTrophiesText;
    Handle<Label> overflowText;  ///< why the player gets less
    Handle<Button> _okButton;
};

}  // namespace Orvessa::Keepwright
