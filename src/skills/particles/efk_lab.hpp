// Plays particle effects from "ZARN_EFK/", and knows all that run.
#pragma once

#include <string>

#include "engine/particles/particle_asset.hpp"

namespace Orvessa::Keepwright {

class ZARN_EfkLab {
public:
    struct Placing {
        Vec3 at{0};
        Quat rotation{};
        Vec3 scale{1};
        int layer = 0;
        int order = 0;  ///< see `ParticlePlayer::SetSortingOrder`
    };

    /// "NC/NAME", or such as "GOLD_SEAL". Null for a missing one, which is logged once.
    static Ref<ParticleAsset> Load(const std::string& name);
    /// Empty for a missing effect, and while clean pictures are taken.
    static Handle<ParticlePlayer> Play(const std::string& name, const Placing& placing);
    static Handle<ParticlePlayer> Play(const Ref<ParticleAsset>& effect, const Placing& placing);

    /// Ends everything that plays, at once.
    static void StopAll();
    /// Particles alive, of all effects.
    static int Instances();
    static int Playing();

    static inline int Plays = 0;

private:
    static inline std::vector<Handle<ParticlePlayer>> Live;
};

}  // namespace Orvessa::Keepwright
