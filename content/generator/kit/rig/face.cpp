/*
 * Builds a head, the flat features on its front, and what is worn or grown over them. The head is
 * a tube whose front stays at `kFaceDepth` over the height of the features, so these can be flat
 * outlines set slightly forward, one small step for each layer. Paired features are described for
 * one side and repeated through `BothSides`. The face and its coverings share one set of layer
 * numbers, so a new mark has to find its place among them.
 */
#include "content/generator/kit/rig/face.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

constexpr glm::vec2 kEye{0.046f, -0.008f};

/// A flat mark on the face; a higher `layer` lies over a lower one.
void Mark(const Builder& head, int layer, const std::vector<glm::vec2>& corners,
          const Finish& finish) {
    // The gap keeps marks out of each other's plane: layer 5 lies 0.006 in front of the face.
    constexpr float kLayerDepth = 0.0012f;
    Points points;
    for (const glm::vec2& corner : corners) {
        points.emplace_back(corner, kFaceDepth + kLayerDepth * layer);
    }
    Patch(head, points, finish);
}

std::vector<glm::vec2> Oval(glm::vec2 centre, glm::vec2 radii, int corners) {
    std::vector<glm::vec2> oval;
    for (int i = 0; i < corners; ++i) {
        // The half step puts six corners at 30, 90, 150 degrees and so on. The circle's x and z
        // serve as the oval's x and y.
        const glm::vec3 point = OnCircle((i + 0.5f) * 360 / corners, 1);
        oval.push_back(centre + glm::vec2(point.x, point.z) * radii);
    }
    return oval;
}

void Eye(const Skin& skin, const Builder& side, Look look) {
    const int corners = skin.IsFine() ? 10 : 6;
    // Slightly nearer the nose than the white. It is as tall as the white, so it touches the upper
    // and lower edge.
    const glm::vec2 pupil = kEye - glm::vec2(0.004f, 0);
    Mark(side, 1, Oval(kEye, {0.026f, 0.02f}, corners), kWhite);
    Mark(side, 2, Oval(pupil, {0.0145f, 0.02f}, corners), kBlack);
    if (skin.IsFine()) {
        Mark(side, 3, Oval(pupil + glm::vec2(0.004f, 0.006f), glm::vec2(0.005f), 5), kWhite);
        const float flick = look == Look::Woman ? 0.02f : 0.008f;
        Mark(side, 3, {{0.02f, 0.003f}, {0.066f, 0.005f}, {0.076f, flick}, {0.04f, 0.015f}},
             kBlack);
    }
    // A fierce brow drops 0.022 towards the nose, while the others are almost level, at 0.03 and
    // 0.032.
    const float inner = look == Look::Fierce ? 0.014f : 0.03f;
    const float outer = look == Look::Fierce ? 0.036f : 0.032f;
    const float thick = look == Look::Woman ? 0.006f : 0.015f;
    Mark(side, 4,
         {{0.016f, inner}, {0.074f, outer}, {0.07f, outer + thick}, {0.018f, inner + thick}},
         kBlack);
}

void NoseAndMouth(const Builder& head, const Finish& complexion, Look look) {
    constexpr glm::vec3 kTip{0, -0.04f, kFaceDepth + 0.017f};
    // Each side adds one triangle; the two meet along the ridge from the bridge to the raised tip.
    for (const Builder& side : BothSides(head)) {
        Patch(side, {{0, -0.012f, kFaceDepth}, {0.014f, -0.044f, kFaceDepth}, kTip},
              complexion.Shaded(0.94f));
    }
    if (look == Look::Woman) {
        Mark(head, 1, {{-0.018f, -0.063f}, {0, -0.075f}, {0.018f, -0.063f}, {0, -0.06f}}, kRed);
        return;
    }
    // The corners lie below the middle for a fierce look, which turns the mouth down, and above it
    // otherwise, for a slight smile.
    const float corner = look == Look::Fierce ? -0.072f : -0.061f;
    const float middle = look == Look::Fierce ? -0.064f : -0.071f;
    Mark(head, 1, {{-0.025f, corner}, {-0.013f, middle}, {0.013f, middle}, {0.025f, corner}},
         kWine);
}

}  // namespace

void HeadWithFace(Skin& skin, const Finish& complexion, Look look) {
    const Builder head = skin.OnHead();
    // The rings at -0.082 and 0.058 share the depth `kFaceDepth`, which makes the front upright
    // between them. Marks on the face should stay within those heights, or they leave the surface.
    skin.Tube(head,
              {{.y = -0.128f, .half = {0.06f, 0.065f}, .z = 0.025f},
               {.y = -0.082f, .half = {look == Look::Woman ? 0.114f : 0.126f, kFaceDepth}},
               {.y = 0.058f, .half = {0.136f, kFaceDepth}},
               {.y = 0.118f, .half = {0.098f, 0.088f}},
               {.y = 0.14f}},
              complexion);
    for (const Builder& side : BothSides(head)) {
        Eye(skin, side, look);
        if (skin.IsFine()) {
            skin.Ball(side, {0.134f, -0.025f, 0.012f}, {0.017f, 0.03f, 0.02f}, complexion);
        }
    }
    NoseAndMouth(head, complexion, look);
}

void Moustache(Skin& skin, const Finish& hair, const Finish&) {
    for (const Builder& side : BothSides(skin.OnHead())) {
        // Starts at x 0 so that the two halves meet, on a layer above the mouth.
        Mark(side, 3, {{0, -0.047f}, {0.036f, -0.048f}, {0.066f, -0.082f}, {0.004f, -0.058f}},
             hair);
    }
}

void Beard(Skin& skin, const Finish& hair, const Finish&) {
    Moustache(skin, hair, hair);
    // The radius shrinks from 0.052 to about 0.047 and then to 0, so the beard ends in a point,
    // below and in front of the chin.
    skin.OnHead().Sweep({.path = {{0, -0.08f, 0.085f}, {0, -0.125f, 0.105f}, {0, -0.225f, 0.135f}},
                         .radius = 0.052f,
                         .swell = {1, 0.9f, 0},
                         .sides = skin.Sides(),
                         .smooth = true,
                         .finish = hair});
}

void Veil(Skin& skin, const Finish& cloth, const Finish&) {
    // The top edge at -0.034 passes just under the whites of the eyes, which reach down to -0.028.
    // The upper rings are wider than the head at the same height, so the cloth stands off the
    // cheeks.
    skin.Tube(skin.OnHead(),
              {{.y = -0.14f, .half = {0.08f, 0.08f}, .z = 0.03f, .tilt = -0.015f},
               {.y = -0.086f, .half = {0.135f, 0.13f}},
               {.y = -0.034f, .half = {0.138f, 0.134f}, .z = 0.004f}},
              cloth);
}

void EyePatch(Skin& skin, const Finish& leather, const Finish&) {
    // Uses the head itself instead of `BothSides`, so only one eye is covered. Layer 5 lies above
    // the brow on layer 4.
    Mark(skin.OnHead(), 5, Oval(kEye, glm::vec2(0.03f), 6), leather);
    Mark(skin.OnHead(), 5, {{-0.03f, 0.058f}, {0.04f, -0.005f}, {0.048f, 0}, {-0.018f, 0.058f}},
         leather);
}

// `Mark` adds `kFaceDepth` itself, so the tilted builder is first moved back by that much; the
// marks then lie just off the slope.
void Ordination(Skin& skin, const Finish& marks, const Finish&) {
    // The brow slopes back above the face.
    const Builder brow =
        skin.OnHead().At({.at = {0, 0.058f, kFaceDepth}, .pitch = -28}).At(0, 0, -kFaceDepth);
    for (const float y : {0.018f, 0.044f}) {
        for (const float x : {-0.026f, 0.0f, 0.026f}) {
            Mark(brow, 1, Oval({x, y}, glm::vec2(0.0065f), 6), marks);
        }
    }
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
