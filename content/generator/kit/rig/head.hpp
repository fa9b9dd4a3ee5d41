// Heads: faces, hair and what is worn on them.
#pragma once

#include "content/generator/kit/rig/outfit.hpp"
#include "content/generator/kit/rig/skin.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// How far ahead of the head's middle its flat face lies.
inline constexpr float kFaceDepth = 0.12f;

void HeadWithFace(Skin& skin, const Finish& complexion, Look look);

void Moustache(Skin& skin, const Finish& hair, const Finish& unused);
/// Pointed, with a moustache.
void Beard(Skin& skin, const Finish& hair, const Finish& unused);
/// A cloth over nose and mouth.
void Veil(Skin& skin, const Finish& cloth, const Finish& unused);
void EyePatch(Skin& skin, const Finish& leather, const Finish& unused);
/// A monk's burn marks, on the brow.
void Ordination(Skin& skin, const Finish& marks, const Finish& unused);

// ---- Hair and hats. Each is the `draw` of a `Piece`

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
