/*
 * Measures a model once in its node's space, then for each view hides all levels and shows again
 * the first whose threshold the model's size reaches. The choice lives in the renderers' own
 * flags, which DrawQueue::Offer reads, so Choose has to run before a camera's renderers are
 * offered.
 */
#include "engine/render/lod_group.hpp"

#include "engine/scene/copy_map.hpp"

namespace Orvessa {

void LodGroup::SetLevels(std::vector<LodLevel> levels) {
    // Shows the old levels' renderers again, since nothing here could reach them once the list is
    // replaced.
    HideAll(false);
    levels_ = std::move(levels);
    std::vector<Vec3> corners;
    for (std::size_t i = 0; !levels_.empty() && i < levels_.front().renderers.size(); ++i) {
        const Bounds bounds = levels_.front().renderers[i]->WorldBounds();
        corners.insert(corners.end(), {bounds.Min(), bounds.Max()});
    }
    localBounds_ = Bounds::Around(corners).Transformed(InverseAffine(GetNode()->WorldMatrix()));
}

void LodGroup::Choose(const CameraView& view, float bias) const {
    const Bounds bounds = localBounds_.Transformed(GetNode()->WorldMatrix());
    const Vec3 size = bounds.Size();
    const float share = bias * view.ScreenShare(bounds.center, std::max({size.x, size.y, size.z}));
    HideAll(true);
    // The order counts: with thresholds 0.5 and 0.1, a share of 0.3 shows the second level and
    // 0.05 none.
    for (const LodLevel& level : levels_) {
        if (share >= level.minScreenShare) {
            Hide(level, false);
            return;
        }
    }
}

void LodGroup::Relink(const CopyMap& copies) {
    for (LodLevel& level : levels_) {
        for (Handle<Renderer>& renderer : level.renderers) {
            copies.Relink(renderer);
        }
    }
}

void LodGroup::HideAll(bool hidden) const {
    for (const LodLevel& level : levels_) {
        Hide(level, hidden);
    }
}

void LodGroup::Hide(const LodLevel& level, bool hidden) {
    for (const Handle<Renderer>& renderer : level.renderers) {
        if (renderer) {
            renderer->hiddenByLod_ = hidden;
        }
    }
}

}  // namespace Orvessa
