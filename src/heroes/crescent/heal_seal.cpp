/*
 * Lays a held heal gesture over the locomotion mixer as two still clips, split by bone masks and
 * sharing one weight. The constructor connects them at weight 0 if locomotion offers an input;
 * without one, `Sk26Play` and `Sk26Tick` return at once. `Sk26Play` sets the clock to 0, then
 * `Sk26Tick` advances it and writes the weights, while `Advance` shapes the weight and lets the
 * flashes go. The clock is also the state: zero or more means that the gesture runs.
 */
#include "heroes/crescent/heal_seal.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "effects/vfx.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/gait/locomotion.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kBaseClipTime = 4.125f;

/// With 1 the seal takes only the left arm; otherwise the trunk and the head too.
constexpr IntegerOption SK26VAR{"-zarnsk26var", 2};

/// The frame of the seal's clip that is held, counted from 1.
constexpr NumberOption SK26SEALF{"-zarnsk26sealf", 20};

/// The arm from that shoulder on, alone or with all the upper body but the other arm.
BoneMask Sk26Mask(Handle<Node> model, std::string_view shoulder, bool withTrunk) {
    return BoneMask::Where(model, [=](std::string_view path) {
        const auto under = [path](std::string_view name) {
            return BoneMask::IsInSubtree(path, name);
        };
        // The shoulders are judged first, since an arm may hang below a trunk bone. The other arm
        // is thus refused before the trunk test could let it in.
        if (under("LeftShoulder") || under("RightShoulder")) {
            return under(shoulder);
        }
        return withTrunk && (under("Spine1") || under("Spine2") || under("Neck") || under("Head"));
    });
}

}  // namespace

HealSeal::HealSeal(HeroRig& rig) : rig_(rig), flashes_(rig) {
    if (const std::optional<int> input = rig.layers.locomotion->HealInput()) {
        Sk26Connect(*input);
    }
}

void HealSeal::Sk26Connect(int baseInput) {
    LayerMixer& mixer = *rig_.layers.locomotion->Mixer();
    const auto hold = [&](int input, const Clip& clip, float time, BoneMask mask) {
        mixer.ConnectClip(input, clip)->time = Clamp(time, 0.0f, clip->length);
        mixer.SetMask(input, std::move(mask));
        mixer.SetWeight(input, 0);
    };
    // Exactly one of the two masks takes the trunk and the head. With the default 2 that is the
    // seal's, and the base keeps the right arm alone; with 1 it is the base's.
    const bool sealHasTrunk = SK26VAR() != 1;
    hold(baseInput, rig_.clips.sk26Base, kBaseClipTime,
         Sk26Mask(rig_.model, "RightShoulder", !sealHasTrunk));
    // Frame 1 lies at time 0, so the default 20 is held 19 frame lengths into the clip.
    hold(baseInput + 1, rig_.clips.sk26Seal, (SK26SEALF() - 1) / CoreSequence::kFramesPerSecond,
         Sk26Mask(rig_.model, "LeftShoulder", sealHasTrunk));
    sk26In_ = baseInput;
    Log::Info("[ZARN3D] SK26 lop than tren san sang (IDLE goc + an tay trai)");
}

void HealSeal::Sk26Play() {
    if (!sk26In_) {
        return;
    }
    sk26T_ = 0;
    sk26Fired_ = false;
    ++CrescentStats::Sk26Plays;
    Sk24Ev(rig_, "EV SK26_START");
}

void HealSeal::Sk26Tick(float dt) {
    constexpr int kWalkArmInput = 1;
    if (!sk26In_) {
        return;
    }
    flashes_.Tick(dt);
    if (Sk26Active()) {
        Advance(dt);
    }
    LayerMixer& mixer = *rig_.layers.locomotion->Mixer();
    mixer.SetWeight(*sk26In_, sk26W_);
    mixer.SetWeight(*sk26In_ + 1, sk26W_);
    // The walk's arm gives way by the same share: 0.8 under a half-raised seal becomes 0.4.
    // `LocoTick` has to set that weight afresh beforehand, or the product would shrink from frame
    // to frame.
    mixer.SetWeight(kWalkArmInput, mixer.Weight(kWalkArmInput) * (1 - sk26W_));
}

void HealSeal::PutOut() {
    sk26In_.reset();
    sk26T_ = HeroAction::kNone;
    flashes_.Clear();
}

void HealSeal::Advance(float dt) {
    constexpr float kRaised = 0.12f;     // seconds into the gesture
    constexpr float kFlashes = 0.2f;     // seconds into the gesture
    constexpr float kHeldUntil = 0.62f;  // seconds into the gesture
    constexpr float kEnds = 0.85f;       // seconds into the gesture
    sk26T_ += dt;
    // Rises to 1 by 0.12 s, holds until 0.62 s and is back at 0 by 0.85 s; at 0.735 s it is 0.5.
    // It is set before the end is tested, so the last frame leaves 0 for the mixer.
    sk26W_ = SmoothStep(0, 1, sk26T_ / kRaised) *
             SmoothStep(1, 0, InverseLerp(kHeldUntil, kEnds, sk26T_));
    if (sk26T_ > kEnds) {
        sk26T_ = HeroAction::kNone;
        Sk24Ev(rig_, "EV SK26_END");
    } else if (sk26T_ >= kFlashes && !std::exchange(sk26Fired_, true)) {
        // Reached once per play, as the exchange hands back the old flag. Hidden effects drop the
        // flashes but not the release event.
        if (!HeroSwitches::HidesSkillEffects()) {
            Sk26Vfx();
        }
        Sk24Ev(rig_, "EV SK26_RELEASE (hoi mau)");
    }
}

void HealSeal::Sk26Vfx() {
    constexpr int kOrder = 7;
    constexpr int kMotes = 5;
    const float height = ZARN_Vfx::CharH();
    const Vec3 chest = rig_.Position() + kUp * (0.42f * height);
    const Handle<Node> bone = rig_.FindT("LeftHand");
    const Vec3 hand = bone ? rig_.RoomToWorld(bone->Position()) : chest + kUp * (0.2f * height);
    const auto flash = [this](FlashSpriteLook look) {
        look.order = kOrder;
        flashes_.PFlash(look);
    };
    flash({.texture = "dot", .at = chest, .size = 0.55f, .alpha = 0.75f, .life = 0.45f});
    flash({.texture = "dot", .at = hand, .size = 0.32f, .alpha = 0.85f, .life = 0.35f});
    flash({.texture = "ring",
           .at = chest,
           .size = 1.05f,
           .aspect = {1, 0.38f},
           .alpha = 0.45f,
           .life = 0.5f});
    Random& random = Random::Shared();
    for (int mote = 0; mote < kMotes; ++mote) {
        // Positions are in view units, hence the factor of `height` below, while speeds are in
        // heights already: 0.6 to 1 per second for 0.6 s lifts a mote by 0.36 to 0.6 heights.
        const Vec3 offset{random.Range(-0.25f, 0.25f), random.Range(-0.05f, 0.2f), 0};
        flash({.texture = "dot",
               .at = chest + offset * height,
               .size = 0.08f,
               .alpha = 0.8f,
               .velocity = kUp * random.Range(0.6f, 1.0f),
               .life = 0.6f});
    }
}

}  // namespace Orvessa::Keepwright
