// How the tables write a number that depends on a level.
#pragma once

#include <vector>

namespace Orvessa::Keepwright::Server {

/// The tables run from level 1 to this one.
inline constexpr int kTopLevel = 11;

/// No entry is 0, and one is the same at every level. Two are the values of level 1 and of the top
/// level, with even growth between them. More are a value for each level, the last repeating.
using Curve = std::vector<double>;

double ValueAt(const Curve& curve, int level);

/// A whole number. One that grows evenly is also rounded to two digits, to look like a price.
int WholeAt(const Curve& curve, int level);

}  // namespace Orvessa::Keepwright::Server
