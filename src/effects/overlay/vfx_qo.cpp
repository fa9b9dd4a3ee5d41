/*
 * Draws casts, flights, hits and lasting auras by starting one frame set through `ZARN_QoFx` and
 * surrounding it with short-lived `ZARN_KnFx` sprites. The drawing calls first ask `Has` or
 * `HasFly` and leave without a trace when the answer is no; past that gate they raise the static
 * counters. Sizes are shares of the character height from `H()`, so they hold at whatever scale
 * figures are drawn. The recolour travels through the shared slot `ZARN_QoFx::NextRecolor`, which
 * must be written just before the `Play` it is meant for.
 */
#include "effects/overlay/vfx_qo.hpp"

#include "core/golden_angle.hpp"
#include "effects/overlay/overlay_sprites.hpp"
#include "effects/vfx.hpp"
#include "launch/option.hpp"
#include "sprites/beauty_raw.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Gives effects the colours of that layer.
constexpr OnUnlessZero Recolors{"-zarnqorecolor"};

// These two biases frame the rest: lights and trails in this code use 70 to 85, and the ring of a
// hit uses -30.
constexpr int kOverFigures = 95;
constexpr int kOnGround = -40;

float H() {
    return ZARN_Vfx::CharH();
}

// Text that does not parse gives the fallback instead of an error, so a bad colour in a profile
// still draws.
Color Hex(std::string_view digits, Color fallback) {
    return Color::Parse(digits).value_or(fallback);
}

/// The two accent colours.
Color Ac(const VfxProfileJ& profile, float alpha) {
    // The fallback is the palette's middle colour, so an effect without a readable accent keeps
    // its element's look.
    return Hex(profile.qo.accent, profile.pal.mid).WithAlpha(alpha);
}
// The second accent falls back to the brightest colour instead, which keeps the two apart.
Color Ac2(const VfxProfileJ& profile, float alpha) {
    return Hex(profile.qo.accent2, profile.pal.hot).WithAlpha(alpha);
}

// Each caller brings its own fallback: `star_06` for a state, `spark_01` for a hit.
std::string SparkTexture(const VfxQoJ& qo, const char* fallback) {
    return qo.sparkFx.empty() ? fallback : qo.sparkFx;
}

/// From the host's feet to its state animation.
Vec3 StateOffset(const VfxQoJ& qo, const ZARN_VfxHost& host, float liftOverHead) {
    // Measured from the feet because callers add the result to `Feet()` for the start and pass the
    // same value as the follow offset. Only the head position uses `liftOverHead`.
    if (qo.statePos == "head") {
        return host.Head() - host.Feet() + kUp * liftOverHead;
    }
    // Any text other than "head" and "feet" ends up at the body.
    return qo.statePos == "feet" ? kUp * (0.05f * H()) : host.Body() - host.Feet();
}

void GatherAtHand(const VfxProfileJ& profile, const VfxCast& cast) {
    const float unit = H() * cast.scale * profile.qo.fxScale;
    // One facing value picks the hand's position and signs the spin, so the two turn over
    // together.
    const float face = VfxU::Face(cast.caster, cast.to);
    // The glow outlasts the wait for the missiles by 0.12 s, with a floor for instant casts: a
    // time of 0.5 gives 0.62, while 0 gives 0.18 rather than 0.12.
    const float life = std::max(cast.time + 0.12f, 0.18f);
    ZARN_KnFx::Spawn(profile.qo.castFx, {.at = VfxU::Hand(cast.caster, face),
                                         .bias = kOverFigures,
                                         .follow = cast.caster,
                                         .color = Ac(profile, 0.95f),
                                         .size = {.birth = 0.15f * unit, .death = 0.55f * unit},
                                         .life = life,
                                         .spin = 540 * face});
    ZARN_KnFx::Spawn("light_01", {.at = cast.caster->Body(),
                                  .bias = 70,
                                  .follow = cast.caster,
                                  .color = Ac(profile, 0.55f * profile.qo.glow),
                                  .size = {.birth = 0.9f * unit, .death = 1.3f * unit},
                                  .life = life + 0.1f});
}

// The circle on the ground lasts for the whole state, but the light on the body ends sooner when
// the state is long.
void LightState(const VfxProfileJ& profile, const VfxCast& cast, float life) {
    const float unit = H() * cast.scale * profile.qo.fxScale;
    ZARN_KnFx::Spawn(profile.qo.stateFx, {.at = cast.caster->Feet() + kUp * (0.02f * H()),
                                          .bias = kOnGround,
                                          .follow = cast.caster,
                                          .color = Ac(profile, 0.75f),
                                          .size = {.birth = unit, .death = 1.15f * unit},
                                          .life = life,
                                          .spin = 40,
                                          .flat = true});
    // Capped at 2.5 s: a state of 4 s keeps its circle for 4 and this light for 2.5. It shrinks
    // while the circle grows.
    ZARN_KnFx::Spawn("light_02", {.at = cast.caster->Body(),
                                  .bias = 70,
                                  .follow = cast.caster,
                                  .color = Ac2(profile, 0.35f * profile.qo.glow),
                                  .size = {.birth = 1.2f * unit, .death = unit},
                                  .life = std::min(life, 2.5f)});
}

// Sends ten sparks up from an ellipse around the feet, half as high as it is wide so that it reads
// as a circle on the ground. Sizes and speeds take `H()` alone, so the cast's scale does not
// change them.
void RaiseStateSparks(const VfxProfileJ& profile, Vec3 feet) {
    for (int i = 0; i < 10; ++i) {
        // Steps of 36 degrees close the circle with ten sparks; another count needs another step.
        const float around = static_cast<float>(36 * i) * kDegToRad;
        const Vec2 out(std::cos(around), std::sin(around));
        // The upward share stays positive, since 0.9 outweighs 0.55 times a sine: sparks at the
        // back rise fastest, those at the front slowest. Lifetimes cycle through 0.8, 0.92 and
        // 1.04 s, so they do not vanish together.
        ZARN_KnFx::Spawn(SparkTexture(profile.qo, "star_06"),
                         {.at = feet + H() * Vec3(0.4f * out.x, 0.2f * out.y, 0),
                          .bias = kOverFigures,
                          .color = Ac2(profile, 0.9f),
                          .size = {.birth = 0.14f * H(), .death = 0.02f * H()},
                          .life = 0.8f + 0.12f * static_cast<float>(i % 3),
                          .spin = 200,
                          .velocity = 0.9f * H() * Vec3(out.x, 0.9f + 0.55f * out.y, 0),
                          .drag = 2.2f});
    }
}

/// A plain streak, for a missile without frames. Gives the node that carries it.
Handle<Node> ThrowDart(const VfxProfileJ& profile, const VfxFlight& shot, float travel) {
    // The streak does not move by itself: the mover carries this node and the sprite follows it,
    // which lets the trail and light in `Fly` follow the same node.
    const Handle<Node> dart = Stage::EndWithFight(Node::Create("~KN_dart"));
    dart->Add<ZARN_KnMover>()->Setup(shot.from, shot.to, travel);
    const float size = 0.5f * H() * shot.scale;
    ZARN_KnFx::Spawn("trace_01", {.at = shot.from,
                                  .bias = 100,
                                  .follow = dart,
                                  .color = Ac2(profile, 1),
                                  .size = {.birth = size, .death = size},
                                  .life = shot.time + 0.02f,
                                  .turn = VfxU::Ang(shot.to - shot.from) - 90,
                                  .stretch = 0.6f});
    return dart;
}

void ThrowImpactSparks(const VfxProfileJ& profile, Vec3 centre, float unit) {
    // A count of zero or less throws nothing.
    for (int i = 0; i < profile.qo.sparks; ++i) {
        const float aside = kDegToRad * Random::Shared().Range(-12.0f, 12.0f);
        // Successive multiples of the golden angle spread the sparks evenly for any count, and up
        // to 12 degrees of random shift hides the pattern.
        const float around = kGoldenAngle * static_cast<float>(i) + aside;
        // Four speeds in turn, 1.4, 1.85, 2.3 and 2.75 heights per second, so the sparks do not
        // form a single ring.
        const float speed = H() * (1.4f + 0.45f * static_cast<float>(i % 4));
        // Flattened to 0.7 and lifted by 0.25, the vertical share runs from -0.45 to 0.95, so the
        // burst leans upward.
        const Vec3 velocity = speed * Vec3(std::cos(around), 0.7f * std::sin(around) + 0.25f, 0);
        // Every third spark, beginning with the first, takes the second accent. Lifetimes cycle by
        // three and speeds by four, so a pairing returns only after twelve sparks.
        ZARN_KnFx::Spawn(SparkTexture(profile.qo, "spark_01"),
                         {.at = centre,
                          .bias = kOverFigures,
                          .color = i % 3 == 0 ? Ac2(profile, 0.95f) : Ac(profile, 0.95f),
                          .size = {.birth = 0.16f * unit, .death = 0.04f * unit},
                          .life = 0.35f + 0.1f * static_cast<float>(i % 3),
                          .turn = VfxU::Ang(velocity),
                          .stretch = 1.8f,
                          .velocity = velocity,
                          .drag = 4});
    }
}

}  // namespace

bool ZARN_VfxQo::Has(const VfxProfile& profile) {
    // The null test must come first, because the next term reads through the profile.
    return profile && profile->qo.Any() && ZARN_TempArt::QoDev();
}

// Narrower than `Has`: a profile may have a cast and a hit here and still no flight.
bool ZARN_VfxQo::HasFly(const VfxProfile& profile) {
    return Has(profile) && (!profile->qo.fly.empty() || profile->qo.dart);
}

// Does not ask `Has`. Empty means that the frames keep their own colours; a recolour text that
// does not parse gives white, not empty.
std::optional<Color> ZARN_VfxQo::Recolor(const VfxProfile& profile) {
    if (!profile || profile->qo.recolor.empty() || !Recolors()) {
        return std::nullopt;
    }
    return Hex(profile->qo.recolor, kWhite);
}

void ZARN_VfxQo::Cast(const VfxProfile& profile, const VfxCast& cast) {
    if (!Has(profile) || !cast.caster) {
        return;
    }
    const VfxQoJ& qo = profile->qo;
    // Counts the cast even when the profile has neither a hand sprite nor a state.
    ++played;
    if (!qo.castFx.empty()) {
        GatherAtHand(*profile, cast);
    }
    // The circle, light and sparks below only dress a state, so they are left out along with it.
    if (qo.state.empty()) {
        return;
    }
    ++states;
    const Vec3 offset = StateOffset(qo, *cast.caster, 0.08f * H());
    // At least 1.2 s. A life of 0 would also change the mode, from looping for a time to playing
    // once.
    const float life = std::max(qo.stateSec, 1.2f);
    // Assigned even when empty, which wipes a colour that an earlier `Play` may have left unused.
    ZARN_QoFx::NextRecolor = Recolor(profile);
    ZARN_QoFx::Play(qo.state, {.action = "state",
                               .at = cast.caster->Feet() + offset,
                               .scale = qo.scale * cast.scale,
                               .fps = qo.fps,
                               .life = life,
                               .follow = cast.caster,
                               .offset = offset});
    if (!qo.stateFx.empty()) {
        LightState(*profile, cast, life);
    }
    RaiseStateSparks(*profile, cast.caster->Feet());
}

void ZARN_VfxQo::Fly(const VfxProfile& profile, const VfxFlight& shot) {
    if (!HasFly(profile)) {
        return;
    }
    const VfxQoJ& qo = profile->qo;
    const Vec3 way = shot.to - shot.from;
    // The floor keeps the travel time above zero for a shot with no flight time.
    const float travel = std::max(shot.time, 0.06f);
    const float unit = H() * shot.scale;
    ++flights;
    ZARN_QoFx::NextRecolor = Recolor(profile);
    // Missiles after the first of a volley are drawn at 85 percent, so the leader stands out.
    Handle<Node> missile =
        ZARN_QoFx::Play(qo.fly, {.action = "fly",
                                 .at = shot.from,
                                 .screenDir = way,
                                 .scale = qo.scale * shot.scale * (shot.index == 0 ? 1 : 0.85f),
                                 .fps = qo.fps,
                                 .moveTo = shot.to,
                                 .travel = travel});
    // Covers both a profile that only asks for a dart and a named visual that lacks the "fly"
    // action. It has to happen before the trail and light, which follow whichever node came out.
    if (!missile) {
        missile = ThrowDart(*profile, shot, travel);
    }
    // Begins 0.35 heights behind the start, against the direction of flight.
    ZARN_KnFx::Spawn(qo.trailFx, {.at = shot.from - Normalized(way) * (0.35f * H()),
                                  .bias = 85,
                                  .follow = missile,
                                  .color = Ac(*profile, 0.8f),
                                  .size = {.birth = 0.9f * unit, .death = 0.8f * unit},
                                  .life = shot.time + 0.05f,
                                  .turn = VfxU::Ang(way) - 90,
                                  .stretch = 0.7f});
    ZARN_KnFx::Spawn("light_03", {.at = shot.from,
                                  .bias = 80,
                                  .follow = missile,
                                  .color = Ac(*profile, 0.55f * qo.glow),
                                  .size = {.birth = 0.6f * unit, .death = 0.5f * unit},
                                  .life = shot.time + 0.05f});
}

void ZARN_VfxQo::Impact(const VfxProfile& profile, const VfxImpact& impact) {
    if (!Has(profile)) {
        return;
    }
    const VfxQoJ& qo = profile->qo;
    // The burst sits 0.42 heights above the point that was hit, while the ring further down stays
    // close to the ground.
    const Vec3 centre = impact.at + kUp * (0.42f * H());
    // Loose sprites scale by `fxScale` and the frame set by `qo.scale`: halving `fxScale` halves
    // the flash and leaves the frames as they are.
    const float unit = H() * impact.scale * qo.fxScale;
    ++impacts;
    ZARN_QoFx::NextRecolor = Recolor(profile);
    // With neither a life nor a travel time given, the frames play once.
    ZARN_QoFx::Play(qo.impact, {.action = "impact",
                                .at = centre,
                                .screenDir = impact.direction,
                                .scale = qo.scale * impact.scale,
                                .fps = qo.fps});
    // A random starting turn keeps repeated hits from looking identical.
    ZARN_KnFx::Spawn(qo.impactFx, {.at = centre,
                                   .bias = kOverFigures,
                                   .color = Ac2(*profile, 0.95f),
                                   .size = {.birth = 0.3f * unit, .death = 1.25f * unit},
                                   .life = 0.32f,
                                   .turn = Random::Shared().Range(0.0f, 360.0f),
                                   .spin = 90});
    ZARN_KnFx::Spawn("flare_01", {.at = centre,
                                  .bias = kOverFigures,
                                  .color = kWhite.WithAlpha(0.8f * qo.glow),
                                  .size = {.birth = 0.2f * unit, .death = 0.9f * unit},
                                  .life = 0.14f});
    ZARN_KnFx::Spawn(qo.ringFx, {.at = impact.at + kUp * (0.02f * H()),
                                 .bias = -30,
                                 .color = Ac(*profile, 0.9f),
                                 .size = {.birth = 0.25f * unit, .death = qo.ringSize * unit},
                                 .life = 0.45f,
                                 .spin = 60,
                                 .flat = true});
    // `unit` sets only the sparks' size; their speed comes from the character height.
    ThrowImpactSparks(*profile, centre, unit);
}

// Takes an id instead of a profile, and lasts for `seconds` as given, without the minimum that
// `Cast` applies. Nothing is drawn while `ZARN_BeautyRaw` is on.
void ZARN_VfxQo::AuraLoop(std::string_view profileId, Handle<ZARN_VfxHost> host, float seconds) {
    const VfxProfile profile = ZARN_VfxDB::Get(profileId);
    if (!Has(profile) || !host || ZARN_BeautyRaw::On()) {
        return;
    }
    const VfxQoJ& qo = profile->qo;
    const bool hasState = !qo.state.empty();
    const Vec3 offset = StateOffset(qo, *host, 0);
    ZARN_QoFx::NextRecolor = Recolor(profile);
    // Without a state of its own the profile lends its impact frames, which then loop at the
    // state's position.
    ZARN_QoFx::Play(hasState ? qo.state : qo.impact, {.action = hasState ? "state" : "impact",
                                                      .at = host->Feet() + offset,
                                                      .scale = qo.scale,
                                                      .fps = qo.fps,
                                                      .life = seconds,
                                                      .follow = host,
                                                      .offset = offset});
    ZARN_KnFx::Spawn(qo.stateFx, {.at = host->Feet(),
                                  .bias = kOnGround,
                                  .follow = host,
                                  .color = Ac(*profile, 0.55f),
                                  .size = {.birth = 1.3f * H(), .death = 1.35f * H()},
                                  .life = seconds,
                                  .spin = 25,
                                  .flat = true});
    // Shares its counter with the states begun by `Cast`, and counts borrowed impact frames too.
    ++states;
}

}  // namespace Orvessa::Keepwright
