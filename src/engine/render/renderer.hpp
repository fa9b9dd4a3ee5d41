// The base of every component that a camera can draw.
#pragma once

#include "engine/math/bounds.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/roster.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa {

class DrawQueue;

/// All renderers share one order: sorting layer, sorting order, the material's queue, then depth.
/// A new kind gives its bounds and submits geometry; culling, sorting and batching are done for it.
class Renderer : public Component, public Roster<Renderer> {
public:
    /// The first material, or none.
    Ref<Material> GetMaterial() const;
    /// Replaces the first material.
    void SetMaterial(Ref<Material> material);
    /// Replaces them all; there is at least one slot then.
    void FillMaterials(const Ref<Material>& material);

    /// Values that replace those of all its materials, for this renderer alone. Only renderers
    /// with equal overrides share a draw, so prefer `color` for a plain tint.
    Properties& Overrides() { return overrides_; }
    /// Values for one material slot alone; these win over the renderer's.
    Properties& Overrides(int slot);

    /// The box around what it draws, right at once after a move.
    virtual Bounds WorldBounds() const = 0;
    /// Whether a camera saw it in this frame or the one before.
    bool IsVisible() const;

    /// One for each sub-mesh; a slot beyond the sub-meshes draws the whole mesh again.
    std::vector<Ref<Material>> materials;
    Color color{1, 1, 1, 1};  ///< multiplies the vertex colours
    int sortingLayer = 0;
    int sortingOrder = 0;
    float sortingBias = 0;   ///< added to its depth: below 0 it is drawn later, over its neighbours
    bool forcedOff = false;  ///< hides it without touching its enabled flag

protected:
    /// Adds its geometry for a camera that sees it. It must not change the scene.
    virtual void Submit(DrawQueue& queue) = 0;

private:
    friend class DrawQueue;
    friend class LodGroup;

    Properties overrides_;
    std::vector<Properties> slotOverrides_;
    bool hiddenByLod_ = false;
    int seenInFrame_ = -2;
};

/// Around all that is drawn below the node, in the world. A unit cube when that is nothing.
Bounds DrawnBounds(Handle<Node> root);

}  // namespace Orvessa
