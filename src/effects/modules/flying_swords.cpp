/*
 * Draws a sword attack in three separate stages: swords waiting behind a caster, a sword in
 * flight, and a sword stuck at the hit. Every stage creates its layers in Build, then places them
 * anew on each update from its current age and the profile's colours. The waiting stage copies its
 * launch points in Play and hides a sword once that sword's launch time has passed. The other two
 * also feed motes through a rate counter, whose taken values seed the random placement. The
 * VfxKinds functions at the end only attach a stage to a node and return its handle.
 */
#include "effects/modules/flying_swords.hpp"

#include "effects/blocks/streaks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"
#include "effects/vfx.hpp"
#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Whatever the profile's palette.
constexpr Color kSteel{0.86f, 0.9f, 0.98f, 1};

/// A sword with a red tassel, which starts slowly and arrives fast.
class ZARN_VfxProjSword : public ZARN_VfxProjectile {
    static constexpr float kLength = 1.15f;
    // Added to dur at launch. It is slightly more than the tassel's trail time of 0.22, so the
    // module is still there while the trail runs out behind a sword that has already landed.
    static constexpr float kTrailsLinger = 0.24f;

    void Build() override {
        pool_ = L({.texture = "dot"});
        glow_ = L({.texture = "swordglow", .boost = 1.35f});
        for (VfxLayer* blade : {&farGhost_, &nearGhost_, &body_}) {
            *blade = L({.texture = "sword", .blend = VfxBlend::Alpha});
        }
        edge_ = L({.texture = "swordglow", .boost = 1.2f});
        trail_ = VfxTrail(GetNode(), {.time = 0.08f, .width = 0.06f, .boost = 1.1f});
        tassel_ = VfxTrail(GetNode(), {.time = 0.22f,
                                       .width = 0.07f,
                                       .head = {0.85f, 0.1f, 0.08f, 0.95f},
                                       .tail = {0.6f, 0.05f, 0.05f, 0}});
        // Replaces the tassel's material with the alpha-blended one. This has to follow the
        // construction above, because it reaches through the finished trail's tr.
        tassel_.tr->SetMaterial(ZARN_VfxMat::Get("trail", VfxBlend::Alpha));
        motes_ = PS({.texture = "dot",
                     .max = 50,
                     .boost = 1.4f,
                     .drag = 3,
                     .fade = {.alpha = 0.9f},
                     .size = {.death = 0.2f}});
    }

    void OnLaunch() override {
        // The linger is added to whatever dur holds, so dur must be set afresh before each launch
        // or it would keep growing. Only trail_ takes the palette here; the tassel keeps the fixed
        // red from Build.
        dur += kTrailsLinger;
        trail_.Recolor(A(pal.core, 0.7f), pal.mid);
        trail_.Reset(a);
        tassel_.Reset(a);
    }

    // Maps 0 to 0 and 1 to 1 with no speed at the start. Halfway through the time, 0.25 * (1.6 -
    // 0.3) gives 0.325, so the sword has covered only about a third of the way.
    float Ease(float u) const override { return u * u * (1.6f - 0.6f * u); }

    void Draw(Vec3 pos, float dt, int ord) override {
        DrawBlade(pos, ord);
        // The bright trail starts just short of the tip, which lies half of kLength (0.575) ahead
        // of the centre, and the tassel starts at the opposite end. Both are still moved after
        // landing, with Flying() telling them that the flight is over.
        trail_.Move(pos + Ahead(0.55f), Flying(), ord);
        tassel_.Move(pos - Ahead(kLength / 2), Flying(), ord + 1);
        motes_.Order(ord);
        // The rate is per second, so shedding does not depend on the frame rate: a frame of 1/60 s
        // adds 0.6 of a mote. After landing it adds nothing.
        shed.Add(Flying() ? 36 * dt : 0);
        while (const auto mote = shed.Take()) {
            motes_.Emit({.at = pos - Ahead(0.3f + 0.5f * Rnd(*mote, 41)),
                         .velocity = Up(0.15f),
                         .size = 0.05f * S,
                         .life = 0.3f,
                         .color = A(pal.hot, 0.9f)});
        }
    }

    void DrawBlade(Vec3 pos, int ord) {
        // After landing every alpha becomes 0, which hides the blade while the module lives on for
        // its trails.
        const float shown = Flying() ? 1 : 0;
        const Vec2 blade = Size(kLength, kLength / 4);
        pool_.Set(GroundGlow(pos, Size(1.2f, 0.42f), A(pal.core, 0.22f * shown)));
        // The ghosts fall back in proportion to Progress(). They start on top of the body and end
        // 0.42 and 0.22 behind it, so the blur widens as the sword speeds up.
        farGhost_.Set({.at = pos - Ahead(0.42f * Progress()),
                       .size = blade,
                       .turn = angle,
                       .color = A(kSteel, 0.18f * shown),
                       .order = ord});
        nearGhost_.Set({.at = pos - Ahead(0.22f * Progress()),
                        .size = blade,
                        .turn = angle,
                        .color = A(kSteel, 0.35f * shown),
                        .order = ord + 1});
        glow_.Set({.at = pos + Ahead(0.06f),
                   .size = Size(1.15f, 0.5f) * kLength,
                   .turn = angle,
                   .color = A(pal.mid, 0.28f * shown),
                   .order = ord + 2});
        body_.Set(
            {.at = pos, .size = blade, .turn = angle, .color = A(kSteel, shown), .order = ord + 3});
        edge_.Set({.at = pos + Ahead(0.2f),
                   .size = Size(0.66f, 0.05f) * kLength,
                   .turn = angle,
                   .color = A(pal.hot, 0.8f * shown),
                   .order = ord + 4});
    }

    VfxLayer pool_, glow_, farGhost_, nearGhost_, body_, edge_;
    VfxTrail trail_, tassel_;
    VfxParticles motes_;
};

/// A sword stuck in the target, which throws sparks back and dissolves into motes.
class ZARN_VfxImpSword : public ZARN_VfxImpact {
    static constexpr float kLength = 1.15f;
    // The blade stays solid until 0.14 s and is gone at 0.26 s, well inside the 0.42 s of Life().
    static constexpr Ramp kDissolving{.after = 0.14f, .over = 0.12f};
    static constexpr Color kBrightSteel{0.94f, 0.96f, 1, 1};

    float Life() const override { return 0.42f; }

    void Build() override {
        crack_ = L({.texture = "ring"});
        body_ = L({.texture = "sword", .blend = VfxBlend::Alpha});
        pierce_ = L({.texture = "slash", .boost = 1.6f});
        flash_ = L({.texture = "spark4", .boost = 1.5f});
        sparks_ = PS({.texture = "streak",
                      .max = 30,
                      .boost = 1.6f,
                      .stretch = true,
                      .drag = 5,
                      .gravity = 0.15f,
                      .size = {.death = 0.3f}});
        dust_ = PS({.texture = "dot",
                    .max = 40,
                    .boost = 1.3f,
                    .drag = 2,
                    .gravity = -0.03f,
                    .fade = {.alpha = 0.9f},
                    .size = {.death = 0.2f}});
    }

    /// On the line of the thrust, that many size units past the wound.
    Vec3 Along(float units) const { return at + Up(0.42f) + dir * (units * S); }

    void OnPlay() override {
        // Clears what an earlier play left in the counter, so that a replay starts its motes from
        // zero.
        dissolving_.Reset();
        sparks_.Order(OrdFront() + 3);
        dust_.Order(OrdFront() + 1);
        for (int i = 0; i < 12; ++i) {
            Dice roll(i, 91);
            // Ang gives degrees while Around takes radians, hence the conversion. Sparks leave
            // against the thrust, up to 1.2 radians (about 69 degrees) to either side.
            const float heading = VfxU::Ang(-dir) * kDegToRad + roll(-1.2f, 1.2f);
            sparks_.Emit({.at = Along(0),
                          .velocity = Around(heading, Vec2(roll(2, 4))),
                          .size = 0.045f * S,
                          .life = roll(0.12f, 0.22f),
                          .color = pal.hot});
        }
    }

    void Tick(float dt) override {
        // Centre of the blade, measured from the wound along the thrust. Half the length is 0.575,
        // so the tip ends 0.215 past the wound and the rest sticks out on the near side.
        constexpr float kMiddle = -0.36f;
        const float turn = VfxU::Ang(dir);
        const float solid = Falling(kDissolving);
        const float spread = OutCubic(t / 0.3f);
        body_.Set({.at = Along(kMiddle),
                   .size = Size(kLength, kLength / 4),
                   .turn = turn,
                   .color = A(kBrightSteel, solid),
                   .order = OrdFront()});
        // The streak through the wound has faded at 0.14 s, the moment the blade begins to
        // dissolve.
        pierce_.Set({.at = Along(0.1f),
                     .size = Size(1.3f, 0.07f),
                     .turn = turn,
                     .color = A(pal.hot, Falling({.over = 0.14f})),
                     .order = OrdFront() + 2});
        flash_.Set({.at = Along(0),
                    .size = Size(0.6f),
                    .color = A(pal.hot, Falling({.over = 0.1f})),
                    .order = OrdFront() + 3});
        crack_.Set({.at = at + Up(0.04f),
                    .size = Flat(0.3f + 0.7f * spread),
                    .color = A(pal.core, 0.6f * (1 - spread)),
                    .order = OrdGround()});
        // Motes come only while the blade is partly dissolved. The window of 0.12 s at 60 a second
        // gives about seven, far below the 40 that dust_ may hold.
        dissolving_.Add(solid > 0 && solid < 1 ? 60 * dt : 0);
        while (const auto mote = dissolving_.Take()) {
            // Subtracting 0.5 centres the random offset on the blade, so motes rise from along its
            // whole length and not just from the wound.
            dust_.Emit({.at = Along(kMiddle + kLength * (Rnd(*mote, 95) - 0.5f)),
                        .velocity = Up(0.3f),
                        .size = 0.04f * S,
                        .life = 0.35f,
                        .color = A(pal.core, 0.9f)});
        }
    }

    VfxLayer crack_, body_, pierce_, flash_;
    VfxParticles sparks_, dust_;
    VfxRate dissolving_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::CastSword(Node& node) {
    return node.Add<ZARN_VfxCastSword>();
}

void ZARN_VfxCastSword::Points(Handle<ZARN_VfxHost> caster, Vec3 target, int count,
                               std::vector<Vec3>& points) {
    // Without a caster the row is built around the target, with the default character height.
    // Results are appended, so the caller must clear the vector if it wants only these points.
    const float height = caster ? caster->height : ZARN_Vfx::CharH();
    const Vec3 feet = caster ? caster->Feet() : target;
    for (int i = 0; i < count; ++i) {
        // Runs from -0.5 to 0.5: five swords get -0.5, -0.25, 0, 0.25 and 0.5. A single sword
        // takes the middle, which also avoids dividing by zero.
        const float place =
            count == 1 ? 0 : static_cast<float>(i) / static_cast<float>(count - 1) - 0.5f;
        // The middle sword hangs furthest back, at 0.42 of the height, and the end ones at 0.36,
        // which bends the row into a shallow arc. Its heights run from 1.12 to 1.48 times the
        // caster's.
        const float behind = 0.42f - 0.12f * std::abs(place);
        points.push_back(
            feet + height * Vec3(-VfxU::Face(caster, target) * behind, 1.3f + 0.36f * place, 0));
    }
}

void ZARN_VfxCastSword::Build() {
    for (Sword& sword : swords_) {
        sword = {.glow = L({.texture = "swordglow", .boost = 1.2f}),
                 .body = L({.texture = "sword", .blend = VfxBlend::Alpha}),
                 .glint = L({.texture = "spark4", .boost = 1.5f})};
    }
}

void ZARN_VfxCastSword::Play(VfxProfile profile, const VfxCast& cast) {
    // The lower limit keeps the pull-back in DrawSword, which starts 0.1 s before launch, from
    // beginning before time zero.
    castT_ = std::max(cast.time, 0.1f);
    Begin(std::move(profile), cast.scale, castT_);
    dur += 3 * P_stagger() + 0.02f;
    to_ = cast.to;
    pts_.assign(cast.points.begin(), cast.points.end());
}

void ZARN_VfxCastSword::Tick(float /*dt*/) {
    for (int i = 0; i < Count(swords_); ++i) {
        const float launchAt = castT_ + P_stagger() * static_cast<float>(i);
        // Sword i leaves at castT_ plus i staggers: with 0.5 s and a stagger of 0.1, the one at
        // index 2 goes at 0.7 s. Slots without a point are switched off too, so fewer than five
        // points are fine.
        if (InRange(i, pts_) && t < launchAt) {
            DrawSword(i, launchAt);
        } else {
            swords_[i].glow.Off();
            swords_[i].body.Off();
            swords_[i].glint.Off();
        }
    }
}

void ZARN_VfxCastSword::DrawSword(int index, float launchAt) {
    const auto place = static_cast<float>(index);
    // Each sword appears 0.05 s after the one before it, so the one at index 3 starts at 0.15 s.
    const float age = t - 0.05f * place;
    const float shown = E01(age / 0.16f);
    // Already scaled by S, so the multiples of aim below are offsets in size units along the
    // sword.
    const Vec3 aim = Normalized(to_ - pts_[index]) * S;
    const float turn = VfxU::Ang(aim);
    const float bob = 0.02f * std::sin(9 * (t + 0.3f * place));
    const float drawnBack = Rising({.after = launchAt - 0.1f, .over = 0.1f});
    // The sword rises 0.15 as it appears, then bobs, and in its last 0.1 s draws back by 0.06
    // against its aim before it leaves.
    const Vec3 at = pts_[index] + Up(bob - 0.15f * (1 - shown)) - aim * (0.06f * drawnBack);
    // Sorted by a point 1.2 size units below the sword, because its height in the air would
    // otherwise count as depth.
    const int order = VfxU::Ord(at.y - 1.2f * S, 30);
    const float glint = Pulse(age, 0.02f, 0.1f, 0.24f);

    Sword& sword = swords_[index];
    // These sizes are those of the flying sword multiplied out: 1.15 * 1.15 and 0.5 * 1.15 here,
    // 1.15 and 1.15 / 4 for the body. Change both together, or the sword will jump in size at
    // launch.
    sword.glow.Set({.at = at + aim * 0.06f,
                    .size = Size(1.3225f, 0.575f),
                    .turn = turn,
                    .color = A(pal.mid, 0.28f * shown),
                    .order = order});
    sword.body.Set({.at = at,
                    .size = Size(1.15f, 0.2875f),
                    .turn = turn,
                    .color = A(kSteel, shown),
                    .order = order + 1});
    sword.glint.Set({.at = at + aim * 0.46f,
                     .size = Size(0.4f * glint),
                     .color = A(pal.hot, glint),
                     .order = order + 2});
}

Handle<ZARN_VfxModule> VfxKinds::ProjSword(Node& node) {
    return node.Add<ZARN_VfxProjSword>();
}

Handle<ZARN_VfxModule> VfxKinds::ImpSword(Node& node) {
    return node.Add<ZARN_VfxImpSword>();
}

}  // namespace Orvessa::Keepwright
