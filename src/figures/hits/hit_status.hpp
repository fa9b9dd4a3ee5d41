// An element that clings to a struck unit or guard for a few seconds.
#pragma once

#include <vector>

#include "engine/math/color.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/node.hpp"
#include "launch/option.hpp"
#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright {

class ZARN_Npc3D;
struct StatusLayer;

/// Particles over the host, and a tint on its 3D figure; ice also slows the figure's motion.
class ZARN_HitStatus : public Component {
public:
    using El = WorldImpact::El;

    /// Blows leave the hero's element on whom they hit.
    static constexpr OnUnlessZero On{"-zarnhitstatus"};
    /// Gives the hero's element to the guards of that building and of those within `splash` cells.
    static void OnHeroHit(Handle<Node> building, bool skill, float splash);
    /// An element that clings already only lasts longer; another one takes its place.
    static void Apply(Handle<Node> host, El element, float seconds);
    /// Keeps a status on every figure, if that is asked for.
    static void DemoTick();

    static inline int Applied = 0;

private:
    void LateUpdate() override;
    void OnDisabled() override { Clear(); }
    Handle<Node> Loop(const StatusLayer& layer) const;
    void Clear();
    void Paint(Color tint) const;

    El el_ = El::HOA;
    float until_ = 0;
    float t_ = 0;
    std::vector<Handle<Node>> layers_;  ///< none while there is no status
    Handle<ZARN_Npc3D> npc_;
    std::vector<Handle<Renderer>> body_;  ///< kept: a figure that is ending cannot be asked
};

}  // namespace Orvessa::Keepwright
