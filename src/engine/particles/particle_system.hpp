// Emits, moves and draws the particles of one effect.
#pragma once

#include "engine/particles/particle_effect.hpp"
#include "engine/render/renderer.hpp"

namespace Orvessa {

/// One living particle. Its place and velocity are in its system's space.
struct Particle {
    /// 0 at birth, 1 at death.
    float LifeShare() const { return age / life; }
    /// All the velocity that it has, noise apart.
    Vec3 VelocityIn(const ParticleMotion& motion) const {
        return velocity + motion.velocity.At(velocityShare);
    }

    Vec3 position{0};
    Vec3 velocity{0};  ///< its own, without the effect's `motion.velocity`
    float age = 0;
    float life = 1;
    Vec2 size{1};
    Color color = kWhite;
    Vec3 rotation{0};  ///< Euler angles
    Vec3 spin{0};
    Vec3 velocityShare{0};  ///< where it lies in `motion.velocity`, which may change later
    float firstCell = 0;
};

/// The values that one can be given by hand. What is left out comes from the effect. Place and
/// velocity are in the system's space.
struct ParticleBirth {
    std::optional<Vec3> position{};
    std::optional<Vec3> velocity{};
    std::optional<float> life{};
    std::optional<float> size{};
    std::optional<float> height{};  ///< none: as high as wide
    std::optional<Color> color{};
    std::optional<float> rotation{};
    std::optional<Vec2> tumble{};
};

/// When particles are born: each at its moment within the frame.
class EmissionClock {
public:
    bool IsRunning() const { return running_; }
    void Start();
    void Stop() { running_ = false; }

    /// Runs through a step in which the node travelled `distance`. It adds to `due`, for each
    /// birth up to the effect's capacity, the share of the step (0..1) at which it happens.
    void Advance(const ParticleEffect& effect, float seconds, float distance, Random& random,
                 std::vector<float>& due);

private:
    bool running_ = false;
    float time_ = 0;  ///< into this run of the duration
    float owed_ = 0;  ///< the fraction of a particle that earlier steps left over
};

struct ParticlePlacement;

/// `node->Add<ParticleSystem>(ParticleEffect{...}, material)->Play();`
///
/// It steps on game time, after the game's late updates, and loses its particles when it is
/// hidden. Quads without a material use the default sprite one.
class ParticleSystem : public Renderer {
public:
    explicit ParticleSystem(ParticleEffect description = {}, Ref<Material> material = nullptr);

    /// Starts the emission from its beginning, unless it is running; or ends a pause.
    void Play();
    /// Ends the emission. The living particles live on.
    void Stop();
    /// Freezes everything until `Play`.
    void Pause() { paused_ = true; }
    /// Kills the living particles.
    void Clear();

    /// Births by hand, there at once, whether it is playing or not.
    void Emit(const ParticleBirth& birth, int count = 1);
    /// Runs one step of that length now.
    void Step(float seconds);

    bool IsEmitting() const { return emission_.IsRunning() && !paused_; }
    /// It has particles, or its emission is not over.
    bool IsLive() const { return emission_.IsRunning() || !particles_.empty(); }
    bool IsPlaying() const { return IsLive() && !paused_; }
    int ParticleCount() const { return Count(particles_); }
    /// Oldest first.
    std::span<const Particle> Particles() const { return particles_; }

    Bounds WorldBounds() const override;
    int ExecutionOrder() const override { return std::numeric_limits<int>::max(); }
    std::unique_ptr<Component> Copy() const override;

    ParticleEffect effect;  ///< may be changed at any time
    float playbackSpeed = 1;

private:
    /// From the shape's own space to the system's.
    struct BirthFrame {
        Mat4 place;
        Quat turn;
        float speedScale = 1;
    };

    void LateUpdate() override;
    void OnDisabled() override;
    void Submit(DrawQueue& queue) override;

    void Prewarm();
    void EmitDue(float seconds, Vec3 travel, Vec3 down);
    Particle NewParticle(const BirthFrame& frame);
    BirthFrame CurrentBirthFrame() const;
    ParticlePlacement Placement() const;
    float SizeScale() const;
    bool IsLocal() const { return effect.space != ParticleSpace::World; }
    bool IsPlane() const { return effect.space == ParticleSpace::Plane; }

    std::vector<Particle> particles_;
    EmissionClock emission_;
    Random random_{Random::Shared().Next()};
    std::optional<Vec3> lastPosition_;  ///< of the node, at the last step
    float clock_ = 0;
    bool paused_ = false;
    bool played_ = false;
};

}  // namespace Orvessa
