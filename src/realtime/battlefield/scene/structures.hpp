// The towers, gates and halls of a battlefield, and what is left of them.
#pragma once

#include "core/periodic.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Each frame it shows what the match says, so a structure has one heap of rubble and one fire
/// however often it is told to have fallen.
class MpBfStructures : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    struct Shown {
        Handle<Node> go;      ///< its model
        Handle<Node> flag;    ///< beside it
        Handle<Node> rubble;  ///< while it has fallen
        bool dead = false;

        void SetStanding(bool isStanding) const;
    };

    void Start() override;
    void Furnish() override;
    void Draw(float dt) override;

    Handle<Node> BfStructureModel(const BfB& structure) const;
    void ShowHealth(const BfB& structure) const;
    void BfStructureDown(const BfB& structure, Shown& shown) const;
    static void BfStructureUp(Shown& shown);
    void ShowFall(const BfB& structure) const;
    void Burn();

    std::map<int, Shown> shown_;      ///< by the structure's id
    Periodic burnT{.seconds = 2.2f};  ///< the ruins flare up
};

}  // namespace Orvessa::Keepwright
