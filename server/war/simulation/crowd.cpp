#include "server/war/simulation/crowd.hpp"

#include <algorithm>
#include <numeric>

namespace Orvessa::Keepwright::Server::Kharu {

void Crowd::Place(const std::vector<Soldier>& soldiers) {
    std::ranges::fill(firsts_, 0);
    const auto squareOf = [this](const Soldier& soldier) {
        return RowOf(soldier.at.z) * columns_ + ColumnOf(soldier.at.x);
    };
    for (const Soldier& soldier : soldiers) {
        if (soldier.IsAlive()) {
            ++firsts_[squareOf(soldier)];
        }
    }
    // Each entry becomes the end of its square, and then moves back to its beginning.
    std::partial_sum(firsts_.begin(), firsts_.end(), firsts_.begin());
    slots_.resize(firsts_.back());
    for (int slot = static_cast<int>(soldiers.size()) - 1; slot >= 0; --slot) {
        if (soldiers[slot].IsAlive()) {
            slots_[--firsts_[squareOf(soldiers[slot])]] = slot;
        }
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
