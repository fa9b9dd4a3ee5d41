/*
 * Draws the aimed skill as two outlines, one for reach and one for what is hit, with a tinted mesh
 * filling the second. Build has to run first, since the other methods dereference the handles it
 * sets. Each DrawPreview advances the smoothed walk of the hero's feet, picks colours and shape
 * from the aim, and writes both outlines. FillShape then builds its mesh from the points just
 * stored in the shape's line.
 */
#include "combat/view/aim_preview.hpp"

#include "combat/controls/picking.hpp"
#include "effects/vfx.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "sim/hero/aim.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

// Higher than kFillOrder in Build, so that the outlines sort above the fill.
constexpr int kLineOrder = 32000;

struct AimColors {
    Color line;
    Color fill;
};
constexpr AimColors kAiming{.line = {1, 0.82f, 0.35f, 0.95f}, .fill = {1, 0.8f, 0.3f, 0.22f}};
constexpr AimColors kCancelling{.line = {1, 0.25f, 0.2f, 0.9f}, .fill = {1, 0.2f, 0.15f, 0.18f}};

// Both outlines are closed: the last point repeats the first.

std::vector<Vec2> Circle(Vec2 centre, float radius, int sides) {
    std::vector<Vec2> points;
    // One point more than there are sides: 64 sides give 65 points, the last at a full turn.
    for (int corner = 0; corner <= sides; ++corner) {
        const float angle = 2 * kPi * static_cast<float>(corner) / static_cast<float>(sides);
        points.push_back(centre + radius * Vec2(std::cos(angle), std::sin(angle)));
    }
    return points;
}

std::vector<Vec2> Arrow(Vec2 from, Vec2 direction, const Data::ZarnHeroSlot& skill) {
    constexpr float kTip = 0.6f;
    // A quarter turn from the direction, half the width long as long as the direction has length
    // 1.
    const Vec2 side = Vec2(-direction.y, direction.x) * (skill.lineWidth / 2);
    const Vec2 end = from + direction * skill.lineLength;
    // The tip reaches kTip beyond the skill's length: from the origin along (1, 0), with length 5
    // and width 1, the shoulders are at (5, ±0.5) and the tip at (5.6, 0).
    return {from + side, end + side, end + direction * kTip, end - side, from - side, from + side};
}

Handle<LineRenderer> NewLine(std::string name, Handle<Node> owner) {
    const auto line = Node::Create(std::move(name), owner)->Add<LineRenderer>();
    line->sortingOrder = kLineOrder;
    line->capVertices = 2;
    line->cornerVertices = 2;
    return line;
}

void SetLine(LineRenderer& line, const std::vector<Vec2>& outline, Color color, float width) {
    line.points.clear();
    for (const Vec2 point : outline) {
        line.points.push_back(BattleToWorld(point));
    }
    line.startColor = line.endColor = color;
    line.startWidth = line.endWidth = width;
}

}  // namespace

void AimPreview::Build(Handle<Node> owner) {
    constexpr int kFillOrder = 31990;
    ringLr_ = NewLine("~ZARN_AimRing", owner);
    shapeLr_ = NewLine("~ZARN_AimShape", owner);
    fillMr_ = Node::Create("~ZARN_AimFill", owner)
                  ->Add<MeshRenderer>(std::make_shared<Mesh>(), Material::DefaultSprite());
    fillMr_->sortingOrder = kFillOrder;
    ShowPreview(false);
}

void AimPreview::ShowPreview(bool on) {
    ringLr_->SetEnabled(on);
    shapeLr_->SetEnabled(on);
    fillMr_->SetEnabled(on);
}

void AimPreview::DrawPreview(const Sim::Unit& hero, const SkillAim& aim) {
    constexpr float kRingAlpha = 0.55f;
    constexpr float kRingWidthShare = 0.7f;
    const Vec2 position = ToVec(hero.position);
    // Followed before the skill is looked up, so the walk keeps up with the hero even when there
    // is nothing to draw.
    const Vec2 feet = walk_.Follow(position, Time::Delta(), Data::battleFrameRate);
    const Data::ZarnHeroSlot* skill = Combat::SlotOf(hero, aim.aimSlot);
    ShowPreview(skill != nullptr);
    if (skill == nullptr) {
        return;
    }
    const AimColors& colors = aim.aimCancel ? kCancelling : kAiming;
    const float width = ZARN_Vfx::CharH() * 0.035f;
    const bool onGround = Sim::IsAimedAtGround(skill->targetMode);
    const bool isUnderMouse = aim.aimFromMouse && aim.aimDist01 < 1;
    // The ring is centred on the smoothed feet, so the target is shifted by the same difference. A
    // mouse target short of full reach is left unshifted, at its ground point.
    const Vec2 target = aim.GroundPoint(hero, *skill) + (isUnderMouse ? Vec2(0) : feet - position);
    SetLine(*ringLr_, Circle(feet, onGround ? skill->castRange : skill->lineLength, /*sides=*/64),
            colors.line.WithAlpha(kRingAlpha), kRingWidthShare * width);
    SetLine(*shapeLr_,
            onGround ? Circle(target, skill->radius, /*sides=*/48)
                     : Arrow(feet, aim.Direction(), *skill),
            colors.line, width);
    FillShape(colors.fill);
}

/// A fan around the outline's middle.
void AimPreview::FillShape(Color color) {
    const std::vector<Vec3>& outline = shapeLr_->points;
    // The closing point is no corner of its own and must not count twice in the average. The
    // outline may not be empty, or the subtraction would wrap.
    const auto corners = static_cast<std::uint32_t>(outline.size() - 1);
    MeshData& mesh = fillMr_->mesh->Edit();
    mesh.Clear();
    mesh.positions.emplace_back(0);
    mesh.positions.insert(mesh.positions.end(), outline.begin(), outline.end());
    for (std::uint32_t corner = 0; corner < corners; ++corner) {
        mesh.positions.front() += outline[corner] / static_cast<float>(corners);
        // Vertex 0 is the middle, so outline point n is vertex n + 1. An arrow has 6 points and 5
        // corners; its last triangle is 0, 5, 6 and ends on the closing point. One fan is enough
        // because both shapes are convex.
        mesh.indices.insert(mesh.indices.end(), {0, corner + 1, corner + 2});
    }
    mesh.colors.assign(mesh.positions.size(), color);
}

}  // namespace Orvessa::Keepwright::Combat
