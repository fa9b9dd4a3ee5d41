// One war of ten against ten: its whole state. The simulation knows no socket, no database and no
// clock: the same setup, seed and orders give the same war.
#pragma once

#include <optional>

#include "core/random.hpp"
#include "net/wire/battlefield/codes.hpp"
#include "server/war/simulation/setup.hpp"
#include "server/war/simulation/troops.hpp"
#include "server/war/simulation/villages.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// A snapshot of where everybody stands, in squares of some metres.
class Crowd {
public:
    explicit Crowd(const WarMap& map)
        : columns_(static_cast<int>(map.SizeX / kSide) + 1),
          rows_(static_cast<int>(map.SizeZ / kSide) + 1),
          firsts_(static_cast<std::size_t>(columns_) * rows_ + 1) {}

    void Place(const std::vector<Soldier>& soldiers);

    /// Calls `visit(slot)` for everybody within `reach` metres, and for some beyond.
    template <class Visit>
    void ForEachNear(MpPoint at, float reach, const Visit& visit) const {
        const int left = ColumnOf(at.x - reach);
        const int right = ColumnOf(at.x + reach);
        const int last = RowOf(at.z + reach);
        for (int row = RowOf(at.z - reach); row <= last; ++row) {
            // The squares of a row lie side by side, and so do those who stand in them.
            const int end = firsts_[row * columns_ + right + 1];
            for (int i = firsts_[row * columns_ + left]; i < end; ++i) {
                visit(slots_[i]);
            }
        }
    }

private:
    static constexpr float kSide = 8.0f;

    int ColumnOf(float x) const { return Along(x, columns_); }
    int RowOf(float z) const { return Along(z, rows_); }
    static int Along(float metres, int squares) {
        const int index = static_cast<int>(metres / kSide);
        return index < 0 ? 0 : index < squares ? index : squares - 1;
    }

    int columns_ = 0;
    int rows_ = 0;
    std::vector<int> firsts_;  ///< for each square, where its soldiers begin in `slots_`
    std::vector<int> slots_;
};

/// The lord's hero. The room moves it, and lets it fight other generals.
struct General {
    int ent = 0;        ///< 0 while nobody sits there
    bool isNew = true;  ///< it has yet to be brought home
    bool isDown = true;
    MpPoint at;

    // For one that the computer plays.
    MpPoint goal;                    ///< where to walk next
    std::optional<float> foeWithin;  ///< metres to the foe that stands at the goal
    Way way;                         ///< to its army; the next point is the last
    double thinkAt = 0.0;
};

/// What the computer is doing with a lord's army.
struct BotPlan {
    double thinkAt = 0.0;             ///< seconds of the war
    bool marches = false;             ///< its army has left home
    int village = -1;                 ///< that it marches on
    std::optional<MpPoint> crossing;  ///< where it gathers before it crosses the river
};

/// What a lord's troops and general have done in the war.
struct Deeds {
    int felled = 0;
    int houses = 0;  ///< destroyed
    int lost = 0;    ///< men
};

/// A player, whether a person or not. Lords and their villages have the same index.
struct Lord {
    int team = 0;
    int plot = 0;  ///< of the map
    std::array<int, kKinds> levels{};
    double gold = 0.0;
    int cap = 0;  ///< troops
    General general;
    Deeds deeds;
    bool isBot = true;  ///< the computer commands
    /// Seconds of the war until which its absent player may still come back. The computer then only
    /// fights for the general, and neither buys nor orders anything.
    double awaitedUntil = 0.0;
    BotPlan plan;
};

struct Cart {
    int squad = 0;  ///< 0 while none is on its way
    double leavesAt = 0.0;
    MpPoint start;
    MpPoint depot;
    double alarmAt = 0.0;  ///< when the next attack is news
};

/// Something that the players hear of. `BfEvent` tells what its numbers mean.
struct News {
    BfCodes::Event type = BfCodes::BE_HITN;
    int a = 0;
    int b = 0;
    int value = 0;
    MpPoint at;
    bool isNear = false;  ///< it matters only to those who look there
};

struct Wound {
    int lord = 0;  ///< whose general is hurt
    float damage = 0.0f;
};

struct Result {
    int winner = BfCodes::DRAW;
    int reason = BfCodes::BY_NOTHING;
};

/// A plain state. The rules are functions over it, with a file for each concern; `Advance` calls
/// them in order.
struct War {
    /// `map` must outlive the war. The same seed and orders repeat it exactly.
    War(const WarMap& map, Setup setup, std::uint64_t seed);
    War(const War&) = delete;

    const WarMap& map;
    const Rules rules;
    const FiguresTable figures;
    Random random;

    Ground ground;
    WayFinder ways;
    Troops troops;
    Crowd crowd;
    Villages villages;
    std::vector<Lord> lords;  ///< of team 0, then of team 1
    std::array<Cart, 2> carts;
    double seconds = 0.0;  ///< since it was opened
    bool lastComeFirst = false;
    int lordOnTurn = 0;  ///< whose squads fall into step in this tick
    std::optional<Result> result;

    // What has happened, until somebody takes it.
    std::vector<News> news;
    std::vector<Wound> wounds;

    bool IsPreparing() const { return seconds < rules.preparationSeconds; }
};

/// The village where a lord raises troops, and to which its general returns: its own, or the
/// nearest of its side that still stands.
int HomeOf(const War& war, int lord);

/// The plots of a side where its lords live, in their order.
std::vector<int> PlayedPlots(const WarMap& map, int team, int count);

/// One tick of a room.
void Advance(War& war);

/// The village of another player takes the place of a lord's. The lord's squads go.
void Replace(War& war, int lord, const Muster& muster);

/// How much of a side is destroyed, in percent, as its players read it.
int DestroyedPercent(const War& war, int team);

double SecondsLeft(const War& war);

// ---- What a player may have its army do. Each order gives false, and changes nothing, for what is
// not allowed.

struct ArmySize {
    int squads = 0;
    int men = 0;
};
ArmySize ArmyOf(const War& war, int lord);

/// Whether a building that trains the kind still stands in the lord's home.
bool CanTrain(const War& war, int lord, int kind);

/// Where the lord's next squad stands: side by side with the others before the gate.
MpPoint MusterPlace(const War& war, int lord);

/// Raises a squad there.
bool Buy(War& war, int lord, int kind);

/// Sends a squad to a point, or as near as it can get: to attack there, or, if it `holds`, to stand
/// there.
bool Order(War& war, int lord, int squad, MpPoint to, bool holds = false);

// ---- The lords' heroes among the troops. The room moves them and lets their blows land; here is
// whom they can strike.

/// An enemy of a general that is none itself: a soldier, or the hall of a village.
struct Foe {
    int code = 0;  ///< by which the news name it
    Target target;
    MpPoint at;
    float radius = 0.0f;
};

/// The foes that any blow of a general could reach.
std::vector<Foe> FoesNear(const War& war, int lord);

/// A general's blow, of the damage that the room's rules give it, has struck one of them.
void StrikeAsGeneral(War& war, int lord, int code, int damage);

}  // namespace Orvessa::Keepwright::Server::Kharu
