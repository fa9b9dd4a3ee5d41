/*
 * Moves squads, one at a time, between the army being edited and the reserve. KvOpenOrg chooses
 * the army and keeps its id in kvOrgArmy, from which Muster, KvOrgMove and Add read it; Close
 * writes 0 there. A squad belongs to an army by its number in that army's `sids`, so a move
 * changes two lists and not the squad.
 */
#include "realtime/war/command/organiser.hpp"

#include <algorithm>
#include <functional>

#include "services/translation/i18n.hpp"

namespace Orvessa::Keepwright {
namespace {

bool IsReserve(const KvArmy& army) {
    return army.role == WarRole::Reserve;
}

// The reference holds only until another row is added, so it must not be kept across calls.
WarMuster& RowOf(std::vector<WarMuster>& rows, int kind) {
    const auto found = std::ranges::find(rows, kind, &WarMuster::kind);
    return found != rows.end() ? *found : rows.emplace_back(WarMuster{.kind = kind});
}

}  // namespace

void WarOrganiser::KvOpenOrg(int id) {
    if (armies_.Find(id) == nullptr) {
        const auto first = std::ranges::find_if_not(armies_.kvArmies, IsReserve);
        id = first != armies_.kvArmies.end() ? first->id : armies_.AddArmy(WarRole::Mixed).id;
    }
    armies_.kvOrgArmy = id;
    armies_.KvReserve();
}

void WarOrganiser::Close() {
    armies_.kvOrgArmy = 0;
}

std::vector<WarMuster> WarOrganiser::Muster() const {
    std::vector<WarMuster> rows;
    for (const WarOwnSquad& squad : squads_.kvSqMine) {
        // Made before the squad's army is looked at, so the rows keep their order while squads
        // change armies. Rows that stay empty are erased at the end.
        WarMuster& row = RowOf(rows, squad.kind);
        const KvArmy* army = armies_.KvArmyOf(squad.sid);
        if (army == nullptr || (army->id != armies_.kvOrgArmy && !IsReserve(*army))) {
            continue;
        }
        WarMuster::Share& share = IsReserve(*army) ? row.reserve : row.army;
        ++share.squads;
        share.men += squad.men;
    }
    std::erase_if(
        rows, [](const WarMuster& row) { return row.army.squads == 0 && row.reserve.squads == 0; });
    return rows;
}

bool WarOrganiser::KvOrgMove(int kind, bool intoArmy) {
    armies_.KvReserve();  // may have gone since the panel opened
    KvArmy* army = armies_.Find(armies_.kvOrgArmy);
    if (army == nullptr) {
        KvOpenOrg();
        return true;
    }
    KvArmy& from = intoArmy ? armies_.KvReserve() : *army;
    KvArmy& to = intoArmy ? *army : armies_.KvReserve();

    const WarOwnSquad* largest = nullptr;
    for (const WarOwnSquad& squad : squads_.kvSqMine) {
        // Compares addresses, so `from` has to be the very object that KvArmyOf points to. Among
        // squads with equally many men the first stays chosen.
        if (squad.kind == kind && armies_.KvArmyOf(squad.sid) == &from &&
            (largest == nullptr || squad.men > largest->men)) {
            largest = &squad;
        }
    }
    if (largest == nullptr) {
        return false;
    }
    std::erase(from.sids, largest->sid);
    to.sids.push_back(largest->sid);
    return true;
}

bool WarOrganiser::MayAdd() const {
    const auto numbered = std::ranges::count_if(armies_.kvArmies, std::not_fn(IsReserve));
    // The reserve is one of the most that there may be.
    return numbered + 1 < static_cast<std::ptrdiff_t>(WarArmies::kMost);
}

std::string WarOrganiser::Add() {
    if (!MayAdd()) {
        return ZARN_I18N::T("Tối đa 5 đạo quân");
    }
    const KvArmy* army = armies_.Find(armies_.kvOrgArmy);
    // An empty army has to be filled before another is added; an empty text as the result means
    // that one was.
    if (army != nullptr && army->sids.empty()) {
        return ZARN_I18N::T("Đạo đang sửa còn trống");
    }
    KvOpenOrg(armies_.AddArmy(WarRole::Mixed).id);
    return {};
}

}  // namespace Orvessa::Keepwright
