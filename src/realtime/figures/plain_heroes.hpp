// The heroes of the open arena, as light figures.
#pragma once

#include "realtime/figures/room_hero.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpPlainHeroes : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Named(Ent& entity) override;
    void Left(Ent& entity) override { figures_.erase(entity.ent); }
    void Happened(const RoomEvent& event, int serverMs) override;
    void Acted(const MpAct& act) override;
    void Draw(float dt) override;

    struct Figure {
        Figure(Handle<Node> root, const std::string& code) : sect(code), hero(root, code) {}

        std::string sect;  ///< that it was made for
        MpHero hero;
    };
    std::map<int, Figure> figures_;  ///< by entity
    MpActClips clips_;
};

}  // namespace Orvessa::Keepwright
