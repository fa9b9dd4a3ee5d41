#pragma once

#include <unordered_map>

#include "core/periodic.hpp"
#include "engine/render/camera.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

/// A small name and level over each 3D building that no screen or bubble covers there. Of two that
/// would overlap, the earlier is shown.
class NameTags {
public:
    /// Once a frame; without a camera there are none. Gives their number.
    int Show(Handle<Node> parent, Handle<Camera> camera, bool inBattle);

private:
    struct Tag {
        Handle<Image> plate;
        Handle<Label> text;
    };

    void Offer(const Site& site, const Camera& camera, Color plateColor);
    Vec3 TopOf(Handle<Node> building);
    Tag MakeTag();

    Handle<Node> parent_;
    Handle<Node> canvas;
    std::vector<Tag> tags;
    std::vector<Rect> rects;  ///< taken in this frame, one for each tag in use
    std::vector<Rect> bubbles_;
    std::unordered_map<Handle<Node>, Vec3> tops;
    Periodic topsT{.seconds = 2};  ///< `tops` is then measured anew
};

}  // namespace Orvessa::Keepwright
