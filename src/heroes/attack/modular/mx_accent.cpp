/*
 * Builds the mesh of the blade's trail and paints the contact streak. MxAccentMesh smooths the
 * samples into rows once, and the strips that the style asks for share those rows. Each strip
 * fades by its own lifetime and hides its slow parts by its own speed limit. MxAccentKeep names
 * the lifetime that the caller's samples must cover.
 */
#include "heroes/attack/modular/mx_accent.hpp"

#include "engine/render/painting.hpp"
#include "engine/render/ribbon_builder.hpp"

namespace Orvessa::Keepwright {
namespace {

// Seconds in which the steel strip and the soft one fade.
constexpr float MX_LIFE_A = 0.06f;
constexpr float MX_LIFE_B = 0.09f;

/// It fades with age, and is not there at all where the blade was no faster than `slowest`.
float Opacity(const TrailRow& row, float life, float slowest) {
    constexpr float kToFullSpeed = 0.4f;
    const float fresh = Clamp01(1 - row.age / life);
    // Age and speed multiply. In the steel strip a row aged 0.03 of 0.06 seconds keeps 0.25; at
    // strength 0.65 the speed part is 0.5, so the result is 0.125. Full speed is reached at 0.85.
    return fresh * fresh * SmoothStep(0, 1, (row.strength - slowest) / kToFullSpeed);
}

void SteelStrip(std::span<const TrailRow> rows, MeshData& mesh) {
    RibbonBuilder strip(mesh, RibbonSides::Both);
    for (const TrailRow& row : rows) {
        const float alpha = Opacity(row, MX_LIFE_A, 0.45f);
        strip.Row({{.at = row.tip, .color = {0.93f, 0.96f, 1, 0.95f * alpha}},
                   {.at = row.Across(0.3f), .color = {0.85f, 0.9f, 1, 0}}});
    }
}

void SoftStrip(std::span<const TrailRow> rows, MeshData& mesh, float gain) {
    RibbonBuilder strip(mesh, RibbonSides::Both);
    for (const TrailRow& row : rows) {
        const float alpha = Opacity(row, MX_LIFE_B, 0.3f) * gain;
        // The middle row is the most opaque, 0.17 against 0.1 at the tip, and the last row is
        // clear, so the veil has no hard inner edge.
        strip.Row({{.at = row.tip, .color = {0.88f, 0.9f, 0.95f, 0.1f * alpha}},
                   {.at = row.Across(0.6f), .color = {0.92f, 0.93f, 0.96f, 0.17f * alpha}},
                   {.at = row.Across(1.9f), .color = {0.9f, 0.9f, 0.92f, 0}}});
    }
}

}  // namespace

const Ref<Texture>& MxStreak() {
    // Painted at the first call and shared by all later ones.
    static const Ref<Texture> streak = PaintAlpha({128, 32}, [](Vec2 point) {
        const float along = Clamp01(1 - std::pow(std::abs(point.x), 1.6f));
        // The lens narrows towards its ends, but the 0.18 keeps the divisor below above zero where
        // along is 0.
        const float halfWidth = along * 0.37f + 0.18f;
        const float across = std::exp(-point.y * point.y / (halfWidth * halfWidth * 0.18f));
        return Clamp01(along * across * 1.3f);
    });
    return streak;
}

float MxAccentKeep(char style) {
    // Style 'C' needs the longer of the two lifetimes; its steel strip still vanishes at 0.06,
    // because Opacity clamps at zero.
    return style == 'A' ? MX_LIFE_A : MX_LIFE_B;
}

void MxAccentMesh(char style, std::span<const TrailSample> samples, MeshData& mesh) {
    constexpr int kRowsPerSample = 4;
    constexpr float kVeilUnderSteel = 0.55f;
    const std::vector<TrailRow> rows = SmoothTrail(samples, kRowsPerSample);
    // The tests exclude rather than select, so a style that is neither 'A' nor 'B' draws both
    // strips, with the veil at 0.55.
    if (style != 'B') {
        SteelStrip(rows, mesh);
    }
    if (style != 'A') {
        SoftStrip(rows, mesh, style == 'B' ? 1 : kVeilUnderSteel);
    }
}

}  // namespace Orvessa::Keepwright
