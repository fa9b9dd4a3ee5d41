/*
 * Keeps the grouping of the player's squads into armies and lets a panel rearrange it.
 * `KvArmySync` first drops squads and armies that are gone, then gives each squad without an army
 * to the one that `ArmyFor` picks. Merging, splitting and moving take a squad's id out of one list
 * as they put it into another, so that no squad is led twice. `KvMerge` and `KvSplit` act on the
 * `sel` flags, while `WarOrganiser` works on the same `WarArmies` through the id in `kvOrgArmy`.
 */
#include "realtime/war/command/armies.hpp"

#include <algorithm>
#include <functional>

#include "core/lookup.hpp"
#include "services/language/i18n.hpp"
#include "services/language/wording.hpp"

namespace Orvessa::Keepwright {
namespace {

/// By `WarRole`.
constexpr std::array<std::string_view, 5> KV_ROLE = {"Bộ binh", "Kỵ binh", "Công thành", "Dự bị",
                                                     "Hỗn hợp"};

bool IsEmpty(const KvArmy& army) {
    return army.sids.empty();
}

bool IsReserve(const KvArmy& army) {
    return army.role == WarRole::Reserve;
}

}  // namespace

std::string KvArmyName(const KvArmy& army) {
    const std::string role = ZARN_I18N::T(KV_ROLE[static_cast<int>(army.role)]);
    return IsReserve(army) && ZARN_I18N::EN() ? role : Worded("Đạo {} · {}", army.no, role);
}

// The plain mean of the squads' places, whatever their number of men: squads at x = 10 and x = 40
// give 25. Ids that `squads` no longer knows are skipped, and the count keeps an army without
// known squads from dividing by zero.
std::optional<MpPoint> KvArmyCenter(const KvArmy& army, const WarSquads& squads) {
    MpPoint sum;
    int count = 0;
    for (const int sid : army.sids) {
        if (const WarOwnSquad* squad = squads.Mine(sid)) {
            sum = sum + squad->at;
            ++count;
        }
    }
    return count > 0 ? std::optional(sum / static_cast<float>(count)) : std::nullopt;
}

// `*centre` is read only once a squad has been found, and that same squad has given `KvArmyCenter`
// a value. Of two squads equally near, the earlier in the list wins.
std::optional<MpPoint> KvArmyPlace(const KvArmy& army, const WarSquads& squads) {
    const std::optional<MpPoint> centre = KvArmyCenter(army, squads);
    std::optional<MpPoint> nearest;
    for (const int sid : army.sids) {
        const WarOwnSquad* squad = squads.Mine(sid);
        if (squad != nullptr &&
            (!nearest || Distance(squad->at, *centre) < Distance(*nearest, *centre))) {
            nearest = squad->at;
        }
    }
    return nearest;
}

// `lastId_` goes on counting, so an id remembered from the war before finds no army in the new
// one. The numbers shown to the player do begin again at 1.
void WarArmies::KvResetArmies() {
    kvArmies.clear();
    kvOrgArmy = 0;
    kvOrgKinds.clear();
    kvArmyNo_ = 0;
    kvArmyT0_.reset();
}

void WarArmies::KvArmySync(const WarSquads& squads, float now) {
    // The clock starts with the first squads, not with the war. It must be set before the loop
    // below, as `ArmyFor` reads it without a check.
    if (!kvArmyT0_ && !squads.kvSqMine.empty()) {
        kvArmyT0_ = now;
    }
    // Losses go first: an army that has just fallen then takes up none of the `kMost` places and
    // gets no new squads.
    DropLost(squads);
    for (const WarOwnSquad& squad : squads.kvSqMine) {
        if (KvArmyOf(squad.sid) == nullptr) {
            ArmyFor(squad, now).sids.push_back(squad.sid);
        }
    }
}

void WarArmies::DropLost(const WarSquads& squads) {
    for (KvArmy& army : kvArmies) {
        std::erase_if(army.sids, [&](int sid) { return squads.Mine(sid) == nullptr; });
    }
    // Ids begin at 1, so while `kvOrgArmy` is 0 no empty army is spared.
    std::erase_if(kvArmies,
                  [&](const KvArmy& army) { return IsEmpty(army) && army.id != kvOrgArmy; });
}

// Tries an army of the wanted role, then, when there are `kMost` armies, the one with the fewest
// squads, and only then makes a new one. With `KvAutoSplit`, a squad first seen 7 seconds after
// the first ones goes by its role; from 8 seconds on it goes to the reserve.
KvArmy& WarArmies::ArmyFor(const WarOwnSquad& squad, float now) {
    constexpr float kGroupingSeconds = 8.0f;
    const bool grouped = KvAutoSplit && now - *kvArmyT0_ < kGroupingSeconds;
    const WarRole role = grouped ? KvRoleOf(squad.kind) : WarRole::Reserve;
    const auto same = std::ranges::find(kvArmies, role, &KvArmy::role);
    if (same != kvArmies.end()) {
        return *same;
    }
    if (kvArmies.size() >= kMost) {
        return *std::ranges::min_element(kvArmies, {},
                                         [](const KvArmy& army) { return army.sids.size(); });
    }
    return role == WarRole::Reserve ? KvReserve() : AddArmy(role);
}

KvArmy* WarArmies::Find(int id) {
    return FindById(kvArmies, id);
}

const KvArmy* WarArmies::KvArmyOf(int sid) const {
    return FindWhere(kvArmies, [&](const KvArmy& army) { return Includes(army.sids, sid); });
}

bool WarArmies::KvSqSelected(int sid) const {
    const KvArmy* army = KvArmyOf(sid);
    return army != nullptr && army->sel;
}

// The reserve is put at the front, which shifts the other armies. References, pointers and
// iterators taken before a call that has to make it are then no longer valid.
KvArmy& WarArmies::KvReserve() {
    const auto found = std::ranges::find(kvArmies, WarRole::Reserve, &KvArmy::role);
    if (found != kvArmies.end()) {
        return *found;
    }
    return *kvArmies.insert(kvArmies.begin(), {.id = ++lastId_, .role = WarRole::Reserve});
}

// The number only rises during a war, so a new army never takes over that of a fallen one. Growing
// the vector may move all armies in memory.
KvArmy& WarArmies::AddArmy(WarRole role) {
    return kvArmies.emplace_back(KvArmy{.id = ++lastId_, .no = ++kvArmyNo_, .role = role});
}

int WarArmies::KvSelCount() const {
    return static_cast<int>(std::ranges::count(kvArmies, true, &KvArmy::sel));
}

void WarArmies::SelectOnly(int id) {
    for (KvArmy& army : kvArmies) {
        army.sel = army.id == id;
    }
}

void WarArmies::SelectAll(bool on) {
    for (KvArmy& army : kvArmies) {
        army.sel = on;
    }
}

std::string WarArmies::KvMerge() {
    const auto target = std::ranges::find(kvArmies, true, &KvArmy::sel);
    if (target == kvArmies.end()) {
        return {};
    }
    // Merged armies are emptied here and erased after the loop, since erasing now would upset the
    // iterators.
    for (auto army = std::next(target); army != kvArmies.end(); ++army) {
        if (army->sel) {
            target->sids.insert(target->sids.end(), army->sids.begin(), army->sids.end());
            army->sids.clear();
        }
    }
    target->role = WarRole::Mixed;
    // The name is taken before the erase, which can shift the target. Unlike `DropLost`, that
    // erase does not spare an empty army on show.
    const std::string told = Worded("Đã ghép thành {}", KvArmyName(*target));
    std::erase_if(kvArmies, IsEmpty);
    return told;
}

std::string WarArmies::KvSplit() {
    if (kvArmies.size() >= kMost) {
        return ZARN_I18N::T("Tối đa 5 đạo quân");
    }
    const auto last = std::find_if(kvArmies.rbegin(), kvArmies.rend(), std::mem_fn(&KvArmy::sel));
    if (last == kvArmies.rend() || last->sids.size() < 2) {
        return {};
    }
    std::vector<int>& sids = last->sids;
    // Rounds down: of five squads, the two that joined last leave and three stay. They are copied
    // from the back, so the last to join comes first in the new army.
    const auto half = static_cast<std::ptrdiff_t>(sids.size() / 2);
    std::vector<int> leaving(sids.rbegin(), sids.rbegin() + half);
    sids.erase(sids.end() - half, sids.end());

    // Adding may move the vector's contents, so `last` and `sids` must not be used from here on.
    KvArmy& army = AddArmy(WarRole::Mixed);
    army.sids = std::move(leaving);
    SelectOnly(army.id);
    return Worded("Tách ra {} (đang chọn)", KvArmyName(army));
}

// ---- Organising

void WarOrganiser::KvOpenOrg(int id) {
    // An id of 0 and one whose army has fallen end up here alike.
    if (armies_.Find(id) == nullptr) {
        const auto first = std::ranges::find_if_not(armies_.kvArmies, IsReserve);
        id = first != armies_.kvArmies.end() ? first->id : armies_.AddArmy(WarRole::Mixed).id;
    }
    armies_.kvOrgArmy = id;
    armies_.KvReserve();
}

void WarOrganiser::Close() {
    armies_.kvOrgArmy = 0;
    armies_.kvOrgKinds.clear();
}

// Although const, it adds to `kvOrgKinds`, which it reaches through a reference. Kinds are only
// added, so one whose last squad has fallen keeps its row, with zeros.
std::vector<WarMuster> WarOrganiser::Muster() const {
    std::vector<int>& kinds = armies_.kvOrgKinds;
    for (const WarOwnSquad& squad : squads_.kvSqMine) {
        if (!Includes(kinds, squad.kind)) {
            kinds.push_back(squad.kind);
        }
    }
    std::vector<WarMuster> rows;
    std::ranges::transform(kinds, std::back_inserter(rows),
                           [](int kind) { return WarMuster{.kind = kind}; });
    for (const WarOwnSquad& squad : squads_.kvSqMine) {
        // The search always succeeds, because the first loop has listed the kind of each squad.
        WarMuster& row = *std::ranges::find(rows, squad.kind, &WarMuster::kind);
        const KvArmy* army = armies_.KvArmyOf(squad.sid);
        // Squads of other armies count on neither side, as they cannot be moved from this panel.
        if (army == nullptr || (army->id != armies_.kvOrgArmy && !IsReserve(*army))) {
            continue;
        }
        WarMuster::Share& share = IsReserve(*army) ? row.reserve : row.army;
        ++share.squads;
        share.men += squad.men;
    }
    return rows;
}

bool WarOrganiser::KvOrgMove(int kind, bool intoArmy) {
    armies_.KvReserve();  // may have gone since the panel opened
    // Looked up only after the call above, which may shift the armies. The later calls of
    // `KvReserve` merely find it, so `army`, `from` and `to` stay valid.
    KvArmy* army = armies_.Find(armies_.kvOrgArmy);
    if (army == nullptr) {
        KvOpenOrg();
        return true;
    }
    KvArmy& from = intoArmy ? armies_.KvReserve() : *army;
    KvArmy& to = intoArmy ? *army : armies_.KvReserve();

    const WarOwnSquad* largest = nullptr;
    for (const WarOwnSquad& squad : squads_.kvSqMine) {
        // Only a larger squad replaces the one found: of 12, 20 and 20 men, the first with 20
        // goes.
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

// The reserve's place is kept free even while it is missing. Three other armies allow one more, as
// 4 is less than 5; four do not.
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
    // Without this, each click would use up a number and leave another empty army behind until the
    // next sync.
    if (army != nullptr && army->sids.empty()) {
        return ZARN_I18N::T("Đạo đang sửa còn trống");
    }
    KvOpenOrg(armies_.AddArmy(WarRole::Mixed).id);
    return {};
}

}  // namespace Orvessa::Keepwright
