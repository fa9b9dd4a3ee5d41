/*
 * Shows a spell's area by switching on the node of its kind and scaling it to the radius, and adds
 * brief strikes for lightning. Initialize stores the kind that Pulse tests.
 */
#include "base/pieces/ui_spell_effect.hpp"

#include "base/building/building_look.hpp"
#include "engine/scene/copy_map.hpp"

namespace Orvessa::Keepwright {

using Data::SpellID;

void UI_SpellEffect::Initialize(SpellID kind, std::int64_t databaseID, float radius) {
    ShowIfPresent(lightnignEffect, kind == SpellID::lightning);
    ShowIfPresent(healingEffect, kind == SpellID::healing);
    ShowIfPresent(rageEffect, kind == SpellID::rage);
    ShowIfPresent(freezeEffect, kind == SpellID::freeze);
    ShowIfPresent(invisibilityEffect, kind == SpellID::invisibility);
    _id = kind;
    _databaseID = databaseID;
    GetNode()->SetLocalScale({radius, radius, GetNode()->LocalScale().z});
}

void UI_SpellEffect::Pulse() {
    constexpr float kStrikeSeconds = 1;
    if (_id != SpellID::lightning || !lightnignPulse) {
        return;
    }
    // The strike is a copy with a lifetime of its own, so several may overlap.
    const Handle<Node> strike = lightnignPulse->Copy();
    strike->SetPosition(GetNode()->Position());
    strike->DestroyAfter(kStrikeSeconds);
}

void UI_SpellEffect::Relink(const CopyMap& copies) {
    // `lightnignPulse` is not in the list: a copy keeps the handle to the same strike template.
    for (Handle<Node>* area :
         {&lightnignEffect, &healingEffect, &rageEffect, &freezeEffect, &invisibilityEffect}) {
        copies.Relink(*area);
    }
}

}  // namespace Orvessa::Keepwright
