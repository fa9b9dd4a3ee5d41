// The battlefield: ten heroes a side push three lanes behind waves of soldiers.
#pragma once

#include <memory>

#include "server/battlefield/bot.hpp"
#include "server/battlefield/ledger.hpp"
#include "server/battlefield/plan.hpp"
#include "server/battlefield/report.hpp"
#include "server/rooms/mode.hpp"

namespace Orvessa::Keepwright::Server {

struct BfResult {
    int winner = BfCodes::DRAW;
    BfCodes::Reason reason = BfCodes::BY_NOTHING;
};

class Battlefield : public RoomMode {
public:
    enum class Kind {
        Open,      ///< for anybody
        Practice,  ///< one player's
        Official,  ///< its players had registered
    };

    /// The ground must outlive it.
    Battlefield(const BattlefieldRules& rules, const BattlefieldGround& ground,
                Kind kind = Kind::Open)
        : rules_(rules),
          kind_(kind),
          ground_(rules_, ground.map, ground.arena.grid),
          ledger_(rules.heroes.supplies) {}

    Seats SeatRules() const override;
    bool IsOver() const override { return phase_ == BfCodes::OVER; }
    bool KeepsSeat(bool hasLeft) const override;
    bool ForgivesLeaving() const override { return !IsOver(); }
    void Advance(Field& field) override;
    ZarnMpCore::Input PlayBot(Field& field, const RoomHero& hero, Bot& bot) override;
    std::vector<RoomTarget> OtherFoes(const Field& field, const RoomHero& hero) override;
    void Struck(Field& field, RoomHero& source, const RoomTarget& target,
                const RoomHarm& harm) override;
    void Command(Field& field, RoomHero& sender, const RoomCommand& command) override;
    void WriteMap(const Field& field, Packet& joined) override;
    void WriteTails(const Field& field, const RoomHero& viewer, Packet& snapshot) override;

    // ---- How it stands

    BfCodes::Phase Phase() const { return phase_; }
    const BfResult& Result() const { return result_; }
    const Battleground& Ground() const { return ground_; }
    Battleground& Ground() { return ground_; }
    /// What each player reads of his deeds when the match is over.
    std::map<AccountId, std::string> DeedsOfPlayers(const Field& field);
    /// What the next snapshot tells.
    const std::vector<BfEvent>& LastEvents() const { return report_.Events(); }

    /// Raised once, when the match is over.
    std::function<void(Field&, const BfResult&)> onOver = [](Field&, const BfResult&) {};

private:
    BfView View() { return {ground_, generals_, carts_, ledger_}; }
    void Begin(BfCodes::Phase phase);
    void Fight(Field& field);
    void CountFallenBuildings();
    std::optional<BfResult> Judge() const;
    void End(Field& field, BfResult result);
    int TicksLeft() const;
    void NoteLock(const RoomHero& source, const RoomTarget& target);

    const BattlefieldRules rules_;
    const Kind kind_;
    Battleground ground_;
    BfWaves waves_;
    BfGenerals generals_;
    BfCarts carts_;
    BfLedger ledger_;
    BfPotions potions_;
    std::map<int, BfBot> bots_;  ///< by hero
    BfWays ways_;
    std::map<int, int> lockedNotes_;  ///< the tick in which a hero last heard of a lock

    BfCodes::Phase phase_ = BfCodes::PREPARING;
    int phaseTicks_ = 0;     ///< for which it has lasted
    int unplayedTicks_ = 0;  ///< since a person was at the controls
    BfResult result_;
    BfReport report_;
};

}  // namespace Orvessa::Keepwright::Server
