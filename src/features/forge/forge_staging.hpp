// What the player has laid into the forge, and what may be laid there.
#pragma once

#include <array>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "core/checked_optional.hpp"
#include "data/forge_state.hpp"
#include "data/hero_state.hpp"
#include "data/item_rules.hpp"

namespace Orvessa::Keepwright {

/// The entry of a list by level, or 0 where the list has none.
int ForgeEntry(std::span<const int> list, int index);

/// How an enhancement will go, in percent.
struct EnhanceOdds {
    int rate = 0;  ///< of success
    int maxR = 0;  ///< the rate with enough stones
    int luck = 0;  ///< what earlier failures have added
};

/// The choice before an order, held to what the player owns and to the server's tables. It knows no
/// screen. The forge merges, washes or, with neither mode on, enhances.
class ForgeStaging {
public:
    static constexpr int SLOTS = 6;
    static constexpr const char* kNoStones =
        "Bạn chưa có Tinh Thiết. Quái ở Thông Thiên Tháp đánh rơi nó.";

    // What the choice is held to. Nothing can be laid in before both have come.
    CheckedOptional<ZarnForgeState> st;
    std::shared_ptr<const ZarnState> owned;

    bool mergeMode = false;
    bool tayMode = false;

    std::int64_t sel = 0;             ///< the item in the forge; 0 for none
    std::array<int, SLOTS> slotLv{};  ///< the level of the stones in each slot; 0 when empty
    std::array<int, SLOTS> slotN{};   ///< how many there are
    bool useHoPhu = false;            ///< a charm keeps the level if luck fails

    int mergeLv = 0;        ///< the level or tier to merge; 0 for none
    int mergeTimes = 1;     ///< each takes four stones
    bool mergeTay = false;  ///< they are wash stones

    int tayTier = 0;   ///< of the wash stone; 0 for none
    int tayLine = -1;  ///< the line of the item to draw anew; -1 for none

    // ---- What the player owns

    const ZarnItem* Find(std::int64_t id) const;
    /// The gear in the forge. The forge may have been opened on something else, which it ignores.
    const ZarnItem* Selected() const;
    int Have(int level) const;
    int HaveTay(int tier) const;
    /// Of this level or tier, or a higher one.
    bool HasStones(int lowest = 1) const;
    bool HasWashStones(int lowest = 1) const;
    /// The items that the forge can use in this mode, in the order of its bag.
    std::vector<ZarnItem> Bag() const;

    // ---- Changing the choice

    /// Lays an item into the forge. `slot` is where it was dropped, or -1 for a tap. Gives what to
    /// tell the player when it does not belong there; nothing has then changed.
    std::string Put(const ZarnItem& item, int slot);
    /// What to tell a player who has laid in no stones: how to, or why he has none for the item.
    std::string HowToAddStones() const;
    /// Why the player has no wash stone that the item takes; empty when he has one.
    std::string WhyNoWashStone() const;
    /// Lays a charm beside the item. Gives what to tell the player when none goes there.
    std::string PutCharm();
    void TakeOut(int slot);
    /// One stone more in a slot that is not empty. Gives what to tell the player when none goes in.
    std::string AddStone(int slot);
    void RemoveStone(int slot);
    void ClearStones();
    void TakeOutItem();

    void ToggleMerge();
    void ToggleTay();

    void SetMergeTimes(int times);
    /// As often as the stones allow, but at least once: the server says what else is missing.
    int MostMergeTimes() const;

    /// Lets go of what the player can no longer choose, since stones or the item may have gone.
    void Settle();

    // ---- What will come of it

    /// Stones of this level in the slots.
    int Used(int level) const;
    /// The points of all stones in the slots.
    std::int64_t Pts() const;
    EnhanceOdds Rate(const ZarnItem& item) const;
    /// The lowest stone that the item's next level takes.
    int MinStone(const ZarnItem& item) const;
    /// A charm only helps where a failure costs a level.
    static bool TakesCharm(const ZarnItem& item);
    /// Owned stones of the level or tier to merge.
    int OwnedToMerge() const;
    /// In silver, for one merge.
    int MergeFee() const;

    /// The stones in the slots, as the server reads them: "1:3,4:2".
    std::string StonesText() const;

    /// The lines of an item that can be drawn anew.
    static std::vector<std::string> TayLines(const ZarnItem& item);

private:
    std::string PutForMerging(const ZarnItem& item);
    std::string PutForWashing(const ZarnItem& item);
    std::string PutForEnhancing(const ZarnItem& item, int slot);
    std::string PutStones(int level, int slot);
    /// The points that the highest rate still needs. Below one, another stone would be wasted.
    std::int64_t MissingPoints(const ZarnItem& item) const;
    void ChooseMerge(int level, bool wash);
    /// The slot that takes stones of the level, or -1 when all six hold others.
    int SlotFor(int level, int wanted) const;
    void ResetChoice();
};

}  // namespace Orvessa::Keepwright
