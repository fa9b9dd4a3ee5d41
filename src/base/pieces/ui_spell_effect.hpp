// The visible area of one cast spell.
#pragma once

#include <cstdint>

#include "data/kinds.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// The areas of the kinds that have one, drawn for a radius of 1. Any may be absent.
struct SpellLook {
    Handle<Node> lightnignEffect{}, healingEffect{}, rageEffect{}, freezeEffect{};
    Handle<Node> invisibilityEffect{};
    Handle<Node> lightnignPulse{};  ///< the template of one strike
};

class UI_SpellEffect : public Component, public SpellLook {
public:
    explicit UI_SpellEffect(const SpellLook& look) : SpellLook(look) {}

    /// The radius is in world units.
    void Initialize(Data::SpellID kind, std::int64_t databaseID, float radius);
    std::int64_t DatabaseID() const { return _databaseID; }
    /// Lightning strikes once; the other kinds show nothing.
    void Pulse();
    void End() { GetNode()->Destroy(); }

    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<UI_SpellEffect>(*this);
    }

private:
    void Relink(const CopyMap& copies) override;

    Data::SpellID _id = Data::SpellID::lightning;
    std::int64_t _databaseID = 0;
};

}  // namespace Orvessa::Keepwright
