// How the market shows an item.
#pragma once

#include <string>

#include "data/hero_item.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// What it is, what it gives, and its serial, beside its picture. A card below 110 in height is
/// compact.
void ItemCard(Handle<Node> parent, const std::string& name, const ZarnItem& item,
              const Edges& edges, bool selected = false);

/// Follows the name of an offered item. Empty when the player's hero can use it now.
std::string MisfitNote(const ZarnItem& item);

/// What of the player's bag may change hands, in rows that scroll. The names of a cell's widgets
/// begin with `prefix` and end in its number.
struct BagLook {
    std::string prefix;
    Edges view;
    Vec2 cell;
    float gap = 6;
    float stripe = 4;      ///< the height of the rarity's colour, along the top
    float iconInset = 8;   ///< without a name; else the icon has a place of its own above that
    float nameHeight = 0;  ///< 0 leaves the names out
    bool glows = false;    ///< in the colour of the rarity

    int InARow() const { return static_cast<int>((view.Width() + gap) / (cell.x + gap)); }
    Edges CellAt(int index) const;
};
void BagCells(Handle<Node> parent, const BagLook& look,
              const std::function<bool(const ZarnItem&)>& isChosen,
              const std::function<void(const ZarnItem&)>& press);

}  // namespace Orvessa::Keepwright
