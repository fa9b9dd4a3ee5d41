#include "skills/scenery/wr_obj.hpp"

#include <algorithm>

#include "core/strings.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/react/world_react.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr float kUpright = 0.05f;  // degrees

struct LeafStain {
    float level;
    Color color;
    float strength;
};

/// The leaves' colour under their marks.
Color StainedLeaf(Color leaf, const WrLevels& levels) {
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

void TreeBend::Swing(float seconds) {
    constexpr float kSpring = 60;
    constexpr float kDamping = 6;
    constexpr float kMostDegrees = 18;
    bendV = (bendV - bend * (kSpring * seconds)) * std::exp(-kDamping * seconds);
    bend = ClampLength(bend + bendV * seconds, kMostDegrees);
}

bool TreeBend::IsStill() const {
    return Length(bend) < kUpright && Length(bendV) < kUpright;
}

Quat TreeBend::Lean(const Quat& parent) const {
    const float degrees = Length(bend);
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
            renderer->color = kWhite;
        }
    }
}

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
