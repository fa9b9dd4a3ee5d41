// Keyed motion for the nodes of a model.
#pragma once

#include <array>
#include <vector>

#include "engine/assets/resource_kind.hpp"
#include "engine/math/rotation.hpp"

namespace Orvessa {

/// Empty when the clip leaves the value alone. Otherwise one value for each time.
template <class Value>
struct Keyframes {
    std::vector<float> times;  ///< seconds, never falling
    std::vector<Value> values;
    bool stepped = false;  ///< holds each value until the next, instead of blending
};

/// The local pose of one node over time.
struct BoneTrack {
    std::string path;  ///< below the model's root, as `Node::Find` takes it
    Keyframes<Vec3> position;
    Keyframes<Quat> rotation;
    Keyframes<Vec3> scale;
};

/// Bound by path, so it plays on any model with the same skeleton. `LoadAll<AnimationClip>` of a
/// model's path gives that model's clips.
class AnimationClip : public Asset {
public:
    static constexpr std::array kExtensions{".glb"};
    static std::vector<Ref<AnimationClip>> AllFromFile(const ResourceFile& file);

    using Asset::Asset;

    std::vector<BoneTrack> tracks;
    float length = 0;  ///< seconds
    // In a file these two are the animation's extras "frameRate" and "loop".
    float frameRate = 30;
    bool loops = false;
};

}  // namespace Orvessa
