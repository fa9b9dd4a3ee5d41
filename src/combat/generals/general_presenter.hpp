// Makes one troop of a raid the player's general. It does nothing while
// `ZARN_Generals::HISTORICAL_ENABLED` is off, as it is for players.
#pragma once

#include "base/battle_pieces.hpp"
#include "screens/hero/generals.hpp"

namespace Orvessa::Keepwright {

class ZARN_GeneralPresenter {
public:
    /// Subscribes to the raid's events.
    static void Install();

    static void BattleReset();
    /// The first of the general's own kind is promoted; failing that, soon the first of any.
    static void OnUnitSpawned(Handle<Node> unit);
    static void OnUnitAttack(Handle<Node> unit, Vec3 target);
    static void OnUnitDamaged(std::int64_t id);
    static void OnSpellSpawned(Data::SpellID spell, Vec3 at);

    static inline Handle<BattleUnit> generalUnit;

private:
    static const ZARN_GeneralDef& Def();
    static void Promote(Handle<BattleUnit> unit);
    static Steps PromoteFallback(Handle<BattleUnit> firstSpawned);

    static inline const ZARN_GeneralDef* def_ = nullptr;
    static inline bool fallbackStarted_ = false;
};

}  // namespace Orvessa::Keepwright
