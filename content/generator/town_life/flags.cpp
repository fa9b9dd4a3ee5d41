/*
 * Writes one flag model and two pictures for its cloth. The model keeps pole, tip and cloth as
 * separate nodes, and the cloth is a strip of upright columns whose texture coordinates run from
 * the pole to the free end. The pictures differ only in their Dye, so another cloth needs just
 * three colours and a name.
 */
#include "content/generator/town_life/flags.hpp"

#include "content/generator/kit/mesh/bitmap.hpp"
#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/glb_writer.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

constexpr Finish kPole{Rgb(0x7a5230)};
constexpr Finish kGilt{Rgb(0xf0c048)};

/// It streams along +z, in columns that the game's waves can bend.
Mesh Cloth() {
    constexpr int kColumns = 7;
    constexpr float kLength = 0.62f;
    constexpr float kFoot = 0.56f;
    constexpr float kHead = 0.95f;
    Mesh mesh;
    SubMesh& cloth = mesh.For("CLOTH");
    const auto corner = [&](int column, float up) {
        const float away = static_cast<float>(column) / kColumns;
        return Vertex{.position = {0, std::lerp(kFoot, kHead, up), kLength * away},
                      .normal = {1, 0, 0},
                      .uv = {away, up}};
    };
    for (int column = 0; column < kColumns; ++column) {
        // Up first, then along +z: this order turns about +x, the way the normals point.
        const Vertex corners[] = {corner(column, 0), corner(column, 1), corner(column + 1, 1),
                                  corner(column + 1, 0)};
        cloth.AddPolygon(corners);
    }
    return mesh;
}

Model Flag() {
    Mesh pole;
    Builder(pole).Bar({0, 0, 0}, {0, 0.98f, 0}, 0.024f, kPole);
    Mesh tip;
    Builder(tip).Lathe({.at = {0, 0.97f, 0},
                        .profile = {{0.03f, 0}, {0.02f, 0.03f}, {0, 0.09f}},
                        .finish = kGilt});
    return {.nodes = {{.name = "POLE", .mesh = std::move(pole)},
                      {.name = "TIP", .mesh = std::move(tip)},
                      {.name = "CLOTH", .mesh = Cloth()}}};
}

struct Dye {
    glm::vec3 field;
    glm::vec3 border;
    glm::vec3 emblem;
};

/// A field with a toothed border, and a sun with its ring.
Bytes Picture(const Dye& dye) {
    constexpr glm::ivec2 kSize{96, 64};
    constexpr float kTeeth = 9;
    Bitmap picture(kSize);
    for (int y = 0; y < kSize.y; ++y) {
        for (int x = 0; x < kSize.x; ++x) {
            // Both axes are divided by the height, so y runs from 0 to 1 and x from 0 to 1.5,
            // which keeps the sun round.
            const glm::vec2 at = (glm::vec2(x, y) + 0.5f) / static_cast<float>(kSize.y);
            const float width = static_cast<float>(kSize.x) / kSize.y;
            // The distance to x = 0 is left out, so the side next to the pole gets no border.
            const float edge = std::min({at.y, 1 - at.y, width - at.x});
            // A triangle wave from 0 to 0.05, which makes the border 0.08 to 0.13 wide. Summing x
            // and y lets the same teeth run along the level edges and the upright one.
            const float tooth = 0.05f * std::abs(std::fmod((at.x + at.y) * kTeeth, 2.0f) - 1);
            const float fromSun = glm::length(at - glm::vec2(width / 2, 0.5f));
            const bool isEmblem = fromSun < 0.17f || (fromSun > 0.22f && fromSun < 0.26f);
            const bool isBorder = edge < 0.08f + tooth;
            picture.At(x, y) = {isBorder ? dye.border : isEmblem ? dye.emblem : dye.field, 1};
        }
    }
    return picture.ToPng();
}

}  // namespace

void WriteFlags(Output& output) {
    constexpr glm::vec3 kGold = Rgb(0xf6c94c);
    output.Write("ZARN_LIFE/W_FLAG_A.glb", ToGlb(Flag()));
    output.Write("ZARN_LIFE/W_FLAG_SON.png", Picture({Rgb(0xc8281e), kGold, kGold}));
    output.Write("ZARN_LIFE/W_FLAG_CHAM.png", Picture({Rgb(0x27407c), Rgb(0xe9dcc0), kGold}));
}

}  // namespace Orvessa::Keepwright::Content::Models
