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

/// "Đạo 2 · Kỵ binh".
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
    /// The kinds of troops in the panel in which he does so. Each keeps its place until it closes.
    std::vector<int> kvOrgKinds;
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

/// Troops of one kind, in the army that is being organised and in the reserve.
struct WarMuster {
    struct Share {
        int squads = 0;
        int men = 0;
    };

    int kind = 0;
    Share army;
    Share reserve;
};

/// Builds armies out of the reserve, squad by squad. From when the player opens the panel until it
/// closes, `kvOrgArmy` is the army on show. Each click looks the armies up anew: an overview or a
/// merge may have removed them.
class WarOrganiser {
public:
    WarOrganiser(WarArmies& armies, const WarSquads& squads) : armies_(armies), squads_(squads) {}

    /// Shows that army; without it, the first that is not the reserve, made when there is none.
    void KvOpenOrg(int id = 0);
    void Close();

    /// Of every kind that the player has had since the panel opened, in an order that stays.
    std::vector<WarMuster> Muster() const;
    /// Moves the largest squad of that kind into the army, or back. Where a merge has removed the
    /// army on show, it only shows another. False when the panel stays as it is.
    bool KvOrgMove(int kind, bool intoArmy);

    bool MayAdd() const;
    /// Shows a new army. Empty, or why there is none.
    std::string Add();

private:
    WarArmies& armies_;
    const WarSquads& squads_;
};

}  // namespace Orvessa::Keepwright
