// The flat ground of a live battle.
#pragma once

#include "core/periodic.hpp"
#include "home/ground/flat_ground.hpp"
#include "home/town_on_show.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// The ground and its props, built once for each battle that is displayed. Its props are nodes
/// named "~VS_" and their kind.
class ZARN_VisualSlice : public Component {
public:
    static constexpr OnWhenGiven Off{"-zarnvsoff"};
    static void Boot();
    /// Shows or hides the ground, and those built later. The props stay.
    static void SetGroundVisible(bool on);

    static inline int groundBuilds = 0;
    // Of the last build.
    static inline int propCount = 0;
    static inline int lastMaskCells = 0;  ///< the buildings and gates that paths join

    int ExecutionOrder() const override { return kGroundExecutionOrder; }

private:
    static inline Handle<ZARN_VisualSlice> _i;
    static inline bool groundVisible = true;

    void Update() override;
    void OnDestroyed() override { ground_.reset(); }
    void Build(const CellLayout& cells);

    std::optional<FlatGround> ground_;
    int builtFor = -1;  ///< the serial of its battle
    Periodic scan{.seconds = 0.5f};
};

}  // namespace Orvessa::Keepwright
