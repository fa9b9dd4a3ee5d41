/*
 * Puts binary glTF files together from a JSON description and one buffer. Adding numbers appends
 * an accessor and then its view, so the order of the calls decides the indices that the JSON
 * refers to. The last step wraps both parts in chunks. The sample figure uses this to make a
 * skinned, animated block.
 */
#include "tests/support/engine/gltf_file.hpp"

namespace Orvessa::Testing {
namespace {

std::string Word(std::size_t value) {
    // Takes the first four bytes in memory, which are the low ones on a little-endian machine, as
    // the format wants; the value has to fit in 32 bits.
    return {reinterpret_cast<const char*>(&value), 4};
}

}  // namespace

void GltfFile::AddView(std::string_view bytes) {
    json["bufferViews"].push_back(
        {{"buffer", 0}, {"byteOffset", buffer_.size()}, {"byteLength", bytes.size()}});
    buffer_ += bytes;
    // Pads after the true length is recorded: a view of 6 bytes at offset 0 keeps length 6, and
    // the next one starts at 8.
    buffer_.resize((buffer_.size() + 3) / 4 * 4);
}

std::string GltfFile::Bytes() const {
    nlohmann::json whole = json;
    whole["buffers"][0]["byteLength"] = buffer_.size();
    std::string text = whole.dump();
    // The text is padded with spaces, not zeros, so that the chunk remains valid JSON.
    text.resize((text.size() + 3) / 4 * 4, ' ');
    const std::string chunks = Word(text.size()) + "JSON" + text + Word(buffer_.size()) +
                               std::string("BIN\0", 4) + buffer_;
    // The total length includes the 12 bytes of this header: the magic, the version and the length
    // itself.
    return "glTF" + Word(2) + Word(chunks.size() + 12) + chunks;
}

std::string PlainFigure() {
    GltfFile file(R"({
        "asset": {"version": "2.0"},
        "meshes": [{"primitives": [{"indices": 1, "material": 0, "attributes":
            {"POSITION": 0, "JOINTS_0": 2, "WEIGHTS_0": 3}}]}],
        "animations": [{"name": "IDLE"}, {"name": "WALK"}]
    })");
    // `kPlainColor` in linear light.
    file.json["materials"][0]["pbrMetallicRoughness"]["baseColorFactor"] = {
        0.21404114048223255, 0.05087608817155679, 0.014349874706802563, 1};
    std::vector<float> corners;
    std::vector<std::uint16_t> joints;
    std::vector<float> weights;
    // The three bits of the number pick the sides in x, y and z: corner 5 is binary 101, which
    // gives 0.5, 0 and 1.5. Upper corners follow the last joint and lower ones the first, so the
    // clips move only the top.
    for (int corner = 0; corner < 8; ++corner) {
        const bool isTop = (corner & 2) != 0;
        corners.insert(corners.end(), {(corner & 1) != 0 ? 0.5f : -0.5f, isTop ? 2.0f : 0.0f,
                                       (corner & 4) != 0 ? 1.5f : -1.5f});
        joints.insert(joints.end(),
                      {isTop ? std::uint16_t{kFullJoints - 1} : std::uint16_t{0}, 0, 0, 0});
        weights.insert(weights.end(), {1, 0, 0, 0});
    }
    // These calls make accessors 0 to 5, in order: positions, indices, joints, weights, key times
    // and translations. The JSON above and the samplers below name them by number, so a call put
    // in between would shift them.
    file.Add(corners, "VEC3", 8);
    file.Add<std::uint16_t>({4, 5, 7, 4, 7, 6, 1, 0, 2, 1, 2, 3, 5, 1, 3, 5, 3, 7,
                             0, 4, 6, 0, 6, 2, 6, 7, 3, 6, 3, 2, 0, 1, 5, 0, 5, 4},
                            "SCALAR", 36);
    file.Add(joints, "VEC4", 8);
    file.Add(weights, "VEC4", 8);
    file.Add<float>({0, 0.5f, 1}, "SCALAR", 3);
    file.Add<float>({0, 0, 0, 0.5f, 0, 0, 0, 0, 0}, "VEC3", 3);

    nlohmann::json& nodes = file.json["nodes"];
    std::vector<int> all;
    // The joints come first, so that a joint's number is also its node index, which the skin and
    // the animation channels rely on.
    for (int joint = 0; joint < kFullJoints; ++joint) {
        nodes.push_back({{"name", "Joint" + std::to_string(joint)}});
        all.push_back(joint);
    }
    // Copied before the three levels are appended, as the skin may list only joints. The scene
    // then takes the full list of 68 nodes.
    file.json["skins"][0]["joints"] = all;
    for (const char* level : {"Body_LOD0", "Body_LOD1", "Body_LOD2"}) {
        all.push_back(static_cast<int>(nodes.size()));
        nodes.push_back({{"name", level}, {"mesh", 0}, {"skin", 0}});
    }
    file.json["scenes"][0]["nodes"] = all;
    for (nlohmann::json& clip : file.json["animations"]) {
        clip["samplers"][0] = {{"input", 4}, {"output", 5}};
        clip["channels"][0] = {{"sampler", 0},
                               {"target", {{"node", kFullJoints - 1}, {"path", "translation"}}}};
    }
    return file.Bytes();
}

}  // namespace Orvessa::Testing
