#include "content/generator/kit/rig/skeleton.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

/// Adds joints that each hang from the one before, given for the right side.
void AddChain(Skeleton& skeleton, const std::string& side, int parent,
              const std::vector<std::pair<std::string, glm::vec3>>& joints) {
    const glm::vec3 mirror(side == "Left" ? -1 : 1, 1, 1);
    for (const auto& [name, at] : joints) {
        skeleton.push_back({.name = side + name, .parent = parent, .at = at * mirror});
        parent = Count(skeleton) - 1;
    }
}

Skeleton MakeHumanoid() {
    Skeleton skeleton = {{.name = "Hips", .at = {0, 0.46f, 0}}};
    AddChain(skeleton, "", Hips,
             {{"Spine", {0, 0.5f, 0}},
              {"Spine1", {0, 0.57f, 0}},
              {"Spine2", {0, 0.64f, 0}},
              {"Neck", {0, 0.75f, 0}},
              {"Head", {0, 0.79f, 0}},
              {"HeadTop_End", {0, 0.96f, 0}}});
    for (const char* side : {"Left", "Right"}) {
        AddChain(skeleton, side, Spine2,
                 {{"Shoulder", {0.05f, 0.715f, 0}},
                  {"Arm", {0.16f, 0.705f, 0}},
                  {"ForeArm", {0.16f, 0.555f, 0}},
                  {"Hand", {0.16f, 0.415f, 0}},
                  {"HandMiddle1", {0.16f, 0.345f, 0}}});
    }
    AddChain(skeleton, "Right", RightHand, {{"HandIndex1", {0.16f, 0.35f, 0.025f}}});
    AddChain(skeleton, "Right", RightHand, {{"HandPinky1", {0.16f, 0.35f, -0.025f}}});
    for (const char* side : {"Left", "Right"}) {
        AddChain(skeleton, side, Hips,
                 {{"UpLeg", {0.068f, 0.44f, 0}},
                  {"Leg", {0.068f, 0.25f, 0}},
                  {"Foot", {0.068f, 0.06f, 0}},
                  {"ToeBase", {0.068f, 0.015f, 0.085f}},
                  {"Toe_End", {0.068f, 0.015f, 0.115f}}});
    }
    return skeleton;
}

/// Turns a hanging bone to run along `direction`, with its x axis on the hinge.
glm::quat Pointing(glm::vec3 direction, glm::vec3 hinge) {
    const glm::vec3 up = -glm::normalize(direction);
    return glm::quat_cast(glm::mat3(hinge, up, glm::cross(hinge, up)));
}

}  // namespace

const Skeleton& Humanoid() {
    static const Skeleton skeleton = MakeHumanoid();
    return skeleton;
}

void Attach(const Skeleton& skeleton, Posture& posture, int joint, glm::quat rotation) {
    const int parent = skeleton[joint].parent.value();
    posture[joint] = {.at = posture[parent] * (skeleton[joint].at - skeleton[parent].at),
                      .rotation = rotation};
}

void Reach(const Skeleton& skeleton, Posture& posture, const Limb& limb) {
    const int middle = limb.root + 1;
    const int last = limb.root + 2;
    const float upper = glm::distance(skeleton[limb.root].at, skeleton[middle].at);
    const float lower = glm::distance(skeleton[middle].at, skeleton[last].at);
    Attach(skeleton, posture, limb.root, {});
    const glm::vec3 way = limb.end.at - posture[limb.root].at;
    const glm::vec3 along = glm::normalize(way);
    const float span = Clamp(glm::length(way), upper / 4, upper + lower);
    const glm::vec3 outward =
        glm::normalize(limb.bendToward - along * glm::dot(limb.bendToward, along));

    // The law of cosines gives how far along the way the middle joint lies.
    const float ahead = (span * span + upper * upper - lower * lower) / (2 * span);
    const float aside = std::sqrt(std::max(upper * upper - ahead * ahead, 0.0f));
    const glm::vec3 toMiddle = along * ahead + outward * aside;
    const glm::vec3 hinge = glm::cross(limb.elbow ? along : -along, outward);
    posture[limb.root].rotation = Pointing(toMiddle, hinge);
    Attach(skeleton, posture, middle, Pointing(along * span - toMiddle, hinge));
    Attach(skeleton, posture, last, limb.end.rotation);
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
