// The quads that are alive, in the order in which they were made.
#pragma once

#include <vector>

#include "skills/quads/quad.hpp"

namespace Orvessa::Keepwright::Skills {

/// Leads to a quad for as long as it lives. Using it after that throws.
class QuadRef {
public:
    QuadRef() = default;
    explicit QuadRef(int id) : id_(id) {}

    explicit operator bool() const;
    Fx* operator->() const;

private:
    int id_ = 0;
};

namespace LiveQuads {

/// An atlas whose texture is missing gives an empty handle.
QuadRef Add(FK kind, const Picture& picture, const QuadLook& look);
void Tick(float seconds);
void Clear();
const std::vector<Fx>& All();

/// Ground quads lie among the scenery, unless "-zarnfxground" is 0: then they too are drawn over
/// it.
bool GroundOn();
/// The effects' camera has something to draw.
bool AnyAboveGround();
/// Fills the batches, and gives the number of their vertices. Quads near `nearest`, if given, come
/// forward, so that they are not lost in a building.
int Emit(const std::optional<Vec3>& nearest);

}  // namespace LiveQuads
}  // namespace Orvessa::Keepwright::Skills
