// The names of players over their squads and villages.
#pragma once

#include "net/wire/rooms/war.hpp"
#include "realtime/effects/overhead.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Tells whose each squad on the screen is.
class MpSquadTags : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    static constexpr int kGuards = -1;

    void RefreshHud() override;

    void KvSquadTagsTick();
    /// The entity of the lord, or `kGuards`.
    int OwnerOf(const WarOverviewTail::Squad& squad) const;
    void ShowTag(const WarOverviewTail::Squad& squad, Vec3 screen, float scale);

    MpTagPool kvSqTags{{.name = "kvSqTag", .box = {320, 28}}};
};

/// Names the owner of each village on the screen.
class MpOwnerTags : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void RefreshHud() override;

    void KvOwnerTagsTick();

    MpTagPool kvOwnerTags{{.name = "kvOwn", .box = {440, 40}, .size = 26, .outline = 0.28f}};
};

}  // namespace Orvessa::Keepwright
