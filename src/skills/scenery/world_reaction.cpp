/*
 * Turns each blow into lasting marks on the town. WrImpact finds the buildings and trees within
 * reach, raises their levels and throws off chips and leaves, then marks the ground and plays a
 * sound. TickWorldReact carries on from there: it advances every marked object and, ten times a
 * second at most, cracks damaged buildings and writes the levels out. Both work on wrObjs, which
 * gains an entry when an object is first struck or found damaged and is emptied by WrReset.
 */
#include "skills/scenery/world_reaction.hpp"

#include <map>

#include "heroes/blade/blade_layer.hpp"
#include "services/audio/audio_mix.hpp"
#include "skills/nga_mi/frost.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/scenery/bursts.hpp"
#include "skills/scenery/cells.hpp"
#include "skills/scenery/ground_marks.hpp"
#include "skills/skill_bench.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

using El = WorldImpact::El;
using Force = WorldImpact::Force;

constexpr float kScanSeconds = 0.1f;

std::map<Handle<Node>, WrObj> wrObjs;
float wrTick = 0;

float WrForce(Force force) {
    // Indexed by the force, so the four values must stay in the order of the enum.
    constexpr float kStrengths[] = {0.35f, 0.7f, 1, 1.4f};
    return kStrengths[static_cast<int>(force)];
}

WrObj& WrGet(Handle<Node> node, SceneryKind material) {
    // An object already in the map is returned as it is, with its levels and its first material;
    // `material` counts only for a new entry.
    return wrObjs.try_emplace(node, node, material).first->second;
}

float LevelDistance(Vec3 a, Vec3 b) {
    return Length(Vec2(a.x - b.x, a.z - b.z));
}

Vec3 ClosestPoint(const Bounds& box, Vec3 to) {
    return glm::clamp(to, box.Min(), box.Max());
}

void WrStrike(WrObj& object, El element, float weight) {
    // Asked before the levels change, because fire itself lowers frost and wet and could leave
    // nothing damp to steam.
    if (element == El::HOA && object.levels.IsDamp()) {
        WrSteam(object);
    }
    object.levels.WrApplyElement(element, weight, object.mat);
}

/// What a blow has met.
struct Struck {
    Vec3 ground{0};  ///< in front of the nearest building
    bool stone = false;
    bool wood = false;
};

/// Of the face that the blow has come to.
Vec3 FootOfFace(const Bounds& box, const WorldImpact& impact) {
    constexpr float kFrom = 8;
    // Steps 8 m back against the blow, then clamps into the box, which lands on the side the blow
    // came from even if it hit inside. For a box from x = 2 to 4 and a blow at 2.5 with direction
    // +x of length 1, -5.5 is clamped to 2.
    return ClosestPoint(box, Gd(impact.position, box.Min().y + 0.05f) - impact.direction * kFrom);
}

Struck StrikeBuildings(const WorldImpact& impact, float strength, float reach) {
    constexpr float kLeastShare = 0.15f;
    constexpr float kLowest = 0.3f;  // metres at which chips fly off
    constexpr float kInFront = 0.3f;
    const Vec3 at = impact.position;
    Struck struck{.ground = at};
    float nearest = std::numeric_limits<float>::max();
    for (const Site& site : ZARN_W3DCity::LiveObjects()) {
        const Bounds box = WrBounds(site.go);
        const Vec3 closest = ClosestPoint(box, Gd(at, box.center.y));
        // Height is left out, so a blow above or below a building counts as if level with it;
        // inside its outline the distance is 0.
        const float away = LevelDistance(closest, at);
        if (away > reach) {
            continue;
        }
        WrObj& object = WrGet(site.go, WrMaterial(site));
        (object.mat == SceneryKind::Stone ? struck.stone : struck.wood) = true;
        const Vec3 foot = FootOfFace(box, impact);
        // Several buildings may be struck, but the ground mark goes before the one whose foot is
        // nearest. If none is, it stays at the blow.
        if (const float gap = LevelDistance(foot, at); gap < nearest) {
            nearest = gap;
            struck.ground = foot - impact.direction * kInFront;
        }
        // With a reach of 1.5 and a distance of 1.4 the share would be 0.07, but any building
        // within reach gets at least 0.15.
        const float weight = strength * std::max(1 - away / reach, kLeastShare);
        WrStrike(object, impact.element, weight);
        // At most 0.6 above the blow and not over the roof, yet never below 0.3, even for a lower
        // box.
        const float height = std::max(std::min(at.y + 0.6f, box.Max().y), kLowest);
        WrMaterialBurst(object, impact, weight, Gd(closest, height));
    }
    return struck;
}

void StrikeTrees(const WorldImpact& impact, float strength, float reach) {
    constexpr float kPush = 55;  // degrees a second
    constexpr float kCrownHeight = 1.6f;
    constexpr float kAtTheTrunk = 0.05f;
    for (const Handle<Node>& tree : ZARN_W3DCity::VegGos()) {
        // A tree that is gone gets a distance just beyond the reach, so the same test skips it.
        const float away = tree ? LevelDistance(tree->Position(), impact.position) : reach + 1;
        if (away > reach) {
            continue;
        }
        // Unlike for buildings there is no least share: at the edge of the reach the push falls to
        // nothing.
        const float weight = strength * (1 - away / reach);
        // Dividing by the distance gives a unit vector away from the blow. Almost at the trunk
        // that would divide by nearly zero, so the blow's own direction is used.
        const Vec3 outward = away > kAtTheTrunk ? Gd(tree->Position() - impact.position, 0) / away
                                                : impact.direction;
        WrObj& object = WrGet(tree, SceneryKind::Tree);
        object.bend.Push(outward * (weight * kPush));
        WrStrike(object, impact.element, 0.8f * weight);
        ShedLeaves(impact.element, tree->Position() + kUp * kCrownHeight, outward, weight);
    }
}

void PlaySound(const WorldImpact& impact, const Struck& struck, float strength) {
    constexpr float kLightOnesHeard = 0.35f;
    const bool isMetal = impact.element == El::KIM;
    // Stone wins over wood when both were struck, and either over metal; a blow of another element
    // that meets no building stays silent.
    const char* name = struck.stone  ? "elem_tho"
                       : struck.wood ? "elem_moc"
                       : isMetal     ? "elem_kim"
                                     : nullptr;
    if (name != nullptr &&
        (impact.force != Force::LIGHT || Random::Shared().Chance(kLightOnesHeard))) {
        ZARN_AudioMix::Event(name, ZARN_World3D::To2D(impact.position), ZarnPrio::Nearby,
                             0.25f * strength + 0.35f);
    }
}

/// How far a building's damage cracks it.
float CracksAt(float health) {
    if (health < 0.25f) {
        return 0.85f;
    }
    if (health < 0.5f) {
        return 0.55f;
    }
    return health < 0.75f ? 0.25f : 0.08f;
}

void CrackDamagedBuildings() {
    constexpr float kWhole = 0.999f;
    constexpr float kRuinous = 0.25f;
    for (const Site& site : ZARN_W3DCity::LiveObjects()) {
        // Skips buildings at zero and those practically whole, so that looking at an unharmed one
        // makes no entry in the map.
        const float health = site.Hp01();
        if (health <= 0 || health >= kWhole) {
            continue;
        }
        WrObj& object = WrGet(site.go, WrMaterial(site));
        object.levels.CrackAtLeast(CracksAt(health));
        if (health >= kRuinous) {
            continue;
        }
        // This runs once per scan, not per frame, so the timer drops by the scan's length. Ruinous
        // buildings thus shed debris every 0.8 to 1.6 s.
        object.debrisT -= kScanSeconds;
        if (object.debrisT <= 0) {
            object.debrisT = Roll(0.8f, 1.6f)();
            WrDebrisFall(object);
        }
    }
}

}  // namespace

WorldHooks::SceneryCounts WrImpact(const WorldImpact& impact) {
    if (AtlasSheet::Of(TN_ATLAS) == nullptr) {
        return {};
    }
    ZARN_SkillBench::Ensure();
    if (BladeLayer::RND01()) {
        RndSurfaceEvent(impact.element, Gd(impact.position), std::max(impact.radius, 0.6f));
    }
    const float strength = WrForce(impact.force);
    // A radius of 0.5 is raised to 0.9 and gives a reach of 1.5. Trees feel the blow further out:
    // at strength 1.4 their reach is 3.6.
    const float reach = std::max(impact.radius, 0.9f) + 0.6f;
    // Must come before the ground mark and the sound, which need the place and the materials it
    // finds.
    const Struck struck = StrikeBuildings(impact, strength, reach);
    StrikeTrees(impact, strength, reach + 1.5f * strength);
    WrGround(impact, strength, struck.ground);
    PlaySound(impact, struck, strength);
    return {.objects = WrObjCount(), .decals = WrActiveDecals()};
}

void TickWorldReact(float seconds) {
    if (!ZARN_WorldReact::On()) {
        return;
    }
    if (BladeLayer::RND01()) {
        ZARN_RndSurface::Tick(seconds);
    }
    wrTick -= seconds;
    const bool isDue = wrTick <= 0;
    if (isDue) {
        wrTick = kScanSeconds;
        // Runs before the loop below, so new cracks are written out in the same frame.
        CrackDamagedBuildings();
    }
    for (auto& [node, object] : wrObjs) {
        if (!node) {
            continue;
        }
        if (object.Tick(seconds)) {
            WrDrip(object);
        }
        // Levels move every frame, but are written out only on a scan, which saves work when many
        // objects are marked.
        if (isDue) {
            object.WrWrite();
        }
    }
}

void WrReset() {
    for (const auto& [node, object] : wrObjs) {
        // Each object is restored while its entry still exists; clearing the map first would lose
        // what Restore works on.
        object.Restore();
    }
    wrObjs.clear();
    ClearDecals();
}

int WrObjCount() {
    return Count(wrObjs);
}

}  // namespace Orvessa::Keepwright::Skills
