/*
 * Turns one glTF animation into a clip with one track for each animated node of the scene.
 * `ReadClip` finds or makes the track of a channel's node, `ReadChannel` picks the value type and
 * the conversion to left-handed space, and `ReadKeys` fills in the keys. The end time of each
 * channel is handed back up, so that the clip's length becomes the largest of them.
 */
#include "engine/render/gltf/readers.hpp"

namespace Orvessa::Gltf {
namespace {

/// Fills the keys, and gives the time of the last. Of a spline only the points are kept.
template <class Stored, class Value, class Convert>
float ReadKeys(Document& document, const tinygltf::AnimationSampler& sampler,
               Keyframes<Value>& keys, Convert convert) {
    keys = {.times = document.Read<float>(sampler.input),
            .stepped = sampler.interpolation == "STEP"};
    const std::vector<Stored> stored = document.Read<Stored>(sampler.output);
    const std::size_t perKey = sampler.interpolation == "CUBICSPLINE" ? 3 : 1;
    Require(stored.size() == keys.times.size() * perKey, "times and values differ in number");
    // Equal neighbours pass. The order is also what makes the last time the channel's end.
    Require(std::ranges::is_sorted(keys.times), "a clip's times run backwards");
    // A spline stores an in-tangent, a point and an out-tangent per key, so with 3 per key this
    // takes values 1, 4, 7 and so on; with 1 per key it starts at 0 and takes them all.
    for (std::size_t i = perKey / 2; i < stored.size(); i += perKey) {
        keys.values.push_back(convert(stored[i]));
    }
    return keys.times.back();
}

float ReadChannel(Document& document, const tinygltf::AnimationSampler& sampler,
                  const std::string& what, BoneTrack& track) {
    if (what == "translation") {
        return ReadKeys<Vec3>(document, sampler, track.position,
                              [](const Vec3& position) { return LeftHanded(position); });
    }
    if (what == "rotation") {
        return ReadKeys<Vec4>(document, sampler, track.rotation, LeftHandedRotation);
    }
    // Scale is the same in either handedness. Other targets, such as morph weights, are skipped,
    // and their 0 cannot lengthen the clip.
    return what == "scale" ? ReadKeys<Vec3>(document, sampler, track.scale, std::identity()) : 0;
}

void ReadExtras(const tinygltf::Value& extras, AnimationClip& clip) {
    if (extras.Has("loop") && extras.Get("loop").IsBool()) {
        clip.loops = extras.Get("loop").Get<bool>();
    }
    if (extras.Has("frameRate") && extras.Get("frameRate").IsNumber()) {
        clip.frameRate = static_cast<float>(extras.Get("frameRate").GetNumberAsDouble());
        Require(clip.frameRate > 0, "a clip's frame rate is not above 0");
    }
}

}  // namespace

Ref<AnimationClip> ReadClip(Document& document, const tinygltf::Animation& animation,
                            const std::vector<std::string>& paths) {
    auto clip = std::make_shared<AnimationClip>(animation.name);
    ReadExtras(animation.extras, *clip);
    std::map<int, std::size_t> trackOfNode;
    for (const tinygltf::AnimationChannel& channel : animation.channels) {
        const std::string& path = At(paths, channel.target_node);
        if (path.empty()) {
            continue;
        }
        // The size before the push is the new track's index. If the node already has an entry,
        // `emplace` leaves it alone, so its translation and rotation channels share one track.
        const auto [entry, isNew] = trackOfNode.emplace(channel.target_node, clip->tracks.size());
        if (isNew) {
            clip->tracks.push_back({.path = path});
        }
        const float end = ReadChannel(document, At(animation.samplers, channel.sampler),
                                      channel.target_path, clip->tracks[entry->second]);
        clip->length = std::max(clip->length, end);
    }
    return clip;
}

}  // namespace Orvessa::Gltf
