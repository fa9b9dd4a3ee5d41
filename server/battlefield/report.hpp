// What the snapshots tell of the battlefield.
#pragma once

#include "server/battlefield/orders.hpp"

namespace Orvessa::Keepwright::Server {

/// How the match stands, for everybody.
struct BfStanding {
    BfCodes::Phase phase = BfCodes::PREPARING;
    int secondsLeft = 0;
    int winner = 0;
    BfCodes::Reason reason = BfCodes::BY_NOTHING;
};

/// One report a tick serves all viewers. What seldom changes is told when it does, and after every
/// `ROOM_JOINED`.
class BfReport {
public:
    /// Somebody knows nothing yet.
    void TellAll() { tellsAll_ = true; }
    /// Takes the ground's events, as many as fit.
    void Draw(const BfView& view, const Field& field, const BfStanding& standing);
    const std::vector<BfEvent>& Events() const { return tail_.events; }
    void Write(const BfView& view, const RoomHero& viewer, Packet& snapshot) const;

private:
    void DrawState(const BfView& view, const BfStanding& standing);
    void TakeEvents(Battleground& ground);
    void DrawStructures(const Battleground& ground);
    void DrawSoldiers(const Battleground& ground);
    void DrawHeroes(const Field& field);
    void DrawBoard(const BfView& view, const Field& field, bool isOver);

    BfTail tail_;
    std::optional<std::vector<BfGloryRow>> board_;
    bool tellsAll_ = false;

    // As they were last told.
    std::vector<BfStructureState> structures_;
    std::vector<BfHeroExtra> heroes_;
    std::vector<BfGloryRow> lastBoard_;
};

}  // namespace Orvessa::Keepwright::Server
