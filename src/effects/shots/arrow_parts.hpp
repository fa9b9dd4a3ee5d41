// The streaks, rings, dust and sparks around a 3D arrow. Each ends by itself, but for a trail.
#pragma once

#include <string>

#include "engine/math/color.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::ArrowParts {

struct Streak {
    std::string name;
    Vec3 at{0};  ///< in its parent
    float time = 0;
    float width = 0;
    Color color = kWhite;
    bool additive = true;
};
Handle<Node> Trail(Handle<Node> parent, const Streak& look);

struct Ripple {
    Vec3 at{0};
    Vec3 normal = kForward;
    float startScale = 0;
    float endScale = 1;
    float life = 0;
    Color color = kWhite;
};
void Ring(const Ripple& look);

struct Dust {
    Vec3 at{0};
    int count = 0;
    float size = 0;
    float life = 0;
    float speed = 0;
    Color color = kWhite;
};
void Puff(const Dust& look);
void Sparks(Vec3 at, Vec3 direction, int count);

}  // namespace Orvessa::Keepwright::ArrowParts
