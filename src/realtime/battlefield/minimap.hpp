// The battlefield's minimap.
#pragma once

#include <vector>

#include "engine/ui/image.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Far enemies are hidden; structures, carts and generals never are.
class MpMinimap : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    MpButton ButtonAt(Vec2 point) override;
    void RefreshHud() override;

    struct Dot {
        MpPoint at;  ///< in metres of the field
        float size = 0;
        Color color;
    };
    void Build();
    void MarkStructures();
    void MarkHeroes();
    void MarkSoldiers();
    void MarkFronts();
    /// The widgets are lent to whoever asks next in a frame.
    Handle<Image> BfDot();
    void BfPlaceDot(const Dot& dot);
    void HideRest();

    const BfMatch& Match() const;

    Handle<LayoutRect> bfMini;  ///< with the picture of the ground
    std::vector<Handle<Image>> bfDots;
    int used_ = 0;  ///< of the dots, in this frame
};

}  // namespace Orvessa::Keepwright
