// The card at the right of the forge: what an order costs, and how likely it goes well.
#pragma once

#include "data/hero_item.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright::ForgeViews {

/// The empty card.
void AddCard(Handle<Node> root);
/// What to do while nothing is in the forge.
void AddHelp(Handle<Node> root, std::string_view text);
/// The heading of an item.
void AddItemName(Handle<Node> root, const ZarnItem& item);

/// A line or more of text on the card, from its top left.
Handle<Label> AddLine(Handle<Node> root, std::string name, std::string_view text, float size,
                      Color color, const Edges& edges);
/// A centred line or more.
void AddCentred(Handle<Node> root, std::string name, std::string_view text, float size, Color color,
                const Edges& edges);
/// A large rate in percent, and what it is the rate of.
struct BigRate {
    const char* name = "";
    int percent = 0;
    Color color;
    float top = 0;
    std::string meaning;
};
void AddRate(Handle<Node> root, const BigRate& rate);

/// The button that gives the order. It shows "…" while an order waits for its answer.
void AddMainButton(Handle<Node> root, const char* label, float size, bool ready, Action order);

}  // namespace Orvessa::Keepwright::ForgeViews
