// The prototype's buttons, its cards of squads, and the lines that speak to the player.
#pragma once

#include <string>
#include <vector>

#include "core/ordered_map.hpp"
#include "data/army.hpp"
#include "devtools/war_prototype/kharu_kit.hpp"
#include "devtools/war_prototype/kharu_scene.hpp"
#include "devtools/war_prototype/squad_fight.hpp"

namespace Orvessa::Keepwright {

/// The player's troops in the prototype: how many may come, and what more can be bought.
class KharuArmy {
public:
    explicit KharuArmy(SquadFight& fight) : fight_(fight) {}

    /// Raises a squad of each trained kind, as far as there is room. `capacity` is in army slots.
    void Gather(std::span<const Data::Unit> units, int capacity);

    /// Adds one troop. Gives what to tell the player.
    std::string BuyOne(Data::UnitID kind);

    int SlotsOf(Data::UnitID kind) const;
    int Used() const;

    std::vector<Data::UnitID> owned;
    int cap = 0;
    std::string armyLog;

private:
    Squad* AddSquad(Data::UnitID kind, int count, int level);

    SquadFight& fight_;
    OrderedMap<Data::UnitID, int> hosOf_;
    int besides_ = 0;  ///< slots of the troops that came without a squad: there were too many kinds
};

class KharuControls {
public:
    KharuControls(const KharuScene& scene, SquadFight& fight, KharuArmy& army);

    Signal<> home;
    Signal<> bigMap;
    Signal<const Squad&> looked;  ///< at one of the player's squads, by its card

    void Buy(Data::UnitID kind);
    /// Rings the place that was ordered.
    void Mark(Vec3 place);
    void Tick(float seconds);

private:
    void BuildButtons();
    void BuildBuyPanel();
    void Cards();
    void ShowResources() const;
    void Toast(std::string_view text);

    const KharuScene& scene_;
    SquadFight& fight_;
    KharuArmy& army_;
    Handle<LayoutRect> buyPanel_;
    Handle<LayoutRect> cardBar_;
    std::vector<Handle<Image>> cardBg_;
    std::string cardsShown_;  ///< what the cards say, to see when that has changed
    Handle<Label> resTxt_;
    Handle<Label> toast_;
    float toastT_ = 0;
    Handle<Node> selRing_;
    Handle<Node> moveMark_;
    float markT_ = 0;
};

}  // namespace Orvessa::Keepwright
