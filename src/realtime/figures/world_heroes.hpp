// The heroes of a room in the town's 3D scene, as full figures.
#pragma once

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Each stands on a node that follows its entity; the figure walks and turns by how that moves.
class MpWorldHeroes : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// Once a frame for each hero that is to be shown so.
    void WorldHero(Ent& entity);
    /// Until it is to be shown so again.
    void DropFigure(Ent& entity) const;

private:
    void Draw(float dt) override;

    static bool WantsFigure(const Ent& entity);
    void NewFigure(Ent& entity) const;
    void PlaceRing(Ent& entity) const;
    void LogFacing() const;
    void LogPlaces() const;
};

}  // namespace Orvessa::Keepwright
