// The battlefield's minimap.
#pragma once

#include <vector>

#include "core/signal.hpp"
#include "engine/render/assets/bitmap.hpp"
#include "engine/ui/image.hpp"
#include "net/wire/battlefield/map.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// The ground from above. The grid may be null. Fortresses have the colours of friend and foe.
Bitmap BfMiniTexture(const BfMap& map, const ZarnMpGrid* grid, int ownTeam);

/// The place on a lane that is nearest to an x. The lane must not be empty.
MpPoint BfLaneAtX(const BfRoute& lane, float x);

/// The map in the corner of the HUD. Far enemies are hidden; structures, carts and generals never
/// are.
class MpMinimap : public MpLayer {
public:
    using MpLayer::MpLayer;

    Handle<LayoutRect> bfMini;  ///< with the picture of the ground
    /// In each frame: time for a mode's own marks.
    Signal<> modeMarks;
    /// The place of the field that a point of the screen marks on it.
    std::optional<MpPoint> PlaceAt(Vec2 screen) const;

    struct Dot {
        MpPoint at;  ///< in metres of the field
        float size = 0;
        Color color;
    };
    void BfPlaceDot(const Dot& dot);
    /// Where a place of the field lies on the map, from its lower left corner.
    Vec2 ShareOf(MpPoint at) const;

private:
    MpButton PressButtonAt(Vec2 point) override;
    void RefreshHud() override;

    void Build();
    /// Each side sees its own fortress in its own colour.
    void PaintGround();
    void MarkStructures();
    void MarkHeroes();
    void MarkSoldiers();
    void MarkFronts();
    /// The widgets are lent to whoever asks next in a frame.
    Handle<Image> BfDot();
    void HideRest();

    const BfMatch& Match() const;

    Handle<Image> ground_;
    int paintedFor_ = -1;  ///< team whose colours it has
    std::vector<Handle<Image>> bfDots;
    int used_ = 0;  ///< of the dots, in this frame
};

}  // namespace Orvessa::Keepwright
