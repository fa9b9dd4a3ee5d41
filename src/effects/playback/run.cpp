/*
 * Plays one skill from cast to status on a single clock, by starting the modules that draw each
 * stage. `Play` stores the skill and starts the cast; `Tick` then waits for the cast time to pass,
 * lays out the missiles once, and launches and lands each at its own time. Each landing plays an
 * impact and makes the targets react, and the status is left once per play. A skill without a
 * missile takes the same path, with one entry whose flight takes no time.
 */
#include "effects/playback/run.hpp"

#include "effects/modules/flying_swords.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/overlay/vfx_qo.hpp"
#include "effects/playback/registry.hpp"
#include "effects/vfx.hpp"
#include "services/audio/skill_audio.hpp"

namespace Orvessa::Keepwright {

using Moment = ZARN_SkillAudio::Ev;

Handle<ZARN_VfxModule> VfxKinds::Run(Node& node) {
    return node.Add<ZARN_VfxRun>();
}

void ZARN_VfxRun::Play(VfxProfile profile, const VfxSkill& skill) {
    // A negative cast time hands the choice to the profile, while 0 is a real, instant cast. The
    // profile is read here because the next line moves it away.
    castT_ = skill.castTime >= 0 ? skill.castTime : profile->cast.time;
    Begin(std::move(profile), skill.scale, castT_);
    applyStatus = skill.applyStatus;
    caster_ = skill.caster;
    target_ = skill.target;
    to_ = skill.at;
    flightOv_ = skill.flight;
    scale_ = skill.scale;
    tgts_.clear();
    // A given list replaces the single target, even if it is empty. With no targets at all nobody
    // reacts, but the missiles still land at `to_`.
    if (skill.targets) {
        tgts_ = *skill.targets;
    } else if (target_) {
        tgts_.push_back(target_);
    }
    face_ = VfxU::Face(caster_, to_);
    hand_ = VfxU::Hand(caster_, face_);
    released_ = false;
    statusDone_ = false;
    // At least one entry is made, so that a skill without a missile still lands once and plays its
    // impact. A count of 12 gives 8 missiles, and 0 gives 1.
    missiles_.assign(HasMissile() ? Clamp(P->projectile.count, 1, kMostMissiles) : 1, {});
    StartCast();
    ++lastPlays;
}

bool ZARN_VfxRun::HasMissile() const {
    return !P->projectile.module.empty() || ZARN_VfxQo::HasFly(P);
}

Vec3 ZARN_VfxRun::StartOf(int missile) const {
    return InRange(missile, summon_) ? summon_[missile] : hand_;
}

// Without a missile the result is 0 even if the skill sets a flight time, and a set time is taken
// without limits. Otherwise it is distance over speed: 4 units at 8 units a second take 0.5 s,
// while 0.4 units would take 0.05 s and are raised to 0.08.
float ZARN_VfxRun::EstFlight(int missile) const {
    if (!HasMissile()) {
        return 0;
    }
    if (flightOv_ > 0) {
        return flightOv_;
    }
    const float speed = std::max(0.5f, P->projectile.speed * ZARN_Vfx::CharH());
    return Clamp(Distance(StartOf(missile), to_) / speed, 0.08f, 1.6f);
}

void ZARN_VfxRun::StartCast() {
    constexpr float kWeaponAfterglow = 0.32f;
    // `StartOf` reads this list, so points left from an earlier play would give the missiles wrong
    // starts.
    summon_.clear();
    if (P->cast.module == "CAST_SWORD_SUMMON") {
        ZARN_VfxCastSword::Points(caster_, to_, Count(missiles_), summon_);
    }
    const VfxCast cast{
        .caster = caster_, .to = to_, .time = castT_, .scale = scale_, .points = summon_};
    ZARN_VfxModules::Cast(P->cast.module, P, cast);
    if (!P->cast.weaponEnergy.empty() && caster_) {
        ZARN_VfxModules::Weapon(P, caster_, castT_ + kWeaponAfterglow, P->cast.intensity);
    }
    ZARN_VfxQo::Cast(P, cast);
    // The warning covers the cast and the first missile's flight: 0.6 s and 0.5 s give a lead of
    // 1.1 s.
    ZARN_VfxModules::Impact(
        P->telegraph.module, P,
        {.at = to_, .direction = kRight * face_, .scale = scale_, .lead = castT_ + EstFlight(0)});
    ZARN_VfxSound::Play(P->sound.cast);
    ZARN_SkillAudio::Fire(P->id, Moment::Prepare, caster_ ? caster_->Feet() : to_, caster_);
}

void ZARN_VfxRun::Tick(float /*dt*/) {
    if (!released_) {
        // A caster who dies in the cast still throws from where it stood.
        if (caster_) {
            hand_ = VfxU::Hand(caster_, face_);
        }
        if (t < castT_) {
            return;
        }
        // This sets `released_`, so it happens once per play. The loop below runs in the same
        // tick, and the first missile leaves at once.
        LayOutMissiles();
    }
    for (int i = 0; i < Count(missiles_); ++i) {
        // It has to be a reference: the second test must see what `Launch` has just set, so that a
        // missile with no flight time launches and lands in one tick.
        const Missile& missile = missiles_[i];
        if (!missile.launched && t >= missile.launchAt) {
            Launch(i);
        }
        if (missile.launched && !missile.impacted && t >= missile.arriveAt) {
            Land(i);
        }
    }
}

// `all_of` holds for an empty list, so `released_` keeps a run that has laid out nothing from
// counting as done.
bool ZARN_VfxRun::Done() const {
    return released_ && std::ranges::all_of(missiles_, &Missile::impacted);
}

void ZARN_VfxRun::LayOutMissiles() {
    constexpr float kGapAtHand = 0.16f;
    const float gapAtTarget = P->projectile.spreadDeg > 0 ? 0.1f : 0.06f;
    const Vec3 across = Normalized(VfxU::Left(to_ - hand_)) * S;
    const int count = Count(missiles_);
    released_ = true;
    for (int i = 0; i < count; ++i) {
        // The offsets are centred on the line of flight: three missiles get -1, 0 and 1, four get
        // -1.5, -0.5, 0.5 and 1.5, and a single one gets 0.
        const Vec3 aside = across * (static_cast<float>(2 * i - (count - 1)) / 2);
        const float launchAt = t + P->projectile.stagger * static_cast<float>(i);
        missiles_[i] = {.from = InRange(i, summon_) ? summon_[i] : hand_ + aside * kGapAtHand,
                        .dest = to_ + aside * gapAtTarget,
                        .launchAt = launchAt,
                        .arriveAt = launchAt + EstFlight(i)};
    }
    ZARN_VfxSound::Play(P->sound.flight);
    ZARN_SkillAudio::Fire(P->id, Moment::Release, missiles_.front().from, caster_);
    if (HasMissile()) {
        ZARN_SkillAudio::Fire(P->id, Moment::Travel, missiles_.front().from, caster_);
    }
}

void ZARN_VfxRun::Launch(int index) {
    Missile& missile = missiles_[index];
    missile.launched = true;
    const VfxFlight shot{.from = missile.from,
                         .to = missile.dest + Up(0.42f),
                         .time = missile.arriveAt - missile.launchAt,
                         .scale = scale_ * P->projectile.scale,
                         .index = index};
    ZARN_VfxModules::Projectile(P->projectile.module, P, shot);
    ZARN_VfxQo::Fly(P, shot);
}

void ZARN_VfxRun::Land(int index) {
    Missile& missile = missiles_[index];
    missile.impacted = true;
    const VfxImpact impact{.at = missile.dest,
                           .direction = missile.dest - missile.from,
                           .scale = (index == 0 ? 1 : 0.8f) * scale_ * P->impact.scale,
                           .host = target_};
    ZARN_VfxModules::Impact(P->impact.module, P, impact);
    ZARN_VfxQo::Impact(P, impact);
    ZARN_VfxSound::Play(P->sound.impact);
    ZARN_SkillAudio::Fire(P->id, Moment::TargetContact, missile.dest, caster_);
    React(index);
    // `LeaveStatus` sets `statusDone_`, so later missiles of a volley do not put the status on
    // again.
    if (!statusDone_ && applyStatus && !P->status.module.empty()) {
        LeaveStatus();
    }
}

// Every landing makes all the targets react. The push points away from the caster's feet, or from
// the missile's start if the caster is gone.
void ZARN_VfxRun::React(int index) {
    const Missile& missile = missiles_[index];
    const VfxHitJ& reaction = P->hitReaction;
    const Vec3 source = caster_ ? caster_->Feet() : missile.from;
    for (const Handle<ZARN_VfxHost>& struck : tgts_) {
        if (!struck) {
            continue;
        }
        struck->HitReact({.color = A(reaction.tint == "dark" ? pal.mid : pal.core, 0.85f),
                          .flash = reaction.flash,
                          .direction = struck->Feet() - source,
                          .knock = S * reaction.knock});
        // Only the first missile marks the targets, and only if there are several: three missiles
        // on four targets give 4 marks, not 12.
        if (index == 0 && tgts_.size() > 1) {
            ZARN_VfxModules::Impact("IMPACT_TARGET_MARK", P,
                                    {.at = struck->Feet(),
                                     .direction = missile.dest - missile.from,
                                     .scale = scale_,
                                     .host = struck});
        }
    }
}

void ZARN_VfxRun::LeaveStatus() {
    statusDone_ = true;
    for (const Handle<ZARN_VfxHost>& struck : tgts_) {
        ZARN_Vfx::Status(P->status.module, P, struck, P->status.duration, P->status.tick);
    }
    ZARN_VfxSound::Play(P->sound.status);
    ZARN_SkillAudio::Fire(P->id, Moment::BuffLoop, to_, caster_);
}

}  // namespace Orvessa::Keepwright
