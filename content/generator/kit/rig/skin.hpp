// A body being modelled around the skeleton at rest.
#pragma once

#include <map>

#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/rig/skeleton.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// How round things are. A rider leaves triangles for his horse; a hero is seen close up.
enum class Detail { Rider, Troop, Hero };

/// A level cut through a trunk or a head: a rectangle with its corners rounded off.
struct Section {
    float y = 0;
    glm::vec2 half{0};  ///< half its width and depth
    float z = 0;
    float tilt = 0;  ///< how much higher its front is than its middle
};

/// Hands out builders in the model's frame, each for shapes that the bones move in one way.
class Skin {
public:
    explicit Skin(Detail detail, const Skeleton& skeleton = Humanoid())
        : detail_(detail), skeleton_(skeleton) {}

    /// Rigid on one bone.
    Builder On(int bone) { return Builder(parts_[{Rule::Rigid, bone}]); }
    /// Rigid on the head, with the origin in its middle. Heads and what they wear are modelled 0.28
    /// tall and then made small, or a crowd would be a field of hats.
    Builder OnHead() { return On(Head).At({.at = {0, 0.865f, 0}, .scale = 0.68f}); }
    /// On a hanging bone and the next, bending at the joint between them.
    Builder Limb(int upper) { return Builder(parts_[{Rule::Limb, upper}]); }
    /// Bending with the spine.
    Builder Trunk() { return Builder(parts_[{Rule::Trunk, Hips}]); }
    /// Hanging from the hips, and draped over the legs.
    Builder Skirt() { return Builder(parts_[{Rule::Skirt, Hips}]); }

    bool IsFine() const { return detail_ == Detail::Hero; }
    bool IsCoarse() const { return detail_ == Detail::Rider; }
    /// For limbs and other thin things.
    int Sides() const { return IsFine() ? 8 : IsCoarse() ? 4 : 5; }

    /// A smooth skin over sections, from the foot up.
    void Tube(const Builder& on, const std::vector<Section>& sections, const Finish& finish) const;
    /// The inside of such a skin, for an opening that a fallen figure shows.
    void Lining(const Builder& on, std::vector<Section> sections, const Finish& finish) const;
    /// A smooth ball.
    void Ball(const Builder& on, glm::vec3 at, glm::vec3 radii, const Finish& finish) const;

    /// Every shape, with its vertices bound.
    Mesh Bound() const;

private:
    enum class Rule { Rigid, Limb, Trunk, Skirt };

    Binding Bind(Rule rule, int bone, glm::vec3 point) const;
    Binding Drape(glm::vec3 point) const;

    Detail detail_;
    const Skeleton& skeleton_;
    std::map<std::pair<Rule, int>, Mesh> parts_;
};

/// The builder and its mirror image, for things that come in pairs. The right one is first.
std::array<Builder, 2> BothSides(const Builder& on);

/// A convex polygon that faces +z, whichever way its corners run.
void Patch(const Builder& on, Points corners, const Finish& finish);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
