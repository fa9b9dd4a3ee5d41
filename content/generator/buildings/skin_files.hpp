// The tier map, and the frame sets of buildings and walls that it names.
#pragma once

#include <numbers>

#include "content/generator/buildings/catalogue.hpp"
#include "content/generator/kit/output.hpp"
#include "content/generator/kit/studio/studio.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// A cell's diamond is this wide; the cell's diagonal is what spans it.
inline constexpr int kCellPixels = 128;
inline constexpr float kPixelsPerUnit = kCellPixels / std::numbers::sqrt2_v<float>;

/// A kind's sprite at one stage, once more as a frame set. `png` is the photo's file.
void WriteTierSkin(Output& output, const BuildingKind& kind, int stage, const Photo& photo,
                   ByteView png);
/// The same, if that picture stands on the effect lab's stage.
void WriteLabBuilding(Output& output, const BuildingKind& kind, int stage, const Photo& photo,
                      ByteView png);
void WriteWallFamilies(Output& output);
void WriteTierMap(Output& output);

}  // namespace Orvessa::Keepwright::Content::Models
