// The materials that icons and plates are made of, so that gold is the same gold everywhere.
#pragma once

#include "content/generator/kit/paint/canvas.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// Polished gold, light above and deep below.
Brush GoldLeaf();
/// A colour lit from above.
Brush Shaded(Colour colour);

/// A raised, outlined object of a motif's size, filled with `brush`.
Style Solid(Brush brush);
/// The same, in a shaded colour.
Style Enamel(Colour colour);
Style Gold();
Style Steel();
/// Flat detail painted on an object.
Style Flat(Colour colour);
/// Detail cut into an object.
Style Engraved(Colour colour);

}  // namespace Orvessa::Keepwright::Content::Paint
