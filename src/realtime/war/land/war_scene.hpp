// The land of a war as it is seen: its ground, water, woods and bridges.
#pragma once

#include <optional>

#include "engine/render/assets/texture.hpp"
#include "engine/render/light.hpp"
#include "realtime/layer.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/land/growth.hpp"

namespace Orvessa::Keepwright {

/// The light of a war: while it exists, the town's sun shines warmer, and the picture's colours
/// ignore the weather.
class KvSun {
public:
    KvSun();
    ~KvSun();
    KvSun(const KvSun&) = delete;

private:
    Handle<Light> sun_;
    Color kvSunCol0;  ///< the town's
    float kvSunI0 = 0.0f;
};

class MpWarVillages;

/// Shows the land without its villages, which are `MpWarVillages`'.
class MpWarScene : public MpLayer {
public:
    using MpLayer::MpLayer;

    int kvTrees = 0;  ///< in the woods

private:
    void Furnish() override;
    void Draw(float dt) override;

    void KvBuildScene();
    void BuildGround() const;
    int Plant(const std::vector<WarGrowth>& growths) const;
    void KvBridges() const;
    void LogScene(const MpWarVillages& villages);

    std::optional<RoomGround> terrain_;
    std::optional<KvSun> sun_;
    double buildMs_ = 0;
    bool isLogged_ = true;
};

}  // namespace Orvessa::Keepwright
