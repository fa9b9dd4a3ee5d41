// The bandits whom the player sees at home: they walk out of the forest, and wait.
#pragma once

#include "features/bandits/gang_plan.hpp"
#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

class BanditGang {
public:
    void Spawn(const std::vector<BanditWay>& ways);
    void Clear();
    void StepGang(float seconds) const;

    bool IsShown() const { return static_cast<bool>(root); }
    int Size() const { return Count(gang); }

private:
    struct Bandit {
        Handle<Node> figure;
        Handle<ZARN_DirSprite> driver;
        BanditWay way;
    };

    static void Walk(const Bandit& bandit, float seconds);

    Handle<Node> root;
    std::vector<Bandit> gang;
};

}  // namespace Orvessa::Keepwright
