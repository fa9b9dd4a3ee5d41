/*
 * Lays masked clips over the pose of the rig's graph, so that legs can walk while the rest of the
 * body fights, and hands can keep hold of a weapon. The constructor chooses one of two sets of
 * layers, or none, and puts a mixer behind the graph as its new output. From then on `LocoTick`
 * fades each layer towards a target weight and sets its clip's time by hand, from the distance
 * walked or from the idle clock. A layer without a player was never set up and is skipped. The
 * gait's bone masks and its log table are here too.
 */
#include "heroes/gait/locomotion.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/combo_phrases.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroSlot;

// Seconds.
constexpr float kUpperFade = 0.12f;

constexpr float kArmWeight = 0.85f;  ///< leaves a held arm a little of its swing
// While the attack slot plays a clip with one of these in its name, the walking legs are faded
// out.
constexpr std::array kDashes{"SK_TV_823", "SK_TV_53", "SK_DT_232"};

/// The sects that walk with free hands.
constexpr TextOption FreeHandSects{"-zarnwalkfree", "CB,DT,ND,NDC,DM"};

/// The sects whose upper body walks on while their legs run.
constexpr TextOption UpperWalkSects{"-zarnrunupper", "TN,TV,TL,MG,CBC"};

/// Legs have a layer of their own, so that a hero can fight while it walks.
constexpr OnUnlessZero LegsWalk{"-zarnlegswalk"};

/// A walker's hands keep their hold of the weapon, with both hands in every sect.
constexpr OnUnlessZero HoldsWeapon{"-zarnwalkhold"};
constexpr OnWhenOne HoldsWithBoth{"-zarnwalkholdboth"};

/// How a walker's arm moves, how far, and the frame at which it may be frozen.
constexpr TextOption ArmMode{"-zarnwalkarm", "base"};
constexpr NumberOption ArmWeight{"-zarnwalkarmw", kArmWeight};
// Counted from 1; at zero or below the arm isn't frozen.
constexpr NumberOption ArmFrame{"-zarnwalkarmf"};
/// "arms" takes both of them, and "rarm" the right one.
constexpr TextOption ArmMask{"-zarnwalkmask", "rarm"};

}  // namespace

namespace BodyMasks {

namespace {

using Strings::Contains;

bool IsWeapon(std::string_view path) {
    // The slash keeps out bones that only have the word inside their names.
    return path.starts_with("WEAPON_") || Contains(path, "/WEAPON_");
}

}  // namespace

BoneMask Legs(Handle<Node> model) {
    return BoneMask::Where(model, [](std::string_view path) {
        // Matches everything below the thighs as well, since a path holds the names of its
        // parents.
        return Contains(path, "LeftUpLeg") || Contains(path, "RightUpLeg");
    });
}

BoneMask UpperBodyAndWeapons(Handle<Node> model) {
    return BoneMask::Where(model, [](std::string_view path) {
        // Weapons are asked for separately, as they may hang outside the spine's branch.
        return path == "Spine" || Contains(path, "/Spine") || IsWeapon(path);
    });
}

BoneMask Arms(Handle<Node> model, ArmParts parts) {
    return BoneMask::Where(model, [parts](std::string_view path) {
        // Whole subtrees are taken, so the hand and its fingers go with the shoulder.
        return BoneMask::IsInSubtree(path, "RightShoulder") ||
               (parts.leftToo && BoneMask::IsInSubtree(path, "LeftShoulder")) ||
               (parts.weapons && IsWeapon(path));
    });
}

}  // namespace BodyMasks

bool Locomotion::WalkFreeHand(std::string_view code) {
    const auto codes = Strings::Words(FreeHandSects(), ",");
    // Whole codes are compared: "ND" in the list doesn't let "NDC" in, which is why both are
    // listed.
    return std::ranges::count(codes, code) > 0;
}

bool Locomotion::RunUpperSect(const HeroClips& clips, std::string_view code) {
    // Meant for sects that borrow the shared run. One with a two-handed run of its own keeps its
    // upper body.
    return clips.sharedRunClip && clips.slots[WALK] && !clips.run2h &&
           HeroModels::IsListed(UpperWalkSects(), code);
}

Locomotion::Locomotion(HeroRig& rig)
    : rig_(rig), arm_{.mode = ArmMode(), .weight = ArmWeight(), .frozenFrame = ArmFrame()} {
    // Without a walk clip there is nothing for the legs to play. A sect's hero then falls through
    // to the second setup, if it has a core clip. When neither applies there is no mixer, and the
    // graph's output is left alone.
    const bool hasLegs = LegsWalk() && rig.clips.slots[WALK];
    if (rig.IsSect() && hasLegs) {
        SectLegsSetup();
    } else if (rig.graph.core && rig.clips.coreClips.front()) {
        LocoSetup(hasLegs);
    }
}

void Locomotion::SectLegsSetup() {
    const HeroClips& clips = rig_.clips;
    const bool runsUpper = RunUpperSect(clips, rig_.code);
    const bool holds =
        clips.sectWalk && clips.slots[IDLE] && HoldsWeapon() && !WalkFreeHand(rig_.code);
    // The flags count as 0 or 1. With both set, the legs are on input 1, the upper body on 2 and
    // the hold on 3; without the upper body, the hold moves to 2. Input 0 is the graph's.
    MakeMixer(1 + runsUpper + holds);
    const BoneMask legs = BodyMasks::Legs(rig_.model);
    legs_ = Connect(1, clips.slots[WALK], legs);
    if (runsUpper) {
        const BoneMask upper = BodyMasks::UpperBodyAndWeapons(rig_.model);
        // The sect's own walk is preferred; the walk slot behind it is known to be filled, as
        // `hasLegs` demands it.
        runUpper_ = Connect(2, clips.sectWalk ? clips.sectWalk : clips.slots[WALK], upper);
        Log::Info("[ZARN3D] RUN UPPER {} than tren theo clip DI: {} xuong", rig_.code,
                  upper.OnCount());
    }
    if (holds) {
        // Sects that run with both hands on the weapon also walk so; for others the option
        // decides.
        const bool both = HeroClips::Run2HSect(rig_.code) || HoldsWithBoth();
        const BoneMask arms = BodyMasks::Arms(rig_.model, {.leftToo = both, .weapons = true});
        // The hold comes from the idle clip, where the hands are on the weapon, and always takes
        // the last input.
        hold_ = Connect(mixer_->InputCount() - 1, clips.slots[IDLE], arms);
        Log::Info("[ZARN3D] MALE WALK {} giu tay vu khi theo IDLE ({}): {} xuong", rig_.code,
                  both ? "2 tay" : "tay phai", arms.OnCount());
    }
    Log::Info("[ZARN3D] SECT LEGSWALK {} mask {} xuong", rig_.code, legs.OnCount());
}

void Locomotion::LocoSetup(bool hasLegs) {
    const HeroClips& clips = rig_.clips;
    const bool heals = HeroSwitches::SK24() && clips.sk26Base && clips.sk26Seal;
    // With no layer to add, the graph keeps its own output and saves the mixer.
    if (!heals && !ArmPlays() && !hasLegs) {
        return;
    }
    // Healing takes two inputs, 2 and 3. With legs as well there are four layers, and the legs are
    // on 4; without healing they are on 2.
    MakeMixer(1 + 2 * heals + hasLegs);
    const std::string which = ArmMask();
    const BoneMask arms = BodyMasks::Arms(rig_.model, {.leftToo = which == "arms"});
    // Connected even when the arm doesn't play, which keeps the numbers of the other inputs fixed.
    // `LocoTick` then leaves its weight alone.
    walkArm_ = Connect(1, ArmRests() ? clips.sk26Base : clips.coreClips.front(), arms);
    if (heals) {
        // Just the first number is noted here; no clip is connected to the two inputs yet.
        healInput_ = 2;
    }
    if (hasLegs) {
        const BoneMask legs = BodyMasks::Legs(rig_.model);
        legs_ = Connect(mixer_->InputCount() - 1, clips.slots[WALK], legs);
        Log::Info("[ZARN3D] LEGSWALK mask {} xuong, layer {}", legs.OnCount(), legs_.input);
    }
    LocoInfo =
        fmt::format("WALKARM guard mask {} {}/{} xuong", which, arms.OnCount(), arms.NodeCount());
    Log::Info("[ZARN3D] {}", LocoInfo);
}

// Has to run before any `Connect`. The count leaves out the graph's own pose, which gets input 0
// at full weight and shows wherever no layer covers it.
void Locomotion::MakeMixer(int layerCount) {
    mixer_ = std::make_shared<LayerMixer>(1 + layerCount);
    mixer_->Connect(0, rig_.graph.Mixer());
    mixer_->SetWeight(0, 1);
    rig_.graph.SetOutput(mixer_);
}

Locomotion::Layer Locomotion::Connect(int input, const Clip& clip, BoneMask mask) const {
    mixer_->SetMask(input, std::move(mask));
    return {.player = mixer_->ConnectClip(input, clip), .input = input};
}

bool Locomotion::SectDashClip() const {
    const Clip& clip = rig_.clips.slots[ATTACK];
    // The name counts only while the attack slot is really playing; the slot may hold a dash clip
    // at other times.
    return rig_.action.PlaysAttackSlot() && clip &&
           std::ranges::any_of(
               kDashes, [&](const char* dash) { return Strings::Contains(clip->Name(), dash); });
}

void Locomotion::LocoTick(float dt) {
    if (legs_.player) {
        LegsTick(dt);
    }
    if (runUpper_.player) {
        RunUpperTick(dt);
    }
    if (hold_.player) {
        HoldTick(dt);
    }
    // The player alone doesn't tell, since `LocoSetup` connects this layer for healing or legs
    // too.
    if (walkArm_.player && ArmPlays()) {
        WalkArmTick(dt);
    }
}

void Locomotion::LegsTick(float dt) {
    constexpr float kLegsRise = 0.1f;    // seconds
    constexpr float kLegsFall = 0.2f;    // seconds
    constexpr float kLegsStart = 0.25f;  // metres a second
    constexpr float kLegsFull = 0.6f;    // metres a second
    // 0 at 0.25 m/s, 0.5 at 0.425 and 1 at 0.6, so the legs don't flicker on at the slightest
    // drift.
    const float travels = InverseLerp(kLegsStart, kLegsFull, rig_.motion.LocoMps);
    // The layer supplies just what the graph's own walk leaves open: with a walk share of 0.25 at
    // 0.425 m/s the target is 0.75 * 0.5 = 0.375.
    const float target = SectDashClip() ? 0 : Clamp01(1 - rig_.graph.WalkShare()) * travels;
    // The step is a part of the full weight: a frame of 0.02 s raises it by up to 0.2 but lowers
    // it by up to 0.1, so the legs start fast and settle slowly.
    Fade(legs_, target, dt / (target > legs_.weight ? kLegsRise : kLegsFall));
    TimeByStride(legs_, rig_.clips.WalkStride);
}

void Locomotion::RunUpperTick(float dt) {
    Fade(runUpper_, rig_.graph.Weight(RUN), dt / kUpperFade);
    // Timed by the run's stride although the clip is a walk, so the trunk swings in step with the
    // running legs.
    TimeByStride(runUpper_, rig_.clips.RunStride);
}

void Locomotion::HoldTick(float dt) {
    // Switching it off lowers the target to 0, so the hands let go over the fade and not in one
    // frame.
    Fade(hold_, walkHoldOff ? 0 : kArmWeight * rig_.graph.Weight(WALK), dt / kUpperFade);
    TimeByIdleClock(hold_);
}

void Locomotion::WalkArmTick(float dt) {
    constexpr float kWalkArmFade = 0.15f;  // seconds
    // The arm gives way as the skill comes in: a weight of 0.85 in a full walk, with `sk24W` at
    // 0.4, leaves 0.51.
    const float target = arm_.weight * Clamp01(rig_.graph.WalkShare()) * (1 - rig_.action.sk24W);
    Fade(walkArm_, target, dt / kWalkArmFade);
    if (arm_.frozenFrame > 0) {
        // Frame 1 is the start of the clip, at 0 seconds.
        walkArm_.player->time = (arm_.frozenFrame - 1) / CoreSequence::kFramesPerSecond;
    } else if (ArmRests()) {
        TimeByIdleClock(walkArm_);
    } else {
        // The clip is then the first core clip, so it follows the guard's timing and not a plain
        // loop.
        walkArm_.player->time = HeroGraph::GuardTime(rig_.motion.idleT);
    }
}

void Locomotion::Fade(Layer& layer, float target, float step) const {
    // Stops at the target without passing it. The weight is kept in the layer as well, as the next
    // fade starts from it.
    layer.weight = MoveTowards(layer.weight, target, step);
    mixer_->SetWeight(layer.input, layer.weight);
}

void Locomotion::TimeByStride(const Layer& layer, float stride) const {
    // The time follows the distance covered, so feet don't slide when the speed changes: a phase
    // of 0.25 in a clip of 1.2 s is 0.3 s.
    layer.player->time = rig_.motion.Phase(stride) * layer.player->Clip()->length;
}

void Locomotion::TimeByIdleClock(const Layer& layer) const {
    constexpr float kShortestLoop = 0.1f;  // seconds
    // The lower limit keeps a clip of no length from giving a loop of zero seconds.
    layer.player->time =
        Repeat(rig_.motion.idleT, std::max(layer.player->Clip()->length, kShortestLoop));
}

TraceLog& LocoLog() {
    static TraceLog log;
    // An empty text means a new or emptied log, and either needs the column names first.
    if (log.Text().empty()) {
        log.AppendLine("t,mps,moving,w_idle,w_walk,w_attack,atkT,combo,sk24,w_legs");
    }
    return log;
}

void LogLocomotion(const HeroRig& rig) {
    using namespace HeroSlot;
    // Other figures are kept out once there is a player's hero, or their rows would mix with its
    // own.
    if (!HeroSwitches::LocoLogOn() || (ZARN_TLSkillFx::Hero() && !rig.IsHero())) {
        return;
    }
    const HeroAction& action = rig.action;
    const auto& weights = rig.graph.w;
    // A skill's weight joins the attack column, so `w_attack` covers both. At `ATTACK` or below
    // nothing is added.
    const float skill = action.actIdx > ATTACK ? weights.at(action.actIdx) : 0;
    LocoLog().AppendLine(fmt::format(
        "{:.3f},{:.2f},{},{:.2f},{:.2f},{:.2f},{:.3f},{},{},{:.2f}", Time::Now(),
        rig.motion.LocoMps, Format::Bool(rig.motion.moving), weights[IDLE], weights[WALK],
        weights[ATTACK] + skill, action.atkT, rig.layers.combo->ComboStateName(),
        Format::Bool(action.Sk24Active()), rig.layers.locomotion->LegsWeight()));
}

}  // namespace Orvessa::Keepwright
