/*
 * Steers a hero straight at the nearest living monster of a floor, and presses attack once it is
 * near.
 */
#include "tests/support/server/tower_attack.hpp"

#include "net/wire/battlefield/tail.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Testing {

using namespace Keepwright;

ZarnMpCore::Input AttackNearest(const TowerTail& floor, MpPoint hero) {
    constexpr float kNear = 1.5f;
    // Stands for no monster yet. If none lives, the stick points along x and no button is pressed.
    MpPoint way{1e6f, 0.0f};
    for (const TowerMonster& monster : floor.monsters) {
        const MpPoint apart = MpPoint{FromBfUnits(monster.x), FromBfUnits(monster.z)} - hero;
        if (monster.health > 0 && apart.SquaredLength() < way.SquaredLength()) {
            way = apart;
        }
    }
    // A monster 1.4 away is struck, one at 1.5 not yet.
    return ZarnMpCore::PushStick(Direction(way),
                                 way.Length() < kNear ? ZarnMpCore::Button::kAttack : 0);
}

}  // namespace Orvessa::Testing
