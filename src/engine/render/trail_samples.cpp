/*
 * Keeps a trail of timed blade positions and smooths it. AgeTrail moves the samples on in time and
 * drops the outdated ones; SmoothTrail then walks the rest in order and uses CR to place curved
 * rows between them.
 */
#include "engine/render/trail_samples.hpp"

#include <algorithm>

namespace Orvessa {

Vec3 CR(Vec3 before, Vec3 from, Vec3 to, Vec3 after, float u) {
    // Relative to `from`: a hero's room lies so far out that sums of its points lose centimetres.
    before -= from;
    to -= from;
    after -= from;
    const Vec3 linear = to - before;
    const Vec3 square = 2.0f * before + 4.0f * to - after;
    const Vec3 cubic = after - before - 3.0f * to;
    return from + 0.5f * u * (linear + u * (square + u * cubic));
}

std::vector<TrailRow> SmoothTrail(std::span<const TrailSample> samples, int steps) {
    std::vector<TrailRow> rows;
    const int newest = Count(samples) - 1;
    const auto at = [&](int index) -> const TrailSample& {
        // Repeats the end samples where a neighbour is lacking: at i = 0 `before` equals `from`,
        // and on the last row the two later points equal the newest.
        return samples[Clamp(index, 0, newest)];
    };
    const int lastRow = newest * steps;
    for (int row = 0; row <= lastRow; ++row) {
        const int i = row / steps;
        const float u = static_cast<float>(row % steps) / static_cast<float>(steps);
        const TrailSample between{
            .tip = CR(at(i - 1).tip, at(i).tip, at(i + 1).tip, at(i + 2).tip, u),
            .inner = CR(at(i - 1).inner, at(i).inner, at(i + 1).inner, at(i + 2).inner, u),
            .age = Lerp(at(i).age, at(i + 1).age, u),
            .strength = Lerp(at(i).strength, at(i + 1).strength, u),
            .life = at(i).life};
        // A single sample gives lastRow = 0; its one row counts as the newest, and nothing is
        // divided by zero.
        const float along = lastRow > 0 ? static_cast<float>(row) / static_cast<float>(lastRow) : 1;
        rows.push_back({between, i, along});
    }
    return rows;
}

void AgeTrail(std::vector<TrailSample>& samples, float seconds) {
    for (TrailSample& sample : samples) {
        sample.age += seconds;
    }
    // A sample with a life of 1 is still kept at age 1 and goes once it is past that.
    std::erase_if(samples, [](const TrailSample& sample) { return sample.age > sample.life; });
}

}  // namespace Orvessa
