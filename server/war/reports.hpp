// What the players of a war are told, in `ROOM_JOINED` and in the tails of their snapshots.
#pragma once

#include <map>

#include "net/wire/battlefield/tail.hpp"
#include "server/rooms/field.hpp"
#include "server/war/overview.hpp"
#include "server/war/village_reports.hpp"

namespace Orvessa::Keepwright::Server {

class WarReports {
public:
    /// The player's client knows nothing yet, or nothing more.
    void BeginAnew(AccountId player) { viewers_[player] = {}; }
    void LookAt(AccountId player, MpPoint place) { viewers_[player].view = place; }

    void NameVillage(int village, const std::string& name);
    /// Another town stands there.
    void HasNewTown(int village) { ++TitleOf(village).version; }

    void WriteMap(const Kharu::War& war, Packet& joined);

    /// Once a tick, after the war has advanced: takes its news.
    void Collect(Kharu::War& war, const Field& field);
    void WriteTails(const Kharu::War& war, const Field& field, const RoomHero& viewer, int lord,
                    Packet& snapshot);

private:
    struct Viewer {
        std::optional<MpPoint> view;  ///< where the player looks
        std::vector<Kharu::News> news;
        std::vector<int> listedSoldiers;  ///< their ids, sorted
        VillageReports villages;
        bool isNew = true;
    };
    struct Score {
        int kills = 0;
        int deaths = 0;
    };

    VillageTitle& TitleOf(int village);
    void WriteState(const Kharu::War& war, const Field& field, const RoomHero& hero, int lord,
                    Viewer& viewer, Packet& snapshot);
    std::vector<BfStructureState> Halls(const Kharu::War& war) const;

    std::map<AccountId, Viewer> viewers_;
    std::vector<VillageTitle> titles_;
    std::vector<int> hallHealth_;  ///< the most, as `ROOM_JOINED` has told it
    std::map<int, Score> scores_;  ///< by entity
    WarOverview overview_;
    int ticks_ = 0;
};

}  // namespace Orvessa::Keepwright::Server
