/*
 * Shares a limited carry among kinds of troops and sends the resulting counts through
 * ZARN_SliceClient. Fill and FitFormation take the same path: SendFitted turns rows into wishes,
 * Fit deals out the room, and a count goes out where it differs from the row's formation. Nothing
 * is kept between calls.
 */
#include "screens/hero/army/attack_team.hpp"

#include "session/slice_client.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::AttackTeam {
namespace {

/// Fits what `wanted` gives for each row, and sends the counts that differ. Gives the load.
int SendFitted(const std::vector<ZarnArmyRow>& rows, int carry, int (*wanted)(const ZarnArmyRow&)) {
    std::vector<Wish> wishes;
    for (const ZarnArmyRow& row : rows) {
        wishes.push_back({wanted(row), ZARN_SliceClient::HousingOf(row.unitType)});
    }
    const Fitted fitted = Fit(wishes, carry);
    for (std::size_t i = 0; i < rows.size(); ++i) {
        if (fitted.counts[i] != rows[i].formation) {
            ZARN_SliceClient::SetFormation(rows[i].unitType, fitted.counts[i]);
        }
    }
    return fitted.load;
}

}  // namespace

int Available(const ZarnArmyRow& row) {
    return std::max(0, row.total - row.garrison);
}

bool HasRoomFor(const ZarnArmyRow& row, int load, int carry) {
    return carry < 1 || load + ZARN_SliceClient::HousingOf(row.unitType) <= carry;
}

// Taking turns keeps the first kind from using up the room. With carry 10, 3 troops wished at
// housing 1 and 2 at housing 5, the load runs 1, 6, 7, 8, which leaves counts of 3 and 1.
Fitted Fit(const std::vector<Wish>& wishes, int carry) {
    Fitted fitted{.counts = std::vector<int>(wishes.size())};
    for (bool added = true; std::exchange(added, false);) {
        for (std::size_t i = 0; i < wishes.size(); ++i) {
            const bool fits = carry < 1 || fitted.load + wishes[i].housing <= carry;
            if (fits && fitted.counts[i] < wishes[i].count) {
                ++fitted.counts[i];
                fitted.load += wishes[i].housing;
                added = true;
            }
        }
    }
    return fitted;
}

void FitFormation(const ZarnState& state) {
    if (state.armyCarry >= 1) {
        // The wish is the chosen count itself, so fitting can lower it but not raise it.
        const int load = SendFitted(state.army, state.armyCarry,
                                    [](const ZarnArmyRow& row) { return row.formation; });
        Toast(fmt::format("Đã chia Đội Công vừa {} / {} chỗ", load, state.armyCarry));
    }
}

void Fill(const ZarnState& state) {
    std::vector<ZarnArmyRow> rows = state.army;
    std::erase_if(rows, [](const ZarnArmyRow& row) { return row.total < 1; });
    SendFitted(rows, state.armyCarry, Available);
}

}  // namespace Orvessa::Keepwright::AttackTeam
