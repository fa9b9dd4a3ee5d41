/*
 * Turns a clip and a time into a pose, and a pose into node transforms. `Prepare` must come before
 * `Sample`, because it binds the clip's tracks to bones of the skeleton. `Sample` then starts from
 * the rest pose and overwrites the bound channels with blended keys. One bone index serves the
 * bindings, the pose and the skeleton's lists alike.
 */
#include "engine/animation/clip_player.hpp"

#include <algorithm>
#include <stdexcept>

namespace Orvessa {
namespace {

/// Keys nearer than about 23 degrees blend along a straight line with no error that shows.
constexpr float kNearKeysCosine = 0.98f;

Vec3 Blend(const Vec3& from, const Vec3& to, float share) {
    return LerpUnclamped(from, to, share);
}

Quat Blend(const Quat& from, const Quat& to, float share) {
    // The dot of two unit quaternions is the cosine of half the angle between them: acos(0.98) is
    // about 11.5 degrees, so 23 in full. A negative dot goes to `Slerp` too, so the straight line
    // only ever joins keys of like sign.
    if (glm::dot(from, to) < kNearKeysCosine) {
        return Slerp(from, to, share);
    }
    return glm::normalize(from * (1 - share) + to * share);
}

/// `key` is a guess at the last key that is not after `time`, and is put right.
template <class Value>
Value ValueAt(const Keyframes<Value>& keys, float time, int& key) {
    // `keys` must not be empty, since both ends are read. `Sample` ensures this by testing the
    // channel bit, which is set only for keys that exist.
    const std::vector<float>& times = keys.times;
    if (time >= times.back()) {
        return keys.values.back();
    }
    // Put as a negation so that a NaN time ends here too, and not in the search.
    if (!(time > times.front())) {
        return keys.values.front();
    }
    // The guess only has to be put back when time has moved backwards; otherwise the walk goes on
    // from it.
    if (time < times[key]) {
        key = 0;
    }
    // Stops before the last key at the latest, as `time` is below it. With keys at 0, 1 and 2,
    // time 1.5 ends at key 1 with a share of 0.5.
    while (time >= times[key + 1]) {
        ++key;
    }
    if (keys.stepped) {
        return keys.values[key];
    }
    const float share = (time - times[key]) / (times[key + 1] - times[key]);
    return Blend(keys.values[key], keys.values[key + 1], share);
}

std::uint8_t ChannelsOf(const BoneTrack& track) {
    return (track.position.times.empty() ? 0 : BonePose::kPosition) |
           (track.rotation.times.empty() ? 0 : BonePose::kRotation) |
           (track.scale.times.empty() ? 0 : BonePose::kScale);
}

}  // namespace

std::optional<int> Skeleton::Bind(const std::string& path, std::uint8_t channels) {
    // A path not found gives the size of `paths_`, which equals the bone count because the three
    // lists grow together.
    const int bone = static_cast<int>(std::ranges::find(paths_, path) - paths_.begin());
    if (bone == BoneCount()) {
        const Handle<Node> node = root_->Find(path);
        if (!node) {
            return std::nullopt;
        }
        bones_.push_back({.node = node});
        paths_.push_back(path);
        rest_.push_back({.position = node->LocalPosition(),
                         .rotation = node->LocalRotation(),
                         .scale = node->LocalScale()});
    }
    // Channels add up over clips: one that keys position and another that keys rotation leave both
    // to be written.
    bones_[bone].channels |= channels;
    return bone;
}

void Skeleton::Write(const Pose& pose) const {
    for (int i = 0; i < BoneCount(); ++i) {
        Node* node = bones_[i].node.Get();
        if (!node) {
            continue;
        }
        const std::uint8_t channels = bones_[i].channels;
        const BonePose& bone = pose[i];
        node->SetLocalPose(channels & BonePose::kPosition ? bone.position : node->LocalPosition(),
                           channels & BonePose::kRotation ? bone.rotation : node->LocalRotation(),
                           channels & BonePose::kScale ? bone.scale : node->LocalScale());
    }
}

ClipPlayer::ClipPlayer(Ref<AnimationClip> clip) : clip_(std::move(clip)) {
    if (!clip_) {
        throw std::invalid_argument("a clip player needs a clip");
    }
    loops = clip_->loops;
}

void ClipPlayer::Prepare(Skeleton& skeleton, float seconds) {
    time += seconds;
    if (boundTo_ != skeleton.Id()) {
        Bind(skeleton);
    }
}

void ClipPlayer::Sample(const Skeleton& skeleton, Pose& pose) {
    // A time equal to the length is not wrapped, so the last key still shows. With a length of 2,
    // time 2 stays and 2.5 becomes 0.5.
    const bool wraps = loops && clip_->length > 0 && (time < 0 || time > clip_->length);
    const float at = wraps ? Repeat(time, clip_->length) : time;
    pose = skeleton.Rest();
    for (Binding& binding : bindings_) {
        const BoneTrack& track = clip_->tracks[binding.track];
        BonePose& bone = pose[binding.bone];
        bone.keyed |= binding.channels;
        if (binding.channels & BonePose::kPosition) {
            bone.position = ValueAt(track.position, at, binding.positionKey);
        }
        if (binding.channels & BonePose::kRotation) {
            bone.rotation = ValueAt(track.rotation, at, binding.rotationKey);
        }
        if (binding.channels & BonePose::kScale) {
            bone.scale = ValueAt(track.scale, at, binding.scaleKey);
        }
    }
}

void ClipPlayer::Bind(Skeleton& skeleton) {
    // Remembering the id spares the path search on later calls with the same skeleton.
    boundTo_ = skeleton.Id();
    bindings_.clear();
    for (int i = 0; i < Count(clip_->tracks); ++i) {
        const std::uint8_t channels = ChannelsOf(clip_->tracks[i]);
        if (const std::optional<int> bone = skeleton.Bind(clip_->tracks[i].path, channels)) {
            bindings_.push_back({.track = i, .bone = *bone, .channels = channels});
        }
    }
}

}  // namespace Orvessa
