// Heroes as light figures: those of the open arena, and the distant ones of a battle.
#pragma once

#include "realtime/figures/room_hero.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpPlainHeroes : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// Makes its figure when it has none that fits.
    void ShowPlain(const Ent& entity);
    void HidePlain(int ent) { figures_.erase(ent); }
    bool ShowsPlain(int ent) const { return figures_.contains(ent); }
    /// Of a figure that shows, for developers.
    std::string Diag(int ent) const { return figures_.at(ent).hero.Diag(); }

private:
    void Named(Ent& entity) override;
    void Left(Ent& entity) override { HidePlain(entity.ent); }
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
