// The layers over a hero's base pose that keep its legs stepping and its weapon arm steady.
#pragma once

#include <optional>

#include "engine/animation/animation_graph.hpp"
#include "heroes/blade/trace_log.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// The parts of a hero's body that the gait's layers move.
namespace BodyMasks {

struct ArmParts {
    bool leftToo = false;
    bool weapons = false;  ///< wherever they hang
};

BoneMask Legs(Handle<Node> model);
BoneMask UpperBodyAndWeapons(Handle<Node> model);
/// The right one, from its shoulder on.
BoneMask Arms(Handle<Node> model, ArmParts parts);

}  // namespace BodyMasks

/// A sect's model gets legs, an upper body for running and a weapon hold for walking. The modular
/// hero gets a walking arm, room for the heal skill's layers, and legs. Any other gets none.
class Locomotion {
public:
    /// The sect swings its weapon hand as it walks.
    static bool WalkFreeHand(std::string_view code);
    /// Its upper body runs as it walks.
    static bool RunUpperSect(const HeroClips& clips, std::string_view code);

    explicit Locomotion(HeroRig& rig);

    /// After the base weights are set, and before the pose is evaluated.
    void LocoTick(float dt);

    float LegsWeight() const { return legs_.weight; }
    float WalkArmWeight() const { return walkArm_.weight; }
    float RunUpperWeight() const { return runUpper_.weight; }
    float HoldWeight() const { return hold_.weight; }
    bool HasRunUpper() const { return runUpper_.player != nullptr; }
    bool HasHold() const { return hold_.player != nullptr; }
    /// The attack slot plays a dash, which moves the legs itself.
    bool SectDashClip() const;

    /// Null without layers.
    const Ref<LayerMixer>& Mixer() const { return mixer_; }
    /// The first of the two inputs that are left empty for the heal skill, if it has its clips.
    std::optional<int> HealInput() const { return healInput_; }

    bool walkHoldOff = false;  ///< the weapon is on the back, so no arm holds it
    static inline std::string LocoInfo;

private:
    /// Not built while it has no player.
    struct Layer {
        Ref<ClipPlayer> player;
        int input = 0;
        float weight = 0;
    };

    struct WalkArmOptions {
        std::string mode;  ///< "base" or "guard"
        float weight = 0;
        float frozenFrame = 0;  ///< counted from 1; 0 lets it play
    };

    void SectLegsSetup();
    void LocoSetup(bool hasLegs);
    void MakeMixer(int layerCount);
    Layer Connect(int input, const Clip& clip, BoneMask mask) const;
    bool ArmRests() const { return arm_.mode == "base" && rig_.clips.sk26Base; }
    bool ArmPlays() const { return ArmRests() || arm_.mode == "guard"; }

    void LegsTick(float dt);
    void RunUpperTick(float dt);
    void HoldTick(float dt);
    void WalkArmTick(float dt);
    void Fade(Layer& layer, float target, float step) const;
    void TimeByStride(const Layer& layer, float stride) const;
    void TimeByIdleClock(const Layer& layer) const;

    HeroRig& rig_;
    const WalkArmOptions arm_;
    Ref<LayerMixer> mixer_;
    Layer legs_;
    Layer runUpper_;
    Layer hold_;
    Layer walkArm_;
    std::optional<int> healInput_;
};

/// A table of how the player's hero moves, frame by frame, for the test tools. It begins with a
/// line of column names.
TraceLog& LocoLog();

/// Adds this frame's row, if the log is on and no other figure is the player's hero.
void LogLocomotion(const HeroRig& rig);

}  // namespace Orvessa::Keepwright
