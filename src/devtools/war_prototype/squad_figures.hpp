// How a squad looks on the field: six men behind a banner.
#pragma once

#include <array>

#include "devtools/war_prototype/kharu_kit.hpp"
#include "devtools/war_prototype/kharu_scene.hpp"
#include "devtools/war_prototype/squad_fight.hpp"
#include "engine/animation/animation_graph.hpp"

namespace Orvessa::Keepwright {

class SquadFigures {
public:
    /// `squad` must outlive it.
    SquadFigures(const KharuScene& scene, const Squad& squad);

    /// Once a frame, after the squad has moved. `bannerScale` grows with the camera's height.
    void Tick(const KharuScene& scene, float seconds, float bannerScale);

    const Squad& squad;
    Handle<Node> node;
    std::array<Handle<Node>, Squad::kMostFigures> men;
    bool near = false;  ///< to the camera: only then its men are shown
    bool hidden = false;
    float fxT = 0;  ///< seconds until its next blow is seen

private:
    struct Gait {
        Ref<AnimationClip> clip;
        float phase = 0;  ///< the share of the clip that is over
    };

    void AddMen();
    void MenTick(float seconds);
    void Pose(const Gait& gait);
    Gait CurrentGait(float step, float seconds);

    Handle<Node> banner_;
    std::array<AnimationGraph, Squad::kMostFigures> poses_;
    std::array<float, Squad::kMostFigures> dieT_{};  ///< seconds left of each man's fall
    int prevAlive_ = 0;
    float walkDist_ = 0;
    Vec3 lastP_{0};
};

}  // namespace Orvessa::Keepwright
