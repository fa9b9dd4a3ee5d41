// What the prototype's screen and its field are marked with: widgets, flags and discs.
#pragma once

#include <functional>

#include "engine/render/mesh_renderer.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// It lets pointers through.
Handle<Image> Img(Handle<Node> parent, std::string name, Color color, const Placement& placement);
/// Centred over the whole parent.
Handle<Label> Txt(Handle<Node> parent, std::string_view text, float size);
/// "BTN_" and its label, at a corner of the parent.
Handle<Button> Btn(Handle<Node> parent, std::string_view label, Vec2 position, Vec2 anchor,
                   Color color, std::function<void()> action);

/// A bar that shows a share.
struct ShareBar {
    static ShareBar Add(Handle<Node> parent, std::string name, Color frame, Color fill,
                        const Placement& placement);
    void Show(float share, Color color) const;
    void Show(float share) const;

    Handle<Image> frame;
    Handle<Image> fill;
};

/// Puts a widget on a point of the screen, and says whether that lies before the camera and within
/// `margin` pixels of the picture. Otherwise it is hidden.
bool PlaceOnScreen(Handle<Node> widget, Vec3 screenPoint, Vec2 margin);

enum class Banner { Allies, Enemies, Own };

/// The sides are 0 and 1.
inline Banner BannerOf(int team) {
    return team == 0 ? Banner::Allies : Banner::Enemies;
}

const Ref<Material>& TeamMat(Banner banner);
const Ref<Material>& Timber();

/// A box without a shadow, in the middle of its size.
Handle<Node> Box(Handle<Node> parent, Vec3 place, Vec3 size, const Ref<Material>& material);
/// A pole with a cloth.
Handle<Node> Flag(Handle<Node> parent, Vec3 place, float height, Banner banner);
/// Flat on the ground, of the player's gold.
Handle<Node> Disc(Handle<Node> parent, std::string name, float width);

}  // namespace Orvessa::Keepwright
