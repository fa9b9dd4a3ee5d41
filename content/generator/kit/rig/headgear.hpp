// Hair and hats. Each is the `draw` of a `Piece`.
#pragma once

#include "content/generator/kit/rig/skin.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

void ShortHair(Skin& skin, const Finish& hair, const Finish& unused);
void Topknot(Skin& skin, const Finish& hair, const Finish& tie);
/// Down the back, with a lock on each side of the face.
void LongHair(Skin& skin, const Finish& hair, const Finish& unused);
void Ponytail(Skin& skin, const Finish& hair, const Finish& tie);
void TwinBuns(Skin& skin, const Finish& hair, const Finish& ribbon);
void WildHair(Skin& skin, const Finish& hair, const Finish& unused);

void Headband(Skin& skin, const Finish& cloth, const Finish& jewel);
/// The wound turban of the delta.
void Turban(Skin& skin, const Finish& cloth, const Finish& band);
/// The broad leaf hat.
void LeafHat(Skin& skin, const Finish& straw, const Finish& rim);
/// A soldier's small lacquered hat with a spike.
void SoldierHat(Skin& skin, const Finish& lacquer, const Finish& spike);
/// A pointed bowl with a guard for the neck.
void Helmet(Skin& skin, const Finish& metal, const Finish& rim);
/// Horsehair that hangs round a helmet's point.
void Tassel(Skin& skin, const Finish& hair, const Finish& unused);
void Horns(Skin& skin, const Finish& horn, const Finish& unused);
void Hood(Skin& skin, const Finish& cloth, const Finish& unused);
/// A mandarin's cap with a raised back, from which two narrow wings stand out.
void WingedCap(Skin& skin, const Finish& cloth, const Finish& badge);
/// A low round cap, with the topknot pinned above it.
void PriestCap(Skin& skin, const Finish& cloth, const Finish& pin);
/// A circlet with three petals above the brow.
void Crown(Skin& skin, const Finish& metal, const Finish& jewel);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
