// The arrows, stones and spells that fly in a war, and the marks of its blows.
#pragma once

#include <deque>
#include <optional>

#include "data/kinds.hpp"
#include "engine/math/vectors.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/layer.hpp"
#include "realtime/war/effects/kv_fire_fx.hpp"

namespace Orvessa::Keepwright {

/// Troops that shoot, as indices of `KV_UNITS`. `WarKind` has the others.
namespace WarShooter {
inline constexpr int kArcher = 1;
inline constexpr int kSorcerer = 7;
inline constexpr int kBallista = 11;
}  // namespace WarShooter

/// How a shot flies. Points are in metres of the room, over flat ground.
struct KvShot {
    Vec3 a{0.0f};  ///< where it begins and ends
    Vec3 b{0.0f};
    float t = 0.0f;                  ///< the share of its way that it has flown
    float dur = 1.0f;                ///< seconds
    float arc = 0.0f;                ///< how high it rises above the straight line
    std::optional<CometKind> comet;  ///< none is an arrow
    bool isLong = false;             ///< a ballista's arrow

    Vec3 At(float share) const;
};

/// `unit` is an index of `KV_UNITS`. Nothing for one that does not shoot.
std::optional<KvShot> PlanKvShot(int unit, Vec3 from, Vec3 at);

/// The unit whose shots a building's are like.
int KvUnitOfTower(Data::BuildingID tower);

class MpKvShots : public MpLayer {
public:
    using MpLayer::MpLayer;

    // How many fly at once.
    static constexpr int KV_MAX_STONE = 16;
    static constexpr int KV_MAX_ARROW = 140;

    int kvFxSkipped = 0;  ///< shots that were too many

    struct InFlight {
        int stones = 0;
        int others = 0;
    };
    InFlight CountShots() const;

    /// `unit` is an index of `KV_UNITS`. Nothing that the player cannot see is made.
    void KvAttackFx(int unit, Vec3 from, Vec3 at);

private:
    struct Flying {
        KvShot shot;
        Handle<Node> go;
    };

    void Start() override;
    void Draw(float dt) override;

    void Happen(const BfEvent& event);
    void KvTowerShot(Data::BuildingID tower, Vec3 from, Vec3 at);
    bool IsFull(const KvShot& shot) const;
    Handle<Node> NewShot(const KvShot& shot) const;
    void LogArt();
    void Move(const Flying& flying, float dt) const;
    void Land(const Flying& flying);
    void ShowImpact(const KvShot& shot);
    /// Under a bridge, too.
    bool IsWater(Vec3 place) const;
    Vec3 OnWater(Vec3 place) const;
    void StickInGround(const Flying& flying);
    WarSpot SpotAt(Vec3 place) const;

    std::vector<Flying> kvShots;
    int artLogs_ = 0;
    std::deque<Handle<Node>> kvStuck;  ///< arrows in the ground, the oldest first
};

}  // namespace Orvessa::Keepwright
