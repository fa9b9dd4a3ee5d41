// Spears of light. The usual profile leaves these skills to the spear sect's own renderer.
#include "effects/flat/fx.hpp"
#include "engine/math/directions.hpp"
#include "figures/hits/flipbook.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/sect_contact.hpp"
#include "skills/particles/blow_effects.hpp"
#include "skills/particles/particle_files.hpp"
#include "skills/particles/sequences.hpp"
#include "skills/particles/skill_fx_kit.hpp"

namespace Orvessa::Keepwright::SkillParticles {

using namespace ZARN_EfkNC;

namespace {

/// The phantom spear is a sheet of frames, and not a particle file.
constexpr OnUnlessZero FliesFlipbook{"-zarnvfx3d", false};
/// The pixels of a frame, which end the sheet's name.
constexpr TextOption FlipbookSize{"-zarnvfx3dsize", "256"};

constexpr float kSpearLead = 0.1f;  // seconds for which the spear takes shape
constexpr float kSpearFlight = 0.5f;

/// The spear's tip, or a point before the hero when that is out of place.
Vec3 LaunchPoint(const Shot& shot) {
    constexpr float kFarthestTip = 1.2f;  // cells
    constexpr float kBefore = 0.6f;
    // Empty without a figure, or when its layer knows no tip at this moment; the shot's own start
    // then serves.
    const auto tip = shot.figure ? shot.figure->Layers().sectContact->SpearTipRoom() : std::nullopt;
    if (!tip) {
        return shot.from;
    }
    const Vec3 at = shot.figure->Rig().RoomToWorld(tip->point);
    const Vec2 aside = at - shot.from;
    const Vec2 way = shot.to - shot.from;
    const float cell = ZARN_FX::CellSize();
    // The tip counts if it is within 1.2 cells of the shot's start and not behind it, seen along
    // the way. With hardly any way there is no direction to judge by, so the distance alone
    // decides.
    if (Length(aside) <= kFarthestTip * cell && (Length(way) <= 1e-3f || Dot(way, aside) >= 0)) {
        return at;
    }
    ++counts.TvTipFallbacks;
    // Replaces a tip that was refused with a point 0.6 cells from the start towards the target.
    // The counter shows how often this happens.
    return shot.from + Vec3(Normalized(way) * (kBefore * cell), 0);
}

// Flies the phantom as a looping sheet with a streak behind it. If the sheet goes away early, the
// streak still ends and the hit is still drawn.
Steps FlySheet(Vec3 from, Vec3 to) {
    constexpr Color kTail{1, 0.78f, 0.35f, 0.55f};
    constexpr Color kShock{1, 0.8f, 0.4f, 0.7f};
    const std::string size = FlipbookSize();
    const auto core =
        ZARN_Flipbook::Load("TV41_CORE_" + size, {.columns = 4, .rows = 4, .count = 16});
    // The core takes the option's text as it is, but the hit has two sizes: "128" gets the small
    // sheet and any other text the one of 256. Its 12 frames are four fewer than the grid could
    // hold.
    const auto hit = ZARN_Flipbook::Load(size == "128" ? "TV41_HIT_128" : "TV41_HIT_256",
                                         {.columns = 4, .rows = 4, .count = 12});
    const auto spear = ZARN_Flipbook::Spawn(core, {.at = InFront(from),
                                                   .width = 2.6f * ScaledCell(),
                                                   .degrees = DegreesOf(to - from),
                                                   .loop = true});
    const ZARN_SkillFxKit::Streak streak(kTail, 1.4f);
    streak.Update(InFront(from), to - from);
    co_await Seconds(kSpearLead);
    co_await Fly({from, to, kSpearFlight}, [spear, streak, way = to - from](Vec3 at, float) {
        if (spear) {
            spear->GetNode()->SetPosition(InFront(at));
            streak.Update(InFront(at), way);
        }
        return bool(spear);
    });
    if (spear) {
        spear->Fade(0.08f);
    }
    streak.End();
    ZARN_Flipbook::Spawn(hit, {.at = to - kForward * 1.2f, .width = 2.4f * ScaledCell()});
    ZARN_SkillFxKit::Ring(to, {.color = kShock, .from = 0.2f, .to = 1.6f, .seconds = 0.4f});
    Play("TV_BIND", to, Facing(1.8f));
}

/// A phantom of the spear flies on.
Steps Tv41(Shot shot) {
    // The launch point is read after this wait, so that the spear leaves from where the thrust has
    // brought the tip. The hit comes 1.1 seconds after the start, whatever the cast time is.
    constexpr float kThrust = 0.5f;
    co_await Seconds(kThrust);
    const Vec3 from = LaunchPoint(shot);
    OwnSound("tv_phantom", from, 1);
    if (FliesFlipbook()) {
        co_await FlySheet(from, shot.to);
        co_return;
    }
    const auto spear = Play("TV_PHANTOM_SPEAR_U", from, Rolled(shot.to - from, 2.4f));
    co_await Seconds(kSpearLead);
    co_await Fly({from, shot.to, kSpearFlight}, [spear](Vec3 at, float) {
        MoveTo(spear, at);
        return bool(spear);
    });
    if (spear) {
        spear->Stop();
    }
    Play("TV_PHANTOM_HIT", shot.to, Facing(2.6f));
    Play("TV_BIND", shot.to, Facing(1.8f));
}

/// A spear of thunder, as long as its way.
Steps Tv823(Shot shot) {
    // Half of the cast, within limits: a cast of 0.6 seconds waits 0.3 and flies 0.3, one of 2
    // waits 1.55 and flies 0.45. A cast of 0.2 does not wait, and its flight of 0.25 outlasts it.
    const float flight = std::clamp(shot.castTime * 0.5f, 0.25f, 0.45f);
    co_await Seconds(std::max(shot.castTime - flight, 0.0f));
    OwnSound("tv_phantom", shot.from, 1);
    if (const auto spear = Play("TV_BONLOI", shot.from, Stretched(shot.to - shot.from, 5))) {
        spear->SetSpeed(SpeedFor(0.4f, flight));
    }
    co_await Seconds(flight);
    Play("TV_THUNDER", shot.to, Facing(2.8f));
}

}  // namespace

// True when the skill is fully handled here. The lambda may hold the shot by reference because it
// runs before the return, while the sequences take copies.
bool TvSkill(const Shot& shot) {
    const bool all = On("tvall");
    const auto thrust = [&shot](int times) {
        if (shot.figure) {
            shot.figure->Layers().chain->SectPlayAttack(shot.to, times);
        }
    };
    // This skill consists of the figure's attack alone; no sequence is started for it.
    if (shot.skillId == "SKILL_TV_38" && (all || On("tv38"))) {
        thrust(2);
        ++counts.TvSkillPlays;
        return true;
    }
    // This one needs its own part, and "tvall" does not include it. The test comes before the
    // thrust, so a refusal leaves the figure alone.
    if (shot.skillId == "SKILL_TV_823" && !On("tv823x")) {
        return false;
    }
    // From here on the figure thrusts even if the answer is false, as for SKILL_TV_41 with only
    // "tv38" on.
    thrust(0);
    if (shot.skillId == "SKILL_TV_41" && (all || On("tv41"))) {
        ParticleBridge::Ensure().Run(Tv41(shot));
        ++counts.Tv41Plays;
        return true;
    }
    if (shot.skillId == "SKILL_TV_823") {
        ParticleBridge::Ensure().Run(Tv823(shot));
        ++counts.TvSkillPlays;
        return true;
    }
    return false;
}

}  // namespace Orvessa::Keepwright::SkillParticles
