// The bare head, and what grows on or covers its face.
#pragma once

#include "content/generator/kit/rig/outfit.hpp"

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

}  // namespace Orvessa::Keepwright::Content::Models::Figures
