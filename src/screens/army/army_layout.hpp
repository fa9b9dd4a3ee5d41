// The frame that the training, brewing and research screens share.
#pragma once

#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

/// A backdrop with a title and a close button, over the whole screen.
struct ArmyFrame {
    Handle<Node> root;
    Handle<Node> elements;
    Handle<Button> close;
};
/// Born hidden.
ArmyFrame AddArmyFrame(Handle<Node> canvas, std::string name, std::string_view title);

struct CardGridOptions {
    int cards = 0;
    int rows = 2;
    float aspect = 0.9f;  ///< a card's width over its height
    float top = 0.56f;    ///< the share of the screen's height, from below, that the grid takes
};
/// Gives the parent of the cards. They are centred, or scroll sideways when they do not fit.
Handle<Node> AddCardGrid(Handle<Node> elements, const CardGridOptions& options);

/// The row of what is being made, with the housing line below it.
struct QueueStrip {
    Handle<LayoutRect> grid;  ///< the parent of the tiles; it scales about its left end
    Handle<Label> housingText;
    float tileSide = 1;

    template <class Tile>
    Handle<Tile> AddTile(std::string name) const {
        const Handle<Node> node = AddRect(grid, std::move(name), Centered(Vec2(tileSide)));
        return node->Add<Tile>();
    }
};
QueueStrip AddQueueStrip(Handle<Node> elements);

/// One thing in a queue: a portrait, a progress bar and a cancel button.
class QueueTile : public Component {
public:
    /// A tap on the cancel button.
    virtual void Remove() = 0;

    Handle<Image> _icon;
    Handle<Image> _bar;
    Handle<Button> _buttonRemove;

protected:
    void OnCreated() override;
};

}  // namespace Orvessa::Keepwright
