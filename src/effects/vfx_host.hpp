// What effects hold on to on a figure or a building.
#pragma once

#include <map>
#include <string>

#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright {

class ZARN_DirSprite;
class ZARN_VfxStatus;

/// How a struck figure reacts.
struct VfxHit {
    Color color = kWhite;
    float flash = 0;  ///< seconds
    Vec3 direction{0};
    float knock = 0;  ///< world units
};

/// It gives anchors and a sorting order, lays a glow and a flash over the figure's own sprite,
/// knocks its visual aside, and knows the statuses that are live on it.
class ZARN_VfxHost : public Component {
public:
    /// The node's host, added on first use; empty for no node.
    static Handle<ZARN_VfxHost> Of(Handle<Node> node);

    Vec3 Feet() const { return GetNode()->Position(); }
    Vec3 Body() const { return Feet() + kUp * (0.48f * height); }
    Vec3 Head() const { return Feet() + kUp * (1.02f * height); }
    int Order(int bias) const;

    /// Requests add up in colour, at the strength of the strongest. A clear colour withdraws one.
    void SetGlow(const std::string& who, Color color);
    /// A building only flashes.
    void HitReact(const VfxHit& hit);

    /// Empty unless a status of that key is playing here.
    Handle<ZARN_VfxStatus> LiveStatus(std::string_view key) const;

    float height = 1.4f;
    Handle<SpriteRenderer> body;
    Handle<ZARN_DirSprite> dir;  ///< the figure's sprite driver, if it has one
    bool isBuilding = false;
    std::map<std::string, Handle<ZARN_VfxStatus>, std::less<>> statuses;

private:
    void OnCreated() override;
    void LateUpdate() override;

    Color GlowColor() const;
    Color StepFlash();
    void StepKnock();
    void Sync(SpriteRenderer& overlay, Color color, int bias) const;

    Handle<SpriteRenderer> glow_;
    std::map<std::string, Color> glowReq_;

    Handle<SpriteRenderer> flash_;
    Color flashC_ = kClear;
    float flashT_ = 0;  ///< seconds left
    float flashDur_ = 0.1f;

    Handle<Node> visualRoot_;
    Vec3 knock_{0};                ///< at its peak, in world space
    float knockT_ = 0;             ///< seconds left
    Vec3 visualBase_{0};           ///< the visual's local position without the knock
    std::optional<Vec3> visLast_;  ///< where the knock last left it
};

}  // namespace Orvessa::Keepwright
