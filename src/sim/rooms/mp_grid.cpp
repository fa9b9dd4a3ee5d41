#include "sim/rooms/mp_grid.hpp"

#include "core/numbers.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Half the side of the square that a hero's body takes up on the grid.
constexpr float kHalfBody = 0.8f * ZarnMpCore::R_HERO;
/// A straight way is tested this often in each cell's length.
constexpr float kSampleGap = 0.4f;

}  // namespace

int ZarnMpGrid::IndexAlong(float coordinate) const {
    // Clamped first: the offset must not overflow.
    const float cells = Clamp(std::floor(coordinate / Cell), -1e6f, 1e6f);
    return Off + ToInt(cells);
}

std::optional<int> ZarnMpGrid::CellIndex(MpPoint point) const {
    const int ix = IndexAlong(point.x);
    const int iz = IndexAlong(point.z);
    const bool isInside = ix >= 0 && iz >= 0 && ix < N && iz < N;
    return isInside ? std::optional(ix * N + iz) : std::nullopt;
}

MpPoint ZarnMpGrid::CentreOf(int cell) const {
    const auto along = [this](int index) {
        return Cell * (static_cast<float>(index - Off) + 0.5f);
    };
    return {along(cell / N), along(cell % N)};
}

bool ZarnMpGrid::Blocked(float x, float z, int team) const {
    const std::optional<int> cell = CellIndex({x, z});
    return !cell || Cb(*cell, team);
}

bool ZarnMpGrid::Cb(int cell, int team) const {
    return B[cell] || (!Gt.empty() && Gt[cell] != 0 && Gt[cell] != team + 1);
}

bool ZarnMpGrid::Hit(MpPoint point, int team) const {
    return Blocked(point.x - kHalfBody, point.z - kHalfBody, team) ||
           Blocked(point.x - kHalfBody, point.z + kHalfBody, team) ||
           Blocked(point.x + kHalfBody, point.z - kHalfBody, team) ||
           Blocked(point.x + kHalfBody, point.z + kHalfBody, team);
}

bool ZarnMpGrid::Clear(MpPoint from, MpPoint to, int team) const {
    const MpPoint way = to - from;
    const int samples = ToInt(way.Length() / (Cell * kSampleGap)) + 1;
    for (int i = 1; i <= samples; ++i) {
        const MpPoint passed = way * static_cast<float>(i) / static_cast<float>(samples);
        if (Hit(from + passed, team)) {
            return false;
        }
    }
    return true;
}

}  // namespace Orvessa::Keepwright
