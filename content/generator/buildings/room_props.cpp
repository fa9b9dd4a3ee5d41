/*
 * Models two props, a camp platform and a treasure chest, and writes each as a GLB along with the
 * textures made here. The camp's parts carry material names and get flat texture coordinates at
 * the end, while the chest keeps the coordinates its builder gave it. For both, occlusion is baked
 * last, once all the geometry is in the mesh.
 */
#include "content/generator/buildings/files.hpp"
#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/style.hpp"
#include "content/generator/kit/mesh/finish.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/studio/lighting.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

// The game gives each part of a camp its surface, by the name of the material.
constexpr Finish kCampStone{.colour = Rgb(0xf4eee0), .material = "MP_STONE"};
constexpr Finish kCampWood{.colour = Rgb(0xe0c8a8), .material = "MP_WOOD"};
constexpr Finish kCampBronze{.colour = Rgb(0xffffff), .material = "MP_BRONZE"};
constexpr Finish kCampCloth{.colour = Rgb(0xffffff), .material = "MP_CLOTH", .bright = true};
constexpr Finish kCampDrum{.colour = Rgb(0xffffff), .material = "MP_DRUM"};

constexpr float kPlatform = 0.47f;  // the height at which heroes stand on it

/// Those surfaces repeat every so many metres.
void WrapFlat(Mesh& mesh) {
    // Each vertex is projected along the axis its normal follows most closely, so one repeat
    // covers 1.6 units on every part. A level vertex at x = 0.8 and z = 1.6 gets (0.5, 1). This
    // replaces whatever coordinates the builder had set.
    constexpr float kTile = 1.6f;
    for (SubMesh& part : mesh.subMeshes) {
        for (Vertex& vertex : part.vertices) {
            const glm::vec3 facing = glm::abs(vertex.normal);
            const glm::vec3 at = vertex.position / kTile;
            const bool isLevel = facing.y > std::max(facing.x, facing.z);
            const bool isAside = facing.x > facing.z;
            // Upright faces take height as their second coordinate, so the surface stands the same
            // way up on all sides.
            vertex.uv = isLevel ? glm::vec2(at.x, at.z) : glm::vec2(isAside ? at.z : at.x, at.y);
        }
    }
}

/// A pillar with a bowl for a fire.
void Brazier(const Builder& site) {
    site.Box({.size = {0.4f, 0.86f, 0.4f}, .taper = 0.7f, .finish = kCampStone.Shaded(0.9f)});
    // The profile turns back inward at the same height, from 0.3 to 0.24, which gives the bowl a
    // flat rim.
    site.Above(0.86f).Lathe({.profile = {{0.08f, 0}, {0.1f, 0.1f}, {0.3f, 0.3f}, {0.24f, 0.3f}},
                             .sides = 8,
                             .finish = kCampBronze});
}

/// A tall flag of the team's colour.
void CampFlag(const Builder& site) {
    constexpr float kHeight = 3.2f;
    site.Lathe({.profile = {{0.06f, 0}, {0.045f, kHeight}, {0, kHeight + 0.25f}},
                .sides = 5,
                .finish = kCampWood});
    // The fourth point is pulled in to 0.66 between two at 0.8, which cuts a notch into the flying
    // edge.
    site.Sheet({{0, kHeight - 1.9f, 0},
                {0, kHeight - 0.1f, 0},
                {0.8f, kHeight - 0.15f, 0.1f},
                {0.66f, kHeight - 1.0f, 0.05f},
                {0.8f, kHeight - 1.8f, 0.1f}},
               kCampCloth);
}

void WarDrum(const Builder& site) {
    constexpr float kAxis = 0.75f;
    for (const float side : {-0.34f, 0.34f}) {
        // The two bars on each side start 0.25 before and behind the drum and meet at its axis.
        site.Bar({side, 0, -0.25f}, {side, kAxis, 0}, 0.1f, kCampWood);
        site.Bar({side, 0, 0.25f}, {side, kAxis, 0}, 0.1f, kCampWood);
    }
    // The drum lies along z and narrows to 0.85 of its radius at the ends, about 0.39, which is
    // the radius of the skins below.
    site.Sweep({.path = {{0, kAxis, -0.34f}, {0, kAxis, 0}, {0, kAxis, 0.34f}},
                .radius = 0.46f,
                .swell = {0.85f, 1, 0.85f},
                .sides = 10,
                .smooth = true,
                .finish = {.colour = kLacquer.colour, .material = "MP_DRUM"}});
    // A disc faces up, so pitching it a quarter turn either way carries it to one end of the drum,
    // facing outward.
    for (const float pitch : {-90.0f, 90.0f}) {
        site.At({.at = {0, kAxis, 0}, .pitch = pitch}).Disc({0, 0.34f, 0}, 0.39f, 10, kCampDrum);
    }
}

/// A round platform that looks toward +z.
Mesh Camp() {
    constexpr float kBrazierAway = 2.0f;
    Mesh mesh;
    const Builder site(mesh);
    site.Lathe({.profile = {{2.5f, 0}, {2.5f, 0.2f}, {2.32f, 0.22f}, {2.25f, kPlatform}},
                .sides = 20,
                .finish = kCampStone});
    const Builder top = site.Above(kPlatform);
    // Raised by 0.01 so that it does not share a plane with the platform's top.
    top.Above(0.01f).Disc({}, 1.35f, 20, kCampStone.Shaded(0.78f));
    for (const float angle : {45.0f, 135.0f, 225.0f, 315.0f}) {
        Brazier(top.At({.at = OnCircle(angle, kBrazierAway)}));
    }
    WarDrum(top.At(0, 0, -1.6f));
    for (const float side : {-1.0f, 1.0f}) {
        // The yaws of 200 and -20 degrees mirror each other, so both flags fly outward, away from
        // the drum.
        CampFlag(top.At({.at = {side, 0, -1.75f}, .yaw = side < 0 ? 200.0f : -20.0f}));
    }
    // Has to follow the last piece, since it only reaches vertices that are already in the mesh.
    WrapFlat(mesh);
    BakeOcclusion(mesh);
    return mesh;
}

/// Lacquered, bound with gilt, and as wide as a man can carry.
Mesh Chest() {
    constexpr glm::vec3 kBox{0.8f, 0.4f, 0.58f};
    constexpr Finish kBody{Rgb(0x9a3a22), Pattern::Planks};
    Mesh mesh;
    const Builder site(mesh);
    site.Box({.size = kBox, .finish = kBody});
    const Builder lid = site.Above(kBox.y);
    // The lid is a whole roll centred on the top of the box, with its lower half hidden inside.
    // Its radius is half the depth of the box, so the sides meet, and the stretch flattens it to
    // 0.261 above the box.
    const auto vault = [&](float from, float to, float swell, const Finish& finish) {
        lid.At({.at = {0, 0, 0}, .stretch = {1, 0.9f, 1}})
            .Sweep({.path = {{from, 0, 0}, {to, 0, 0}},
                    .radius = kBox.z / 2 * swell,
                    .sides = 12,
                    .smooth = true,
                    .capped = true,
                    .finish = finish});
    };
    vault(-kBox.x / 2, kBox.x / 2, 1, kBody.Shaded(1.15f));
    for (const float at : {-0.36f, -0.13f, 0.13f, 0.36f}) {
        // The lid's band and the one round the box are both 0.09 wide and placed at the same spot,
        // so they read as a single strap.
        vault(at - 0.045f, at + 0.045f, 1.06f, kGilt);
        site.Box({.at = {at, 0, 0}, .size = {0.09f, kBox.y, kBox.z * 1.05f}, .finish = kGilt});
    }
    site.Box({.at = {0, kBox.y - 0.02f, 0}, .size = {0.83f, 0.06f, 0.62f}, .finish = kGilt});
    // A clasp on the front and one on the back, each reaching from 0.28 to 0.48, across the seam
    // at 0.4.
    for (const float side : {-1.0f, 1.0f}) {
        site.Box({.at = {0, kBox.y - 0.12f, side * kBox.z / 2},
                  .size = {0.18f, 0.2f, 0.08f},
                  .finish = kBronze});
    }
    BakeOcclusion(mesh);
    return mesh;
}

// The settings beside the picture ask for repeating, so coordinates beyond 1 continue the pattern.
void WriteSheet(Output& output, const std::string& path, const Bitmap& picture) {
    output.Write(path + ".png", picture.ToPng());
    output.WriteText(path + ".sprite.json", R"({"wrap": "repeat", "mipmaps": true})");
}

}  // namespace

void WriteRoomProps(Output& output) {
    output.Write("ZARN_MP/MP_CAMP.glb", ToGlb("MP_CAMP", Camp()));
    output.Write("ZARN_MP/MP_CHEST.glb", ToGlb("MP_CHEST", Chest()));
    WriteSheet(output, "ZARN_MP/MP_CHEST_basecolor", PatternSheet());
    WriteSheet(output, "ZARN_MP/MP_CAMP_DRUM", PatternTexture({.colour = Rgb(0xf4ead0)}));
}

}  // namespace Orvessa::Keepwright::Content::Models
