// Takes what the server tells of a village's buildings, and shows it.
#pragma once

#include "net/wire/war/tails.hpp"
#include "realtime/war/village/building_effects.hpp"

namespace Orvessa::Keepwright {

class KvVillageDamage {
public:
    explicit KvVillageDamage(const ZARN_MpLab& lab) : effects_(lab) {}

    /// Does nothing to a village that is not built, or has other buildings.
    void Take(int plot, WarVillage& village);
    /// A village that is built while the battle goes on shows at once what has happened to it.
    void Restore(WarVillage& village);
    /// Of villages that are no more.
    void Forget() { effects_.DropLostSmoke(); }

private:
    void TakeHealth(const WarVillage& village, ZARN_KvVillage::Bld& building, std::uint8_t told);
    void KvVillageFall(int plot, WarVillage& village);

    KvBuildingEffects effects_;
};

}  // namespace Orvessa::Keepwright
