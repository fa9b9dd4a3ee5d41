// The line that tells the player of a war what an order did, and which village is attacked.
#pragma once

#include <map>
#include <string>

#include "engine/ui/label.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/layer.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

struct WarVillage;

class MpWarToast : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// A rich text in the language on show. An empty one changes nothing.
    void KvToast(std::string_view text);
    /// An alarm: a tap on it leads there, even one that comes just after it has gone or made way
    /// for another line. So no such tap orders anybody about.
    void KvAlert(std::string_view text, int plot);
    /// An alarm lets what stands there be read. Only an urgent one takes another alarm's place.
    bool MayAlert(bool isUrgent) const;
    bool IsShowing() const { return kvToastT > 0.0f; }

private:
    void RefreshHud() override;

    void Build();
    void Follow() const;

    Handle<Label> kvToast;
    float kvToastT = 0.0f;  ///< seconds that it still shows
    int kvAlertPlot = -1;   ///< of the village of which the last alarm warns
    float alertT_ = 0.0f;   ///< seconds for which a tap still leads there
};

/// Tells the player which village of the own side is under attack.
class MpVillageAlarm : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Start() override;

    void KvHallHit(const BfB& hall);
    /// In rich text. Null is a village of which nothing is known yet.
    static std::string LabelOf(const WarVillage* village);

    std::map<int, float> kvAlertT;  ///< by plot: the unscaled time until which it is not told again
};

}  // namespace Orvessa::Keepwright
