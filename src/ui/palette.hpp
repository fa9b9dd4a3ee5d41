// The colours of the hero screens, the toast and the confirm box.
#pragma once

#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {

namespace Palette {

inline constexpr Color BG{0.055f, 0.045f, 0.058f, 0.97f};   ///< behind a full-screen panel
inline constexpr Color CARD{0.12f, 0.095f, 0.085f, 0.96f};  ///< large cards
inline constexpr Color CARD2{0.17f, 0.13f, 0.10f, 0.96f};   ///< rows and filled slots
inline constexpr Color INK{0.96f, 0.90f, 0.78f, 1.0f};      ///< normal text
inline constexpr Color DIM{0.72f, 0.66f, 0.56f, 1.0f};      ///< hints
inline constexpr Color OK{0.55f, 0.85f, 0.45f, 1.0f};
inline constexpr Color NO{0.92f, 0.45f, 0.38f, 1.0f};
inline constexpr Color SEL{0.95f, 0.72f, 0.25f, 1.0f};  ///< what is selected

}  // namespace Palette

/// The text of pages and notices. The hero's screens have the warmer `Palette::INK`.
inline constexpr Color kPageInk{0.95f, 0.91f, 0.82f, 1};

}  // namespace Orvessa::Keepwright
