/*
 * Builds the tools, furniture and stores of the town as small models, and writes them as .glb
 * files, with .png pictures for the wagon and the flag. A Builder adds its shapes to the Mesh it
 * was made with, so the model functions shape a mesh first and only then move it into a node.
 * WriteBelongings and WriteFlags are the two ways in: they take the finished models through ToGlb
 * to the Output. Parts that touch are often sunk a little into each other, which hides the joint.
 */
#include "content/generator/kit/mesh/bitmap.hpp"
#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/finish.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/town_life/town_life.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

constexpr Finish kTimber{Rgb(0x7a5230)};
constexpr Finish kBoards{Rgb(0x9c7040)};
constexpr Finish kIron{Rgb(0x50545c)};
constexpr Finish kOre{Rgb(0xb08c50)};
constexpr Finish kGilt{Rgb(0xf0c048)};
constexpr Finish kHemp{Rgb(0xd8c08c)};
constexpr Finish kStraw{Rgb(0xdcb45c)};
constexpr Finish kRope{Rgb(0xa83024)};

/// The game gives these their colour by the material's name.
constexpr Finish Named(std::string_view material) {
    return {.colour = glm::vec3(1), .material = material};
}

/// Its handles' ends are at the origin, it points along +z, and it is 1 long.
Model Barrow() {
    // The wheel's radius and also the height of its axle, so the rim reaches the ground at y = 0.
    // Its centre lies at z = 0.87, and 0.87 + 0.13 gives the barrow's length of 1.
    constexpr float kAxle = 0.13f;
    Model barrow;
    Mesh body;
    const Builder site(body);
    for (const float side : {-0.14f, 0.14f}) {
        site.Bar({side, 0.36f, 0}, {side * 0.4f, kAxle, 0.87f}, 0.035f, kTimber);
        site.Bar({side, 0.3f, 0.3f}, {side, 0, 0.27f}, 0.035f, kTimber);
    }
    // The tray and its load are placed in this tilted frame and so pitch as one, while the rails
    // stay level with the site.
    const Builder box = site.At({.at = {0, 0.27f, 0.5f}, .pitch = 12});
    box.Box({.size = {0.24f, 0.03f, 0.4f}, .bottom = true, .finish = kBoards});
    for (const float side : {-0.14f, 0.14f}) {
        box.Box({.at = {side, 0, 0}, .size = {0.025f, 0.14f, 0.42f}, .finish = kBoards});
    }
    for (const float end : {-0.2f, 0.2f}) {
        box.Box({.at = {0, 0, end}, .size = {0.28f, 0.14f, 0.025f}, .finish = kBoards});
    }
    box.Blob(
        {.at = {0, 0.12f, 0}, .radii = {0.12f, 0.09f, 0.18f}, .roughness = 0.2f, .finish = kOre});
    box.Blob({.at = {0.04f, 0.2f, 0.05f}, .radii = {0.05f, 0.04f, 0.05f}, .finish = kGilt});
    barrow.Add({.name = "BARROW", .mesh = std::move(body)});

    Mesh wheel;
    // The wheel is built as a disc around z, then turned by 90 degrees so that its axle lies
    // across the barrow. It stays centred on its own origin and the node's placement carries it to
    // the axle, so turning the node spins it in place.
    const Builder hub = Builder(wheel).At({.yaw = 90});
    hub.Sweep({.path = {{0, 0, -0.025f}, {0, 0, 0.025f}},
               .radius = kAxle,
               .sides = 10,
               .capped = true,
               .finish = kTimber});
    for (const float side : {-0.028f, 0.028f}) {
        for (const float turn : {0.0f, 90.0f}) {
            hub.At({.at = {0, 0, side}, .roll = turn})
                .Bar({-0.1f, 0, 0}, {0.1f, 0, 0}, 0.022f, kIron);
        }
    }
    barrow.Add({.name = "WHEEL", .placement = {.at = {0, kAxle, 0.87f}}, .mesh = std::move(wheel)});
    return barrow;
}

/// A covered wagon in metres, for the supplies of a war. It heads toward +z.
Model Wagon() {
    constexpr float kWheelRadius = 0.5f;
    constexpr Finish kCanvas{Rgb(0xf4ecd8)};
    Model wagon;
    Mesh body;
    const Builder site(body);
    const Builder bed = site.Above(0.62f);
    bed.Box({.size = {1.4f, 0.12f, 3.0f}, .bottom = true, .finish = kBoards});
    for (const float side : {-0.68f, 0.68f}) {
        bed.Box({.at = {side, 0.12f, 0}, .size = {0.06f, 0.42f, 3.0f}, .finish = kTimber});
        bed.Bar({side * 0.5f, 0.05f, 1.45f}, {side * 0.5f, -0.1f, 2.5f}, 0.08f, kTimber);
        for (const float along : {-1.2f, 0.0f, 1.2f}) {
            bed.Bar({side, 0.1f, along}, {side, 1.1f, along}, 0.06f, kTimber);
        }
    }
    // The cover starts 1.05 above the bed and the posts end at 1.1, so they reach 0.05 into it. A
    // change to one height needs the same change to the other.
    bed.Above(1.05f).Box(
        {.size = {1.55f, 0.5f, 2.7f}, .taper = 0.55f, .bottom = true, .finish = kCanvas});
    for (const float along : {-0.8f, 0.0f, 0.8f}) {
        bed.Blob({.at = {0, 0.34f, along}, .radii = {0.5f, 0.3f, 0.36f}, .finish = kHemp});
    }
    wagon.Add({.name = "BODY", .mesh = std::move(body)});

    // The wagon heads toward +z, so WHEEL_0 and WHEEL_1 are the front pair and WHEEL_2 and WHEEL_3
    // the rear one, with negative x first. Reordering the loops would give the names to other
    // wheels.
    int number = 0;
    for (const float along : {1.0f, -1.0f}) {
        for (const float side : {-0.85f, 0.85f}) {
            Mesh wheel;
            const Builder hub = Builder(wheel).At({.yaw = 90});
            hub.Sweep({.path = {{0, 0, -0.06f}, {0, 0, 0.06f}},
                       .radius = kWheelRadius,
                       .sides = 12,
                       .capped = true,
                       .finish = kTimber});
            for (const float turn : {0.0f, 90.0f}) {
                hub.At({.roll = turn}).Bar({-0.42f, 0, 0}, {0.42f, 0, 0}, 0.14f, kBoards);
            }
            wagon.Add({.name = "WHEEL_" + std::to_string(number++),
                       .placement = {.at = {side, kWheelRadius, along}},
                       .mesh = std::move(wheel)});
        }
    }
    return wagon;
}

Model Stool() {
    Mesh mesh;
    const Builder site(mesh);
    const Finish wood = Named("WOOD");
    site.Above(0.26f).Box({.size = {0.34f, 0.05f, 0.26f}, .bottom = true, .finish = wood});
    for (const float x : {-0.13f, 0.13f}) {
        for (const float z : {-0.09f, 0.09f}) {
            // The legs end at 0.27, inside the seat that starts at 0.26. The feet splay by 1.15: a
            // leg at x = 0.13 stands at 0.1495, still within the seat's half width of 0.17.
            site.Bar({x * 1.15f, 0, z * 1.15f}, {x, 0.27f, z}, 0.045f, wood);
        }
    }
    return {.nodes = {{.name = "W_STOOL", .mesh = std::move(mesh)}}};
}

Model RiceBowl() {
    Mesh mesh;
    const Builder site(mesh);
    site.Lathe({.profile = {{0.05f, 0}, {0.09f, 0.03f}, {0.13f, 0.1f}},
                .sides = 9,
                .smooth = true,
                .open = true,
                .finish = Named("BOWL")});
    // The rice starts at radius 0.122 and height 0.085, where the bowl's wall is about 0.121 wide,
    // so the two meet. The last point has radius 0 and closes the mound at its top.
    site.Lathe({.profile = {{0.122f, 0.085f}, {0.09f, 0.125f}, {0, 0.15f}},
                .sides = 9,
                .smooth = true,
                .finish = Named("RICE")});
    for (const float x : {-0.012f, 0.012f}) {
        site.Bar({x, 0.12f, 0.02f}, {x * 3, 0.2f, 0.2f}, 0.01f, Named("STICK"));
    }
    return {.nodes = {{.name = "W_RICE_BOWL", .mesh = std::move(mesh)}}};
}

Model Sacks() {
    Mesh mesh;
    const Builder site(mesh);
    // The third sack rests over the gap between the other two. They reach up to 0.13 + 0.14 = 0.27
    // and it begins at 0.36 - 0.14 = 0.22, so it looks pressed into them.
    const struct {
        glm::vec3 at;
        float yaw;
    } sacks[] = {{{-0.17f, 0.13f, 0}, 10}, {{0.18f, 0.13f, 0.03f}, -20}, {{0, 0.36f, 0}, 35}};
    for (const auto& sack : sacks) {
        const Builder one = site.At({.at = sack.at, .yaw = sack.yaw});
        one.Blob({.radii = {0.19f, 0.14f, 0.15f}, .sides = 7, .roughness = 0.08f, .finish = kHemp});
        one.Bar({0.14f, 0.04f, 0}, {0.25f, 0.09f, 0}, 0.06f, kHemp.Shaded(0.8f));
    }
    return {.nodes = {{.name = "W_SACKS", .mesh = std::move(mesh)}}};
}

Model Chest() {
    Mesh mesh;
    const Builder site(mesh);
    site.Box({.size = {0.5f, 0.24f, 0.3f}, .finish = kBoards.With(Pattern::Planks)});
    site.Box(
        {.at = {0, 0.24f, 0}, .size = {0.52f, 0.1f, 0.32f}, .taper = 0.75f, .finish = kTimber});
    for (const float side : {-0.17f, 0.17f}) {
        site.Box({.at = {side, 0, 0}, .size = {0.05f, 0.26f, 0.32f}, .finish = kIron});
    }
    // The lock spans heights 0.17 to 0.27 and bridges the lid's seam at 0.24. Its front, at 0.155
    // + 0.015 = 0.17, stands out from the bands, which end at 0.16.
    site.Box({.at = {0, 0.17f, 0.155f}, .size = {0.08f, 0.1f, 0.03f}, .finish = kGilt});
    return {.nodes = {{.name = "W_CHEST", .mesh = std::move(mesh)}}};
}

/// Spears and a sabre lean on it.
Model Rack() {
    Mesh mesh;
    const Builder site(mesh);
    for (const float side : {-0.4f, 0.4f}) {
        site.Bar({side, 0, -0.12f}, {side, 0.66f, 0}, 0.05f, kTimber);
        site.Bar({side, 0, 0.12f}, {side, 0.66f, 0}, 0.05f, kTimber);
    }
    site.Bar({-0.46f, 0.62f, 0}, {0.46f, 0.62f, 0}, 0.05f, kTimber);
    for (const float along : {-0.26f, -0.06f, 0.14f}) {
        // The shaft leans back from z = 0.2 on the ground to -0.06 at its top. At the beam's
        // height of 0.62 it passes at about z = 0.046, just in front of the beam. The sabre is
        // tilted to cross there too, so moving the beam means tilting both again.
        site.Bar({along, 0, 0.2f}, {along, 1.05f, -0.06f}, 0.025f, kBoards);
        site.Bar({along, 1.03f, -0.055f}, {along, 1.2f, -0.1f}, 0.05f, kIron);
    }
    site.Bar({0.3f, 0.05f, 0.16f}, {0.3f, 0.75f, 0.02f}, 0.045f, kIron);
    return {.nodes = {{.name = "W_RACK", .mesh = std::move(mesh)}}};
}

/// A man of straw to strike at.
Model Dummy() {
    Mesh mesh;
    const Builder site(mesh);
    site.Bar({0, 0, 0}, {0, 1.1f, 0}, 0.06f, kTimber);
    site.Bar({-0.36f, 0.78f, 0}, {0.36f, 0.78f, 0}, 0.05f, kTimber);
    site.Lathe({.at = {0, 0.42f, 0},
                .profile = {{0.1f, 0}, {0.16f, 0.12f}, {0.17f, 0.36f}, {0.08f, 0.46f}},
                .sides = 7,
                .finish = kStraw});
    site.Blob({.at = {0, 1.03f, 0}, .radii = {0.1f, 0.12f, 0.1f}, .finish = kStraw});
    site.Box({.at = {0, 0.58f, 0}, .size = {0.36f, 0.05f, 0.36f}, .finish = kRope});
    return {.nodes = {{.name = "W_DUMMY", .mesh = std::move(mesh)}}};
}

/// In a farmer's hat and coat.
Model Scarecrow() {
    Mesh mesh;
    const Builder site(mesh);
    site.Bar({0, 0, 0}, {0, 1.3f, 0}, 0.05f, kTimber);
    site.Bar({-0.55f, 0.95f, 0}, {0.55f, 0.95f, 0}, 0.04f, kTimber);
    site.Lathe({.at = {0, 0.45f, 0},
                .profile = {{0.24f, 0}, {0.14f, 0.35f}, {0.1f, 0.56f}},
                .sides = 7,
                .open = true,
                .finish = kRope});
    for (const float side : {-1.0f, 1.0f}) {
        site.Bar({0.08f * side, 0.93f, 0}, {0.42f * side, 0.9f, 0}, 0.13f, kRope);
        site.Bar({0.42f * side, 0.9f, 0}, {0.56f * side, 0.86f, 0}, 0.08f, kStraw);
    }
    site.Blob({.at = {0, 1.14f, 0}, .radii = {0.11f, 0.13f, 0.11f}, .finish = kHemp});
    // The brim at 1.2 lies below the head's top at 1.27, so the hat sits down on the head. The
    // pole ends at 1.3, halfway up the cone, where the hat is still 0.15 in radius and hides it.
    site.Lathe(
        {.at = {0, 1.2f, 0}, .profile = {{0.3f, 0}, {0, 0.2f}}, .sides = 9, .finish = kStraw});
    return {.nodes = {{.name = "W_SCARECROW", .mesh = std::move(mesh)}}};
}

/// Rice that dries on a mat, and the rake that turns it.
Model RiceMat() {
    Mesh mesh;
    const Builder site(mesh);
    site.Box({.size = {1.5f, 0.02f, 1.0f}, .finish = kBoards});
    site.Box({.at = {0, 0.02f, 0}, .size = {1.3f, 0.05f, 0.8f}, .taper = 0.9f, .finish = kStraw});
    for (const float along : {-0.45f, -0.15f, 0.15f, 0.45f}) {
        // The ridges are centred on the top of the rice, 0.02 + 0.05 = 0.07, so half of their
        // thickness shows.
        site.Bar({along, 0.07f, -0.3f}, {along, 0.07f, 0.3f}, 0.05f, kStraw.Shaded(0.9f));
    }
    site.Bar({0.6f, 0.05f, 0.3f}, {0.75f, 0.95f, 0.45f}, 0.03f, kTimber);
    site.Bar({0.42f, 0.06f, 0.34f}, {0.78f, 0.06f, 0.26f}, 0.05f, kTimber);
    return {.nodes = {{.name = "W_RICEMAT", .mesh = std::move(mesh)}}};
}

/// It streams along +z, in columns that the game's waves can bend.
Mesh Cloth() {
    constexpr int kColumns = 7;
    constexpr float kLength = 0.62f;
    constexpr float kFoot = 0.56f;
    constexpr float kHead = 0.95f;
    Mesh mesh;
    SubMesh& cloth = mesh.For("CLOTH");
    const auto corner = [&](int column, float up) {
        // Without the cast this would divide whole numbers and give 0 up to the last edge. It runs
        // from 0 at the pole to 1 at the free edge, and sets both the place and the picture's u.
        const float away = static_cast<float>(column) / kColumns;
        return Vertex{.position = {0, std::lerp(kFoot, kHead, up), kLength * away},
                      .normal = {1, 0, 0},
                      .uv = {away, up}};
    };
    for (int column = 0; column < kColumns; ++column) {
        // The corners go counter-clockwise as seen from +x, which agrees with the normal.
        // Neighbouring columns work out their shared edge from the same column number, so no crack
        // opens between them.
        const Vertex corners[] = {corner(column, 0), corner(column, 1), corner(column + 1, 1),
                                  corner(column + 1, 0)};
        cloth.AddPolygon(corners);
    }
    return mesh;
}

Model Flag() {
    Mesh pole;
    Builder(pole).Bar({0, 0, 0}, {0, 0.98f, 0}, 0.024f, kTimber);
    Mesh tip;
    Builder(tip).Lathe({.at = {0, 0.97f, 0},
                        .profile = {{0.03f, 0}, {0.02f, 0.03f}, {0, 0.09f}},
                        .finish = kGilt});
    return {.nodes = {{.name = "POLE", .mesh = std::move(pole)},
                      {.name = "TIP", .mesh = std::move(tip)},
                      {.name = "CLOTH", .mesh = Cloth()}}};
}

// WriteFlags fills this by position, so the order of the fields matters.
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
            // Takes the middle of the pixel and divides both axes by the height, which keeps the
            // sun round. So y runs from 0 to 1 and x from 0 to 1.5.
            const glm::vec2 at = (glm::vec2(x, y) + 0.5f) / static_cast<float>(kSize.y);
            const float width = static_cast<float>(kSize.x) / kSize.y;
            // The distance to x = 0 is left out, so the side that Cloth puts at the pole gets no
            // border.
            const float edge = std::min({at.y, 1 - at.y, width - at.x});
            // A zigzag between 0 and 0.05. Where x + y is 2/9, the product is 2, fmod gives 0 and
            // the tooth is the full 0.05; at 1/3 it is 3, fmod gives 1 and the tooth is 0. Summing
            // x and y lets one formula cut teeth along level and upright edges alike.
            const float tooth = 0.05f * std::abs(std::fmod((at.x + at.y) * kTeeth, 2.0f) - 1);
            const float fromSun = glm::length(at - glm::vec2(width / 2, 0.5f));
            const bool isEmblem = fromSun < 0.17f || (fromSun > 0.22f && fromSun < 0.26f);
            const bool isBorder = edge < 0.08f + tooth;
            // The border goes before the emblem, but at these sizes they don't meet: the ring
            // stays 0.24 from the nearest edge and the border is at most 0.13 wide.
            picture.At(x, y) = {isBorder ? dye.border : isEmblem ? dye.emblem : dye.field, 1};
        }
    }
    return picture.ToPng();
}

/// A model's picture that ends at its edges; without the sidecar the game would repeat it.
void WriteClamped(Output& output, const std::string& path, const Bytes& png) {
    output.Write(path + ".png", png);
    output.WriteText(path + ".sprite.json", R"({"wrap": "clamp", "mipmaps": false})");
}

}  // namespace

void WriteBelongings(Output& output) {
    output.Write("ZARN_LIFE/W_WHEELBARROW.glb", ToGlb(Barrow()));
    output.Write("ZARN_LIFE/XELUONG.glb", ToGlb(Wagon()));
    WriteClamped(output, "ZARN_LIFE/XELUONG_blue",
                 PatternTexture({.colour = Rgb(0x8fb4f0), .pattern = Pattern::Planks}).ToPng());
    WriteClamped(output, "ZARN_LIFE/XELUONG_red",
                 PatternTexture({.colour = Rgb(0xf09080), .pattern = Pattern::Planks}).ToPng());
    output.Write("ZARN_LIFE/W_STOOL.glb", ToGlb(Stool()));
    output.Write("ZARN_LIFE/W_RICE_BOWL.glb", ToGlb(RiceBowl()));
    output.Write("ZARN_LIFE/W_SACKS.glb", ToGlb(Sacks()));
    output.Write("ZARN_LIFE/W_CHEST.glb", ToGlb(Chest()));
    output.Write("ZARN_LIFE/W_RACK.glb", ToGlb(Rack()));
    output.Write("ZARN_LIFE/W_DUMMY.glb", ToGlb(Dummy()));
    output.Write("ZARN_LIFE/W_SCARECROW.glb", ToGlb(Scarecrow()));
    output.Write("ZARN_LIFE/W_RICEMAT.glb", ToGlb(RiceMat()));
}

void WriteFlags(Output& output) {
    constexpr glm::vec3 kGold = Rgb(0xf6c94c);
    output.Write("ZARN_LIFE/W_FLAG_A.glb", ToGlb(Flag()));
    // Both pictures are made for the one flag model above. This one passes the gold twice, so its
    // border and emblem match.
    WriteClamped(output, "ZARN_LIFE/W_FLAG_SON", Picture({Rgb(0xc8281e), kGold, kGold}));
    WriteClamped(output, "ZARN_LIFE/W_FLAG_CHAM", Picture({Rgb(0x27407c), Rgb(0xe9dcc0), kGold}));
}

}  // namespace Orvessa::Keepwright::Content::Models
