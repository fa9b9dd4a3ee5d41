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
void Helmet(Skin& skin, const Finish& metal, const Finish& rim);
/// For a helmet's top.
void Plume(Skin& skin, const Finish& feather, const Finish& unused);
void Horns(Skin& skin, const Finish& horn, const Finish& unused);
void Hood(Skin& skin, const Finish& cloth, const Finish& unused);
/// A tall cap with two wings, as scholars and priests wear.
void WingedCap(Skin& skin, const Finish& cloth, const Finish& badge);
/// A fan of upright leaves above the brow.
void Crown(Skin& skin, const Finish& metal, const Finish& jewel);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
