// The armies into which the player groups squads. The server knows only squads.
#pragma once

#include <optional>
#include <string>

#include "realtime/war/command/squads.hpp"
#include "sim/war_units.hpp"

namespace Orvessa::Keepwright {

struct KvArmy {
    int id = 0;  ///< tells it from all others of the war, as its number does not
    int no = 0;  ///< shown to the player; 0 for the reserve
    WarRole role = WarRole::Mixed;
    bool sel = false;
    std::vector<int> sids;  ///< its squads, in the order in which they joined
};

/// "Đạo 2 · Kỵ binh"
std::string KvArmyName(const KvArmy& army);
/// Nothing for an army without squads.
std::optional<MpPoint> KvArmyCenter(const KvArmy& army, const WarSquads& squads);
/// Where its squad is that is nearest to that: between scattered squads there is nobody to see.
std::optional<MpPoint> KvArmyPlace(const KvArmy& army, const WarSquads& squads);

class WarArmies {
public:
    static constexpr std::size_t kMost = 5;

    /// References and pointers into it hold until the next change; keep an `id` for longer.
    std::vector<KvArmy> kvArmies;
    /// The `id` of the army that the player is organising, which stays when it is empty.
    int kvOrgArmy = 0;
    /// Groups the squads of the first seconds by role. Otherwise all begin in the reserve.
    bool KvAutoSplit = false;

    /// A new war begins.
    void KvResetArmies();
    /// After every overview: lost squads leave, new ones join. `now` is in seconds.
    void KvArmySync(const WarSquads& squads, float now);

    /// Null when there is none.
    KvArmy* Find(int id);
    const KvArmy* KvArmyOf(int sid) const;
    bool KvSqSelected(int sid) const;
    /// Made when it is missing.
    KvArmy& KvReserve();
    /// With the next number.
    KvArmy& AddArmy(WarRole role);

    int KvSelCount() const;
    /// 0 selects none.
    void SelectOnly(int id);
    void SelectAll(bool on);

    // What the player is then told; empty when nothing happened.

    /// All selected armies become the first of them.
    std::string KvMerge();
    /// Half of the last selected army becomes a new one.
    std::string KvSplit();

private:
    void DropLost(const WarSquads& squads);
    KvArmy& ArmyFor(const WarOwnSquad& squad, float now);

    int lastId_ = 0;
    int kvArmyNo_ = 0;               ///< the last number given
    std::optional<float> kvArmyT0_;  ///< when the first squads came
};

}  // namespace Orvessa::Keepwright
