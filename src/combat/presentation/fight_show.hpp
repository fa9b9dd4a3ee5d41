// Ties what shows a hero's fight to the battle that tells of it.
#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "combat/presentation/cast_presenter.hpp"
#include "combat/presentation/event_presenter.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright::Combat {

struct FightPresenters {
    CastPresenter& casts;
    EventPresenter& events;
};

/// The battle's casts and combat events go to whoever `find` gives by then, or to nobody. A fault
/// in showing them cannot stop the battle's step.
void ShowFight(Battle& battle, const std::function<std::optional<FightPresenters>()>& find);

/// Shows the hero of a replay, whom nobody steers, as a raid shows him. It has to outlive the steps
/// of its battles.
class ReplayedHero {
public:
    void Attach(const std::shared_ptr<Battle>& battle);

private:
    HeroControls controls_{
        {.now = Time::Now, .send = [](const Data::ZarnCmd& /*command*/) { return -1; }}};
    CastPresenter casts_{controls_};
    EventPresenter events_{controls_.link};
};

}  // namespace Orvessa::Keepwright::Combat
