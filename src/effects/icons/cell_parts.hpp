// What the decorations of an item's cell are made of. None of it catches the pointer.
#pragma once

#include <array>
#include <span>
#include <string>
#include <vector>

#include "engine/ui/image.hpp"
#include "engine/ui/layout_rect.hpp"

namespace Orvessa::Keepwright::CellParts {

using Images = std::vector<Handle<Image>>;

Handle<Image> Img(Handle<Node> parent, std::string name, Ref<Sprite> sprite,
                  const Placement& placement = {});
/// Strips inside the top, bottom, left and right edges.
Images AddEdges(Handle<Node> parent, float thickness);
/// Soft dots, to be placed from the bottom-left corner.
Images AddSpecks(Handle<Node> parent, std::string_view name, int count);
/// A last sibling that covers the cell.
Handle<LayoutRect> AddTwin(Handle<Node> cell, std::string name);

void Tint(const Images& images, Color color);

struct CometRun {
    float laps = 0;  ///< run so far, clockwise from the top-left corner
    float size = 0;
    Color color = kWhite;
};
/// Spaces them evenly around a frame of that size.
void RunComets(const Images& comets, Vec2 frame, const CometRun& run);

/// The distance from the centre by which squares are circles.
float SquareDistance(Vec2 point);

/// Real time, from a random start, so that neighbours do not beat as one.
class Phase {
public:
    Phase();
    float Now() const;

private:
    float t0_;
};

}  // namespace Orvessa::Keepwright::CellParts
