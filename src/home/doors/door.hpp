// One door or gate of the 3D town, as walkers meet it. Points and lengths are in cells.
#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "data/enumeration.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

// ---- What the world's things are: the text resource that describes doors and materials

/// One line: kind, key, type, material, affordances, passability, and parameters as "name=value",
/// parted by tabs. Only the first four are needed.
struct Def {
    /// A parameter as a number; `fallback` when it is missing or unreadable.
    float F(const std::string& name, float fallback) const;
    std::string S(const std::string& name, const std::string& fallback) const;

    std::string kind{};  ///< "ENTITY" or "MATERIAL"
    std::string key{};
    std::string type{};  ///< "DOOR"
    std::string material{};
    std::string nav = "FREE";
    std::set<std::string> afford{};
    std::map<std::string, std::string> p{};
};

using DefPtr = std::shared_ptr<const Def>;

class Definitions {
public:
    /// The definitions of the content, read once.
    static const Definitions& World();
    /// Of two lines with one key, the later wins and stays in the earlier one's place.
    explicit Definitions(std::string_view text);

    /// Null for an unknown key.
    DefPtr Get(std::string_view key) const;
    /// Of the first material whose key begins the asset's name; empty without one.
    std::string MaterialOf(std::string_view asset) const;
    const std::vector<DefPtr>& All() const { return defs; }

private:
    void LogKinds() const;

    std::vector<DefPtr> defs;
};

ENUMERATION(DS, CLOSED, OPENING, OPEN, CLOSING);

struct DoorCounts {
    int opens = 0;
    int passes = 0;
    int violations = 0;    ///< frames in which someone stood in it while it was shut,
    int closeOnActor = 0;  ///< and while it closed
    int reopens = 0;
    int maxQueue = 0;  ///< without those who come out of a house, or miss the line
    int denied = 0;    ///< frames in which someone waited without the key
    float waitSum = 0;
    int waitN = 0;
};

struct Door {
    /// How far its leaves turn, in degrees.
    float Swing() const { return def->F("swing", 95); }
    /// 0 when it is shut, and 1 when it stands open.
    float OpenShare() const { return Clamp01(ang / std::max(Swing(), 1.0f)); }
    bool InRect(Vec2 point) const;
    /// Only those with the key get through while it is locked.
    bool CanPass(std::string_view role) const { return !locked || role == def->S("key", "-"); }
    /// It is open, and fewer are in it than its own limit, or than `usual`.
    bool HasRoom(float usual) const {
        return st == DS::OPEN && def->F("cap", usual) > static_cast<float>(inside.size());
    }

    /// Opens, waits and closes. Nobody is shut in, and nobody who waits is shut out.
    void Move(float seconds, float now);

    /// Someone who is first in line waits to push it open. True when it starts to.
    bool Push(float& waited, float patience, float seconds);

    /// How firmly a hand lies on it, 0..1: it takes hold, and lets go when the door has opened by
    /// the share `lettingGo`.
    float HandWeight(float waited, float lettingGo) const;

    // ---- For walkers, by their numbers

    /// 0 for the first in line; -1 for someone who does not wait.
    int PlaceOf(int walker) const;
    /// At the end of the line, unless they stand in it. Gives their place.
    int Join(int walker, bool isCounted = true);
    void StepIn(int walker, float now);
    void StepOut(int walker, float now);
    /// They are no longer here at all.
    void Forget(int walker);

    int id = 0;  ///< its place among the town's doors
    DefPtr def{};
    Site site{};
    bool building = false;  ///< otherwise a gate
    Vec2 center{0.0f};
    Vec2 tan{1, 0};   ///< along the doorway
    Vec2 nIn{0, 1};   ///< into the building, or the town
    float halfW = 0;  ///< along `tan`
    float halfD = 0;  ///< along `nIn`
    float leafLen = 0;
    Vec2 facade{0.0f};  ///< a building's: the doorway in its front
    float sill = 0;     ///< metres

    DS st = DS::CLOSED;
    float ang = 0;  ///< degrees
    bool locked = false;
    float lastUse = -99;    ///< when someone had passed, or it had opened
    float lastEnter = -99;  ///< when someone stepped in
    std::vector<int> queue{};
    std::set<int> inside{};
    DoorCounts counts{};
};

}  // namespace Orvessa::Keepwright
