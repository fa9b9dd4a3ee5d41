// Outlines that the pictures of several sects share, in the kit's square of 100 units.
#pragma once

#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// A line that grows thinner from its beginning to its end.
Shape Tapered(const Polyline& points, float from, float to);
Shape Tapered(std::string_view path, float from, float to);

/// An open hand with its fingers up.
Shape OpenHand();
/// The lines that a palm is read by, to be cut out of it.
Shape PalmLines();
/// It looks to the right, with its jaws open.
Shape DragonHead();

/// Where one of `count` things lies that are scattered over a disc. `inset` keeps the first off its
/// middle.
Point Scattered(int number, int count, float radius, float inset = 0.4f);

}  // namespace Orvessa::Keepwright::Content::Paint
