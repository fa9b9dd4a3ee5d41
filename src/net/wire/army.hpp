// The army's messages. `TRAIN` and `BREW` carry the name of a kind, `CANCELTRAIN` and `CANCELBREW`
// a troop's or a spell's id.
#pragma once

#include "data/army.hpp"
#include "data/initialization_data.hpp"
#include "net/wire/message.hpp"

namespace Orvessa::Keepwright {

/// The answer to `TRAIN`.
enum class TrainStatus {
    Queued = 1,
    NoResources = 2,
    CampsFull = 3,
    UnknownKind = 4,
    Locked = 5,  ///< by the level of the hall or of the barracks
    NotLearned = 6,
};

/// The answer to `BREW`.
enum class BrewStatus { Locked = 0, Queued = 1, NoResources = 2, UnknownKind = 3, NoRoom = 4 };

struct ResearchRequest {
    Data::ResearchType type = Data::ResearchType::unit;
    std::string kind;  ///< a `Data::UnitID` or a `Data::SpellID`

    static auto Fields(auto& request) { return std::tie(request.type, request.kind); }
};

enum class ResearchStatus {
    UnknownKind = 0,
    Started = 1,
    NoResources = 2,
    Busy = 3,
    RequirementsUnmet = 4,
    OnlyTroops = 5,
};

struct ResearchAnswer {
    ResearchStatus status = ResearchStatus::UnknownKind;
    std::optional<Data::Research> research;

    static void Fields(auto& answer, const auto& pass) {
        pass(answer.status);
        if (answer.status == ResearchStatus::Started) {
            pass(answer.research);
        }
    }
};

struct TroopLabRequest {
    TroopLabOperation operation = TroopLabOperation::State;
    std::string kind;  ///< to learn

    static auto Fields(auto& request) { return std::tie(request.operation, request.kind); }
};

struct TroopLabAnswer {
    TroopLabOperation operation = TroopLabOperation::State;
    ZarnTroopLabState state;

    static auto Fields(auto& answer) { return std::tie(answer.operation, answer.state); }
};

}  // namespace Orvessa::Keepwright
