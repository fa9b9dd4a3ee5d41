#include "screens/army/troop_lab.hpp"

#include <algorithm>
#include <set>

#include "core/numbers.hpp"
#include "engine/scene/time.hpp"
#include "screens/army/army_rows.hpp"
#include "screens/army/lab_effect.hpp"
#include "services/language/language.hpp"
#include "session/player.hpp"
#include "session/send.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::UnitID;

/// By id and level: a kind keeps its record's id from one research to the next.
std::set<std::pair<std::int64_t, int>> doneShown;

bool IsOfTroops(const Data::Research& research) {
    return research.type == Data::ResearchType::unit;
}

void AnnounceEnd(const Data::Research& research) {
    const std::string key = research.globalID.value_or("");
    const std::optional<UnitID> kind = Data::ParseEnum<UnitID>(key);
    News(fmt::format("Binh Pháp Viện: {} đã lên cấp {}! Quân trong trại cũng được nâng.",
                     kind ? Language::GetUnitName(*kind) : key, research.level + 1));
    Log::Info("[TROOPLAB] nghien cuu xong {} -> cap {}", key, research.level + 1);
    Player::RushSync();
}

}  // namespace

void ZARN_TroopLab::Ask(bool force) {
    if (force || Time::Unscaled() - askT >= 1) {
        askT = Time::Unscaled();
        SendRequest(ID, TroopLabOperation::State, std::string());
    }
}

void ZARN_TroopLab::Learn(UnitID kind) {
    SendRequest(ID, TroopLabOperation::Learn, Data::ToString(kind));
    Log::Info("[TROOPLAB] gui hoc binh phap {}", Data::ToString(kind));
}

void ZARN_TroopLab::OnPacket(Packet& packet) {
    packet.ReadInt();  // the operation
    state = ReadRecord<ZarnTroopLabState>(packet);
    if (state->hasResult) {
        ++Results;
        Log::Info("[TROOPLAB] ket qua: {} | {}", state->ok ? "OK" : "TU CHOI", state->message);
        Toast(state->message);
        if (state->ok) {
            Player::RushSync();
        }
    }
    changed.Raise();
}

bool ZARN_TroopLab::Starter(UnitID kind) {
    return kind == UnitID::barbarian || kind == UnitID::archer;
}

bool ZARN_TroopLab::Learned(UnitID kind) {
    return Starter(kind) || !state || std::ranges::count(state->learned, Data::ToString(kind)) > 0;
}

std::optional<Price> ZARN_TroopLab::Cost(UnitID kind) {
    if (!state) {
        return std::nullopt;
    }
    const auto index = std::ranges::find(state->ids, Data::ToString(kind)) - state->ids.begin();
    if (!InRange(index, state->ids) || !InRange(index, state->unlockGold) ||
        !InRange(index, state->unlockFood)) {
        return std::nullopt;
    }
    return Price{.gold = state->unlockGold[index], .elixir = state->unlockFood[index]};
}

int ZARN_TroopLab::Level(UnitID kind) {
    return ResearchedLevel(kind);
}

bool ZARN_TroopLab::Researching() {
    return Player::instanse &&
           std::ranges::any_of(
               Player::instanse->initializationData.research, [](const Data::Research& research) {
                   return IsOfTroops(research) && research.researching && !HasJustEnded(research);
               });
}

void ZARN_TroopLab::Tick() {
    if (!tickT.IsDue(Time::Unscaled())) {
        return;
    }
    LabEffect::Update(Researching());
    if (!Player::instanse) {
        return;
    }
    for (const Data::Research& research : Player::instanse->initializationData.research) {
        if (IsOfTroops(research) && HasJustEnded(research) &&
            doneShown.emplace(research.id, research.level).second) {
            AnnounceEnd(research);
        }
    }
}

void ZARN_TroopLab::ClearLabFx() {
    LabEffect::Clear();
}

}  // namespace Orvessa::Keepwright
