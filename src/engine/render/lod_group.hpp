// Shows one of several versions of a model, by how large it appears.
#pragma once

#include "engine/render/record/camera_view.hpp"
#include "engine/render/renderer.hpp"

namespace Orvessa {

struct LodLevel {
    float minScreenShare = 0;  ///< of the picture's height
    std::vector<Handle<Renderer>> renderers;
};

/// Each camera sees the first level whose share the model reaches, or nothing. Once the group is
/// disabled or destroyed it hides no renderer.
class LodGroup : public Component, public Roster<LodGroup> {
public:
    /// The most detailed first. It measures the model by that level's renderers as they stand.
    void SetLevels(std::vector<LodLevel> levels);
    const std::vector<LodLevel>& Levels() const { return levels_; }

    /// Hides the levels that this view does not get.
    void Choose(const CameraView& view, float bias) const;

    std::unique_ptr<Component> Copy() const override { return std::make_unique<LodGroup>(*this); }
    void Relink(const CopyMap& copies) override;

private:
    void OnDisabled() override { HideAll(false); }
    void HideAll(bool hidden) const;
    static void Hide(const LodLevel& level, bool hidden);

    std::vector<LodLevel> levels_;
    Bounds localBounds_;
};

}  // namespace Orvessa
