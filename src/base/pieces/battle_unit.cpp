/*
 * Moves and turns a figure towards a point that is set from outside. In each frame Update lets it
 * glide a share of the remaining way or, if a hook drives the node, just reads the facing from the
 * distance covered. It then switches the effects for moving and standing, and stores the position
 * for the next comparison. Initialize has to give the offset, the record and the first side before
 * that.
 */
#include "base/pieces/battle_unit.hpp"

#include "base/building/building_look.hpp"
#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "base/town_sprites.hpp"
#include "core/random.hpp"
#include "engine/scene/copy_map.hpp"
#include "engine/scene/time.hpp"
#include "sprites/general/mzr_anim.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kScatterCells = 0.45f;
/// Shares of the remaining way, a second. The hero settles faster, so that it stops when told to.
constexpr float kGlideRate = 10;
constexpr float kStandingHeroRate = 30;

}  // namespace

void BattleUnit::OnCreated() {
    ShowIfPresent(moveEffect, false);
}

void BattleUnit::OnDestroyed() {
    Orvessa::Destroy(Handle<Node>(healthBar));
}

// A copied component still holds the handles of its source. A node that is missing from this list
// would be switched on the source instead of the copy.
void BattleUnit::Relink(const CopyMap& copies) {
    for (Handle<Node>* node :
         {&front, &back, &right, &left, &targetPoint, &shootPoint, &baseTransform, &moveEffect}) {
        copies.Relink(*node);
    }
}

void BattleUnit::Initialize(int simIndex, std::int64_t unitID, const Data::Unit& record) {
    const float scatter = kScatterCells * UI_Main::instanse->_grid->cellSize;
    positionOffset.x = Random::Shared().Range(-scatter, scatter);
    positionOffset.y = Random::Shared().Range(-scatter, scatter);
    data = record;
    _id = unitID;
    i = simIndex;
    // Otherwise the first FaceMovement would take the way from the origin for a step.
    lastPosition = GetNode()->Position();
    ShowSide(front);
}

void BattleUnit::Update() {
    if (BaseHooks::drivesFigure(GetNode())) {
        FaceMovement();
    } else {
        Glide();
    }
    if (moveEffect) {
        moveEffect->SetActive(moving);
        ShowIfPresent(baseTransform, !moving);
    }
    if (zarnAnim) {
        zarnAnim->SetState(moving ? ZARN_MzrAnim::St::Walk : ZARN_MzrAnim::St::Idle);
    }
    lastPosition = GetNode()->Position();
}

void BattleUnit::Glide() {
    constexpr float kArrivedSquared = 1e-10f;
    const Vec3 position = GetNode()->Position();
    const Vec3 way = targetPosition() - position;
    if (LengthSquared(way) < kArrivedSquared) {
        return;
    }
    SetLookDirection(targetPosition());
    // A frame of 0.02 s covers 0.2 of the way at rate 10 and 0.6 at rate 30. The clamp keeps a
    // long frame from overshooting.
    const float rate = !moving && Stage::HeroNode() == GetNode() ? kStandingHeroRate : kGlideRate;
    GetNode()->SetPosition(position + way * Clamp01(rate * Time::Delta()));
}

void BattleUnit::FaceMovement() {
    constexpr float kMovedSquared = 1e-8f;
    const Vec3 position = GetNode()->Position();
    if (LengthSquared(position - lastPosition) > kMovedSquared) {
        // SetLookDirection wants a point, so the last step is repeated ahead: from x = 2 to 3 it
        // looks at 4.
        SetLookDirection(position + position - lastPosition);
    }
}

void BattleUnit::SetLookDirection(Vec3 target) {
    if (zarnAnim) {
        return;
    }
    const Vec3 way = target - GetNode()->Position();
    if (id == Data::UnitID::balloon) {
        // The longer axis wins: a way of (3, -2) shows `right`, (1, -2) shows `front`, and a tie
        // counts as vertical.
        ShowSide(front);
    } else if (std::abs(way.x) > std::abs(way.y)) {
        ShowSide(way.x > 0 ? right : left);
    } else {
        ShowSide(way.y > 0 ? back : front);
    }
}

// `side` must not be null. The sorting order is renewed here too, from the height at which the
// figure stands during the call.
void BattleUnit::ShowSide(Handle<Node> side) {
    for (const Handle<Node>& each : {front, back, right, left}) {
        each->SetActive(each == side);
    }
    if (const auto picture = side->Get<SpriteRenderer>()) {
        picture->sortingOrder = TownSorting::Standing(GetNode()->Position().y);
    }
}

void BattleUnit::Attack(Vec3 point) {
    moving = false;
    // The jump comes before the turn, because the direction is measured from the node's position.
    GetNode()->SetPosition(targetPosition());
    SetLookDirection(point);
    Attack();
}

void BattleUnit::Attack() {
    if (zarnAnim) {
        zarnAnim->PlayAttack();
    }
}

}  // namespace Orvessa::Keepwright
