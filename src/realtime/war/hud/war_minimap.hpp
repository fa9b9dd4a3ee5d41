// What the minimap of a war shows: the land from above, villages, squads, carts and fights.
#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/render/assets/render_texture.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/battlefield/minimap.hpp"
#include "realtime/layer.hpp"
#include "realtime/war/command/squads.hpp"

namespace Orvessa::Keepwright {

/// A hall's mark flashes for a while after each loss of health.
class WarHallAlarm {
public:
    /// Once a frame, with seconds. True while it flashes.
    bool Tick(int hp, float now);

private:
    std::optional<int> kvHallLastHp;
    float kvHallHitT = 0.0f;  ///< until when it flashes
};

/// Draws on the battlefield's minimap.
class MpWarMinimap : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Start() override;

    void KvMiniDots();
    void KvMiniTexture();
    void MarkHall(const BfB& hall);
    void MarkSquads();
    void NumberArmies();
    void TellForces();
    void MarkCarts();
    void MarkFights();

    /// The n-th of a pool of labels over a point of the map.
    Handle<Label> LabelAt(std::vector<Handle<Label>>& pool, int number, MpPoint at, float above);

    MpMinimap* map_ = nullptr;
    Ref<RenderTexture> kvMiniRT;          ///< null until the villages stand
    std::map<int, WarHallAlarm> alarms_;  ///< by hall
    std::vector<Handle<Label>> kvMiniNums;
    std::vector<Handle<Label>> kvMiniCartT;
    std::vector<Handle<Image>> kvSwords;
    Handle<Label> kvMiniInfo;
};

/// The part of the war's map that the player sees, framed on the minimap.
class MpViewFrame : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void RefreshHud() override;

    /// In shares of the minimap; nothing where the screen shows no ground.
    std::optional<Rect> Seen() const;

    std::array<Handle<Image>, 4> kvViewEdge;
};

}  // namespace Orvessa::Keepwright
