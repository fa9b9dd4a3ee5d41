// The golden glint of damage that metal throws back.
#pragma once

#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class ZARN_KimReflectFx : public Component {
public:
    struct Look {
        float startSize = 0;
        float endSize = 0;
        float life = 0;
        float alpha = 1;
        float delay = 0;
    };

    /// A glint where damage bounced off, a pulse and its number where it struck, and a clang. The
    /// simulation's callback: one id is a unit's and the other a building's.
    static void OnReflect(std::int64_t fromID, std::int64_t toID, float amount, bool toBuilding);

    /// Where the damage bounced off.
    static void Glint(Vec3 at);
    /// Where it struck.
    static void Pulse(Vec3 at, float delay);
    static void Make(Vec3 at, const Look& look);

private:
    void Update() override;

    Handle<SpriteRenderer> sprite_;
    Look look_;
    float age_ = 0;  ///< below 0 while it waits
};

}  // namespace Orvessa::Keepwright
