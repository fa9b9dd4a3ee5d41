/*
 * Poses a figure for a picture, or turns it into a rigged model for the game. For a picture,
 * Figure::Posed looks up a clip, bends the body with the posture of one moment and puts the
 * weapons in the hands; the mesh then goes to Photograph, FullPicture or Bust. For a model, Rigged
 * comes first, because its node indices double as bone indices; AddSkin and AddGrip add to it, and
 * AddClips follows, so that it finds the grips. Resized scales a figure ahead of either path.
 */
#include "content/generator/kit/rig/figure.hpp"

#include <algorithm>
#include <map>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

constexpr float kPortraitPitch = 9;

/// The studio's yaw from which a figure that looks along +z seems to face so.
CameraAngle Seen(float facing, float pitch) {
    // The camera goes round instead of the figure: a facing of 24 becomes a yaw of 204.
    return {.pitch = pitch, .yaw = 180 + facing};
}

// Takes the vertex relative to the rest place of each of its two bones, carries it along with each
// bone's posture and mixes the results. A `towardOther` of 0 follows `bone` alone, 1 follows
// `other` alone. The position must still be the rest one, so a vertex can't be bent twice.
void Bend(Vertex& vertex, const Skeleton& skeleton, const Posture& posture) {
    const auto& [bone, other, towardOther] = vertex.binding;
    vertex.position =
        glm::mix(posture[bone] * (vertex.position - skeleton[bone].at),
                 posture[other] * (vertex.position - skeleton[other].at), towardOther);
    // Normals turn but do not travel. A mix of two unit vectors can be shorter than 1, hence the
    // outer normalize.
    vertex.normal = glm::normalize(glm::mix(posture[bone].rotation * vertex.normal,
                                            posture[other].rotation * vertex.normal, towardOther));
}

/// Only a bone at the top of the tree changes its place.
Track BoneTrack(const Model& model, int bone, const std::vector<Posture>& frames) {
    const std::optional<int> parent = model.nodes[bone].parent;
    Track track{.node = bone};
    for (const Posture& posture : frames) {
        glm::quat rotation = posture[bone].rotation;
        if (parent) {
            // Postures hold rotations in the figure's space, but a node's rotation counts from its
            // parent. With a parent at 30 degrees and a child at 50 about the same axis, the track
            // gets 20.
            rotation = glm::inverse(posture[*parent].rotation) * rotation;
        } else {
            track.positions.push_back(posture[bone].at);
        }
        // A quaternion and its negative are the same rotation, but blending between keys of
        // opposite sign would take the long way round. A negative dot product with the previous
        // key shows such a flip.
        const bool flipped =
            !track.rotations.empty() && glm::dot(track.rotations.back(), rotation) < 0;
        track.rotations.push_back(glm::normalize(flipped ? -rotation : rotation));
    }
    // Compares with the first key, not the previous one, so that a slow drift still counts as
    // movement. A bone that holds still keeps a single key.
    const auto asAtFirst = [&](glm::quat rotation) {
        return glm::length(rotation - track.rotations[0]) < 1e-4f;
    };
    if (std::ranges::all_of(track.rotations, asAtFirst)) {
        track.rotations.resize(1);
    }
    return track;
}

Animation Sampled(const Model& model, const Clip& clip) {
    const int steps = RoundToInt(clip.timing.length * kFrameRate);
    std::vector<Posture> frames;
    // Both ends are sampled: 15 steps give 16 postures, the last at the clip's very end. The
    // length must round to at least one step, since `steps` is the divisor.
    for (int step = 0; step <= steps; ++step) {
        frames.push_back(clip.at(clip.timing.length * step / steps));
    }
    Animation animation{.name = clip.name,
                        .length = clip.timing.length,
                        .frameRate = kFrameRate,
                        .loops = clip.timing.loops};
    for (int index = 0; index < Count(model.nodes); ++index) {
        const ModelNode& node = model.nodes[index];
        const bool inHand = node.parent == LeftHand || node.parent == RightHand;
        // Bones are the first nodes, so an index below boneCount is valid in a posture too.
        if (index < model.boneCount) {
            animation.tracks.push_back(BoneTrack(model, index, frames));
        } else if (inHand && node.mesh.subMeshes.empty()) {
            animation.tracks.push_back({.node = index,
                                        .positions = {node.placement.at},
                                        .rotations = {node.placement.Rotation()}});
        }
    }
    return animation;
}

using WeldKey = std::array<int, 11>;

WeldKey KeyOf(const Vertex& vertex) {
    const glm::ivec3 place(glm::round(vertex.position * 4096.0f));
    const glm::ivec3 normal(glm::round(vertex.normal * 64.0f));
    const glm::ivec3 colour(glm::round(vertex.colour * 255.0f));
    return {place.x,
            place.y,
            place.z,
            normal.x,
            normal.y,
            normal.z,
            colour.x,
            colour.y,
            colour.z,
            vertex.binding.bone,
            vertex.binding.other};
}

Mesh Moved(const Mesh& mesh, const glm::mat4& transform) {
    Mesh moved;
    moved.Append(mesh, transform);
    return moved;
}

// Lengths grow with the figure, while rotations and times stay. The old function moves into the
// new one, so repeated resizing multiplies the scales.
Clip Resized(Clip clip, float scale) {
    clip.timing.stride *= scale;
    clip.at = [poseAt = std::move(clip.at), scale](float seconds) {
        Posture posture = poseAt(seconds);
        for (Transform& joint : posture) {
            joint.at *= scale;
        }
        return posture;
    };
    return clip;
}

}  // namespace

Clip Perform(std::string name, const Motion& motion) {
    return {.name = std::move(name),
            .timing = motion.timing,
            .at = [pose = motion.at](float seconds) { return Solve(pose(seconds)); }};
}

// The pointer leads into `clips` and is valid only until that vector changes.
const Clip* Figure::FindClip(std::string_view name) const {
    const auto found = std::ranges::find(clips, name, &Clip::name);
    return found == clips.end() ? nullptr : &*found;
}

Mesh Figure::Posed(std::string_view clip, float seconds) const {
    Mesh posed = body;
    const Clip* found = FindClip(clip);
    if (!found) {
        return posed;
    }
    const Posture posture = found->at(seconds);
    for (SubMesh& subMesh : posed.subMeshes) {
        for (Vertex& vertex : subMesh.vertices) {
            Bend(vertex, skeleton, posture);
        }
    }
    // Weapons are not bent: their points go through the grip first and then through the hand's
    // posture.
    posed.Append(rightWeapon, posture[RightHand].Matrix() * kGrip.Matrix());
    posed.Append(leftWeapon, posture[LeftHand].Matrix() * kGrip.Matrix());
    return posed;
}

Bitmap Photograph(const Mesh& posed, const Window& window, float facing, float pitch) {
    return RenderWindow(posed, window, Seen(facing, pitch));
}

Bitmap FullPicture(const Mesh& posed, int size, float facing) {
    return RenderIcon(posed, size, Seen(facing, kPortraitPitch));
}

Bitmap Bust(const Mesh& posed, int size) {
    constexpr float kFrom = 0.54f;
    constexpr float kHeight = 0.6f;
    // The picture covers 0.6 units of height from 0.54 upwards. At a size of 120 that makes 200
    // pixels per unit, and the pivot's y is -0.54 / 0.6 = -0.9, below the lower edge.
    return Photograph(
        posed,
        {.size = {size, size}, .pixelsPerUnit = size / kHeight, .pivot = {0.5f, -kFrom / kHeight}},
        kPortraitFacing, kPortraitPitch);
}

Model Rigged(const Skeleton& skeleton) {
    Model model{.boneCount = Count(skeleton)};
    for (const Joint& joint : skeleton) {
        // Joints hold places in the figure's space, nodes hold offsets from the parent. Adding
        // them in skeleton order is what lets BoneTrack use one index for both.
        const glm::vec3 origin = joint.parent ? skeleton[*joint.parent].at : glm::vec3(0);
        model.Add(
            {.name = joint.name, .parent = joint.parent, .placement = {.at = joint.at - origin}});
    }
    return model;
}

int AddSkin(Model& model, std::string name, const Mesh& body) {
    return model.Add({.name = std::move(name), .mesh = ForGame(body), .skinned = true});
}

int AddGrip(Model& model, std::string name, Bone hand, const Mesh& weapon) {
    return model.Add(
        {.name = std::move(name), .parent = hand, .placement = kGrip, .mesh = ForGame(weapon)});
}

void AddClips(Model& model, const std::vector<Clip>& clips) {
    for (const Clip& clip : clips) {
        model.animations.push_back(Sampled(model, clip));
    }
}

Mesh ForGame(const Mesh& mesh) {
    constexpr float kShade = 0.77f;
    Mesh welded;
    for (const SubMesh& source : mesh.subMeshes) {
        SubMesh& target = welded.For(source.material);
        std::map<WeldKey, int> known;
        for (const std::uint32_t index : source.indices) {
            // The count is taken before the push, so it is the new vertex's index. It goes on from
            // vertices that an earlier submesh of the same material left in `target`.
            const auto [entry, isNew] =
                known.try_emplace(KeyOf(source.vertices[index]), Count(target.vertices));
            if (isNew) {
                target.vertices.push_back(source.vertices[index]);
                target.vertices.back().uv = glm::vec2(0.5f);
                target.vertices.back().colour *= kShade;
            }
            target.indices.push_back(entry->second);
        }
    }
    return welded;
}

void WriteWhiteTexture(Output& output, const std::string& path) {
    Bitmap white({1, 1});
    white.At(0, 0) = glm::vec4(1);
    output.Write(path + ".png", white.ToPng());
}

// Body, skeleton and clips must take the same scale, because Bend subtracts joint places from
// vertices. For the weapons, kGrip times `held` equals `whole` times kGrip, so the grip's own
// offset shrinks or grows along with them.
Figure Resized(Figure figure, float scale) {
    const glm::mat4 whole = Placement{.scale = scale}.Matrix();
    // A weapon is placed by its grip, which stays as far from the wrist as it was.
    const glm::mat4 held = glm::inverse(kGrip.Matrix()) * whole * kGrip.Matrix();
    figure.body = Moved(figure.body, whole);
    figure.rightWeapon = Moved(figure.rightWeapon, held);
    figure.leftWeapon = Moved(figure.leftWeapon, held);
    for (Joint& joint : figure.skeleton) {
        joint.at *= scale;
    }
    for (Clip& clip : figure.clips) {
        clip = Resized(std::move(clip), scale);
    }
    return figure;
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
