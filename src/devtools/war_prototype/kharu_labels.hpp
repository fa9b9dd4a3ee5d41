// The names that float over the bases, and from near over their buildings.
#pragma once

#include <functional>
#include <span>

#include "devtools/war_prototype/kharu_field.hpp"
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

class KharuLabels {
public:
    /// Also names the owners of the bases.
    KharuLabels(const KharuScene& scene, std::span<KharuBase> bases);

    /// `cameraHeight` is over the ground.
    void LabelsTick(std::span<const KharuBase> bases, float cameraHeight);

private:
    struct Tag {
        Handle<Node> r;
        Handle<Label> t;
        ShareBar bar;
    };
    struct TagSize {
        float font = 0;
        Vec2 bar{0.0f};
    };
    Tag NewTag(const TagSize& size) const;
    /// Shows a tag that is so many metres above a place; false when that is out of the picture.
    bool Place(const Tag& tag, Vec3 place, float lift) const;
    void NameBuildings(const KharuBase& base, int& used);

    const KharuScene& scene_;
    std::vector<Tag> baseTags_;
    std::vector<Tag> bldTags_;
};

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
