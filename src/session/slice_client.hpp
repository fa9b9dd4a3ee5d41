// The hero extension's hub on the game link.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/checked_pointer.hpp"
#include "core/signal.hpp"
#include "data/hero_state.hpp"
#include "net/wire/hero.hpp"
#include "session/input_lock.hpp"
#include "session/troop_orders.hpp"

namespace Orvessa::Keepwright {

/// Writes the extension's requests, holds its last state for the whole process, and sees every
/// answer before the base game does. The outcome of a request is the `message` of the next state.
class ZARN_SliceClient {
public:
    using enum RequestsID;

    // ---- What is held

    /// Null before the first; replaced whole by each answer. Copy the pointer to keep a state.
    static inline CheckedPointer<const ZarnState> state;
    static inline int stateVersion = 0;  ///< counts the states received
    static inline std::string lastMessage;
    static inline int lastWallCap = 0;
    static inline bool syncAfterState = false;  ///< the next state rushes the session's sync

    static inline std::optional<Data::Unit> battleHero;  ///< who fights the current battle
    static inline int battleStage = 0;                   ///< the stronghold being fought
    static inline bool inPve = false;
    static inline std::optional<ZarnBattleResult> lastResult;

    /// Just before `StateChanged`: for what must be queued before the screens redraw.
    static inline Signal<const ZarnState&> StateArrived;
    static inline Signal<> StateChanged;
    static inline Signal<const ZarnBattleResult&> ResultReceived;

    /// Taken by the orders that count once: those that spend something, part with it or bind the
    /// hero, and those for a building.
    static inline OrderLock lock;
    static inline TroopOrders troopOrders;

    /// Another account signs in: everything held is again as at the start of the process.
    static void Forget();

    // ---- Requests

    static constexpr auto LOADOUT_SET = LoadoutOperation::Set;
    static constexpr auto LOADOUT_CLEAR = LoadoutOperation::Clear;
    static constexpr auto LOADOUT_SWAP = LoadoutOperation::Swap;
    static constexpr auto LOADOUT_AUTO = LoadoutOperation::AutoCast;

    static constexpr auto INV_SHOP_OPEN = BagOperation::OpenShop;
    static constexpr auto INV_SHOP_CLOSE = BagOperation::CloseShop;
    static constexpr auto INV_SELL = BagOperation::Sell;
    static constexpr auto INV_QUICKSELL = BagOperation::QuickSell;
    static constexpr auto INV_DISCARD = BagOperation::Discard;
    static constexpr auto INV_USE = BagOperation::Use;

    static void Send(Packet packet);
    static void RequestState();
    /// After each sync. The held state lacks the troops that have been trained since it came.
    static void FollowTraining();
    static void Equip(std::int64_t itemID, std::string_view targetSlot = "");
    static void Unequip(std::string_view slot);
    static void SectUp();
    static void OpenStage(int stageID);
    /// A sect's id, or "ROUTE:" and a route's.
    static void ChooseSect(std::string_view sectID);
    static void SkillUp(std::string_view skillID);
    static void Learn(std::int64_t manualItemID);
    static void BuyManual(std::string_view itemKey);
    static void SetGarrison(std::string_view unitType, int count);
    static void SetFormation(std::string_view unitType, int count);
    // To a count from 0 to `most`.
    static void AddToGarrison(std::string_view unitType, int more, int most);
    static void AddToFormation(std::string_view unitType, int more, int most);
    // As they were asked for last, which the state may not say yet.
    static int GarrisonOf(std::string_view unitType);
    static int FormationOf(std::string_view unitType);
    /// `kind` is "ACTIVE" (also when empty), "PASSIVE", "INTERNAL" or "AURA". `idx` is the slot;
    /// `idx2` the source slot of a swap, 1 or 0 for auto-cast, and otherwise -1. `skillId` is the
    /// skill to set, or what the player sees in the slot: once another is there, nothing happens.
    static void Loadout(std::string_view kind, LoadoutOperation op, int idx, int idx2,
                        std::string_view skillId = "");

    static void Inv(const BagOrder& order);
    static void ShopOpen();
    static void ShopClose();
    static void Sell(std::int64_t itemID, bool confirm);
    static void QuickSell(bool white, bool blue, int n, int total);
    static void Discard(std::int64_t itemID, bool confirm);
    static void UseItem(std::int64_t itemID);

    static void ToggleGate(std::int64_t wallDatabaseID);
    static void RemoveWall(std::int64_t wallDatabaseID);
    /// `rot` is the door's side plus one, 1 to 4.
    static void Rotate(std::int64_t buildingDatabaseID, int rot);
    static void CancelBuild(std::int64_t buildingDatabaseID);

    // ---- Lookups

    /// Null for an empty slot. Valid until the next state.
    static const ZarnItem* Equipped(std::string_view slot);
    static bool IsGarrisoned(std::int64_t unitDatabaseID);
    /// The hero of a battle between players; none before a sect is chosen.
    static std::optional<Data::Unit> PvpHero();
    /// At least 1.
    static int HousingOf(std::string_view unitType);

    // ---- The attack bar: reset it, then offer each ready unit in the given order

    static void ResetAttackBar();
    /// Indices that interleave the kinds, so that a limit cuts all of them evenly.
    static std::vector<int> AttackBarOrder(const std::vector<Data::Unit>& units);
    /// False for a unit that is garrisoned, or beyond the carrying limit or the formation.
    static bool TakeForAttackBar(const Data::Unit& unit);

    static inline std::map<Data::UnitID, int> barTaken;  ///< by the formation
    static inline int barCarry = 0;                      ///< housing on the bar

    // ---- Answers, which `session/answers/slice.cpp` reads

    /// Offers a packet that is positioned after its id. True when it was the extension's.
    static bool Handle(int id, Packet& packet);

private:
    static bool HandleInner(int id, Packet& packet);
};

}  // namespace Orvessa::Keepwright
