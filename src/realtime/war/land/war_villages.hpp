// The villages of a war: they are built one after the other, take damage, and fall.
#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/numbers.hpp"
#include "core/periodic.hpp"
#include "core/signal.hpp"
#include "data/building.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/node.hpp"
#include "net/wire/rooms/war.hpp"
#include "realtime/layer.hpp"
#include "realtime/war/land/kv_village.hpp"
#include "realtime/war/land/village_damage.hpp"

namespace Orvessa::Keepwright {

/// What the server has told of a plot.
struct KvPlotJob {
    int k = 0;         ///< the plot
    std::string name;  ///< whose village it is; he has chosen it himself
    bool mine = false;
    std::vector<Data::Building> lay;

    static KvPlotJob Of(const WarPlotTail& tail);
};

/// The villages that are still to be built. One is a lot of work, so there is one in every second
/// frame. The player's own comes first.
class KvPlotQueue {
public:
    /// Until now the server told of another town on that plot.
    bool IsNewTown(const KvPlotJob& job) const;
    /// Takes the place of what was known of that plot. A town that stands already is not built
    /// again.
    void Add(KvPlotJob job);
    /// All are built again.
    void Restart();
    /// The plot to be built in this frame; null when none is.
    const KvPlotJob* Next(int frame);

    bool IsEmpty() const { return kvPlotQ.empty(); }
    int Length() const { return Count(kvPlotQ); }

private:
    void Enqueue(const KvPlotJob& job);

    std::map<int, KvPlotJob> kvPlotAll;  ///< by plot, the built ones too
    std::deque<int> kvPlotQ;             ///< plots
    int kvPlotQFrame = 0;                ///< in which the next may be built
};

/// While it exists, the cameras of the screen see nothing: what a cover hides is not drawn.
class BlindCameras : public Subscriber {
public:
    BlindCameras() {
        Camera::preCull.Connect(this, [this](Camera& camera) {
            if (!camera.target && camera.layers != 0) {
                hidden_ = std::exchange(camera.layers, LayerMask{0});
            }
        });
        Camera::postRender.Connect(this, [this](Camera& camera) {
            if (hidden_) {
                camera.layers = *std::exchange(hidden_, std::nullopt);
            }
        });
    }

private:
    std::optional<LayerMask> hidden_;  ///< the layers of the camera that is being drawn
};

/// Hides the war until its villages stand.
class KvEnterCover {
public:
    struct Now {
        float time = 0.0f;  ///< seconds, whatever the time scale
        int built = 0;      ///< villages
        bool areAllBuilt = false;
    };
    /// Once a frame. It lasts a second longer than the villages take, and 25 at the most.
    void Tick(const Now& now, Handle<Node> hud);
    bool IsGone() const { return kvEnterDone; }

private:
    bool IsWanted(const Now& now);

    Handle<Node> cover_;
    std::optional<BlindCameras> blind_;
    std::optional<float> kvEnterUntil;
    std::optional<float> kvEnterStable;  ///< when it may go, once the villages stand
    bool kvEnterDone = false;
};

class MpWarVillages : public MpLayer {
public:
    using MpLayer::MpLayer;

    static inline int KvWallsFell = 0;  ///< of villages that stood, in this run

    std::map<int, WarVillage> villages;  ///< by plot; only those of which the server has told

    int kvWalls = 0;  ///< pieces of wall that were built

    /// All of which the server has told stand.
    bool AreBuilt() const;
    /// The player sees the war.
    bool IsUncovered() const { return cover_.IsGone(); }
    /// Buildings that are simpler from afar.
    int LodCount() const { return Count(kvLods); }
    /// The player's own; null before the server has told.
    const WarVillage* Mine() const;
    /// Where the player's troops are trained: the own village, or the nearest of the side that
    /// still stands.
    const WarVillage* Home() const;
    /// On the map. The building must have a model.
    MpPoint PlaceOf(const ZARN_KvVillage::Bld& building) const;
    /// For another war, whose land is built anew.
    void ForgetDamage();
    /// Even buildings far from the player are in the picture.
    void Photograph(Handle<Camera> camera);

private:
    bool ReadTail(std::uint8_t tag, Packet& packet, int serverMs) override;
    void Furnish() override;
    void Draw(float dt) override;
    void RefreshHud() override;

    void KvReadPlot(const WarPlotTail& told);
    void KvReadWalls(const WarWallsTail& told);
    void KvReadBlds(const WarBuildingsTail& told);

    void Build(const KvPlotJob& job);
    void MakeBase(int plot, WarVillage& village);
    void PlaceHall(int plot, const WarVillage& village) const;
    void ShowDetail();

    KvPlotQueue queue_;
    std::vector<ZARN_KvVillage::Lod> kvLods;
    Periodic kvLodT{.seconds = 0.2f};  ///< levels of detail are chosen
    KvVillageDamage damage_{lab};
    KvEnterCover cover_;
};

}  // namespace Orvessa::Keepwright
