/*
 * Draws a card from two boxes, the strip taking the card's own top 6 units, and returns the card
 * for callers to decorate.
 */
#include "ui/dialogs/edged_card.hpp"

namespace Orvessa::Keepwright {

Handle<Image> AddEdgedCard(Handle<Node> parent, const Edges& edges, Color color) {
    constexpr float kEdge = 6;
    const Handle<Image> card = Kit::Box(parent, "Card", "zarn_white", edges, color);
    Kit::Box(parent, "Edge", "zarn_white", {edges.l, edges.t, edges.r, edges.t + kEdge},
             Kit::GOLD_D);
    return card;
}

}  // namespace Orvessa::Keepwright
