/*
 * Runs a particle system from emission to drawing. LateUpdate drives Step, which moves the living,
 * removes the dead and then asks the emission clock which births fall due. The clock gives their
 * moments as shares of the step, so that a newborn can be moved through just the part it has
 * lived. Birth frame and placement divide the node's transform between them: what the one leaves
 * out at birth, the other adds at drawing, and the two must change together.
 */
#include "engine/particles/particle_system.hpp"

#include <utility>

#include "engine/particles/particle_geometry.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

// A looping effect with a duration of 0 would use up no time in each pass of Advance, and its loop
// would never end.
constexpr float kShortestDuration = 0.01f;
constexpr int kPrewarmSteps = 40;
constexpr float kGravity = 9.81f;
constexpr float kDampensPerSecond = 30;

int CountOf(const Burst& burst, Random& random) {
    return burst.extra > 0 ? burst.count + random.Range(0, burst.extra + 1) : burst.count;
}

bool IsDead(const Particle& particle) {
    // Written as a negation so that a life or age that is not a number counts as dead too.
    return !(particle.age < particle.life);
}

void Override(Particle& particle, const ParticleBirth& birth) {
    // A given position or velocity replaces the drawn one as it stands, in the system's space,
    // with neither shape nor node applied.
    particle.position = birth.position.value_or(particle.position);
    particle.velocity = birth.velocity.value_or(particle.velocity);
    particle.life = birth.life.value_or(particle.life);
    particle.size.x = birth.size.value_or(particle.size.x);
    particle.size.y = birth.height.value_or(particle.size.x);
    particle.color = birth.color.value_or(particle.color);
    particle.rotation = Vec3(birth.tumble.value_or(Vec2(particle.rotation)),
                             birth.rotation.value_or(particle.rotation.z));
}

/// Close to a sine of period 1, at a fraction of the cost.
Vec3 Wave(Vec3 phase) {
    // The cast cuts toward zero, and the sign makes up for it on the negative side. Phase 0.25
    // gives a saw of -0.5 and a wave of 1; phase -0.25 gives 0.5 and -1.
    const Vec3 saw = (phase - Vec3(glm::ivec3(phase))) * 2.0f - glm::sign(phase);
    return 4.0f * saw * (glm::abs(saw) - 1.0f);
}

void Bounce(Particle& particle, const ParticleFloor& floor) {
    if (particle.position.y >= floor.height) {
        return;
    }
    particle.position.y = floor.height;
    // One that is already rising keeps its velocity. With a bounce of 0.5 and a dampen of 0.25, a
    // velocity of (2, -4, 0) turns to (2, 2, 0) and then slows to (1.5, 1.5, 0).
    if (particle.velocity.y < 0) {
        particle.velocity.y *= -floor.bounce;
        particle.velocity *= 1 - floor.dampen;
        particle.spin *= 1 - floor.dampen;
    }
}

/// Carries particles through one step of time, and holds what is the same for all of them.
class ParticleMover {
public:
    /// `down` is the world's, in the system's space. `clock` scrolls the noise.
    ParticleMover(const ParticleMotion& motion, Vec3 down, float clock, float seconds);

    void Move(Particle& particle) const;

private:
    void Slow(Vec3& velocity) const;
    Vec3 NoiseAt(Vec3 position) const;

    const ParticleMotion& motion_;
    float seconds_;
    Vec3 velocityGain_;
    float noisePhase_;
    float excessKept_;
};

// The excess kept is a power of the step's length, so the limit acts alike at any frame rate: a
// dampen of 0.2 keeps 0.8 over a thirtieth of a second, and about 0.894 over a sixtieth, which
// twice over is 0.8 again.
ParticleMover::ParticleMover(const ParticleMotion& motion, Vec3 down, float clock, float seconds)
    : motion_(motion),
      seconds_(seconds),
      velocityGain_((down * (kGravity * motion.gravity) + motion.force) * seconds),
      noisePhase_(clock * motion.noise.scroll),
      excessKept_(motion.limit
                      ? std::pow(1 - Clamp01(motion.limit->dampen), seconds * kDampensPerSecond)
                      : 1) {}

void ParticleMover::Move(Particle& particle) const {
    particle.age += seconds_;
    particle.velocity += velocityGain_;
    // Slows the stored velocity alone. Noise joins a local copy below, so it moves the particle
    // but never builds up in it.
    Slow(particle.velocity);
    // Half the gain is taken back, so that an arc is the same at any frame rate.
    Vec3 velocity = particle.VelocityIn(motion_) - velocityGain_ * 0.5f;
    if (motion_.noise.strength != 0) {
        velocity += NoiseAt(particle.position) * motion_.noise.strength;
    }
    particle.position += velocity * seconds_;
    particle.rotation += particle.spin * seconds_;
    if (motion_.floor) {
        Bounce(particle, *motion_.floor);
    }
}

void ParticleMover::Slow(Vec3& velocity) const {
    if (motion_.drag > 0) {
        // Dividing cannot turn the velocity round, however long the step. At drag 0.1, a speed of
        // 10 falls to 6.67 in half a second, whether in one step or in two.
        velocity /= 1 + motion_.drag * Length(velocity) * seconds_;
    }
    if (motion_.limit) {
        const float limit = std::max(motion_.limit->speed, 0.0f);
        // With a limit of 4 and half the excess kept, a speed of 10 becomes 7. As the limit is at
        // least 0, the division never meets a speed of 0.
        if (const float speed = Length(velocity); speed > limit) {
            velocity *= (limit + (speed - limit) * excessKept_) / speed;
        }
    }
}

/// No axis depends on itself, so the flow has no sinks for particles to gather in. The slants
/// keep its pattern from lining up with the axes.
Vec3 ParticleMover::NoiseAt(Vec3 position) const {
    constexpr Vec3 kSlant{0.61f, -0.73f, 0.47f};
    constexpr Vec3 kOffset{0.13f, 0.41f, 0.77f};
    const Vec3 at = position * motion_.noise.frequency;
    return Wave(Vec3(at.y, at.z, at.x) + Vec3(at.z, at.x, at.y) * kSlant + kOffset + noisePhase_);
}

}  // namespace

void EmissionClock::Start() {
    running_ = true;
    time_ = 0;
    owed_ = 0;
}

void EmissionClock::Advance(const ParticleEffect& effect, float seconds, float distance,
                            Random& random, std::vector<float>& due) {
    const Emission& emission = effect.emission;
    const float duration = std::max(effect.duration, kShortestDuration);
    // Distance is spread evenly over the step, whose length must be above 0. At 10 a second and 2
    // a unit, 3 units in half a second make a rate of 22, or 11 births.
    const float rate =
        std::max(emission.perSecond + emission.perDistance * distance / seconds, 0.f);
    const auto add = [&](float atSecond) { due.push_back(atSecond / seconds); };

    // One pass for each run of the duration that the step touches.
    for (float left = seconds; running_ && left > 0;) {
        const float passed = seconds - left;
        const bool ends = time_ + left >= duration;
        // The duration may have dropped below time_ since the last step; the run then ends at
        // once, without a negative span.
        const float span = ends ? std::max(duration - time_, 0.0f) : left;

        for (const Burst& burst : emission.bursts) {
            // The start counts and the end does not, so a burst on the border of two steps fires
            // once, in the later one.
            const bool isNow = burst.time >= time_ && burst.time < time_ + span;
            const int count = isNow ? CountOf(burst, random) : 0;
            for (int i = 0; i < count && Count(due) < effect.capacity; ++i) {
                add(passed + burst.time - time_);
            }
        }
        // owed_ is the fraction of a birth left from before. With 0.4 owed, a rate of 10 and a
        // span of 0.1, the sum is 1.4: one birth after 0.06 seconds, and 0.4 carried on. At rate 0
        // the sum stays below 1, so nothing is divided by it.
        const float owed = owed_ + rate * span;
        for (float nth = 1; nth <= owed && Count(due) < effect.capacity; ++nth) {
            add(passed + (nth - owed_) / rate);
        }

        // Whole births that the capacity cut off are dropped, not put off. An infinite sum would
        // leave a value here that is not a number, and spoil all later steps.
        owed_ = std::isfinite(owed) ? owed - std::floor(owed) : 0;
        time_ = ends ? 0 : time_ + span;
        running_ = !ends || effect.loops;
        left -= span;
    }
}

ParticleSystem::ParticleSystem(ParticleEffect description, Ref<Material> material)
    : effect(std::move(description)) {
    SetMaterial(std::move(material));
}

void ParticleSystem::Play() {
    // The pause is lifted in either case. A live system then goes on where it was, and a running
    // one is not restarted; otherwise emission begins anew.
    const bool resumes = std::exchange(paused_, false) && IsLive();
    if (resumes || emission_.IsRunning()) {
        return;
    }
    emission_.Start();
    played_ = true;
    lastPosition_.reset();
    if (effect.prewarm && effect.loops) {
        Prewarm();
    }
}

void ParticleSystem::Stop() {
    emission_.Stop();
    // Lets the particles that remain live out their time, which a pause would hold up.
    paused_ = false;
}

void ParticleSystem::Clear() {
    particles_.clear();
    lastPosition_.reset();
}

void ParticleSystem::Emit(const ParticleBirth& birth, int count) {
    const BirthFrame frame = CurrentBirthFrame();
    for (int i = 0; i < count && ParticleCount() < effect.capacity; ++i) {
        Particle particle = NewParticle(frame);
        Override(particle, birth);
        if (!IsDead(particle)) {
            particles_.push_back(particle);
        }
    }
}

void ParticleSystem::Step(float seconds) {
    if (!(seconds > 0) || !IsLive()) {
        return;
    }
    clock_ += seconds;
    const Vec3 down = IsLocal() ? Inverse(GetNode()->Rotation()) * -kUp : -kUp;
    const ParticleMover mover(effect.motion, down, clock_, seconds);
    for (Particle& particle : particles_) {
        mover.Move(particle);
    }
    // Comes before the births, so that the dead free room within the capacity, and keeps the order
    // of the rest, oldest first. Newborns are added after the move above because EmitDue moves
    // them itself.
    std::erase_if(particles_, IsDead);

    const Vec3 position = GetNode()->Position();
    EmitDue(seconds, position - lastPosition_.value_or(position), down);
    lastPosition_ = position;
}

Bounds ParticleSystem::WorldBounds() const {
    // Without particles there are no positions to enclose, and the box would fall on the origin of
    // the system's space instead of the node.
    if (particles_.empty()) {
        return {.center = GetNode()->Position()};
    }
    return BoundsOfParticles(particles_, effect, Placement());
}

std::unique_ptr<Component> ParticleSystem::Copy() const {
    auto copy = std::make_unique<ParticleSystem>(*this);
    // With the copied state, both systems would draw the same particles.
    copy->random_ = Random(Random::Shared().Next());
    copy->Clear();
    return copy;
}

void ParticleSystem::LateUpdate() {
    if (!paused_) {
        Step(Time::Delta() * playbackSpeed);
    }
    if (effect.destroyWhenDone && played_ && !IsLive()) {
        GetNode()->Destroy();
    }
}

void ParticleSystem::OnDisabled() {
    Clear();
}

void ParticleSystem::Submit(DrawQueue& queue) {
    SubmitParticles(queue, particles_, effect, Placement());
}

/// After the longest life, as many die as are born.
void ParticleSystem::Prewarm() {
    const float longestLife = std::max(effect.start.life.low, effect.start.life.high);
    for (int i = 0; i < kPrewarmSteps; ++i) {
        Step(longestLife / kPrewarmSteps);
    }
}

/// Each is born where the node was at its moment, and has lived the rest of the step: a stream
/// stays even at any frame rate.
void ParticleSystem::EmitDue(float seconds, Vec3 travel, Vec3 down) {
    // One buffer serves all systems, so no two may step at the same time. Advance only appends,
    // hence the clearing.
    static std::vector<float> due;
    due.clear();
    emission_.Advance(effect, seconds, Length(travel), random_, due);
    if (due.empty()) {
        return;
    }
    const BirthFrame frame = CurrentBirthFrame();
    for (int i = 0; i < Count(due) && ParticleCount() < effect.capacity; ++i) {
        // Due at 0.25 of a step of 0.1 seconds, a particle has 0.75 left: it is put back by three
        // quarters of the node's travel and then moved for 0.075 seconds.
        const float rest = Clamp01(1 - due[i]);
        Particle particle = NewParticle(frame);
        particle.position -= IsLocal() ? Vec3(0) : travel * rest;
        ParticleMover(effect.motion, down, clock_, seconds * rest).Move(particle);
        if (!IsDead(particle)) {
            particles_.push_back(particle);
        }
    }
}

Particle ParticleSystem::NewParticle(const BirthFrame& frame) {
    const auto draw = [this](const auto& between) { return between.At(random_.Value()); };
    const auto drawAngles = [&](const Between<Vec2>& aboutXy, const Between<float>& aboutZ) {
        return Vec3{aboutXy.At(Vec2{random_.Value(), random_.Value()}), draw(aboutZ)};
    };
    const ParticleStart& start = effect.start;
    const auto drawSize = [&] {
        const float width = draw(start.size);
        return Vec2(width, start.height ? draw(*start.height) : width);
    };
    const Departure departure = effect.shape.Draw(random_);
    // Braces are evaluated from left to right, so the draws follow the order of the fields; moving
    // one changes what a given random state yields.
    return {.position = TransformPoint(frame.place, departure.position),
            .velocity = frame.turn * departure.direction * (draw(start.speed) * frame.speedScale),
            .life = draw(start.life),
            .size = drawSize(),
            .color = draw(start.color),
            .rotation = drawAngles(start.tumble, start.rotation),
            .spin = drawAngles(effect.motion.tumbleSpin, effect.motion.spin),
            .velocityShare = {random_.Value(), random_.Value(), random_.Value()},
            .firstCell = draw(effect.sheet.firstCell)};
}

ParticleSystem::BirthFrame ParticleSystem::CurrentBirthFrame() const {
    const Node& node = *GetNode();
    const Quat shapeTurn = Euler(effect.shape.rotation);
    // On a plane the node is left out, as Placement applies its whole matrix. In local space only
    // the scale goes in here, and position and turn follow at drawing. In world space all of it is
    // applied now, for good.
    const Mat4 nodePlace = IsPlane()   ? Mat4(1)
                           : IsLocal() ? PoseMatrix(Vec3(0), Quat(), node.WorldScale())
                                       : node.WorldMatrix();
    return {.place = nodePlace * PoseMatrix(effect.shape.position, shapeTurn, Vec3(1)),
            .turn = IsLocal() ? shapeTurn : node.Rotation() * shapeTurn,
            .speedScale = SizeScale()};
}

ParticlePlacement ParticleSystem::Placement() const {
    ParticlePlacement placement{.sizeScale = SizeScale(), .tint = color};
    if (IsPlane()) {
        placement.toWorld = GetNode()->WorldMatrix();
    } else if (IsLocal()) {
        placement.toWorld = PoseMatrix(GetNode()->Position(), GetNode()->Rotation(), Vec3(1));
    }
    return placement;
}

float ParticleSystem::SizeScale() const {
    const bool isFixed = IsPlane() || effect.scaling == ParticleScaling::Shape;
    // The length of the matrix's first column is the node's scale along x, which stands for all
    // axes. A plane's quads get their scale from the matrix itself.
    return isFixed ? 1 : Length(Vec3(GetNode()->WorldMatrix()[0]));
}

}  // namespace Orvessa
