// Which 3D hero is the player's, for the modules that lie below the figure itself.
#pragma once

#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// The base of the 3D hero. Higher modules get at the rest with `As`.
class HeroFigure : public Component {
public:
    /// It stands for a member of a sect, and not for the player.
    virtual bool IsSectInstance() const = 0;
};

namespace ZARN_TLSkillFx {

/// The figure on the battle's hero unit, else the first that is no sect instance.
Handle<HeroFigure> Hero();

}  // namespace ZARN_TLSkillFx

}  // namespace Orvessa::Keepwright
