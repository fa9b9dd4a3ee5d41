// The look of the modular hero's swing: the strip behind its blade, and the streak of its contact.
#pragma once

#include "engine/render/mesh.hpp"
#include "engine/render/texture.hpp"
#include "engine/render/trail_samples.hpp"

namespace Orvessa::Keepwright {

/// A white lens, thickest in its middle.
const Ref<Texture>& MxStreak();

/// Seconds for which the trail must keep its samples, in a style of `MxOptions::MX_ACCENT`.
float MxAccentKeep(char style);

/// Adds that style's strips: a thin bright edge, a faint wide veil, or both.
void MxAccentMesh(char style, std::span<const TrailSample> samples, MeshData& mesh);

}  // namespace Orvessa::Keepwright
