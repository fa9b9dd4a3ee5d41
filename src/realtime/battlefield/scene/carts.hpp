// The supply carts of a battle, and the sacks that they leave.
#pragma once

#include <array>
#include <optional>

#include "realtime/battlefield/match.hpp"
#include "realtime/layer.hpp"
#include "realtime/scene/scene.hpp"

namespace Orvessa::Keepwright {

/// A wheelbarrow of the battlefield, or a wagon of the war.
struct BfCartFigure {
    Handle<Node> holder;
    std::array<Handle<Node>, 4> wheels;  ///< those that turn
    float radius = 0.0f;                 ///< of a wheel, in units of the world
    std::optional<Vec3> last;            ///< where it stood in the last frame, in the world

    static BfCartFigure Wheelbarrow(Handle<Node> root, const std::string& name, bool isOwn);
    /// A wheelbarrow when there is no model of a wagon.
    static BfCartFigure KvCartModel(Handle<Node> root, const std::string& name, bool isOwn);

    void Move(const MpScene& scene, Vec3 at, Vec3 facing, float dt);

private:
    void LookAhead(Handle<Node> model) const;
    void KvCartWheels();
};

/// The sacks of broken carts, on the ground or on the head of whoever carries one.
class MpBfSacks : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Draw(float dt) override;

    Handle<Node> NewSack() const;
    Vec3 PlaceOf(const BfSack& sack) const;

    std::vector<Handle<Node>> bfSackPool;  ///< the first ones lie there; the rest are hidden
};

}  // namespace Orvessa::Keepwright
