// The hero's messages. Each request but `PVEOPEN` and `DAILY` is answered by a `STATE`, whose
// message tells how it went. `UNEQUIP`, `SECTCHOOSE`, `SKILLUP` and `MANUALBUY` carry a name,
// `LEARN` an item's id.
#pragma once

#include "data/battle_report.hpp"
#include "data/hero_state.hpp"
#include "net/wire/message.hpp"

namespace Orvessa::Keepwright {

struct EquipRequest {
    std::int64_t item = 0;
    std::string slot;  ///< empty, or the item's own

    static auto Fields(auto& request) { return std::tie(request.item, request.slot); }
};

/// `GARRISON` and `FORMATION`.
struct TroopsRequest {
    std::string kind;  ///< a `Data::UnitID`
    std::int32_t count = 0;

    static auto Fields(auto& request) { return std::tie(request.kind, request.count); }
};

// ---- Skills

enum class LoadoutOperation { Set = 1, Clear = 2, Swap = 3, AutoCast = 4 };

/// `LOADOUT`.
struct LoadoutChange {
    std::string kind;  ///< names the list of slots: "ACTIVE", "PASSIVE", "INTERNAL" or "AURA"
    LoadoutOperation operation = LoadoutOperation::Set;
    std::int32_t slot = 0;
    std::int32_t second = 0;  ///< the other slot of a swap; 1 switches automatic casting on
    /// The one to set; else what the player has seen in the slot. Empty fits any.
    std::string skillId;

    static auto Fields(auto& change) {
        return std::tie(change.kind, change.operation, change.slot, change.second, change.skillId);
    }
};

// ---- The bag

enum class BagOperation { OpenShop = 1, CloseShop, Sell, QuickSell, Discard, Use };

/// `INV`.
struct BagOrder {
    BagOperation operation = BagOperation::OpenShop;
    std::int64_t itemId = 0;
    bool confirmed = false;
    // A quick sale: its rarities, and the count and price that the player agreed to.
    bool white = false;
    bool blue = false;
    std::int32_t count = 0;
    std::int32_t total = 0;

    static auto Fields(auto& order) {
        return std::tie(order.operation, order.itemId, order.confirmed, order.white, order.blue,
                        order.count, order.total);
    }
};

// ---- The daily quests

struct DailyRequest {
    DailyOperation operation = DailyOperation::State;
    std::string quest;  ///< to claim

    static auto Fields(auto& request) { return std::tie(request.operation, request.quest); }
};

/// It also comes unasked, when a quest's goal is reached.
struct DailyAnswer {
    DailyOperation operation = DailyOperation::State;
    ZarnDailyState state;

    static auto Fields(auto& answer) { return std::tie(answer.operation, answer.state); }
};

// ---- Strongholds

/// The answer to `PVEOPEN`.
struct StrongholdAnswer {
    PlainStatus status = PlainStatus::Refused;
    std::optional<Data::OpponentData> stronghold;
    std::optional<Data::Unit> hero;  ///< who fights there
    std::string refusal;             ///< words for the player

    static void Fields(auto& answer, const auto& pass) {
        pass(answer.status);
        if (answer.status == PlainStatus::Done) {
            pass(answer.stronghold, answer.hero);
        } else {
            pass(answer.refusal);
        }
    }
};

}  // namespace Orvessa::Keepwright
