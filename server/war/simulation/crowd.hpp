// Finds the soldiers near a place.
#pragma once

#include "server/war/simulation/troops.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// A snapshot of where everybody stands, in squares of some metres.
class Crowd {
public:
    explicit Crowd(const WarMap& map)
        : columns_(static_cast<int>(map.SizeX / kSide) + 1),
          rows_(static_cast<int>(map.SizeZ / kSide) + 1),
          firsts_(static_cast<std::size_t>(columns_) * rows_ + 1) {}

    void Place(const std::vector<Soldier>& soldiers);

    /// Calls `visit(slot)` for everybody within `reach` metres, and for some beyond.
    template <class Visit>
    void ForEachNear(MpPoint at, float reach, const Visit& visit) const {
        const int left = ColumnOf(at.x - reach);
        const int right = ColumnOf(at.x + reach);
        const int last = RowOf(at.z + reach);
        for (int row = RowOf(at.z - reach); row <= last; ++row) {
            // The squares of a row lie side by side, and so do those who stand in them.
            const int end = firsts_[row * columns_ + right + 1];
            for (int i = firsts_[row * columns_ + left]; i < end; ++i) {
                visit(slots_[i]);
            }
        }
    }

private:
    static constexpr float kSide = 8.0f;

    int ColumnOf(float x) const { return Along(x, columns_); }
    int RowOf(float z) const { return Along(z, rows_); }
    static int Along(float metres, int squares) {
        const int index = static_cast<int>(metres / kSide);
        return index < 0 ? 0 : index < squares ? index : squares - 1;
    }

    int columns_ = 0;
    int rows_ = 0;
    std::vector<int> firsts_;  ///< for each square, where its soldiers begin in `slots_`
    std::vector<int> slots_;
};

}  // namespace Orvessa::Keepwright::Server::Kharu
