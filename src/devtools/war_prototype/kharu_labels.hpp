// The names that float over the bases, and from near over their buildings.
#pragma once

#include <span>

#include "devtools/war_prototype/kharu_field.hpp"
#include "devtools/war_prototype/kharu_kit.hpp"

namespace Orvessa::Keepwright {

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

}  // namespace Orvessa::Keepwright
