// The kinds of birds that cross the town's sky. Lengths are in cells.
#pragma once

#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

struct Species {
    std::string_view mesh;  ///< its model, below `ZARN_LIFE/`
    Color c1;               ///< of most feathers
    Color c2;               ///< of the others
    float size = 1;
    float speed = 1;  ///< a second
    float altMin = 1;
    float altMax = 1;
    float flapF = 1;       ///< the wings' pace
    float flapA = 0;       ///< how far they swing,
    float glideA = 0;      ///< and while it glides
    float flapChance = 0;  ///< that a gliding bird begins to flap, a second
    float spread = 1;
    float life = 1;  ///< seconds
    int nMin = 1;
    int nMax = 1;
    bool vee = false;  ///< they fly in a V, and not as a swarm
};

/// The one that `-zarnbird` asks for; otherwise by a draw from 0 up to 1, for which rain leaves
/// only cranes.
const Species& ChooseSpecies(float draw);

/// What its birds are drawn with; without a mesh when the model is missing.
struct BirdModel {
    Ref<Mesh> mesh;
    Ref<Material> material;
};
const BirdModel& ModelOf(const Species& species);

}  // namespace Orvessa::Keepwright
