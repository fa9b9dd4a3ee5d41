// The general as a skinned model that walks and slashes.
#pragma once

#include <optional>
#include <string_view>

#include "data/record.hpp"
#include "engine/animation/animation_graph.hpp"
#include "sprites/general/general_motion.hpp"

namespace Orvessa::Keepwright {

/// The measures of the template in its own units, from the JSON file beside the model.
struct ZARN_Mzr3DRig {
    float modelHeight = 1;
    float modelFootY = 0;
    float modelStride = 1;  ///< the length of one walk cycle
};
RECORD(ZARN_Mzr3DRig, modelHeight, modelFootY, modelStride);

/// Added and driven by `ZARN_MzrAnim`. It stands in its rest pose, and has no hit reaction.
class ZARN_Mzr3D : public Component {
public:
    static constexpr std::string_view RES = "ZARN/MZR3D";
    static constexpr std::string_view CLIP_WALK = "MZR_WALK";
    static constexpr std::string_view CLIP_SLASH = "MZR_SWORD_SLASH";

    /// The template exists.
    static bool Available();
    /// For tests: the template and the light are looked for again.
    static void Forget();

    void Build(float cellSize);
    /// False when the template lacked its measures, its clips or a skin.
    bool Ready() const { return graph_.IsValid(); }

    /// Ignored during the slash.
    void SetState(GeneralState looping);
    void PlayAttack();
    void PlaySkill() { PlayAttack(); }

private:
    void LateUpdate() override;

    void ApplyFacing();
    // Each sets its clip's time and gives its weight; what that lacks of 1 is rest pose.
    float AdvanceSlash(float seconds);
    float AdvanceWalk(float seconds);

    Handle<Node> facingNode_;
    AnimationGraph graph_;
    Ref<BlendMixer> mixer_;
    Ref<ClipPlayer> walk_;
    Ref<ClipPlayer> slash_;
    float cell_ = 1;
    float strideWorld_ = 1;

    GeneralState state_ = GeneralState::Idle;
    std::optional<float> attackT_;  ///< seconds into the slash, while it plays
    GeneralFacing facing_;
    float speed_ = 0;
    float walkDist_ = 0;
    float walkWeight_ = 0;
};

}  // namespace Orvessa::Keepwright
