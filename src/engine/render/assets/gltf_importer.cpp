/*
 * Builds a model from the bytes of a binary glTF file in passes that lean on one another. The
 * importer parses the file and reads its materials, then walks one scene's tree to give its nodes
 * places in the model. Only then does it read meshes, whose bones refer to those places, and
 * clips, whose tracks name nodes by path. Positions, normals, poses and triangle corners are all
 * mirrored on the way, and must stay in step. A broken rule throws through Require and ends the
 * whole import.
 */
#include "engine/render/assets/gltf_importer.hpp"

#include <algorithm>
#include <numeric>
#include <ranges>

#include <glm/gtc/type_ptr.hpp>

#include "engine/render/assets/gltf_document.hpp"

namespace Orvessa::Gltf {
namespace {

/// The scene tree is walked by recursion.
constexpr int kMaxDepth = 128;
// Counted in bytes, so a name in UTF-8 with letters beyond ASCII reaches it sooner.
constexpr std::size_t kMaxNameLength = 256;

/// In all of one model's pictures.
constexpr std::size_t kMaxPixels = 128 << 20;

// ---- Meshes

/// Empty when the primitive lacks the attribute.
template <class Value>
std::vector<Value> ReadAttribute(Document& document, const tinygltf::Primitive& primitive,
                                 const std::string& name) {
    const auto found = primitive.attributes.find(name);
    return found == primitive.attributes.end() ? std::vector<Value>()
                                               : document.Read<Value>(found->second);
}

BoneWeights HeaviestFirst(const Vec4& bones, const Vec4& weights) {
    std::array order{0, 1, 2, 3};
    // A stable sort keeps the file's order among equal weights, so the same file gives the same
    // result each time.
    std::ranges::stable_sort(order, std::greater(), [&](int i) { return weights[i]; });
    const float total = Dot(weights, Vec4(1));
    BoneWeights vertex;
    // With a total of 0 the loop does not start, which avoids a division by zero. Slots without
    // weight are skipped before their bone is checked, so padding there may hold any number.
    for (int i = 0; i < Count(order) && total > 0 && weights[order[i]] > 0; ++i) {
        // Checked while still a float, because the cast to a byte below is only defined for values
        // that fit.
        Require(bones[order[i]] >= 0 && bones[order[i]] < kMaxBones, "a vertex names no bone");
        vertex.bones[i] = static_cast<std::uint8_t>(bones[order[i]]);
        vertex.weights[i] = weights[order[i]] / total;
    }
    return vertex;
}

std::vector<BoneWeights> ReadSkin(Document& document, const tinygltf::Primitive& primitive) {
    const std::vector<Vec4> bones = ReadAttribute<Vec4>(document, primitive, "JOINTS_0");
    const std::vector<Vec4> weights = ReadAttribute<Vec4>(document, primitive, "WEIGHTS_0");
    // The transform below stops at the shorter of the two lists, so a difference would otherwise
    // go unnoticed. Two empty lists pass and give an empty skin.
    Require(bones.size() == weights.size(), "bones and weights differ in number");
    std::vector<BoneWeights> skin;
    std::ranges::transform(bones, weights, std::back_inserter(skin), HeaviestFirst);
    return skin;
}

// Gives one matrix for each joint, in the order of the skin's joints. A vertex's bone number
// indexes this list, and the node's bones are later listed in the same order.
std::vector<Mat4> ReadBindPoses(Document& document, const tinygltf::Skin& skin) {
    Require(!skin.joints.empty() && skin.joints.size() <= kMaxBones,
            fmt::format("a skin has {} bones; the most is {}", skin.joints.size(), kMaxBones));
    // The matrices are optional in glTF; without them each bone's bind pose is the identity.
    if (skin.inverseBindMatrices < 0) {
        return std::vector<Mat4>(skin.joints.size(), Mat4(1));
    }
    std::vector<Mat4> poses = document.Read<Mat4>(skin.inverseBindMatrices);
    Require(poses.size() >= skin.joints.size(), "a skin lacks bind poses");
    // An accessor may hold more matrices than there are joints. The surplus is dropped, so that a
    // vertex cannot name a bone without a joint.
    poses.resize(skin.joints.size());
    for (Mat4& pose : poses) {
        pose = LeftHanded(pose);
    }
    return poses;
}

/// Mirrored, a counter-clockwise triangle needs its corners swapped to be a clockwise one.
std::vector<std::uint32_t> ReadTriangles(Document& document, const tinygltf::Primitive& primitive,
                                         std::size_t vertexCount) {
    Require(primitive.mode == TINYGLTF_MODE_TRIANGLES, "only triangles are supported");
    // Without an index list the vertices are taken in turn, three to a triangle: 0, 1, 2, then 3,
    // 4, 5.
    std::vector<std::uint32_t> indices(vertexCount);
    std::iota(indices.begin(), indices.end(), 0);
    if (primitive.indices >= 0) {
        indices = document.ReadIndices(primitive.indices);
    }
    Require(indices.size() % 3 == 0, "a triangle lacks a corner");
    for (std::size_t first = 0; first < indices.size(); first += 3) {
        // Corners (0, 1, 2) become (0, 2, 1). The count was checked to be a multiple of 3, so
        // first + 2 stays inside the list; whether the indices fit the vertices is left to
        // IsConsistent in ReadPrimitive.
        std::swap(indices[first + 1], indices[first + 2]);
    }
    return indices;
}

// Reads one primitive as a mesh of its own, with indices that count from 0, and checks it before
// AppendSubMesh joins it to the others.
MeshData ReadPrimitive(Document& document, const tinygltf::Primitive& primitive,
                       const std::vector<Mat4>& bindPoses) {
    // The part carries the bind poses only so that IsConsistent can hold its bone numbers against
    // them; AppendSubMesh does not copy them.
    MeshData part{.bindPoses = bindPoses};
    for (const Vec3& position : ReadAttribute<Vec3>(document, primitive, "POSITION")) {
        part.positions.push_back(LeftHanded(position));
    }
    for (const Vec3& normal : ReadAttribute<Vec3>(document, primitive, "NORMAL")) {
        part.normals.push_back(LeftHanded(normal));
    }
    for (const Vec2& uv : ReadAttribute<Vec2>(document, primitive, "TEXCOORD_0")) {
        // glTF measures v from the top of the picture. Here it is turned over, so 0.25 becomes
        // 0.75.
        part.uvs.emplace_back(uv.x, 1 - uv.y);
    }
    part.colors = ReadAttribute<Color>(document, primitive, "COLOR_0");
    // Without bind poses a skin would fail the check below, since no bone number is less than 0
    // bones. A skinned mesh used by a node without a skin is therefore read as a rigid one.
    if (!bindPoses.empty()) {
        part.skin = ReadSkin(document, primitive);
    }
    part.indices = ReadTriangles(document, primitive, part.positions.size());
    // Must come before the normals are worked out, which look up positions by these indices.
    // Missing normals pass, as an empty array counts as consistent.
    Require(part.IsConsistent(), "an index points past the vertices or bones");
    if (part.normals.empty()) {
        part.RecalculateNormals();
    }
    return part;
}

/// An attribute that only some of the primitives have is filled up for the others.
void AppendSubMesh(MeshData& mesh, const MeshData& part) {
    // Taken before anything is appended: it is both the length the older arrays must have and the
    // shift for the new indices.
    const std::size_t before = mesh.positions.size();
    const auto append = [&](auto& all, const auto& added, const auto& filler) {
        // An attribute that no primitive has had so far stays empty. If 4 vertices without colours
        // are followed by 3 with them, the colours are first filled to 4 with white and then grow
        // to 7; 2 more vertices without colours bring them to 9 through the last resize.
        if (!all.empty() || !added.empty()) {
            all.resize(before, filler);
            all.insert(all.end(), added.begin(), added.end());
            all.resize(before + part.positions.size(), filler);
        }
    };
    append(mesh.positions, part.positions, Vec3(0));
    append(mesh.normals, part.normals, kUp);
    append(mesh.uvs, part.uvs, Vec2(0));
    append(mesh.colors, part.colors, kWhite);
    append(mesh.skin, part.skin, BoneWeights{});
    // The run starts where the index list ends now, so it has to be noted before the indices are
    // appended.
    mesh.subMeshes.push_back({.firstIndex = static_cast<std::uint32_t>(mesh.indices.size()),
                              .indexCount = static_cast<std::uint32_t>(part.indices.size())});
    for (const std::uint32_t index : part.indices) {
        // The part's indices count from its own first vertex. After 4 earlier vertices, its index
        // 2 becomes 6.
        mesh.indices.push_back(static_cast<std::uint32_t>(before) + index);
    }
}

/// One sub-mesh for each primitive. Without a skin (-1), bone weights are left out.
Ref<Mesh> ReadMesh(Document& document, int mesh, int skin) {
    const tinygltf::Mesh& source = At(document.File().meshes, mesh);
    MeshData data;
    if (skin >= 0) {
        // Read once, ahead of the primitives, because they all share the skin and are checked
        // against it.
        data.bindPoses = ReadBindPoses(document, At(document.File().skins, skin));
    }
    for (const tinygltf::Primitive& primitive : source.primitives) {
        AppendSubMesh(data, ReadPrimitive(document, primitive, data.bindPoses));
    }
    return std::make_shared<Mesh>(std::move(data), source.name);
}

// ---- Materials

/// The file states how much light a channel gives; colours are kept as they show.
float ShownOf(double light) {
    constexpr double kDarkest = 0.0031308;  // below it, the sRGB curve is a straight line
    return static_cast<float>(light > kDarkest ? 1.055 * std::pow(light, 1 / 2.4) - 0.055
                                               : 12.92 * light);
}

// Takes three or four numbers alike: what is missing stays at opaque black, and numbers past the
// fourth are ignored. Alpha is a share and not light, so it skips the curve.
Color ColorOf(const std::vector<double>& numbers) {
    constexpr int kAlpha = 3;
    Vec4 color(0, 0, 0, 1);
    for (int i = 0; i < std::min(Count(numbers), Vec4::length()); ++i) {
        color[i] = i == kAlpha ? static_cast<float>(numbers[i]) : ShownOf(numbers[i]);
    }
    return {color.x, color.y, color.z, color.w};
}

// Turns the file's materials into the engine's. One reader serves them all, so that they share
// textures and one count of pixels.
class MaterialReader {
public:
    explicit MaterialReader(const Document& document) : document_(document) {}

    Ref<Material> Read(const tinygltf::Material& source) {
        const bool unlit = source.extensions.contains("KHR_materials_unlit");
        auto material =
            std::make_shared<Material>(unlit ? Shader::Unlit() : Shader::Lit(), source.name);
        const tinygltf::PbrMetallicRoughness& surface = source.pbrMetallicRoughness;
        material->SetMainColor(ColorOf(surface.baseColorFactor));
        material->SetMainTexture(TextureAt(surface.baseColorTexture.index));
        material->SetFloat("_Metallic", static_cast<float>(surface.metallicFactor));
        // Glossiness is the reverse of roughness: 0.3 becomes 0.7. The clamp holds factors outside
        // 0 to 1 to that range.
        material->SetFloat("_Glossiness", Clamp01(1 - static_cast<float>(surface.roughnessFactor)));
        // With a picture the factor only scales it, and is mostly white.
        material->SetColor("_EmissionColor", source.emissiveTexture.index < 0
                                                 ? ColorOf(source.emissiveFactor)
                                                 : kBlack);
        // The keyword is set only along with a picture, so a material without one keeps the
        // shader's plain variant.
        if (Ref<Texture> normals = TextureAt(source.normalTexture.index)) {
            material->SetTexture("_BumpMap", std::move(normals));
            material->SetKeyword("_NORMALMAP", true);
        }
        material->SetCull(source.doubleSided ? CullMode::Off : CullMode::Back);
        SetTransparency(*material, source);
        return material;
    }

private:
    // Any other mode, such as OPAQUE, keeps the queue and state that the material took from its
    // shader.
    static void SetTransparency(Material& material, const tinygltf::Material& source) {
        if (source.alphaMode == "MASK") {
            material.SetKeyword("_CUTOUT", true);
            material.SetFloat("_Cutoff", static_cast<float>(source.alphaCutoff));
            material.queue = RenderQueue::kCutout;
        } else if (source.alphaMode == "BLEND") {
            material.SetBlend(BlendFactor::SrcAlpha, BlendFactor::OneMinusSrcAlpha);
            // Still tested against depth, so solid things in front hide it, but not written, so it
            // does not hide what is drawn behind it later.
            material.SetDepth(Comparison::LessEqual, false);
            material.queue = RenderQueue::kTransparent;
        }
    }

    /// None for -1, and for a picture that is not in the file's own buffer.
    Ref<Texture> TextureAt(int index) {
        if (index < 0) {
            return nullptr;
        }
        const tinygltf::Texture& source = At(document_.File().textures, index);
        const tinygltf::Image& image = At(document_.File().images, source.source);
        // Kept by texture and not by image, because two textures may show one image with different
        // samplers. The reference is to the map's own slot, so filling it below also stores the
        // texture.
        Ref<Texture>& texture = textures_[index];
        if (!texture && image.bufferView >= 0) {
            texture = std::make_shared<Texture>(
                Bitmap::Decode(document_.ViewBytes(image.bufferView)), SamplingOf(source));
            texture->SetName(image.name);
            // Counted only when a picture is decoded, so a texture that five materials use counts
            // once.
            pixels_ += texture->Pixels().Pixels().size();
            Require(pixels_ <= kMaxPixels, "the pictures are too large");
        }
        return texture;
    }

    // A texture without a sampler gets tinygltf's defaults, which come out as linear and
    // repeating. Only the magnifying filter and the horizontal wrap are looked at, and they stand
    // for both filters and both directions. Point filtering goes without mipmaps.
    Sampling SamplingOf(const tinygltf::Texture& texture) const {
        const tinygltf::Sampler sampler = texture.sampler < 0
                                              ? tinygltf::Sampler()
                                              : At(document_.File().samplers, texture.sampler);
        const bool point = sampler.magFilter == TINYGLTF_TEXTURE_FILTER_NEAREST;
        const bool clamped = sampler.wrapS == TINYGLTF_TEXTURE_WRAP_CLAMP_TO_EDGE;
        return {.filter = point ? TextureFilter::Point : TextureFilter::Linear,
                .wrap = clamped ? TextureWrap::Clamp : TextureWrap::Repeat,
                .mipmaps = !point};
    }

    const Document& document_;
    std::map<int, Ref<Texture>> textures_;
    std::size_t pixels_ = 0;
};

/// The file's materials in its order, and last one for primitives that name none.
std::vector<Ref<Material>> ReadMaterials(const Document& document) {
    MaterialReader reader(document);
    std::vector<Ref<Material>> materials;
    for (const tinygltf::Material& source : document.File().materials) {
        materials.push_back(reader.Read(source));
    }
    // Has to stay last, since AddMesh takes it with back().
    materials.push_back(std::make_shared<Material>(Shader::Lit()));
    return materials;
}

// ---- Clips

/// Fills the keys, and gives the time of the last. Of a spline only the points are kept.
template <class Stored, class Value, class Convert>
float ReadKeys(Document& document, const tinygltf::AnimationSampler& sampler,
               Keyframes<Value>& keys, Convert convert) {
    keys = {.times = document.Read<float>(sampler.input),
            .stepped = sampler.interpolation == "STEP"};
    const std::vector<Stored> stored = document.Read<Stored>(sampler.output);
    // A spline stores three values for each key: the tangent in, the point and the tangent out.
    const std::size_t perKey = sampler.interpolation == "CUBICSPLINE" ? 3 : 1;
    Require(stored.size() == keys.times.size() * perKey, "times and values differ in number");
    // BeginAtFirstKey takes the front of a track as its earliest time, and the returned last time
    // as its end. Equal times are allowed.
    Require(std::ranges::is_sorted(keys.times), "a clip's times run backwards");
    // Starts at the middle of each group. With 3 values per key this is 3 / 2 = 1, so two keys
    // take values 1 and 4 of 6; with 1 per key it is 0, and all are taken.
    for (std::size_t i = perKey / 2; i < stored.size(); i += perKey) {
        keys.values.push_back(convert(stored[i]));
    }
    return keys.times.back();
}

// Fills the one curve of the track that the channel moves. Scale is not converted, as mirroring x
// leaves a scale along the axes unchanged. Other targets, such as morph weights, are not read, and
// their 0 does not lengthen the clip.
float ReadChannel(Document& document, const tinygltf::AnimationSampler& sampler,
                  const std::string& what, BoneTrack& track) {
    if (what == "translation") {
        return ReadKeys<Vec3>(document, sampler, track.position,
                              [](const Vec3& position) { return LeftHanded(position); });
    }
    if (what == "rotation") {
        return ReadKeys<Vec4>(document, sampler, track.rotation, LeftHandedRotation);
    }
    return what == "scale" ? ReadKeys<Vec3>(document, sampler, track.scale, std::identity()) : 0;
}

// Values of the wrong type are passed over and leave the clip's defaults, but a frame rate of 0 or
// less throws.
void ReadExtras(const tinygltf::Value& extras, AnimationClip& clip) {
    if (extras.Has("loop") && extras.Get("loop").IsBool()) {
        clip.loops = extras.Get("loop").Get<bool>();
    }
    if (extras.Has("frameRate") && extras.Get("frameRate").IsNumber()) {
        clip.frameRate = static_cast<float>(extras.Get("frameRate").GetNumberAsDouble());
        Require(clip.frameRate > 0, "a clip's frame rate is not above 0");
    }
}

/// Wherever it lay on its maker's timeline, a clip begins with its first key. A pose of single keys
/// has no beginning, and keeps its length.
void BeginAtFirstKey(AnimationClip& clip) {
    std::vector<std::vector<float>*> tracks;
    for (BoneTrack& track : clip.tracks) {
        for (auto* times : {&track.position.times, &track.rotation.times, &track.scale.times}) {
            if (!times->empty()) {
                tracks.push_back(times);
            }
        }
    }
    // Also true when there are no tracks with keys, so the search for the smallest time below
    // never meets an empty range.
    if (std::ranges::all_of(tracks, [](const auto* times) { return times->size() == 1; })) {
        return;
    }
    // One start for all tracks, so they keep their timing against each other. Keys at 2 and 3 in
    // one track and at 2.5 in another become 0, 1 and 0.5, and the length goes from 3 to 1.
    const float first = std::ranges::min(
        tracks | std::views::transform([](const auto* times) { return times->front(); }));
    for (std::vector<float>* times : tracks) {
        for (float& time : *times) {
            time -= first;
        }
    }
    clip.length -= first;
}

/// `paths` holds the path of each of the file's nodes; it is empty for one outside the scene.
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
        // Channels that move the same node share a track. An index is kept and not a pointer,
        // because the list of tracks may move in memory as it grows.
        const auto [entry, isNew] = trackOfNode.emplace(channel.target_node, clip->tracks.size());
        if (isNew) {
            clip->tracks.push_back({.path = path});
        }
        const float end = ReadChannel(document, At(animation.samplers, channel.sampler),
                                      channel.target_path, clip->tracks[entry->second]);
        clip->length = std::max(clip->length, end);
    }
    // Only once all channels are read are the earliest key and the full length known.
    BeginAtFirstKey(*clip);
    return clip;
}

// ---- The tree of nodes

/// A vector or matrix that a node states, or `absent`.
template <class Value>
Value ValueOf(const std::vector<double>& numbers, Value absent) {
    if (!numbers.empty()) {
        // Value is made of floats, so this asks for 3 numbers for a Vec3, 4 for a Vec4 and 16 for
        // a Mat4.
        Require(numbers.size() == sizeof(Value) / sizeof(float), "a node's pose is malformed");
        for (std::size_t i = 0; i < numbers.size(); ++i) {
            // Compared this way round, NaN fails too, as do infinity and doubles too large for a
            // float.
            Require(std::abs(numbers[i]) <= std::numeric_limits<float>::max(),
                    "a number is not finite");
            glm::value_ptr(absent)[i] = static_cast<float>(numbers[i]);
        }
    }
    return absent;
}

// A node states its pose either as a matrix or in parts; a matrix, if there is one, wins. The
// matrix is split into position, rotation and scale, so a shear in it is lost.
void ReadPose(const tinygltf::Node& source, ModelNode& node) {
    if (source.matrix.empty()) {
        node.position = LeftHanded(ValueOf(source.translation, Vec3(0)));
        node.rotation = LeftHandedRotation(ValueOf(source.rotation, Vec4(0, 0, 0, 1)));
        node.scale = ValueOf(source.scale, Vec3(1));
        return;
    }
    const Mat4 matrix = LeftHanded(ValueOf(source.matrix, Mat4(1)));
    const glm::mat3 axes(matrix);
    node.position = matrix[3];
    node.rotation = LookRotation(axes[2], axes[1]);
    // A rotation cannot hold a mirroring, so a negative determinant goes into the sign of the x
    // scale. Axes of (-2, 0, 0), (0, 1, 0) and (0, 0, 1) give no rotation and a scale of (-2, 1,
    // 1).
    node.scale = {Length(axes[0]) * Sign(glm::determinant(axes)), Length(axes[1]), Length(axes[2])};
}

class Importer {
public:
    explicit Importer(std::string_view bytes)
        : document_(bytes),
          file_(document_.File()),
          materials_(ReadMaterials(document_)),
          placeOf_(file_.nodes.size()) {}

    Ref<Model> Import() {
        // tinygltf gives -1 when the file names no default scene, and the first one is taken. A
        // file without scenes throws here.
        for (const int root : At(file_.scenes, std::max(file_.defaultScene, 0)).nodes) {
            AddTree(root, std::nullopt, 0);
        }
        std::vector<std::string> paths(file_.nodes.size());
        // Runs after the whole tree is placed, because a mesh's bones may lie anywhere in it. From
        // here on the model's list of nodes no longer grows, so references into it hold.
        for (std::size_t i = 0; i < paths.size(); ++i) {
            if (placeOf_[i]) {
                AddMesh(file_.nodes[i], model_->nodes[*placeOf_[i]]);
                paths[i] = model_->PathOf(*placeOf_[i]);
            }
        }
        for (const tinygltf::Animation& animation : file_.animations) {
            model_->clips.push_back(ReadClip(document_, animation, paths));
        }
        return model_;
    }

private:
    // Adds a node and then its children, so a parent stands before its children in the model.
    // Roots have depth 0, which allows 128 levels.
    void AddTree(int index, std::optional<int> parent, int depth) {
        const tinygltf::Node& source = At(file_.nodes, index);
        Require(!placeOf_[index], "a node is its own ancestor, or has two parents");
        Require(depth < kMaxDepth, "the nodes are nested too deeply");
        Require(source.name.size() <= kMaxNameLength, "a node's name is too long");
        // Set before the children are visited, so a loop back to this node is caught by the check
        // above instead of recursing on.
        placeOf_[index] = Count(model_->nodes);
        // The file's index keeps nameless nodes apart, as in Node7.
        const std::string name = source.name.empty() ? fmt::format("Node{}", index) : source.name;
        model_->nodes.push_back({.name = name, .parent = parent});
        // Must be done before the children are added: they make the list grow, and back() would
        // then be another node.
        ReadPose(source, model_->nodes.back());
        for (const int child : source.children) {
            AddTree(child, placeOf_[index], depth + 1);
        }
    }

    void AddMesh(const tinygltf::Node& source, ModelNode& node) {
        if (source.mesh < 0) {
            return;
        }
        // Bind poses are part of the mesh, so one mesh under two skins is built twice, while nodes
        // with the same pair share it.
        Ref<Mesh>& mesh = meshes_[{source.mesh, source.skin}];
        if (!mesh) {
            mesh = ReadMesh(document_, source.mesh, source.skin);
        }
        node.mesh = mesh;
        // The plain indexing here and for the skin below relies on ReadMesh, which checked both
        // indices when this pair was first met.
        for (const tinygltf::Primitive& primitive : file_.meshes[source.mesh].primitives) {
            // One material for each primitive, in the same order as the sub-meshes.
            node.materials.push_back(primitive.material < 0 ? materials_.back()
                                                            : At(materials_, primitive.material));
        }
        if (source.skin >= 0) {
            for (const int joint : file_.skins[source.skin].joints) {
                Require(At(placeOf_, joint).has_value(), "a bone is not in the scene");
                // Turns the file's node number into a place in the model, keeping the order of the
                // bind poses.
                node.bones.push_back(*placeOf_[joint]);
            }
        }
    }

    // The order of these members matters, as they are initialised in it: file_ refers into
    // document_, and materials_ and placeOf_ are made from the two.
    Document document_;
    const tinygltf::Model& file_;
    std::vector<Ref<Material>> materials_;
    std::vector<std::optional<int>> placeOf_;  ///< of each of the file's nodes, in the model
    std::map<std::pair<int, int>, Ref<Mesh>> meshes_;  ///< by mesh and skin
    Ref<Model> model_ = std::make_shared<Model>();
};

}  // namespace

Ref<Model> Import(std::string_view bytes) {
    // The parsed file is dropped when this call ends; the model lives on through the returned
    // reference.
    return Importer(bytes).Import();
}

}  // namespace Orvessa::Gltf
