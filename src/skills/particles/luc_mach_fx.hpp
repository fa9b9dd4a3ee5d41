// Six volleys of six blades of qi, which fly to the target in curves.
#pragma once

#include <array>

#include "effects/flat/fx_pool.hpp"

namespace Orvessa::Keepwright {

/// Each play is a node of its own, which goes after the last blade.
class ZARN_LucMachFx : public Component {
public:
    static constexpr int VOLLEYS = 6;
    static constexpr int PER = 6;  ///< blades in a volley

    struct Aim {
        Vec3 from{0};  ///< both in the 2D view
        Vec3 to{0};
        float cell = 1;
    };
    static void Play(const Aim& aim, float castTime);

    explicit ZARN_LucMachFx(const Aim& aim) : aim_(aim) {}

    static inline int Plays = 0;
    static inline int Swords = 0;

private:
    static constexpr int TRAIL = 4;  ///< fading copies behind a blade

    struct Blade {
        std::array<Vec3, 3> path{};  ///< the ends, and what it bends towards between them
        float seconds = 0;
        Color color;
        float age = 0;
        std::array<Handle<SpriteRenderer>, TRAIL + 1> sprites{};  ///< the blade itself first
    };

    Steps Volleys(float span);
    Vec3 EndOf(int volley, int blade) const;
    void Throw(int volley, int number);
    void LateUpdate() override;
    Vec3 PlaceOf(const Blade& blade, float age) const;
    void Fly(const Blade& blade) const;
    void Land(const Blade& blade);

    const Aim aim_;
    std::vector<Blade> blades_;
    StagedSprites flashes_;
};

}  // namespace Orvessa::Keepwright
