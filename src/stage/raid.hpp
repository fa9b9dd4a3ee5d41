// The raid that the player fights: its state, its events, and the orders that its screen takes.
#pragma once

#include <cstdint>
#include <vector>

#include "core/hook.hpp"
#include "core/signal.hpp"
#include "data/battle_report.hpp"
#include "data/player.hpp"
#include "engine/scene/node.hpp"
#include "engine/ui/label.hpp"
#include "sim/state/hero_rules.hpp"

namespace Orvessa::Keepwright::Stage {

enum class RaidPhase {
    Closed,
    Searching,  ///< the next opponent has been asked for
    Preparing,
    Starting,  ///< the server has been asked to start
    Running,
    Ended,
};

/// Written by the battle screen.
struct RaidState {
    RaidPhase phase = RaidPhase::Closed;
    Data::BattleType type = Data::BattleType::normal;
    int selectedSpell = -1;     ///< its place on the deploy bar
    bool pressDeploys = false;  ///< the latest press was held to put troops down
    int sentFrame = 0;          ///< the last frame whose input has left; it may not have run yet
    Handle<Node> damagePanel{};

    bool IsRunning() const { return phase == RaidPhase::Running; }
};
inline RaidState raid;

/// The deploy bar as it was last fitted, in screen pixels, for what must keep clear of it.
struct DeployBarExtent {
    float BarTop = 0;
    float BarL = 0;
    float BarR = 0;
    int BarSet = -1;  ///< the frame in which it was measured
};

inline DeployBarExtent deployBar;

/// Set by the guild war before it asks for a base; a search clears it.
struct GuildWarRaid {
    bool attacking = false;
    bool viewOnly = false;  ///< the base is only looked at
};
inline GuildWarRaid guildWar;

/// The server's verdict on a raid, and the end panel that already shows it plainly.
struct RaidResult {
    bool victory = false;
    int stars = 0;
    int percentage = 0;
    // What the storages have taken.
    int lootGold = 0;
    int lootElixir = 0;
    int lootDark = 0;
    int trophyDelta = 0;
    Data::BattleType type = Data::BattleType::normal;
    bool takesGoods = true;  ///< not from a stronghold, nor in the guild war
    Handle<Node> endPanel{};
    Handle<Label> title{}, gold{}, elixir{}, dark{}, trophies{};
};

/// Raised for a live battle only, but for `figuresPlaced`. A figure's node has a `BattleUnit`.
namespace RaidEvents {

inline Signal<> displayed;
/// The hero's commands that go to the server with that frame.
inline Signal<int, const std::vector<Data::ZarnCmd>&> commandsSent;
/// After each step of the simulation; then its verdicts on casts, if it gave any.
inline Signal<> stepped;
inline Signal<const std::vector<Sim::CastAck>&> castsJudged;
/// In every frame, replays included, after the figures have been given their places.
inline Signal<> figuresPlaced;
inline Signal<Handle<Node>> unitSpawned;
inline Signal<Handle<Node>, Vec3> unitAttacked;
inline Signal<std::int64_t> unitDamaged;
inline Signal<Data::SpellID, Vec3> spellSpawned;
/// Just before the end panel appears.
inline Signal<const RaidResult&> resultArrived;

}  // namespace RaidEvents

namespace RaidHooks {

// ---- Filled by the battle screen

/// Opens a battle against a town. False when the player has no troops, and while he is in a room.
inline Hook<bool(const Data::Player&, const std::vector<Data::Building>&, std::int64_t defender,
                 Data::BattleType)>
    display{"stage.displayRaid"};
/// Queues a hero's command and gives its sequence number; -1 unless the battle runs.
inline Hook<int(Data::ZarnCmd)> sendCommand{"stage.sendHeroCommand"};
inline Hook<void(Data::SpellID)> selectSpell{"stage.selectSpell"};
inline Hook<void()> surrender{"stage.surrender"};
inline Hook<void()> closeBattle{"stage.closeRaid"};

// ---- Asked by it

/// Gives the hero the health that it enters with, or turns a knocked-out one away.
inline Hook<bool(Data::Unit& hero)> refusesHero{"stage.refusesHero"};
/// The next frame carries a cast that the server has yet to judge.
inline Hook<bool()> awaitsVerdict{"stage.awaitsVerdict"};

}  // namespace RaidHooks
}  // namespace Orvessa::Keepwright::Stage
