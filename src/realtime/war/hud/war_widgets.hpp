// What the panels, cards and buttons of the war's HUD are made of.
#pragma once

#include "engine/ui/label.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

namespace WarColor {
inline constexpr Color kPanel{0.07f, 0.06f, 0.05f, 0.94f};
inline constexpr Color kButton{0.45f, 0.12f, 0.08f, 0.95f};
inline constexpr Color kClose{0.5f, 0.12f, 0.1f, 0.95f};
inline constexpr Color kTitle{1, 0.85f, 0.4f};
}  // namespace WarColor

/// The plate catches the pointer, so that no tap falls through it onto the map.
Handle<Image> AddWarPlate(Handle<Node> parent, std::string name, const Placement& placement,
                          Color color);

/// Lays a soft dark strip behind a line that stands on the world.
void AddTextStrip(Handle<Label> line);

struct WarButtonLook {
    std::string name;
    std::string_view label;
    Placement placement;
    float size = 24;  ///< of the label
    Color color = WarColor::kButton;
};
Handle<Image> AddWarButton(Handle<Node> parent, const WarButtonLook& look, Action onClick);

/// Empties the handle. It may be called from a button on the panel.
void ClosePanel(Handle<Image>& panel);

/// The picture of a kind of troops; null without one.
Ref<Sprite> KvIcon(int kind);

}  // namespace Orvessa::Keepwright
