// The two cuts with the great sabre.
#include "effects/weight/camera_motion.hpp"
#include "engine/math/random_points.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/room_effects/room_effects.hpp"
#include "skills/timeline/moment.hpp"
#include "skills/timeline/pieces.hpp"
#include "stage/runner.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

// ---- A cut with the great sabre, after a run-up

namespace {

// Called for each frame up to the blow. The sounds stand outside the test of `draws`, so they are
// heard with the effects off. The whoosh is timed back from the contact, while the steps and the
// dust keep fixed times.
void TickCut(const Moment& now, float contact) {
    if (now.Once(0.05f)) {
        Sfx("sfx_cloth", 0.5f);
    }
    if (now.Once(0.32f)) {
        Sfx("sfx_stomp", 0.75f);
    }
    if (now.Once(contact - 0.26f)) {
        Sfx("sfx_whoosh_heavy", 0.85f);
    }
    if (now.draws && now.Once(0.32f)) {
        now.pieces.DustKick(now.me, -now.aim.SkillDir, 0.9f);
    }
    if (now.draws && now.Every(0.1f, {.from = 0.36f, .to = 1.05f})) {
        now.pieces.Puff(now.me - now.Ahead(0.2f), 0.45f, 0.45f, 0.35f);
    }
}

void LandCut(const Moment& now) {
    // The names bind by position, so they depend on the order of the fields in FixedSkills::Aim
    // and not on what those are called.
    const auto& [target, direction, length, radius, node] = now.aim;
    Sfx("sfx_hit_chop", 0.95f);
    if (now.draws) {
        // Without a target the marks appear at the tip of the blade, where the cut itself ends.
        const Vec3 at = node ? now.TargetPoint() : now.Anchors().BladeTipWorld();
        now.pieces.Flash(at + now.Up(0.5f), 2.4f, IVORY, 0.14f);
        now.pieces.SlashMark(at + now.Up(0.55f), direction, 2.6f, 0.16f);
        now.pieces.DustRing(at, 1.1f, 10, 0.7f);
        now.pieces.Crack(at, direction, {1.8f, 0.26f}, 1.4f);
        CamImpulse::Kick({.direction = direction, .pixels = 2.2f, .seconds = 0.12f});
    }
    // Not tied to `draws`: React() makes that test for its shake alone, and the held numbers must
    // appear even when nothing is drawn.
    React(node, now.Metres(0.07f), 0.22f);
    Flush();
}

}  // namespace

const Move kCut{TickCut, LandCut};

// ---- The cut as the night models make it: the blade charges, and throws its light

namespace {

/// How much the camera joins in: "A" least, "C" most.
constexpr TextOption CamV{"-zarn3dcam", "B"};

float CV(float least, float usual, float most) {
    const std::string variant = CamV();
    // Any text other than exactly "A" or "C" gives the usual value, so a mistyped option acts like
    // "B".
    return variant == "A" ? least : variant == "C" ? most : usual;
}

constexpr float kChargeStarts = 0.4f;
// Kept outside the functions because each frame gets a new Moment, and the easing in Charge()
// needs the value of the frame before.
float nLight = 0;  ///< the light's strength, which follows the charge

void Charge(const Moment& now, float contact) {
    // Reaches 1 at contact - 0.05, a little before the charge stops being drawn. With a contact at
    // 1.2 s the share runs from 0 at 0.4 s to 1 at 1.15 s. The contact must lie later than 0.45 s
    // for the divisor to stay positive.
    const float share = Clamp01((now.t - kChargeStarts) / (contact - 0.45f));
    const Vec3 core = now.BladePoint(0.55f);
    now.DrawInQi(core, {.count = 2,
                        .distance = {0.5f, 0.9f},
                        .life = {0.22f, 0.36f},
                        .size = {0.04f, 0.08f},
                        .color = {1, 0.82f, 0.5f, 0.5f + 0.4f * share}});
    if (now.Every(0.07f)) {
        // BladePoint() answers in the room, while the pieces are placed in the world, hence the
        // conversion.
        now.pieces.QiMote(now.rig.RoomToWorld(core), 1.3f - 0.5f * share, 0.28f);
    }
    const HeroAnchors anchors = now.Anchors();
    now.pieces.BladeCharge(anchors.BladeRootWorld(), anchors.BladeTipWorld(), share);
    // Each call closes 30 percent of the gap to the goal, which makes the light swell without
    // jumps. Towards a goal of 2.8 it goes from 0 to 0.84 and then to 1.43.
    nLight += (0.6f + 2.2f * share - nLight) * 0.3f;
    now.rig.layers.roomEffects->SetSkillLight({.roomPos = core + kUp * 0.1f,
                                               .color = {1, 0.78f, 0.45f},
                                               .intensity = nLight,
                                               .range = 2.2f});
}

void Tick(const Moment& now, float contact) {
    if (now.Once(0.04f)) {
        Sfx("sfx_cloth", 0.55f);
    }
    if (now.Once(0.35f)) {
        Sfx("sfx_stomp", 0.55f);
    }
    if (now.Once(0.42f)) {
        Sfx("sfx_qi_charge", 0.55f);
    }
    if (now.Once(contact - 0.22f)) {
        Sfx("sfx_whoosh_heavy", 0.9f);
    }
    // All sounds come before this line and all pictures after it, so a new sound placed below
    // would fall silent with the effects off.
    if (!now.draws) {
        return;
    }
    if (now.Once(0.35f)) {
        now.pieces.DustKick(now.me, -now.aim.SkillDir, 0.7f);
    }
    if (now.Once(0.42f)) {
        // This push and shift stay until something sets them again: Throw() changes the push, and
        // Burst() brings both back to zero.
        CamPush::Set(CV(0.015f, 0.045f, 0.075f), 0.45f);
        CamPush::Shift((now.aim.SkillTarget - now.me) * CV(0, 0.15f, 0.3f), 0.5f);
    }
    if (now.In({.from = kChargeStarts, .to = contact})) {
        // Unlike the share in Charge(), this one is full only at the contact itself.
        const float share = std::min(1.0f, (now.t - kChargeStarts) / (contact - kChargeStarts));
        now.pieces.GroundGlow(now.me + now.Ahead(0.4f), 0.8f + 1.2f * share, 0.18f + 0.3f * share,
                              0.08f);
    }
    if (now.In({.from = kChargeStarts, .to = contact - 0.02f})) {
        Charge(now, contact);
    }
}

/// Where the blade's light flies.
struct Slash {
    Vec3 from{0};
    Vec3 to{0};
    Vec3 direction{0};
    float sense = 1;  ///< the side to which the blade sweeps
    float seconds = 0;
};

Slash SlashOf(const Moment& now) {
    const HeroAnchors anchors = now.Anchors();
    const Vec3 tip = anchors.BladeTipWorld();
    const Vec3 to = now.TargetPoint() + now.Up(0.5f);
    const Vec3 moved = anchors.TipWorld() - anchors.TipWorldPrev();
    // The sweep is read from how far the tip moved since the last frame. A tip that moved less
    // than 0.0001 units gives no usable direction, so the line of flight stands in for it.
    const Vec3 motion = LengthSquared(moved) < 1e-8f ? to - tip : moved;
    const Vec3 blade = tip - anchors.BladeRootWorld();
    // The sense is the sign of the cross product of blade and motion: a blade along (1, 0) that
    // moves along (0, 1) gives 1, and along (0, -1) gives -1. The light flies 22 m a second within
    // limits: 5.5 m takes 0.25 s, anything under 2.64 m takes 0.12 s, and anything over 7.04 m
    // takes 0.32 s.
    return {.from = tip,
            .to = to,
            .direction = Distance(tip, to) > 1e-4f ? Normalized(to - tip) : now.aim.SkillDir,
            .sense = motion.y * blade.x >= motion.x * blade.y ? 1.0f : -1.0f,
            .seconds = std::clamp(Distance(tip, to) / now.Metres(22), 0.12f, 0.32f)};
}

/// Flares up as the light leaves the blade, and dies down.
void LightTip(const Moment& now) {
    // Holds the hero by handle and tests it on each call, as two of the three calls come later.
    // The point on the blade is worked out anew each time, so the light stays with the moving tip.
    const auto light = [hero = now.rig.figure.As<ZARN_Char3D>()](SkillLight look) {
        if (hero) {
            look.roomPos = Moment(hero->Rig(), {}).BladePoint(1);
            hero->Layers().roomEffects->SetSkillLight(look);
        }
    };
    light({.color = {1, 0.9f, 0.7f}, .intensity = 4.5f, .range = 2.8f});
    Runner::After(0.08f,
                  [=] { light({.color = {1, 0.8f, 0.5f}, .intensity = 1.2f, .range = 2.2f}); });
    Runner::After(0.3f, [=] { light({}); });
}

void Throw(const Moment& now, const Slash& slash) {
    constexpr Color kPale{1, 0.93f, 0.78f};
    // SlashOf() aims half a metre above the target's place; taking the same amount off again
    // brings the scorch and the puffs down to it.
    const Vec3 ground = now.Up(0.5f);
    LightTip(now);
    now.pieces.Flash(slash.from, 1.4f, kPale, 0.09f);
    now.pieces.DaoQi({.from = slash.from,
                      .to = slash.to,
                      .seconds = slash.seconds,
                      .width = 4.4f,
                      .sense = slash.sense});
    now.pieces.GroundScorch(slash.from - ground, slash.to - ground, slash.seconds);
    CamPush::Set(CV(0, 0.02f, 0.03f), 0.3f);
    CamImpulse::Kick({.direction = slash.direction, .pixels = CV(1, 2.2f, 3.2f), .seconds = 0.1f});
    // Puffs follow the light at a third, two thirds and the whole of its way. For a flight of 0.24
    // s they come after 0.08, 0.16 and 0.24 s.
    for (int i = 1; i <= 3; ++i) {
        const float share = static_cast<float>(i) / 3;
        Later(now.rig, slash.seconds * share,
              [at = Lerp(slash.from, slash.to, share) - ground](const Pieces& pieces) {
                  pieces.Puff(at, 0.55f, 0.4f, 0.35f);
              });
    }
}

/// Motes that drift together where the blow fell.
void DriftMotes(const Moment& now, const Slash& slash) {
    for (int i = 0; i < 6; ++i) {
        // The place is drawn now and only shown later: the six motes appear from 0.08 to 0.43 s
        // after the light arrives.
        const Vec3 aside(RandomInDisc() * now.Metres(0.6f), 0);
        Later(now.rig, slash.seconds + 0.08f + 0.07f * i,
              [at = slash.to + aside](const Pieces& pieces) { pieces.QiMote(at, 0.3f, 0.5f); });
    }
}

void Burst(const Pieces& pieces, const Slash& slash, Vec3 ground) {
    const Vec2 direction(slash.direction);
    // Mostly across the flight and a little along it, leaning to the side of the sweep. For a
    // flight along (1, 0) with sense 1 the mark runs along (0.35, 1).
    const Vec2 mark = direction * 0.35f + Vec2(-direction.y, direction.x) * slash.sense;
    pieces.SlashMark(slash.to, mark, 4.2f, 0.2f);
    pieces.SlashMarkWide(slash.to, mark, 4.6f, 0.24f);
    pieces.Flash(slash.to, 2.4f, {1, 0.88f, 0.62f}, 0.12f);
    pieces.DustRing(ground, 1, 10, 0.7f);
    pieces.Crack(ground, direction, {1.6f, 0.22f}, 1.6f);
    pieces.GroundGlow(ground, 2.6f, 0.55f, 0.35f);
    pieces.Embers(slash.to, 10);
    CamImpulse::Kick({.direction = slash.direction,
                      .pixels = CV(1.5f, 3.5f, 5.5f),
                      .seconds = CV(0.1f, 0.14f, 0.18f),
                      .zoom = CV(0, 0.008f, 0.02f)});
    CamPush::Set(0, 0.5f);
    CamPush::Shift({0, 0}, 0.6f);
}

void Land(const Moment& now) {
    // Taken once at the contact, so that the light, the marks and the blow agree on place and time
    // even if the target moves meanwhile.
    const Slash slash = SlashOf(now);
    Sfx("sfx_qi_release", 0.95f);
    if (now.draws) {
        Throw(now, slash);
        Later(now.rig, slash.seconds,
              [slash, ground = slash.to - now.Up(0.5f)](const Pieces& pieces) {
                  Burst(pieces, slash, ground);
              });
        DriftMotes(now, slash);
    }
    // Uses the runner directly and not Later(), which drops its work when the hero has gone. The
    // knock and the held numbers must come in any case, and with the effects off too. They wait
    // for the light to arrive.
    Runner::After(slash.seconds, [slash, target = now.aim.SkillTargetObj, far = now.Metres(0.18f)] {
        Sfx("sfx_qi_hit", 0.85f);
        Sfx("sfx_hit_chop", 0.7f);
        Runner::After(0.06f, [] { Sfx("sfx_debris", 0.35f); });
        Knock(target, slash.direction, far, 0.3f);
        Flush();
    });
}

}  // namespace

const Move kNightCut{Tick, Land};

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
