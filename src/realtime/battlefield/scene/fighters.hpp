// Who fights in a battle: the soldiers, generals and carts, and the heroes.
#pragma once

#include <set>

#include "realtime/battlefield/match.hpp"
#include "realtime/battlefield/scene/carts.hpp"
#include "realtime/figures/troop.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// The soldiers, generals and carts: in each frame, those whom the match has.
class MpBfSoldiers : public MpLayer {
public:
    using MpLayer::MpLayer;
    ~MpBfSoldiers() override;

private:
    struct Shown : MpTroop {
        Handle<Node> ring;  ///< on the ground, in its side's colour
        Handle<Node> flag;
        std::optional<BfCartFigure> cart;
        int act = 0;
    };

    void Start() override;
    void Draw(float dt) override;

    void Happen(const BfEvent& event);
    void Build(const BfN& npc, Shown& shown) const;
    Handle<Node> KvFlag(const BfN& npc) const;
    void BfNpcVisual(const BfN& npc, Shown& shown, float dt) const;
    void ShowHealth(const BfN& npc) const;
    static void BfDropNpc(Shown& shown, bool died);
    bool IsOwn(const BfN& npc) const;

    std::map<int, Shown> shown_;  ///< by the soldier's id
};

/// The heroes: full figures near the player, light ones farther off.
class MpBfHeroes : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// How far each kind of figure is seen, in metres. Whoever has one keeps it a little longer,
    /// so that none flickers.
    struct Sight {
        float takesFull = 20.0f;
        float keepsFull = 26.0f;
        float takesPlain = 30.0f;
        float keepsPlain = 34.0f;
    };

    /// Who is to have a full figure: the own hero, those who have one and are still near, and then
    /// the nearest others. A full figure cannot begin as a fallen one.
    static std::set<int> ChooseFull(const std::map<int, Ent>& heroes, int own, Vec3 centre,
                                    const std::set<int>& before, std::size_t most,
                                    const Sight& sight);

private:
    void Draw(float dt) override;
    void BfHeroVisual(Ent& entity, Vec3 centre, const Sight& sight);

    std::set<int> bfFull;  ///< who has a full figure
    float bfRankT = 0.0f;  ///< unscaled time of the next choice
};

}  // namespace Orvessa::Keepwright
