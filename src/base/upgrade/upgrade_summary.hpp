// What an upgrade changes and what it still needs, in rich text.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/building.hpp"
#include "data/initialization_data.hpp"

namespace Orvessa::Keepwright {

/// Reads the player's town and stock from the session.
class UpgradeSummary {
public:
    /// `next` is the row of the next level; null at the top.
    UpgradeSummary(const Data::Building& building, const Data::ServerBuilding* next,
                   int townHallLevel);

    /// In whole units: "1 giờ 5 phút".
    static std::string BuildTimeText(int seconds);
    /// The warning about the first storage that cannot even hold the cost.
    static std::optional<std::string> CapacityLine(const Data::ServerBuilding& next);
    /// The last level that the town hall can reach, once it is there.
    static std::optional<int> TopReached(const Data::Building& hall, int townHallLevel);
    /// What the second town-hall level allows beyond the first.
    static std::vector<std::string> Unlocks(int townHallLevel, int nextTownHallLevel);
    /// Counts them and names the first few. Empty for none.
    static std::string UnlockLine(std::vector<std::string> unlocks);

    std::string text;
    /// The first thing in the text that forbids the upgrade, in a few words: what the player has
    /// to see to next. Empty without one.
    std::string obstacle;
    std::vector<std::string> obstacles;  ///< with all that follow it
    /// The kind of building that `obstacle` asks for.
    std::optional<Data::BuildingID> wanted;

private:
    void AddChanges(const Data::Building& building, const Data::ServerBuilding& next);
    void AddTownHall(const Data::Building& hall, const Data::ServerBuilding& next,
                     int townHallLevel);
    void AddUnlocks(int level);
    void Checklist(int toLevel, const Data::ServerBuilding& next);
    void AddStorage(const Data::ServerBuilding& next);
    void AddFootprint(const Data::Building& hall);
    void AddBuilders();

    void Forbid(std::string_view reason, std::optional<Data::BuildingID> wantedKind = {});
};

}  // namespace Orvessa::Keepwright
