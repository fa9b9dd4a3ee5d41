// Which town the 3D scene should show, and when it must be built anew.
#pragma once

#include <limits>

#include "world3d/world_building.hpp"

namespace Orvessa::Keepwright {

enum class SceneKind { Battle, Replay, Home };

/// What is built now.
struct BuiltScene {
    bool built = false;
    bool homeMode = false;
    bool hasSites = true;
};

/// What a frame asks of the scene.
struct SceneOrder {
    enum class Work { Leave, Build, Clear };

    Work work = Work::Leave;
    /// The town whose scene is on show once the work is done; none while idle or waiting.
    std::optional<SceneKind> kind{};
    bool comesHome = false;  ///< the own town takes the place of another, or of a room's arena
};

class SceneChoice {
public:
    SceneChoice();

    /// Once a frame. It takes for granted that the order is carried out.
    SceneOrder Choose(const BuiltScene& scene);

    static WorldBuildings BuildingsOf(SceneKind kind);
    /// Changes with whatever shows in the home town, but for a building that is being carried.
    static int HomeSig();
    /// The grid holds nothing but buildings of the synced record.
    static bool HomeDataReady();

    int builtFor = -1;      ///< the battle's serial, the replay's key or the home's signature
    int replaySerial = 0;   ///< counts the replays opened
    bool homeWait = false;  ///< the home town waits for the player's record

private:
    SceneOrder ForKey(SceneKind kind, int key, const BuiltScene& scene);
    SceneOrder ForHome(const BuiltScene& scene);
    SceneOrder Build(SceneKind kind, int key);
    int ReplayKey() const;

    const float rebuildEvery;
    bool wasReplay = false;
    bool builtInRoom = false;                       ///< the home's scene may show an arena
    int pendSig = std::numeric_limits<int>::min();  ///< the signature seen last,
    float pendT = 0;                                ///< and since when
    float lastBuildT = 0;
};

}  // namespace Orvessa::Keepwright
