// Particle effects that play on and on beside a measured fight.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// The launch option "-zarnefk" lists them, as "kind:effect:count". The kinds are "hero", a halo;
/// "map", a spiral around the hero; and "target", at the nearest building.
class ParticleShow {
public:
    explicit ParticleShow(Autopilot& run);

    bool IsEmpty() const { return entries_.empty(); }
    const std::string& Entries() const { return entries_; }
    /// Once a frame: what has ended plays again.
    void Tick();
    /// The most particles alive at once.
    int MostInstances() const { return efkMaxInst_; }

private:
    /// Plays an effect, and again once it has ended.
    void Keep(std::function<Handle<Node>()> play, float pause = 0);
    void PlaceOnHero(const std::string& effect);
    void PlaceAround(const std::string& effect, int count);
    void PlaceOnTarget(const std::string& effect);

    struct Shown {
        std::function<Handle<Node>()> play;
        float pause = 0;  ///< seconds between two
        Handle<Node> effect;
        std::optional<float> againAt;
    };

    std::string entries_;
    std::vector<Shown> efkRefresh_;
    int efkMaxInst_ = 0;
};

/// The building next to the hero, a little above its place in the 2D view.
Vec3 ZARN_EfkTargetPos();

}  // namespace Orvessa::Keepwright
