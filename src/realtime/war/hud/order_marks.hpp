// Where the player's squads go: rings under the selected, and the ways of those that were sent.
#pragma once

#include <map>
#include <vector>

#include "engine/render/line_renderer.hpp"
#include "realtime/battlefield/aim_marker.hpp"
#include "realtime/layer.hpp"
#include "realtime/war/command/orders.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

class MpWar;

class MpOrderMarks : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    /// What shows one order.
    struct Marks {
        Handle<LineRenderer> line;
        Handle<Node> flag;  ///< a ring round the goal
    };

    void Furnish() override;
    void Draw(float dt) override;

    void MarkSelected(const MpWar& war);
    void MarkOrders(const MpWar& war);
    Marks NewMarks(int sid) const;
    void DrawOrder(const Marks& marks, const MpWar& war, int sid);

    std::vector<Handle<Node>> kvRings;  ///< lent to the selected squads of a frame
    std::map<int, Marks> marks_;        ///< by squad
    std::vector<MpPoint> way_;          ///< of the order that is being drawn
};

/// Marks the enemy whom an order would be aimed at, or just was.
class MpWarAim : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// Shows the mark there for a moment.
    void KvAimFlash(MpPoint at);

private:
    void RefreshHud() override;

    /// The enemy under the mouse, while somebody is selected who could attack.
    std::optional<AimMark::Aim> Hovered() const;

    AimMark mark_{lab};
    MpPoint kvAimFlashAt;
    float kvAimFlashT = 0.0f;  ///< until when it shows, in unscaled time
};

}  // namespace Orvessa::Keepwright
