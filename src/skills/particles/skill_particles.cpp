/*
 * Plays skills as timed sequences of effects and sounds. Play packs a cast into a Shot, picks a
 * sequence by skill id and by the parts that are switched on, and hands the coroutine to
 * ParticleBridge, which carries it on after Play has returned. Its answer tells the caller whether
 * the skill was taken here. The table SK1 comes before the single ids, and it also feeds
 * IsSectSkill1 and SIG_LEAD, so that the timing told to others matches the sequence that runs.
 * DmDart and PreviewNm96Old start sequences without a cast.
 */
#include "skills/particles/skill_particles.hpp"

#include <algorithm>
#include <iterator>

#include "core/log.hpp"
#include "core/random.hpp"
#include "effects/flat/fx.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/plus/plus_trails.hpp"
#include "skills/particles/blow_effects.hpp"
#include "skills/particles/effect_shots.hpp"
#include "skills/particles/luc_mach_fx.hpp"
#include "skills/particles/sequences.hpp"
#include "skills/particles/skill_fx_kit.hpp"

namespace Orvessa::Keepwright::SkillParticles {

using namespace ZARN_EfkNC;

namespace {

// ---- Đường Môn: darts, and the poison on them

/// One dart of a rain, which flies in an arc.
struct FallingDart {
    Flight flight;
    bool isLast = false;
};

// Takes the dart by value, so that the coroutine holds its own copy and the names bound below stay
// valid across the waits. The flight itself is straight, and the arc is added only to where the
// effect is drawn.
Steps FallDown(FallingDart dart) {
    constexpr float kArc = 1.2f;  // cells
    const auto& [from, land, seconds] = dart.flight;
    const auto effect = Play("DM_DART_1", from, Rolled(land - from, 0.9f));
    co_await Fly(dart.flight, [effect](Vec3 at, float share) {
        // The sine is 0 at both ends, so the dart leaves the hand and meets the ground without a
        // jump; at a share of 0.5 it is 1, which lifts the dart by the whole 1.2 cells.
        MoveTo(effect, Above(at, kArc * std::sin(kPi * share)));
        return true;
    });
    Stop(effect);
    Play("DM_DART_HIT", land, Facing(0.7f));
    // The last dart sounds twice as loud, which closes the patter of the rain with one clear hit.
    OwnSound("arrow_ground", land, dart.isLast ? 0.7f : 0.35f);
}

// The plain throw, started by DmDart: a pause for the arm, then a dart from the hand with a trail
// behind it. The way is fixed when the dart leaves, so a target that moves later is not followed.
Steps DartAttack(Handle<ZARN_Char3D> figure, Vec3 target, float flight) {
    constexpr float kThrow = 0.2f;
    co_await Seconds(kThrow);
    // DmDart has tested the figure already, but it can be gone after the wait, and the lines below
    // read its node.
    if (!figure) {
        co_return;
    }
    const Vec3 from = HandOf(figure, figure->GetNode()->Position());
    const Vec3 to = Above(target, 0.45f);
    OwnSound("dm_flick", from, 0.6f);
    const auto dart = Play("DM_DART_1", from, Rolled(to - from, 1.3f));
    const Handle<TrailRenderer> trail = PlusProjStart(figure, from);
    // A throw may have no trail, so the handle is tested at each move. It is captured by value, as
    // the flight uses this function across many frames.
    const auto moveTrail = [trail](Vec3 at) {
        if (trail) {
            trail->GetNode()->SetPosition(InFront(at));
        }
    };
    co_await Fly({from, to, flight}, [dart, moveTrail](Vec3 at, float) {
        MoveTo(dart, at);
        moveTrail(at);
        return bool(dart);
    });
    // Brings the trail to the very end of the way before it is closed. These lines do not ask how
    // the flight ended, so the trail is closed and the hit shown even when the dart has gone
    // early.
    moveTrail(to);
    PlusProjEnd(trail);
    Stop(dart);
    Play("DM_DART_HIT", to, Facing(0.9f));
    Sound("dm_contact", to, 0.55f);
}

Steps Dm72(Shot shot) {
    const float flight = std::min(shot.castTime * 0.45f, 0.2f);
    co_await Seconds(std::max(shot.castTime - flight, 0.0f));
    // Nothing moves the volley: it is stretched over the whole way, and its playing speed is
    // fitted to the flight instead.
    if (const auto volley = Play("DM72_DARTS", shot.from, Stretched(shot.to - shot.from, 1.4f))) {
        volley->SetSpeed(SpeedFor(0.167f, flight));
    }
    co_await Seconds(flight);
    Play("DM_POISON_HIT", shot.to, Facing(1.2f));
}

// The form of this skill that SK1 names. The dart flies at a steady speed, so its time depends on
// the distance and not on the cast.
Steps Dm72V2(Shot shot) {
    constexpr float kCellsASecond = 14;
    OwnSound("dm_flick", shot.from, 0.35f);
    co_await Release(shot, {.usual = 0.3f, .alone = 0.3f});
    const Vec3 from = HandOf(shot.figure, shot.to);
    const Vec3 to = Above(shot.to, 0.45f);
    OwnSound("dm_flick", from, 0.95f);
    OwnSound("arrow_whiz", from, 0.5f);
    const auto dart = Play("DM_DART_1", from, Rolled(to - from, 2.2f));
    const ZARN_SkillFxKit::Streak streak(POISON);
    const float speed = kCellsASecond * ZARN_FX::CellSize();
    // Distance and speed are both in world units, hence the cell size above. A way of 2.8 cells
    // takes 0.2 seconds; 1 cell would take 0.07 and is raised to 0.12, and 7 cells would take 0.5
    // and are cut to 0.35.
    const float seconds = std::clamp(Distance(from, to) / speed, 0.12f, 0.35f);
    co_await Fly({from, to, seconds}, [dart, streak, way = to - from](Vec3 at, float) {
        MoveTo(dart, at);
        streak.Update(InFront(at), way);
        return true;
    });
    Stop(dart);
    streak.End();
    Play("DM_DART_HIT", to, Facing(1.2f));
    Play("DM_POISON_HIT", to, Facing(1.1f));
    ZARN_SkillFxKit::Puff(to, {.color = POISON, .count = 4, .spread = 0.35f, .seconds = 0.8f});
    Sound("dm_contact", to, 0.8f);
    Sound("dm_poison", to, 0.6f);
}

// Seven darts from one hand, spread over an ellipse around the target, with a cloud of poison as
// they land.
Steps Dm74(Shot shot) {
    constexpr int kDarts = 7;
    constexpr float kRadius = 2;  // cells
    co_await Release(shot, {.usual = 0.67f, .alone = 0.67f});
    const Vec3 from = HandOf(shot.figure, shot.to);
    OwnSound("dm_flick", from, 0.9f);
    Random& random = Random::Shared();
    for (int i = 0; i < kDarts; ++i) {
        // Each dart has a seventh of the circle, about 51 degrees, and strays by at most 0.3 of
        // it, about 15 degrees. The darts thus look scattered, but never leave one side empty.
        const float heading = 2 * kPi * (i + random.Range(0.0f, 0.3f)) / kDarts;
        // The radius lies between 0.7 and 2 cells, which keeps the darts off the very centre.
        const float radius = random.Range(0.35f, 1.0f) * kRadius * ZARN_FX::CellSize();
        // The height is pressed to 0.6 of the width, so the circle looks like one that lies on the
        // ground.
        const Vec3 aside(std::cos(heading), 0.6f * std::sin(heading), 0);
        // Each dart flies 0.03 seconds longer than the one before, from 0.32 up to 0.5, so they
        // land one by one and the dart marked as last does land last.
        const Flight flight{from, shot.to + aside * radius, 0.32f + 0.03f * i};
        // Each dart runs as a sequence of its own and is not awaited here; awaiting them would
        // send them off one after another.
        ParticleBridge::Ensure().Run(FallDown({.flight = flight, .isLast = i == kDarts - 1}));
    }
    // By now the first five darts are down, the fifth after 0.44 seconds. The cloud opens while
    // the last two, with 0.47 and 0.5, still fall.
    co_await Seconds(0.45f);
    ZARN_SkillFxKit::Ring(shot.to, {.color = POISON, .from = 0.4f, .to = 2.1f, .seconds = 0.6f});
    ZARN_SkillFxKit::Puff(shot.to, {.color = POISON, .count = 9, .spread = 1.4f, .seconds = 1.3f});
    Sound("dm_poison", shot.to, 0.85f);
    Sound("elem_moc", shot.to, 0.4f);
}

// ---- Voz Eved: waves of air from an open palm

constexpr float kHandHeight = 0.9f;  // cells
constexpr float kHitHeight = 0.4f;

// The wave has a fixed reach of 5 cells towards the target, however near that is, while the hit is
// drawn at the target itself.
Steps Cb128(Shot shot) {
    constexpr float kReach = 5;  // cells
    OwnSound("sk24_charge", shot.feet, 0.35f);
    co_await Release(shot, {.usual = 0.43f, .alone = 0.3f});
    const Vec3 hand = HandOf(shot.figure, Above(shot.feet, kHandHeight));
    // A step of one cell towards the target. Depth is dropped before the way is normalized, so it
    // cannot shorten the step in the plane of the view.
    const Vec3 cell = Vec3(Normalized(Vec2(shot.to - hand)), 0) * ZARN_FX::CellSize();
    OwnSound("nm_palm_release", hand, 1);
    OwnSound("sk24_release", hand, 0.45f);
    ZARN_SkillFxKit::Cone(hand, hand + cell * kReach,
                          {.color = AIR, .width = 1.2f, .seconds = 0.42f, .ripples = 3});
    // Dust rises under the wave at 1.4, 2.8 and 4.2 cells from the feet, all within its reach.
    for (int i = 1; i <= 3; ++i) {
        ZARN_SkillFxKit::Dust(shot.feet + cell * (1.4f * i),
                              {.color = DUST, .count = 3, .spread = 0.5f, .seconds = 0.6f});
    }
    co_await Seconds(0.18f);
    Play("SL_IMPACT", Above(shot.to, kHitHeight), Facing(0.9f));
    ZARN_SkillFxKit::Dust(shot.to, {.color = DUST, .count = 5, .spread = 0.8f, .seconds = 0.6f});
    Sound("nm_palm_contact", shot.to, 0.9f);
}

// The stronger palm. Its ring closes in during the wind-up, from 1.4 to 0.3, and two cones, a
// narrow white one inside a gold one, end at the target instead of at a fixed reach.
Steps Cb131(Shot shot) {
    constexpr Color kWhiteHeart{1, 1, 0.9f, 0.6f};
    OwnSound("sk24_charge", shot.feet, 0.8f);
    ZARN_SkillFxKit::Ring(shot.feet, {.color = GOLD, .from = 1.4f, .to = 0.3f, .seconds = 0.45f});
    co_await Release(shot, {.usual = 0.5f, .alone = 0.5f});
    const Vec3 hand = HandOf(shot.figure, Above(shot.feet, kHandHeight));
    OwnSound("nm_palm_release", hand, 1);
    OwnSound("sk24_release", hand, 0.9f);
    OwnSound("elem_kim", hand, 0.45f);
    ZARN_SkillFxKit::Cone(hand, shot.to,
                          {.color = GOLD, .width = 1.9f, .seconds = 0.4f, .ripples = 4});
    ZARN_SkillFxKit::Cone(hand, shot.to, {.color = kWhiteHeart, .width = 1, .seconds = 0.34f});
    ZARN_SkillFxKit::Ring(
        shot.feet, {.color = DUST, .from = 0.3f, .to = 1.6f, .seconds = 0.5f, .glows = false});
    ZARN_SkillFxKit::Dust(shot.feet, {.color = DUST, .count = 8, .spread = 1.1f, .seconds = 0.7f});
    co_await Seconds(0.2f);
    // Two blows, 0.2 and 0.36 seconds after the release. The second is larger and its body sound
    // louder.
    for (const bool isSecond : {false, true}) {
        Play("SL_IMPACT_V4", Above(shot.to, kHitHeight), Facing(isSecond ? 1.5f : 1.2f));
        ZARN_SkillFxKit::Ring(shot.to, {.color = GOLD, .from = 0.2f, .to = 1.2f, .seconds = 0.35f});
        Sound("nm_palm_contact", shot.to, 1);
        Sound("sk24_impact_body", shot.to, isSecond ? 0.85f : 0.6f);
        co_await Seconds(0.16f);
    }
}

// ---- Minh Giáo: holy fire breaks out of the ground where the hammer falls

Steps Mg194(Shot shot) {
    constexpr Color kFire{1, 0.75f, 0.4f, 0.8f};
    // The release is awaited in two stages: first up to 0.29 seconds before it, for the sound of
    // the swing, then up to the release itself. The two values of alone add up to usual, 0.35 +
    // 0.29 = 0.64, so change them together.
    co_await Release(shot, {.usual = 0.64f, .lead = 0.29f, .alone = 0.35f});
    OwnSound("sl_swing_heavy", shot.feet, 0.8f);
    co_await Release(shot, {.usual = 0.64f, .alone = 0.29f});
    // The hammer falls on the ground before the target, at 0.65 of the way from the feet, and all
    // that follows is drawn there.
    const Vec3 at = Lerp(shot.feet, shot.to, 0.65f);
    Play("SL_IMPACT_V4", Above(at, 0.25f), Facing(1.3f));
    ZARN_SkillFxKit::Ring(at, {.color = kFire, .from = 0.2f, .to = 1.3f, .seconds = 0.4f});
    ZARN_SkillFxKit::Dust(at, {.color = DUST, .count = 7, .spread = 1, .seconds = 0.7f});
    ZARN_SkillFxKit::Emblem(at, {.color = HOLY, .size = 1.2f, .seconds = 0.5f});
    Sound("sk24_impact_body", at, 1);
    Sound("sl_impact_wood", at, 0.5f);
    Sound("elem_hoa", at, 0.35f);
}

// The larger hammer blow, in the same two stages as Mg194: here 0.55 + 0.35 = 0.9. It strikes
// nearer the hero, at 0.55 of the way, and its rings and emblem spread wider.
Steps Mg202(Shot shot) {
    constexpr Color kFire{1, 0.7f, 0.3f, 0.9f};
    OwnSound("sk24_charge", shot.feet, 0.9f);
    co_await Release(shot, {.usual = 0.9f, .lead = 0.35f, .alone = 0.55f});
    OwnSound("sl_swing_heavy", shot.feet, 1);
    co_await Release(shot, {.usual = 0.9f, .alone = 0.35f});
    const Vec3 at = Lerp(shot.feet, shot.to, 0.55f);
    Play("SL_IMPACT_V4", Above(at, 0.3f), Facing(2));
    ZARN_SkillFxKit::Emblem(at, {.color = HOLY, .size = 3.2f, .seconds = 0.85f});
    ZARN_SkillFxKit::Ring(at, {.color = kFire, .from = 0.3f, .to = 2.6f, .seconds = 0.55f});
    ZARN_SkillFxKit::Ring(
        at, {.color = DUST, .from = 0.3f, .to = 2.2f, .seconds = 0.7f, .glows = false});
    ZARN_SkillFxKit::Dust(at, {.color = DUST, .count = 14, .spread = 1.8f, .seconds = 0.9f});
    Sound("sk24_impact_body", at, 1);
    Sound("sk24_impact_wood", at, 0.7f);
    Sound("elem_hoa", at, 0.6f);
}

// ---- Nga Mi: the water palm, when the 3D layer does not draw it

void LogMoment(std::string_view moment, float began) {
    // Both calls in Nm96Hand pass the same start, so release and contact are logged on one clock
    // and can be set against the frame count.
    Log::Info("[NMEV] {} t={:.2f} frame={}", moment, Time::Now() - began, Time::FrameCount());
}

// The effect may fail to start, so its speed is set only when there is one. The handle is returned
// as it is, and can be null.
Handle<ParticlePlayer> Bolt(Vec3 from, Vec3 to, float speed) {
    const auto bolt = Play("NM96_BOLT", from, Stretched(to - from, 1.2f));
    if (bolt) {
        bolt->SetSpeed(speed);
    }
    return bolt;
}

// Flight takes 45 parts in 100 of the cast, with no upper limit: a cast of 1 second waits 0.55 and
// flies 0.45, and the hit falls on its end.
Steps Nm96(Shot shot) {
    const float flight = shot.castTime * 0.45f;
    co_await Seconds(shot.castTime - flight);
    EffectShots::ShotSeq(
        {.name = "NEW_NM96", .at = Lerp(shot.from, shot.to, 0.5f), .count = 20, .maxPer = 3});
    Bolt(shot.from, shot.to, SpeedFor(0.233f, flight));
    co_await Seconds(flight);
    Play("NM_WATER_HIT", shot.to, Facing(1.3f));
}

Steps Nm96Hand(Shot shot) {
    const float began = Time::Now();
    co_await Seconds(0.6666667f);
    const Vec3 body = shot.figure ? shot.figure->GetNode()->Position() : shot.from;
    LogMoment("NM96_RELEASE", began);
    // The speed is 0.233 / 0.2: the length that Nm96 gives to SpeedFor, over the 0.2 seconds
    // awaited below.
    Bolt(HandOf(shot.figure, body), shot.to, 1.165f);
    co_await Seconds(0.2f);
    Play("NM_WATER_HIT", shot.to, Facing(1.3f));
    LogMoment("NM96_CONTACT", began);
}

// ---- Who plays what

/// One of the sects' first skills. Its effect has a wind-up of its own, and so starts with its clip
/// or, given a lead, that many seconds before the clip's release.
struct FirstSkill {
    std::string_view id;
    // Takes the shot by value, because the coroutine outlives the caller's shot. A sequence added
    // to the table must do the same.
    Steps (*play)(Shot shot);
    float lead = 0;
};
// Ids must differ, as FindFirst stops at the first match. A row without a number keeps a lead of
// 0, and so starts with its clip.
constexpr FirstSkill SK1[] = {
    {"SKILL_DM_72", Dm72V2},       {"SKILL_DM_74", Dm74, 0.67f},  {"SKILL_CB_128", Cb128},
    {"SKILL_CB_131", Cb131, 0.5f}, {"SKILL_MG_194", Mg194, 0.3f}, {"SKILL_MG_202", Mg202, 0.9f},
};

/// Null for any other skill.
const FirstSkill* FindFirst(std::string_view skillId) {
    // Does not look at the part "sk1"; callers that care must ask for it themselves. The pointer
    // leads into the table, which lives as long as the program.
    const auto* found = std::ranges::find(SK1, skillId, &FirstSkill::id);
    return found != std::end(SK1) ? found : nullptr;
}

void Run(Steps steps) {
    ParticleBridge::Ensure().Run(std::move(steps));
}

void SectSkill(const FirstSkill& skill, const Shot& shot) {
    // The clip may already be running by the time the effect is asked for. It is started here only
    // if the skills layer has not just begun this skill, so that it does not start twice.
    if (shot.figure && !shot.figure->Layers().skills->SkillJustStarted(shot.skillId)) {
        shot.figure->Layers().skills->SectPlaySkill(shot.skillId, shot.to);
    }
    ++counts.SectSkillPlays;
    Run(skill.play(shot));
}

// Drawn by ZARN_LucMachFx and not by a sequence of this file. A cast shorter than 0.3 seconds is
// stretched to that, so one of 0.1 still shows for 0.3.
bool SixSwords(const Shot& shot) {
    constexpr float kShortestCast = 0.3f;
    ZARN_LucMachFx::Play(
        {.from = HandOf(shot.figure, shot.from), .to = shot.to, .cell = ZARN_FX::CellSize()},
        std::max(shot.castTime, kShortestCast));
    return true;
}

}  // namespace

// True means that the skill is drawn from here. The order of the tests matters where an id appears
// twice. The cast time is kept at 0.05 or more, so that flights worked out from it never come to
// zero.
bool Play(const HeroCast& cast, Vec3 from, Vec3 to) {
    constexpr float kShortestCast = 0.05f;
    const std::string& id = cast.skill.skillId;
    const Shot shot{.figure = cast.figure->Get<ZARN_Char3D>(),
                    .skillId = id,
                    .feet = cast.figure->Position(),
                    .from = from,
                    .to = to,
                    .castTime = std::max(cast.skill.castTime, kShortestCast)};
    // With "sk1" on, SKILL_DM_72 ends here as Dm72V2; the older Dm72 below is reached only with
    // that part off. The test has found the row already, so the pointer cannot be null.
    if (IsSectSkill1(id)) {
        SectSkill(*FindFirst(id), shot);
        return true;
    }
    if (id == "SKILL_DM_72" && On("dm72")) {
        ++counts.Dm72Plays;
        Run(Dm72(shot));
        return true;
    }
    if (id == "SKILL_DT_223" && On("dt6m")) {
        return SixSwords(shot);
    }
    if (id == "SKILL_NM_96" && On("nm96")) {
        ++counts.Nm96Plays;
        Run(ZARN_Char3D::NmMotion2() ? Nm96Hand(shot) : Nm96(shot));
        return true;
    }
    const bool anySpear = On("tvall") || On("tv38") || On("tv41") || On("tv823x");
    // TvSkill stands last because it can start a thrust even when it answers false. It must be
    // called only for a spear skill, and with at least one of the parts on.
    return id.starts_with("SKILL_TV_") && anySpear && TvSkill(shot);
}

// False when there is no hero, no figure on it, or the part "dmatk" is off; then nothing has been
// started or counted.
bool DmDart(Handle<Node> hero, Vec3 target, float flight) {
    constexpr float kThrow = 0.15f;
    constexpr float kShortest = 0.08f;
    const Handle<ZARN_Char3D> figure = hero ? hero->Get<ZARN_Char3D>() : nullptr;
    if (!figure || !On("dmatk")) {
        return false;
    }
    ++counts.DmDarts;
    // A flight of 0.4 seconds leaves 0.25 in the air; one of 0.2 would leave 0.05 and is raised to
    // 0.08.
    Run(DartAttack(figure, target, std::max(flight - kThrow, kShortest)));
    return true;
}

// Works without a hero too: the bolt then starts at the target itself. The fields left out are
// ones that Nm96Hand does not read.
void PreviewNm96Old(Handle<Node> hero, Vec3 to) {
    Run(Nm96Hand({.figure = hero ? hero->Get<ZARN_Char3D>() : nullptr,
                  .from = hero ? hero->Position() : to,
                  .to = to}));
}

}  // namespace Orvessa::Keepwright::SkillParticles

namespace Orvessa::Keepwright {

bool ZARN_EfkNC::IsSectSkill1(std::string_view skillId) {
    return SkillParticles::FindFirst(skillId) != nullptr && On("sk1");
}

// Nothing and 0 are different answers: SKILL_CB_128 gives 0, SKILL_DM_74 gives 0.67, and an
// unknown skill, or any with "sk1" off, gives nothing. Test for a value before using the number.
std::optional<float> ZARN_EfkNC::SIG_LEAD(std::string_view skillId) {
    const auto* first = SkillParticles::FindFirst(skillId);
    return On("sk1") && first != nullptr ? std::optional(first->lead) : std::nullopt;
}

}  // namespace Orvessa::Keepwright
