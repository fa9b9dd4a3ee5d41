/*
 * Finds the number for a level, holding levels outside the table to its first or last one.
 */
#include "server/frame/curve.hpp"

#include <algorithm>
#include <cmath>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

bool GrowsEvenly(const Curve& curve) {
    return curve.size() == 2;
}

int RoundToTwoDigits(double value) {
    int unit = 1;
    // 1234 ends with a unit of 100 and gives 1200; values below 100 keep the unit 1.
    while (value / unit >= 100.0) {
        unit *= 10;
    }
    return RoundToInt(value / unit) * unit;
}

}  // namespace

double ValueAt(const Curve& curve, int level) {
    if (curve.empty()) {
        return 0.0;
    }
    const int steps = std::clamp(level, 1, kTopLevel) - 1;
    if (GrowsEvenly(curve)) {
        // From 10 to 1000, level 6 is five of ten steps up: 10 * 100^0.5 = 100.
        return curve[0] * std::pow(curve[1] / curve[0], steps / (kTopLevel - 1.0));
    }
    return curve[std::min<std::size_t>(steps, curve.size() - 1)];
}

int WholeAt(const Curve& curve, int level) {
    const double value = ValueAt(curve, level);
    return GrowsEvenly(curve) ? RoundToTwoDigits(value) : RoundToInt(value);
}

}  // namespace Orvessa::Keepwright::Server
