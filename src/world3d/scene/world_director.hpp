// Runs the 3D world's frame.
#pragma once

#include <memory>

#include "world3d/overlay/diagnostics.hpp"
#include "world3d/scene/loading_cover.hpp"
#include "world3d/scene/replay_view.hpp"
#include "world3d/scene/scene_choice.hpp"
#include "world3d/scene/world_scene.hpp"

namespace Orvessa::Keepwright {

/// Carries out what `SceneChoice` orders, behind the cover, and holds what outlives a scene.
class WorldDirector {
public:
    void Update();
    void LateUpdate();
    void Clear();

    /// Null while nothing is built.
    WorldScene* Scene() const { return scene_ && !scene_->IsLost() ? scene_.get() : nullptr; }
    const WorldMapping& Mapping() const { return mapping_; }

private:
    void Build(SceneKind kind);
    void Attend(SceneKind kind);
    void ReadViewSwitches();
    std::optional<LoadingCover::Reason> Unattended() const;
    std::optional<LoadingCover::Reason> Pending() const;

    std::unique_ptr<WorldScene> scene_;
    WorldMapping mapping_;
    SceneChoice choice_;
    GroundCache groundCache_;
    ReplayView replay_;
    LoadingCover cover_;
    InstanceId coverHomeDone = 0;  ///< the home screen that was attended to last,
    int coverBattleDone = -1;      ///< and the battle

    AlignmentMeter alignment_;
    MemoryCensus memory_;
    SiteDiagnosis homeDiagnosis_{"NHA", 2};
    SiteDiagnosis replayDiagnosis_{"PHAT LAI", 1.5f};
};

}  // namespace Orvessa::Keepwright
