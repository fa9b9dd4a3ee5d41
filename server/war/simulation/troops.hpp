// The soldiers on the field and the squads that they march in.
#pragma once

#include <array>
#include <bitset>
#include <optional>
#include <vector>

#include "server/war/simulation/way_finder.hpp"
#include "sim/war_units.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// What one soldier of a kind can do. Distances are in metres, times in seconds.
struct Figures {
    float health = 0.0f;
    float damage = 0.0f;  ///< a healer gives it back
    float reload = 1.0f;
    float range = 0.0f;
    float speed = 0.0f;
    float splash = 0.0f;
};

/// Whom a soldier is after.
struct Target {
    enum class What : std::uint8_t { Nobody, Soldier, General, House };
    What what = What::Nobody;
    int index = 0;  ///< a soldier's slot, a lord or a house
    int id = 0;     ///< a soldier's number: its slot may be another's by now

    bool operator==(const Target&) const = default;
    explicit operator bool() const { return what != What::Nobody; }
};

struct Soldier {
    int id = -1;  ///< a `WarSoldierId`; below 0 in a free slot
    int squad = 0;
    int team = 0;
    int place = 0;  ///< in the squad's formation
    MpPoint at;
    MpPoint facing{0, 1};
    float health = 0.0f;

    int leg = 0;   ///< of the squad's way
    MpPoint goal;  ///< where this leg ends for this soldier
    Way detour;    ///< back to the squad's way; its next point is the last
    float stuckSeconds = 0.0f;

    Target target;
    float thinkIn = 0.0f;  ///< seconds until it looks round again
    float reloadIn = 0.0f;

    /// False in a free slot. Who falls keeps his until he is buried, at the end of the tick.
    bool HoldsSlot() const { return id >= 0; }
    bool IsAlive() const { return HoldsSlot() && health > 0; }
    int Kind() const { return WarSoldierId::KindOf(id); }
};

/// What a squad was last told to do.
enum class Task : std::uint8_t {
    Attack,  ///< to fight whom it meets, and to take down the village where it was sent
    March,   ///< to go somewhere and stand there; it fights whom it meets
    Stand,   ///< it is there
};

struct Squad {
    static constexpr int kNobody = -1;

    int kind = 0;
    int level = 1;
    int team = 0;
    int lord = kNobody;     ///< who commands it; nobody commands a garrison or a cart
    int village = kNobody;  ///< that a garrison guards
    Figures figures;
    std::vector<int> men;  ///< slots of the living; none in a free number

    Way way;
    bool awaitsWay = false;  ///< it has been sent, and the way is still being searched
    Task task = Task::Attack;
    MpPoint post;                     ///< where it was last sent
    std::optional<MpPoint> leftFrom;  ///< where it was called out of a fight that is still near
    MpPoint lastPost;                 ///< a point of its route that it has just passed
    float pace = 1e9f;            ///< metres a second that its comrades on the march can keep up
    int siege = Ground::kNobody;  ///< the house that it is taking down
    float lookIn = 0.0f;          ///< seconds until it looks for another
    int spares = kNobody;         ///< the village from which it was called back
    bool helps = false;           ///< it has left its post for a comrade's fight

    Target foe;                  ///< that one of its men has found; the others help
    float foughtSeconds = 1e9f;  ///< since it last struck
    float hitSeconds = 1e9f;     ///< since it was last hit
};

/// Siege engines leave soldiers to others.
inline bool PrefersHouses(const Squad& squad) {
    return KvRankOf(squad.kind) == WarRank::Siege;
}

/// What raises a squad.
struct Levy {
    int kind = 0;
    int level = 1;
    int men = 0;
    int team = 0;
    int lord = Squad::kNobody;
    int village = Squad::kNobody;
};

class Troops {
public:
    static constexpr int kMostSquads = 1024;

    Troops() : squads(kMostSquads) {}

    std::vector<Soldier> soldiers;
    std::vector<Squad> squads;  ///< by number
    std::vector<int> living;    ///< numbers of the squads that have men

    /// Gives the squad's number; 0 when there are too many squads or soldiers of the kind.
    int Raise(const Levy& levy, const Figures& figures, MpPoint at);
    /// The squad goes with its last man.
    void Remove(int slot);

    MpPoint PlaceOf(const Squad& squad) const;
    /// 0 to 1, of those who live.
    float HealthOf(const Squad& squad) const;

private:
    int FreeSquad();
    /// -1 when every number of the kind is taken. One that has become free is given out late.
    int FreeNumber(int kind);
    int FreeSlot();

    using Numbers = std::bitset<WarSoldierId::kOfAKind>;
    std::array<Numbers, WarKind::kCart + 1> taken_;
    std::array<int, WarKind::kCart + 1> lastNumber_{};
    std::vector<int> freeSlots_;
    int lastSquad_ = 0;
};

}  // namespace Orvessa::Keepwright::Server::Kharu
