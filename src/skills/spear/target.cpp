/*
 * Finds what a blow strikes and makes it answer. Tgt::FindTarget turns a point of the 2D view into
 * ground, cell and building, and Surface, Inside and Hit work from that result. Hit adds a React,
 * which shifts and squashes the model, and GlowAt adds Flashes, which tint the hero and the walls.
 * Both live in lists here until TickReacts and TickFlashes have run them to their end, where the
 * last step puts position, scale and tint back. NormalReact joins the steps for a normal attack.
 */
#include "skills/spear/target.hpp"

#include <algorithm>
#include <cmath>

#include "launch/option.hpp"
#include "skills/spear/counts.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fx_ground.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

/// Leans a building back and flattens it a little. Only the difference to the last frame is
/// applied, so that several on one building add up, and it stands as before once all have ended.
class React {
public:
    // A harder push also lasts longer: 0.035 m takes 0.195 s.
    React(Handle<Node> building, Vec3 direction, float metres)
        : t_(building), dir_(direction), s_(metres), life_(0.16f + metres) {}

    /// False once it has ended.
    bool Tick(float seconds) {
        if (!t_) {
            return false;
        }
        age_ += seconds;
        const float share = Clamp01(age_ / life_);
        // Rises and falls back, weaker towards the end. Halfway the swing is 0.8, so a push of
        // 0.035 m shifts by 0.028 m and scales the height by 0.986. The plain 0 at the end makes
        // the last Apply undo the rest exactly.
        const float swing = share < 1 ? std::sin(kPi * share) * (1 - 0.4f * share) : 0;
        Apply(dir_ * (s_ * swing), 1 - 0.5f * s_ * swing);
        return share < 1;
    }

private:
    void Apply(Vec3 offset, float height) {
        t_->SetPosition(t_->Position() + offset - std::exchange(appliedP_, offset));
        Vec3 scale = t_->LocalScale();
        // A ratio, so squashes of several blows multiply and cancel out. The height must not reach
        // 0, as the next step divides by it.
        scale.y *= height / std::exchange(appliedS_, height);
        t_->SetLocalScale(scale);
    }

    Handle<Node> t_;
    Vec3 dir_;
    float s_;
    float life_;
    float age_ = 0;
    Vec3 appliedP_{0};
    float appliedS_ = 1;
};

std::vector<React> reacts;

/// Blows of the spear make the hero and the building flash.
constexpr OnUnlessZero Flashes{"-zarntvvfxglow"};

constexpr Color WARM{1.35f, 1.12f, 0.8f, 1};  // multiplies the colours

/// A flash of who strikes or is struck. It multiplies the renderers' own tints, so those may change
/// meanwhile.
struct Flash {
    // GlowAt fills either the hero or the building with its walls; the site itself only tells
    // whether that building still flashes.
    Handle<ZARN_Char3D> h{};
    Handle<Node> site{};
    std::vector<Handle<Renderer>> rs{};
    float life = 0;
    float a = 0;
    float t = 0;

    /// False once it has ended, and everything has its own colour.
    bool Tick(float seconds) {
        t += seconds;
        const float left = 1 - Clamp01(t / life);
        // Fades with the square of the time left: at half life and full strength a quarter of WARM
        // remains, so red is 1.0875. At the end the tint is white, which restores the colours
        // before the flash is dropped.
        const Color tint = Lerp(kWhite, WARM, a * left * left);
        if (h) {
            h->Rig().card.SetQuadTint(tint);
        }
        for (const Handle<Renderer>& renderer : rs) {
            if (renderer) {
                renderer->color = tint;
            }
        }
        return left > 0;
    }
};

std::vector<Flash> flashes;

// The site must exist. Only renderers with the lit shader are kept; the missing material is ruled
// out before its shader is asked for.
std::vector<Handle<Renderer>> WallsOf(Handle<Node> site) {
    std::vector<Handle<Renderer>> walls = site->GetAllInTree<Renderer>();
    std::erase_if(walls, [](const Handle<Renderer>& renderer) {
        const Ref<Material> material = renderer->GetMaterial();
        return !material || material->GetShader()->Name() != kLitShaderName;
    });
    return walls;
}

}  // namespace

Tgt Tgt::FindTarget(Vec3 point) {
    const std::optional<Vec3> ground = FxGround::ToFlat(point);
    if (!ground) {
        return {};
    }
    // A building stands on the very corner of its first cell.
    constexpr float kRounding = 0.01f;
    // A corner at exactly 3 cells may come out as 2.9999 and would fall into cell 2; with the 0.01
    // added it is floored to 3.
    const Vec3 cells = *ground / ZARN_World3D::Mpc() + kRounding;
    const Int2 cell(FloorToInt(cells.x), FloorToInt(cells.z));
    const std::vector<Site>& sites = ZARN_W3DCity::Sites();
    const auto struck = std::ranges::find_if(sites, [cell](const Site& site) {
        return !site.decor && site.go && site.foot.Contains(cell);
    });
    if (struck == sites.end()) {
        // Bare ground is a valid target as well, but its site stays empty, so Hit leaves it alone.
        return {.ok = true, .ground = *ground, .foot = {.xMin = cell.x, .yMin = cell.y}};
    }
    return {.ok = true,
            .ground = *ground,
            .foot = struck->foot,
            .site = struck->go,
            .type = struck->type};
}

// From cells to metres. The rectangle's y is the world's z.
Rect Tgt::Area() const {
    const float cellSize = ZARN_World3D::Mpc();
    const Rect cells = foot.Area();
    return Rect::Between(cells.Min() * cellSize, cells.Max() * cellSize);
}

bool Tgt::Inside(Vec3 point) const {
    const Rect area = Area();
    return ok && area.x < point.x && point.x < area.Right() && area.y < point.z &&
           point.z < area.Top();
}

Vec3 Tgt::Surface(Vec3 from, float height) const {
    constexpr float kOutside = 0.12f;  // metres
    const Rect area = Area();
    // With an area from 0 to 4 both ways, a point at x 6, z 2 gives the edge x 4, z 2 and so the
    // result x 4.12. From within, edge and point coincide and nothing is added.
    const Vec3 edge(std::clamp(from.x, area.x, area.Right()), height,
                    std::clamp(from.z, area.y, area.Top()));
    return edge + Normalized(Vec3(from.x - edge.x, 0, from.z - edge.z)) * kOutside;
}

void Tgt::Hit(Vec3 direction, float metres) const {
    // Only the level part counts, so a blow straight down moves nothing.
    const Vec3 level = Normalized(Vec3(direction.x, 0, direction.z));
    if (site && level != Vec3(0)) {
        reacts.emplace_back(site, level, metres);
        ++counts.Reacts;
    }
}

void TickReacts(float seconds) {
    std::erase_if(reacts, [seconds](React& react) { return !react.Tick(seconds); });
}

bool AnyReacts() {
    return !reacts.empty();
}

void GlowAt(Handle<ZARN_Char3D> hero, const Tgt& target, float strength) {
    if (!Flashes()) {
        return;
    }
    if (hero) {
        // Tints are set and not multiplied into each other, so overlapping flashes of one hero do
        // not add up.
        flashes.push_back({.h = hero, .life = 0.16f, .a = 0.8f * strength});
    }
    if (target.site) {
        if (std::ranges::count(flashes, target.site, &Flash::site) > 0) {
            return;
        }
        flashes.push_back(
            {.site = target.site, .rs = WallsOf(target.site), .life = 0.18f, .a = strength});
    }
    ++counts.Glows;
}

void TickFlashes(float seconds) {
    std::erase_if(flashes, [seconds](Flash& flash) { return !flash.Tick(seconds); });
}

// The hero must not be null. The push goes from the feet towards the struck point.
void NormalReact(Handle<ZARN_Char3D> hero, Vec3 point) {
    const Tgt target = Tgt::FindTarget(point);
    const std::optional<Vec3> feet = FxGround::ToFlat(hero->GetNode()->Position());
    if (!feet || !target.ok) {
        return;
    }
    target.Hit(target.ground - *feet, 0.035f);
    GlowAt(hero, target, 0.45f);
    ++counts.NormalReacts;
}

}  // namespace Orvessa::Keepwright::SpearSect
