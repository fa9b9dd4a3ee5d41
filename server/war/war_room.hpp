// The war as a room: its heroes are the generals of the lords.
#pragma once

#include "server/rooms/mode.hpp"
#include "server/war/musters.hpp"
#include "server/war/reports.hpp"
#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server {

class WarRoom : public RoomMode {
public:
    /// `teams` are those of an arranged war.
    WarRoom(std::shared_ptr<const WarLand> land, const Kharu::Rules& rules, RoomTeams teams = {})
        : land_(std::move(land)), rules_(rules), teams_(std::move(teams)) {}

    static NewRoom Open(Realm& realm, const RoomKey& key);

    Seats SeatRules() const override { return {.teamSize = rules_.teamSize}; }
    bool IsOver() const override { return war_ && war_->result; }
    /// As long as somebody has played a while ago: whoever comes back finds everything as it is.
    bool KeepsSeat(bool hasLeft) const override;
    /// The first player brings the war about. Its bots are as strong as those who are known to
    /// come.
    void Expect(Realm& realm, AccountId account) override;

    void Advance(Field& field) override;
    void Fell(Field& field, RoomHero& victim) override;
    ZarnMpCore::Input PlayBot(Field& field, const RoomHero& hero, Bot& bot) override;
    std::vector<RoomTarget> OtherFoes(const Field& field, const RoomHero& hero) override;
    void Struck(Field& field, RoomHero& source, const RoomTarget& target,
                const RoomHarm& harm) override;

    void WriteMap(const Field& field, Packet& joined) override;
    void WriteTails(const Field& field, const RoomHero& viewer, Packet& snapshot) override;
    void Command(Field& field, RoomHero& sender, const RoomCommand& command) override;

    /// Begins a war of these towns, whoever comes.
    void Begin(Kharu::Setup setup, std::uint64_t seed);
    /// Once it has begun, or a player is expected.
    Kharu::War& TheWar() { return *war_; }

    /// Raised once.
    std::function<void(Field&, const Kharu::Result&)> onOver = [](Field&, const Kharu::Result&) {};

private:
    void SetUp(Realm& realm, AccountId first);
    /// What each player reads of his deeds when the war is over.
    std::map<AccountId, std::string> DeedsOfPlayers() const;
    /// Gives every hero without a village one: a player the one that it had before.
    void SeatGenerals(const Field& field);
    void GiveVillage(const RoomHero& hero);
    int VillageFor(const RoomHero& hero) const;
    /// -1 for a hero without a village.
    int LordOf(const RoomHero& hero) const;

    void MoveGenerals(Field& field);
    void SendHome(RoomHero& hero) const;
    void RaiseGenerals(Field& field) const;
    void HurtGenerals(Field& field);

    std::shared_ptr<const WarLand> land_;
    const Kharu::Rules rules_;
    RoomTeams teams_;
    std::unique_ptr<Kharu::War> war_;
    std::map<AccountId, Kharu::Muster> musters_;  ///< of players who have not yet moved in
    std::map<AccountId, int> villages_;           ///< by player, whether here or away
    std::vector<float> wounds_;                   ///< by lord: less than a point of health
    WarReports reports_;
    int unplayedTicks_ = 0;  ///< since a person was at the controls
};

}  // namespace Orvessa::Keepwright::Server
