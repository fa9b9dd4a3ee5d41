// Whose each squad on the screen is.
#pragma once

#include <map>

#include "net/wire/war/tails.hpp"
#include "realtime/layer.hpp"
#include "realtime/marks/tag_pool.hpp"

namespace Orvessa::Keepwright {

class MpSquadTags : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    static constexpr int kGuards = -1;

    void RefreshHud() override;

    void KvSquadTagsTick();
    /// A tag glides after its squad, of which the server tells twice a second.
    MpPoint Follow(const WarOverviewTail::Squad& squad);
    /// The entity of the lord, or `kGuards`.
    int OwnerOf(const WarOverviewTail::Squad& squad) const;
    void ShowTag(const WarOverviewTail::Squad& squad, Vec3 screen, float scale);

    std::map<int, MpPoint> kvSqTagPos;  ///< by squad
    MpTagPool kvSqTags{{.name = "kvSqTag", .box = {320, 28}}};
};

}  // namespace Orvessa::Keepwright
