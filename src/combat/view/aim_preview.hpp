// Draws an aimed skill on the ground: a ring for its reach, and the circle or arrow that it hits.
#pragma once

#include "combat/controls/skill_aim.hpp"
#include "core/even_walk.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright::Combat {

class AimPreview {
public:
    void Build(Handle<Node> owner);
    void ShowPreview(bool on);
    void DrawPreview(const Sim::Unit& hero, const SkillAim& aim);

private:
    void FillShape(Color color);

    Handle<LineRenderer> ringLr_;
    Handle<LineRenderer> shapeLr_;
    Handle<MeshRenderer> fillMr_;
    EvenWalk<Vec2> walk_;  ///< of the hero, in cells
};

}  // namespace Orvessa::Keepwright::Combat
