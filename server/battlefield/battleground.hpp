// What stands and walks on the battlefield beside the heroes, and how all of it takes harm.
#pragma once

#include "net/wire/battlefield/tail.hpp"
#include "server/battlefield/rules.hpp"
#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {

struct BfBuilding {
    BfStructure plan;
    int health = 0;
    bool isOpen = false;     ///< it can be attacked
    bool wasHit = false;     ///< in this tick
    int coolTicks = 0;       ///< until it shoots again
    std::vector<int> cells;  ///< which a gate closes

    int Code() const { return BfCodes::CODE_BLD + plan.id; }
    bool Stands() const { return health > 0; }
};

/// A soldier, a cart or a general.
struct BfSoldier {
    int id = 0;
    int kind = 0;  ///< a `BfCodes::Npc`
    int team = 0;
    int lane = 0;
    MpPoint place;
    int health = 0;
    int mostHealth = 0;
    std::uint8_t yaw = 0;  ///< see `BfNpcState`
    int target = 0;        ///< whom it is after, by code; 0 is nobody
    int coolTicks = 0;     ///< until it strikes again
    std::size_t next = 0;  ///< the point of its route that it walks to
    float aside = 0.0f;    ///< of its route, in metres, so that it does not walk in file
    MpPoint checkedPlace;  ///< where it was when it last looked whether it gets on

    int Code() const { return BfCodes::CODE_NPC + id; }
    bool Lives() const { return health > 0; }
};

/// Somebody or something has fallen in this tick.
struct BfFall {
    int code = 0;
    int kind = 0;  ///< a `BfCodes::Npc` or a `BfCodes::Structure`
    int team = 0;  ///< whose it was
    MpPoint place;
    int killer = 0;  ///< a hero; 0 when no hero struck last
};

struct BfTeam {
    int points = 0;
    int deliveries = 0;  ///< carts that arrived, and sacks
};

class Battleground {
public:
    Battleground(const BattlefieldRules& rules, const BfMap& map, const ZarnMpGrid& grid);

    const BattlefieldRules& rules;
    const BfMap& map;
    int tick = 0;
    std::array<BfTeam, 2> teams;
    std::vector<BfBuilding> buildings;  ///< by id
    std::vector<BfSoldier> soldiers;
    std::vector<BfFall> falls;    ///< of this tick
    std::vector<BfEvent> events;  ///< that have not been sent

    /// Ends a tick: the dead are removed, and all others are counted for the next one.
    void TakeStock(const Field& field);
    /// Everybody and everything that a team's foes have, as it stood when the tick began, without
    /// heroes who cannot be hurt.
    const std::vector<RoomTarget>& FoesOf(int team) const { return foes_.at(team); }
    /// False for a structure that cannot be attacked yet.
    static bool IsOpen(const RoomTarget& target);
    /// Nothing once it has fallen.
    std::optional<RoomTarget> Find(const Field& field, int code) const;
    BfSoldier* FindSoldier(int id);

    BfSoldier& Enlist(int kind, int team, int lane, MpPoint place);

    /// Walks by its own speed, along whatever is in the way.
    void Walk(const Field& field, BfSoldier& soldier, MpPoint target, float speed) const;

    /// What a soldier or a building does to its target.
    void Strike(Field& field, const BfStrength& strength, const RoomTarget& target);
    void HurtHero(Field& field, RoomHero& hero, int damage);
    /// `source` is the hero who struck, or 0.
    void HurtSoldier(BfSoldier& soldier, int source, int damage);
    /// Does nothing to one that is not open.
    void HurtBuilding(Field& field, BfBuilding& building, int source, int damage);

    void Announce(BfCodes::Event type, int a, int b, int value, MpPoint place = {});

private:
    void Fell(const BfBuilding& building, int source, Field& field);

    std::array<std::vector<RoomTarget>, 2> foes_;
    int lastId_ = 0;
};

bool HasBrokenGate(const Battleground& ground, int team);

/// A gate opens to attack when its lane's tower has fallen, an inner tower when a gate has, and a
/// hall when its general is away as well.
void OpenBuildings(Battleground& ground, const std::array<bool, 2>& generalIsAway);

/// Soldiers draw their fire first.
void ShootFromBuildings(Battleground& ground, Field& field);

}  // namespace Orvessa::Keepwright::Server
