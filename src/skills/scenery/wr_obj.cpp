/*
 * Turns blows into levels, lets them decay frame by frame and shows them on one node. Blows enter
 * through `WrApplyElement` and `TreeBend::Push`; `Tick` then fades the levels and swings the tree,
 * and `WrWrite` passes the levels to the walls' shaders and the leaves' colour. `Tick` turns the
 * tree at once but writes no colour, so a changed mark shows only after `WrWrite`. The renderers
 * and the upright pose are taken once, when a `WrObj` is built.
 */
#include "skills/scenery/wr_obj.hpp"

#include <algorithm>

#include "core/strings.hpp"
#include "world3d/world_parts.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr float kFrostHolds = 2.5f;   // seconds
constexpr float kMarksHold = 6.0f;    // scorch and cracks, after the last blow
constexpr float kMarksFade = 0.035f;  // a second

// A level already above `most` is pulled down to it, so a caller whose cap may lie below the level
// passes the larger of the two.
void Raise(float& level, float by, float most) {
    level = std::min(most, level + by);
}

void Lower(float& level, float by, float least = 0) {
    level = std::max(least, level - by);
}

constexpr float kUpright = 0.05f;  // degrees

struct LeafStain {
    float level;
    Color color;
    float strength;
};

/// The leaves' colour under their marks.
Color StainedLeaf(Color leaf, const WrLevels& levels) {
    // Later stains cover earlier ones, so dust lies on top. With the caps in `WrApplyElement` no
    // blend reaches 1: scorch at 0.7 gives 0.98, and frost at 0.45 gives 0.36.
    const LeafStain stains[] = {{levels.scorch, {0.3f, 0.2f, 0.1f}, 1.4f},
                                {levels.frost, {0.88f, 0.95f, 1.05f}, 0.8f},
                                {levels.poison, {0.78f, 0.8f, 0.2f}, 1.3f},
                                {levels.dust, {0.62f, 0.56f, 0.44f}, 0.7f}};
    for (const LeafStain& stain : stains) {
        leaf = Lerp(leaf, stain.color, stain.strength * stain.level);
    }
    return leaf.Shaded(1 - 0.25f * levels.wet);
}

}  // namespace

void WrLevels::WrApplyElement(WorldImpact::El element, float weight, SceneryKind kind) {
    using enum WorldImpact::El;
    tHit = 0;
    switch (element) {
        case HOA:
            // Frost and water go first, since the scorch depends on the water left. At weight 1,
            // wet 0.5 falls to 0.1 and scorch gains 0.2; wet 0.7 falls to 0.3, and scorch gains
            // only 0.08.
            Lower(frost, 0.6f * weight);
            Lower(wet, 0.4f * weight);
            Raise(scorch, 0.2f * weight * (wet > 0.2f ? 0.4f : 1),
                  std::max(scorch, kind == SceneryKind::Stone ? 0.45f : 0.7f));
            break;
        case BANG:
            frostHold = kFrostHolds;
            Lower(scorch, 0.05f * weight);
            Raise(frost, 0.16f * weight, 0.45f);
            break;
        case THUY:
            Raise(wet, 0.4f * weight, 1);
            break;
        case DOC:
            Raise(poison, 0.24f * weight, 0.7f);
            break;
        case KIM:
            Raise(crack, 0.25f * weight, 1);
            break;
        case THO:
            // Earth cracks little, but it closes no crack either.
            Raise(crack, 0.06f * weight, std::max(crack, 0.35f));
            Raise(dust, 0.38f * weight, 0.85f);
            break;
        case LOI:
            // Fire may have left wood at 0.7, above lightning's own 0.6. The larger cap keeps the
            // blow from lightening that scorch.
            Raise(scorch, 0.12f * weight, std::max(scorch, 0.6f));
            Raise(crack, 0.08f * weight, 1);
            break;
    }
}

void WrLevels::CrackAtLeast(float level) {
    // The floor may also drop, for instance after a repair. The crack then stays as it is until
    // `Fade` lowers it to the new floor.
    crackHp = level;
    crack = std::max(crack, level);
}

bool WrLevels::Melt(float seconds) {
    constexpr float kMelts = 0.12f;  // a second
    constexpr float kDrops = 25;     // from a full frost
    if (frostHold > 0) {
        frostHold -= seconds;
        return false;
    }
    const float before = frost;
    Lower(frost, kMelts * seconds);
    // Melting 0.12 of frost a second adds 0.108 of water, more than the 0.07 that dries, so a
    // thawing thing grows wetter.
    Raise(wet, 0.9f * (before - frost), 1);
    // A drop falls whenever frost passes a multiple of 0.04. From 0.45 that makes 11 drops in 3.75
    // seconds; a long frame that passes several still reports one.
    return std::floor(kDrops * before) != std::floor(kDrops * frost);
}

bool WrLevels::Fade(float seconds) {
    const bool drips = frost > 0 && Melt(seconds);
    Lower(wet, 0.07f * seconds);
    Lower(dust, 0.06f * seconds);
    Lower(poison, 0.03f * seconds);
    if (tHit > kMarksHold) {
        Lower(scorch, kMarksFade * seconds);
        Lower(crack, kMarksFade * seconds, crackHp);
    }
    tHit += seconds;
    return drips;
}

void TreeBend::Swing(float seconds) {
    constexpr float kSpring = 60;
    constexpr float kDamping = 6;
    constexpr float kMostDegrees = 18;
    // The speed changes first and then moves the bend, which keeps the spring steady at usual
    // frame times. The exponential damps alike at any frame rate.
    bendV = (bendV - bend * (kSpring * seconds)) * std::exp(-kDamping * seconds);
    bend = ClampLength(bend + bendV * seconds, kMostDegrees);
}

bool TreeBend::IsStill() const {
    // Both must be small: a tree that swings through upright has no bend for a moment, but plenty
    // of speed.
    return Length(bend) < kUpright && Length(bendV) < kUpright;
}

Quat TreeBend::Lean(const Quat& parent) const {
    const float degrees = Length(bend);
    // The axis is turned from world space into the parent's, where local rotations apply. Below
    // the threshold there is no direction worth normalizing. `IsStill` uses the same threshold, so
    // the last swing leaves exactly the upright pose.
    return degrees > kUpright ? AngleAxis(degrees, Inverse(parent) * Normalized(Cross(kUp, bend)))
                              : Quat();
}

WrObj::WrObj(Handle<Node> node, SceneryKind material)
    : go(node), mat(material), baseRot_(node->LocalRotation()) {
    for (const Handle<Renderer>& renderer : node->GetAllInTree<Renderer>(Inactive::Include)) {
        const Ref<Material> first = renderer->GetMaterial();
        const std::string name = first ? first->GetShader()->Name() : "";
        if (name == kLitShaderName) {
            lit_.push_back(renderer);
        } else if (Strings::Contains(name, "Foliage")) {
            leaf_.push_back(renderer);
        }
    }
    if (!leaf_.empty()) {
        const Ref<Material> leaves = leaf_.front()->GetMaterial();
        // The first leaf renderer speaks for all: `ShowOnLeaves` divides by this one colour.
        leaf0_ = leaves->Has(kMainColor) ? leaves->GetColor(kMainColor) : kWhite;
    }
}

bool WrObj::Tick(float seconds) {
    const bool drips = levels.Fade(seconds);
    if (mat == SceneryKind::Tree && !bend.IsStill()) {
        bend.Swing(seconds);
        const Handle<Node> parent = go->Parent();
        go->SetLocalRotation(bend.Lean(parent ? parent->Rotation() : Quat()) * baseRot_);
    }
    return drips;
}

void WrObj::WrWrite() {
    const Look look{.burn = levels.scorch, .react = levels.React()};
    // `written_` starts at zero, so an object without marks is never written to.
    if (look == written_) {
        return;
    }
    written_ = look;
    ++ZARN_WorldReact::StateWrites;
    ShowOnWalls(look);
    ShowOnLeaves();
}

void WrObj::ShowOnWalls(const Look& look) const {
    for (const Handle<Renderer>& renderer : lit_) {
        if (renderer) {
            // What a fire has charred stays so.
            Properties& shown = renderer->Overrides();
            // The larger value wins, so the wall stays burnt while `scorch` itself fades.
            shown.SetFloat("_Burn", std::max(shown.GetFloat("_Burn"), look.burn));
            shown.SetVector("_React", look.react);
        }
    }
}

void WrObj::ShowOnLeaves() const {
    // By the renderer's colour, which multiplies the material's: trees go on sharing their draws.
    const Color leaf = StainedLeaf(leaf0_, levels);
    for (const Handle<Renderer>& renderer : leaf_) {
        if (renderer) {
            // The quotient undoes the material's own colour. Where that is 0.5 and 0.3 is wanted,
            // 0.6 is written, and 0.5 times 0.6 shows 0.3.
            renderer->color = {leaf.r / leaf0_.r, leaf.g / leaf0_.g, leaf.b / leaf0_.b};
        }
    }
}

void WrObj::Restore() const {
    if (!go || mat != SceneryKind::Tree) {
        return;
    }
    go->SetLocalRotation(baseRot_);
    for (const Handle<Renderer>& renderer : leaf_) {
        if (renderer) {
            // White multiplies by 1, which brings back the material's own colour.
            renderer->color = kWhite;
        }
    }
}

// Finds the words anywhere in the type. Everything else, even an empty type, counts as wood; trees
// are never told apart here.
SceneryKind WrMaterial(const Site& site) {
    constexpr std::string_view kStone[] = {"MINE",  "QUARRY", "TOWER",
                                           "STONE", "FORGE",  "BLACKSMITH"};
    const bool isStone = std::ranges::any_of(
        kStone, [&site](std::string_view word) { return Strings::Contains(site.type, word); });
    return isStone ? SceneryKind::Stone : SceneryKind::Wood;
}

Bounds WrBounds(Handle<Node> node) {
    return ShownBounds(node).value_or(Bounds{node->Position(), Vec3(0.5f)});
}

}  // namespace Orvessa::Keepwright::Skills
