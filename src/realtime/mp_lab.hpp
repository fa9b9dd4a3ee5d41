// The client of the real-time rooms. See docs/rooms.md.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/numbers.hpp"
#include "core/periodic.hpp"
#include "launch/option.hpp"
#include "realtime/client_log.hpp"
#include "realtime/control/controls.hpp"
#include "realtime/entities/entities.hpp"
#include "realtime/entities/motion.hpp"
#include "realtime/layer.hpp"
#include "realtime/link.hpp"
#include "realtime/scene/curtain.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/scene/town_arena.hpp"
#include "sim/rooms/mp_predictor.hpp"

namespace Orvessa::Keepwright {

/// One exists while the player is in a room. It holds the parts, and gives each its turn in a
/// frame.
class ZARN_MpLab : public Component, public MpCodes {
public:
    static inline Handle<ZARN_MpLab> I;

    // ---- What the next room is to be like; it stays for those after it

    static inline bool World = false;                      ///< in the town's 3D scene
    static inline bool Bot = false;                        ///< a bot plays the own hero, for trials
    static inline bool TestAuto = false;                   ///< a scenario plays
    static inline std::optional<std::string> KeyOverride;  ///< which room; see docs/rooms.md

    /// A bot plays in every room that is entered.
    static constexpr OnWhenOne PlaysBot{"-zarnmpbot"};

    static inline double firstEnterMs = -1.0;  ///< when the first room of this run was entered

    /// Does nothing while a room is open.
    static void Enter(bool bot, bool world);
    static void Exit();
    static bool Active() { return bool(I); }
    static bool WorldActive() { return I && World; }
    /// The town has given way to the arena.
    static bool ArenaReady();
    /// The own figure in the town's 3D scene, if there is one.
    static Handle<ZARN_Char3D> MyC3();
    /// True when the room gets the connection back by itself.
    static bool HandleDisconnect();
    /// Claims the rooms' answers.
    static void ListenToServer();

    /// Real milliseconds of this run.
    static double Now();
    /// The server's clock, as far as it is known.
    double SrvNow() const { return clock.At(Now()); }

    // ---- The parts

    MpLog log;
    MpStatistics statistics;
    MpSnapshotGaps gaps;
    MpLink link{*this};
    MpServerClock clock;
    MpPredictor hero;
    MpControls controls;
    MpInputTicks ticks{*this};
    MpEntities entities{*this};
    MpMotion motion{*this};
    MpRemoteActs remoteActs{*this};
    MpScene scene;
    MpArena arena;
    std::optional<ZarnMpGrid> grid;
    bool worldReady = false;  ///< the arena stands in the town's 3D scene; set by what builds it
    double worldReadyMs = 0.0;
    float homeZoom = -1.0f;       ///< to go back to in the end, when above 0
    std::vector<Vec3> fires;      ///< places in the room where a fire burns
    bool fightsMonsters = false;  ///< rather than heroes; set by the mode

    /// Null in the open arena.
    const ZarnMpGrid* Grid() const { return grid ? &*grid : nullptr; }
    /// Where a team starts, and takes the chest to.
    MpPoint HomeOf(int team) const;

    // ---- The layers, in order

    template <class Call>
    void EachLayer(Call call) {
        for (const std::unique_ptr<MpLayer>& layer : layers_) {
            call(*layer);
        }
    }
    /// Up to the first that answers true.
    template <class Call>
    bool AnyLayer(Call call) {
        return std::ranges::any_of(layers_, [&](const auto& layer) { return call(*layer); });
    }
    /// Null for a layer that is not in the list.
    template <class Layer>
    Layer* Find() const {
        const std::ptrdiff_t place = MpLayers::placeOf<Layer>;
        return InRange(place, layers_) ? static_cast<Layer*>(layers_[place].get()) : nullptr;
    }

private:
    void OnCreated() override;
    void Start() override;
    void Update() override;
    void OnDestroyed() override;

    void OnJoined(Packet& packet);
    void OnSnap(Packet& packet);
    void OnPong(Packet& packet);
    void OnChat(Packet& packet);

    void TellOfEquality();
    void KeepOthersHidden();
    void Draw();
    void FeedFires();
    void RestoreHome();

    std::vector<std::unique_ptr<MpLayer>> layers_;
    MpCurtain curtain_;
    MpMusic music_;
    int prevFps_ = 0;
    bool prevVsync_ = true;
    Periodic fireT_{.seconds = 1.6f};
    bool equalityIsNews_ = false;  ///< the player has yet to hear that all heroes are equal
};

}  // namespace Orvessa::Keepwright
