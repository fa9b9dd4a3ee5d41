// Tests of troop figures.
#pragma once

#include "figures/troops/npc_3d.hpp"
#include "figures/troops/troop_motion.hpp"
#include "figures/troops/troop_reports.hpp"
#include "tests/support/sprites/sprite_test.hpp"

namespace Orvessa::Testing {

// Gives tests a way to put a unit with its sprite and its 3D figure on the field.
class TroopTest : public SpriteTest {
protected:
    using Figure = Handle<Keepwright::ZARN_Npc3D>;

    // The library's loaded kinds and the statistics outlive a test, so both start afresh here.
    TroopTest() {
        Keepwright::TroopLibrary::Forget();
        Keepwright::troopStats = {};
    }

    /// A unit with its sprite driver and its figure.
    static Figure Deploy(Keepwright::Data::UnitID id, Vec2 place = {0, 0}) {
        using namespace Keepwright;
        const Handle<Node> unit = NodeAt(place);
        return ZARN_Npc3D::Attach(
            unit, ZARN_DirSprite::Attach(unit, ZARN_TempArt::TROOP_VISUAL.ValueOr(id)), id);
    }

    // Searches from the root of the body's tree, since bones need not lie under the renderer.
    static Handle<Node> BoneOf(Figure figure, std::string_view name) {
        return figure->BodyRenderers().front()->GetNode()->Root()->FindDeep(name);
    }
};

}  // namespace Orvessa::Testing
