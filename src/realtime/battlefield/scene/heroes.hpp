// The heroes of a battle: full figures near the player, light ones farther off.
#pragma once

#include <set>

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpBfHeroes : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// How far each kind of figure is seen, in metres. Whoever has one keeps it a little longer,
    /// so that none flickers.
    struct Sight {
        float takesFull = 20.0f;
        float keepsFull = 26.0f;
        float takesPlain = 30.0f;
        float keepsPlain = 34.0f;
    };

    /// Who is to have a full figure: the own hero, those who have one and are still near, and then
    /// the nearest others. A full figure cannot begin as a fallen one.
    static std::set<int> ChooseFull(const std::map<int, Ent>& heroes, int own, Vec3 centre,
                                    const std::set<int>& before, std::size_t most,
                                    const Sight& sight);

private:
    void Draw(float dt) override;
    void BfHeroVisual(Ent& entity, Vec3 centre, const Sight& sight);

    std::set<int> bfFull;  ///< who has a full figure
    float bfRankT = 0.0f;  ///< unscaled time of the next choice
};

}  // namespace Orvessa::Keepwright
