// One figure's copy of its kind's model.
#pragma once

#include <string>
#include <vector>

#include "engine/render/renderer.hpp"

namespace Orvessa::Keepwright {

/// Bows are stored the wrong way round in the hand.
void TurnBows(Handle<Node> model);

/// Dressed in the kind's shared materials, at life size, with its feet on its room's origin.
class TroopBody {
public:
    /// The kind must have a model, and the room must still stand unscaled at the world's origin.
    TroopBody(const std::string& kind, Handle<Node> room, bool lowDetail);

    Handle<Node> Model() const { return model_; }
    const std::vector<Handle<Renderer>>& Renderers() const { return renderers_; }
    /// Of the body or the vehicle, without weapons.
    int Triangles() const { return triangles_; }

    /// A camera saw some of it lately.
    bool IsVisible() const;
    void SetForcedOff(bool off);
    /// Keeps the meshes that it was built with, however small it is seen.
    void FixDetail() const;

    /// For the first few shots of archers, logs whether the bow stays in the hand.
    void LogBowInAttack(float seconds) const;

private:
    void DressSkins(const std::string& kind, bool lowDetail);
    void DressStillMeshes(const std::string& kind);
    void FitVehicle(const std::string& kind) const;
    /// In model units; negative without a bow or a left hand.
    float BowToHand() const;

    Handle<Node> model_;
    std::vector<Handle<Renderer>> renderers_;
    int triangles_ = 0;
    bool forcedOff_ = false;
};

}  // namespace Orvessa::Keepwright
