/*
 * Keeps painted ground maps between calls, so that an unchanged layout costs only a comparison.
 * MapOf picks one of two stored slots, and Refresh brings it up to date by reusing it, painting it
 * whole or painting just the changed rows. A slot pairs a map with the layout it was painted from;
 * the two must change together, because the next call decides from the stored layout what to
 * repaint.
 */
#include "world3d/ground/ground_cache.hpp"

#include "core/clock.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Keeps the town's ground while a battle's is on show.
constexpr OnUnlessZero KeepsBothGrounds{"-zarnground2slot"};

/// Paints only the rows that have changed.
constexpr OnUnlessZero PaintsChangesOnly{"-zarngroundinc"};

/// Compares such a ground with one painted anew, and logs the differences.
constexpr OnWhenOne ChecksChanges{"-zarngroundverify"};

void Verify(const GroundMap& repainted, const GroundLayout& layout) {
    constexpr float kTolerance = 1e-5f;
    GroundMap fresh;
    fresh.Paint(layout);
    const float difference = repainted.LargestDifference(fresh);
    Log::Info("[W3D] GROUND_VERIFY tung phan vs day du: lech toi da {}{}",
              Format::Number(difference, "0.000000"),
              difference < kTolerance ? " -> GIONG HET" : " -> KHAC");
}

}  // namespace

const GroundMap& GroundCache::MapOf(const GroundLayout& layout) {
    // When both kinds of ground share one slot, a switch between town and battle changes `home`
    // and so forces a full repaint.
    std::optional<Slot>& slot = layout.home || !KeepsBothGrounds() ? gStashH : gStashB;

    const double started = Clock::MachineSeconds();
    const std::string work = Refresh(slot, layout);
    Log::Info("[W3D] mat dat: {} trong {} ms", work,
              RoundToInt((Clock::MachineSeconds() - started) * 1000));
    // The reference points into the slot, so a later call that uses the same slot can change what
    // it shows.
    return slot->map;
}

std::string GroundCache::Refresh(std::optional<Slot>& slot, const GroundLayout& layout) {
    if (slot && slot->layout == layout) {
        return "DUNG LAI (bo cuc nen khong doi)";
    }
    if (!slot || slot->layout.home != layout.home || !PaintsChangesOnly()) {
        Slot fresh{.layout = layout};
        fresh.map.Paint(layout);
        slot = std::move(fresh);
        return fmt::format("tinh {0}x{0} diem", GroundMap::kSide);
    }

    // This compares against the old layout, so the stored one may be replaced only afterwards.
    const GroundMap::Rows rows = GroundMap::ChangedRows(slot->layout, layout);
    slot->map.Paint(layout, rows);
    slot->layout = layout;
    if (ChecksChanges()) {
        Verify(slot->map, layout);
    }
    return fmt::format("tinh lai {}/{} hang (tung phan)", rows.count(), GroundMap::kSide);
}

}  // namespace Orvessa::Keepwright
