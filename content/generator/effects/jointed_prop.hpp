// A model whose parts turn about joints, for effects that move it by clips.
#pragma once

#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content::Models {

class JointedProp {
public:
    /// A joint at that point of the model; `parent` is an earlier one.
    int Joint(std::string name, glm::vec3 at, std::optional<int> parent = {});
    /// What is built there turns with the joint. Points are the model's.
    void Attach(int joint, const Mesh& part);

    /// How a joint is turned, and moved from its place, at a share of a clip, 0..1.
    using Turn = std::function<Placement(float share)>;
    struct Motion {
        int joint = 0;
        Turn turn;
    };
    void Clip(std::string name, float seconds, bool loops, const std::vector<Motion>& motions);

    Bytes File() const;

private:
    Figures::Skeleton skeleton_;
    Mesh body_;
    std::vector<Animation> clips_;
};

}  // namespace Orvessa::Keepwright::Content::Models
