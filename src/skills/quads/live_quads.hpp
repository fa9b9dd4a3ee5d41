// The quads that are alive, in the order in which they were made.
#pragma once

#include <array>
#include <vector>

#include "skills/quads/quad.hpp"
#include "skills/quads/quad_batch.hpp"

namespace Orvessa::Keepwright::Skills {

/// Where a batch is drawn.
enum class QuadPlane {
    Effects,  ///< over the 2D sprites
    Ground,   ///< among the scenery
};

/// An atlas in use: its texture, and the batches that draw from it. Loaded when an effect first
/// asks for it, and kept.
class AtlasSheet {
public:
    /// Null when its texture is missing, which is logged once.
    static AtlasSheet* Of(const Atlas& atlas);
    /// Empties every batch that there is.
    static void ClearBatches();

    /// Makes it if need be.
    QuadBatch& Batch(bool alpha, QuadPlane plane);

private:
    AtlasSheet(const Atlas& atlas, std::string name, const Ref<Texture>& texture);

    std::string name_;
    bool isFlame_;
    std::array<Ref<Material>, 2> materials_;                   ///< adding, covering
    std::array<std::array<Handle<QuadBatch>, 2>, 2> batches_;  ///< by material and plane
};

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
