#include "content/generator/town_life/belongings.hpp"

#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/glb_writer.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

constexpr Finish kTimber{Rgb(0x7a5230)};
constexpr Finish kBoards{Rgb(0x9c7040)};
constexpr Finish kIron{Rgb(0x50545c)};
constexpr Finish kOre{Rgb(0xb08c50)};
constexpr Finish kGlint{Rgb(0xf0c048)};

/// The game gives these their colour by the material's name.
constexpr Finish Named(std::string_view material) {
    return {.colour = glm::vec3(1), .material = material};
}

/// Its handles' ends are at the origin, it points along +z, and it is 1 long.
Model Barrow() {
    constexpr float kAxle = 0.13f;
    Model barrow;
    Mesh body;
    const Builder site(body);
    for (const float side : {-0.14f, 0.14f}) {
        site.Bar({side, 0.36f, 0}, {side * 0.4f, kAxle, 0.87f}, 0.035f, kTimber);
        site.Bar({side, 0.3f, 0.3f}, {side, 0, 0.27f}, 0.035f, kTimber);
    }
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
    box.Blob({.at = {0.04f, 0.2f, 0.05f}, .radii = {0.05f, 0.04f, 0.05f}, .finish = kGlint});
    barrow.Add({.name = "BARROW", .mesh = std::move(body)});

    Mesh wheel;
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

Model Stool() {
    Mesh mesh;
    const Builder site(mesh);
    const Finish wood = Named("WOOD");
    site.Above(0.26f).Box({.size = {0.34f, 0.05f, 0.26f}, .bottom = true, .finish = wood});
    for (const float x : {-0.13f, 0.13f}) {
        for (const float z : {-0.09f, 0.09f}) {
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
    site.Lathe({.profile = {{0.122f, 0.085f}, {0.09f, 0.125f}, {0, 0.15f}},
                .sides = 9,
                .smooth = true,
                .finish = Named("RICE")});
    for (const float x : {-0.012f, 0.012f}) {
        site.Bar({x, 0.12f, 0.02f}, {x * 3, 0.2f, 0.2f}, 0.01f, Named("STICK"));
    }
    return {.nodes = {{.name = "W_RICE_BOWL", .mesh = std::move(mesh)}}};
}

}  // namespace

void WriteBelongings(Output& output) {
    output.Write("ZARN_LIFE/W_WHEELBARROW.glb", ToGlb(Barrow()));
    output.Write("ZARN_LIFE/W_STOOL.glb", ToGlb(Stool()));
    output.Write("ZARN_LIFE/W_RICE_BOWL.glb", ToGlb(RiceBowl()));
}

}  // namespace Orvessa::Keepwright::Content::Models
