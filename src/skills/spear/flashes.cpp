/*
 * Tints a hero and the lit walls of a building warm, and lets them fade back to white. GlowAt puts
 * the hero and the building into one shared list as separate flashes with their own lives, and
 * TickFlashes ages that list and drops what has ended. NormalReact is the way in for a plain
 * attack: it finds the target, shakes it and then calls GlowAt.
 */
#include "skills/spear/flashes.hpp"

#include <algorithm>

#include "launch/option.hpp"
#include "skills/spear/counts.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

/// Blows of the spear make the hero and the building flash.
constexpr OnUnlessZero Flashes{"-zarntvvfxglow"};

constexpr Color WARM{1.35f, 1.12f, 0.8f, 1};  // multiplies the colours

/// It tints by what multiplies the renderers' own tints, so those may change meanwhile.
struct Flash {
    Handle<ZARN_Char3D> h{};
    Handle<Node> site{};
    std::vector<Handle<Renderer>> rs{};
    float life = 0;
    float a = 0;
    float t = 0;

    /// False once it has ended, and everything has its own colour.
    bool Tick(float seconds) {
        t += seconds;
        // Falls with the square of what is left: at half its life a flash of strength 0.45 has
        // 0.45 * 0.25 = 0.11 of the warm tint. From the end of its life on this is 0, so the last
        // tick writes pure white before the flash is erased.
        const float left = 1 - Clamp01(t / life);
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

std::vector<Handle<Renderer>> WallsOf(Handle<Node> site) {
    std::vector<Handle<Renderer>> walls = site->GetAllInTree<Renderer>();
    // Keeps only renderers with the lit shader. The test for a missing material must come first,
    // as the other one reads through it.
    std::erase_if(walls, [](const Handle<Renderer>& renderer) {
        const Ref<Material> material = renderer->GetMaterial();
        return !material || material->GetShader()->Name() != kLitShaderName;
    });
    return walls;
}

}  // namespace

void GlowAt(Handle<ZARN_Char3D> hero, const Tgt& target, float strength) {
    if (!Flashes()) {
        return;
    }
    if (hero) {
        flashes.push_back({.h = hero, .life = 0.16f, .a = 0.8f * strength});
    }
    if (target.site) {
        // Flashes of heroes have no site, so they never match here. The return also skips the
        // count below.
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

void NormalReact(Handle<ZARN_Char3D> hero, Vec3 point) {
    const Tgt target = Tgt::FindTarget(point);
    // The hero must exist here, unlike in GlowAt.
    const std::optional<Vec3> feet = ZARN_World3D::To3D(hero->GetNode()->Position());
    if (!feet || !target.ok) {
        return;
    }
    target.Hit(target.ground - *feet, 0.035f);
    GlowAt(hero, target, 0.45f);
    ++counts.NormalReacts;
}

}  // namespace Orvessa::Keepwright::SpearSect
