/*
 * Turns a table of sizes into low, flat-winged bird models and writes one .glb for each entry,
 * under the entry's name. WriteBirds walks the table, BirdModel builds the body, head and tail
 * around the origin, and AddWings adds the wings to the same mesh. Most measures are shares of the
 * body's length or the wing's chord, so a new kind needs only a new entry.
 */
#include "content/generator/town_life/birds.hpp"

#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/glb_writer.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

// The game's shader gives each kind its own two colours for these.
constexpr Finish kMain{glm::vec3(1)};
// White, black and red are marks for the shader to tell apart, so a natural colour here would
// break its choice.
constexpr Finish kDark{glm::vec3(0)};
constexpr Finish kCrown{glm::vec3(1, 0, 0)};

/// In metres, before the game makes them larger than life.
struct BirdShape {
    std::string_view name;
    float length = 0.3f;  ///< of its body
    float span = 0.6f;    ///< from one tip of the wings to the other
    float chord = 0.1f;   ///< of a wing at its root
    float neck = 0;       ///< how far it stretches ahead
    float legs = 0;       ///< how far they trail behind
    bool darkTips = false;
};

constexpr BirdShape kBirds[] = {
    {.name = "W_BIRD_CRANE",
     .length = 0.26f,
     .span = 0.92f,
     .chord = 0.15f,
     .neck = 0.22f,
     .legs = 0.2f,
     .darkTips = true},
    {.name = "W_BIRD", .length = 0.15f, .span = 0.34f, .chord = 0.07f},
    {.name = "W_BIRD_SPARROW", .length = 0.09f, .span = 0.13f, .chord = 0.045f, .darkTips = true}};

void AddWings(const Builder& site, const BirdShape& bird) {
    const float half = bird.span / 2;
    const float elbow = 0.5f * half;
    for (const float side : {-1.0f, 1.0f}) {
        // The inner and outer sheets use the same two points at the elbow, so the wing has no gap
        // there. For the crane, half is 0.46 and the elbow lies at 0.23.
        const Points inner = {{0, 0, -bird.chord / 2},
                              {side * elbow, 0, -0.62f * bird.chord},
                              {side * elbow, 0, 0.4f * bird.chord},
                              {0, 0, bird.chord / 2}};
        const Points outer = {{side * elbow, 0, -0.62f * bird.chord},
                              {side * half, 0, 0.1f * bird.chord},
                              {side * elbow, 0, 0.4f * bird.chord}};
        site.Sheet(inner, kMain);
        site.Sheet(outer, bird.darkTips ? kDark : kMain);
    }
}

Model BirdModel(const BirdShape& bird) {
    Mesh mesh;
    const Builder site(mesh);
    const float front = -bird.length / 2;
    const float back = bird.length / 2;
    const float thick = 0.17f * bird.length;
    site.Blob({.radii = {thick, thick, bird.length / 2}, .finish = kMain});
    AddWings(site, bird);

    const float head = front - bird.neck;
    // The neck starts inside the body, at 0.7 of the way to its front. That also leaves the bar
    // some length for birds whose neck is 0.
    site.Bar({0, 0, front * 0.7f}, {0, 0.02f, head}, 0.5f * thick, kDark);
    site.Blob({.at = {0, 0.02f, head}, .radii = glm::vec3(0.55f * thick), .finish = kCrown});
    site.Bar({0, 0.015f, head}, {0, 0, head - 1.6f * thick}, 0.25f * thick, kDark);
    site.Sheet({{0, 0, back * 0.6f}, {-thick, 0, back * 1.6f}, {thick, 0, back * 1.6f}}, kDark);
    // Legs of 0 would make a bar without length, so it is left out.
    if (bird.legs > 0) {
        site.Bar({0, -0.01f, back}, {0, -0.01f, back + bird.legs}, 0.3f * thick, kDark);
    }
    return {.nodes = {{.name = std::string(bird.name), .mesh = std::move(mesh)}}};
}

}  // namespace

void WriteBirds(Output& output) {
    for (const BirdShape& bird : kBirds) {
        output.Write("ZARN_LIFE/" + std::string(bird.name) + ".glb", ToGlb(BirdModel(bird)));
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
