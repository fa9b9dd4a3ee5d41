// Armour and what is carried on the body. Each is the `draw` of a `Piece`.
#pragma once

#include "content/generator/kit/rig/skin.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// Rows of plates with a round mirror on the breast.
void Cuirass(Skin& skin, const Finish& plates, const Finish& mirror);
/// A plate on the breast alone, with a round mirror.
void BreastPlate(Skin& skin, const Finish& plate, const Finish& mirror);
void Pauldrons(Skin& skin, const Finish& plates, const Finish& rim);
/// Plates over the thighs.
void Tassets(Skin& skin, const Finish& plates, const Finish& rim);
void Cape(Skin& skin, const Finish& cloth, const Finish& lining);
/// A short, wide collar over the shoulders.
void Mantle(Skin& skin, const Finish& cloth, const Finish& rim);
void Beads(Skin& skin, const Finish& beads, const Finish& largest);
void Quiver(Skin& skin, const Finish& leather, const Finish& feathers);
/// At the left hip.
void Gourd(Skin& skin, const Finish& shell, const Finish& stopper);
/// A general's pennants, fanned out behind his shoulders.
void Pennants(Skin& skin, const Finish& cloth, const Finish& poles);
/// A length of silk that floats behind the shoulders.
void Streamer(Skin& skin, const Finish& silk, const Finish& unused);
void Wings(Skin& skin, const Finish& membrane, const Finish& bones);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
