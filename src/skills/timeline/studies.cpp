// Scripted bursts, with which the labs try the timeline's pieces out.
#include "effects/weight/camera_motion.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/room_effects/dharma.hpp"
#include "services/audio/sfx.hpp"
#include "skills/timeline/later.hpp"
#include "skills/timeline/moment.hpp"
#include "skills/timeline/move_timeline.hpp"
#include "stage/runner.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {
namespace {

/// The apparition's own blow, before the hero.
void Slam(const Moment& now) {
    const Vec3 at = now.me + now.Ahead(2.2f);
    Sfx("sfx_slam", 1);
    Runner::After(0.07f, [] { Sfx("sfx_debris", 0.6f); });
    now.pieces.Flash(at + now.Up(0.3f), 3.2f, {1, 0.85f, 0.55f}, 0.14f);
    now.pieces.CrackStar(at, 3.2f, 2.2f);
    now.pieces.Crack(at, now.aim.SkillDir, {3.6f, 0.3f}, 2);
    now.pieces.DustRing(at, 2.2f, 16, 0.9f);
    now.pieces.Debris(at, 12);
    // Brings back to zero the push that DharmaStudy sets when the apparition begins.
    CamPush::Set(0, 0.6f);
    CamImpulse::Kick({.direction = -kUp, .pixels = 5, .seconds = 0.24f, .zoom = 0.015f});
}

// Only the visible side of the blow; its sound is scheduled separately in DharmaStudy.
void Strike(const Moment& now) {
    if (now.draws) {
        now.pieces.Flash(now.Anchors().BladeTipWorld(), 1.6f, IVORY, 0.1f);
        CamImpulse::Kick({.direction = -kUp, .pixels = 1.8f, .seconds = 0.1f});
    }
}

/// Skipped when the hero has gone by then.
void After(Handle<ZARN_Char3D> hero, float seconds, void (*act)(const Moment& now)) {
    // The Moment is built when the time comes, not when this is called, so the act sees where the
    // hero stands by then. The handle is copied into the callback for the same reason.
    Runner::After(seconds, [=] {
        if (hero) {
            act(Moment(hero->Rig(), {}));
        }
    });
}

}  // namespace

// Shows everything at once except the bronze ring, which follows after 0.07 s. No sound or camera
// kick goes with it.
void StressContact(const ZARN_Char3D& hero, Vec3 at) {
    const Moment now(hero.Rig(), {});
    now.pieces.Flash(at + now.Up(0.25f), 2.4f, {1, 0.9f, 0.7f}, 0.14f);
    now.pieces.Ring(at, {0.4f, 3.2f}, GOLD, 0.42f);
    Later(now.rig, 0.07f,
          [at](const Pieces& pieces) { pieces.Ring(at, {0.3f, 2.3f}, BRONZE, 0.5f); });
    now.pieces.Wheel(at, 2, 0.5f);
    now.pieces.CrackStar(at, 1.6f, 1.6f);
    now.pieces.DustRing(at, 1.4f, 14, 0.8f);
    now.pieces.Debris(at, 10);
}

void DharmaStudy(ZARN_Char3D& hero, bool avatar, std::optional<float> contact) {
    constexpr float kFramesASecond = 60;
    constexpr float kAfterBlow = 0.05f;
    const float blow = contact.value_or(AttackChain::ContactS());
    // The delay is counted in frames and turned into seconds at 60 a second: 6 frames would put
    // the echo 0.1 s after the blow.
    const float echo = blow + DharmaOverlay::DharmaDelay / kFramesASecond;
    if (avatar) {
        // With avatar set, the hero must already have its dharma layer, as the pointer is followed
        // without a test.
        DharmaOverlay& dharma = *hero.Layers().dharma;
        dharma.DharmaContactT = echo;
        dharma.Dharma(blow + (DharmaOverlay::DHARMA_BUDDHA() ? 1.6f : 1.1f));
        Sfx("sfx_ground_charge", 0.6f);
        CamPush::Set(-0.07f, 0.5f);
        After(&hero, echo + kAfterBlow, Slam);
    }
    Runner::After(0.05f, [] { Sfx("sfx_cloth", 0.5f); });
    // Leads the blow by 0.25 s, but never starts before 0.05 s: a blow at 0.6 s gives 0.35 s, one
    // at 0.2 s gives 0.05 s.
    Runner::After(std::max(blow - 0.25f, 0.05f), [] { Sfx("sfx_whoosh_huge", 0.9f); });
    Runner::After(blow, [] { Sfx("sfx_hit_chop", 0.8f); });
    // Goes through After since it needs the hero's rig; the sounds above need no hero and play in
    // any case.
    After(&hero, blow, Strike);
}

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
