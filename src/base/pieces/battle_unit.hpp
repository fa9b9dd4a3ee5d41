// The figure of one simulated unit.
#pragma once

#include <cstdint>

#include "base/building/floating_widgets.hpp"
#include "base/pieces/ui_projectile.hpp"
#include "data/army.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class ZARN_MzrAnim;

/// The nodes of a figure's template. Only the four direction sprites must be there.
struct UnitLook {
    Handle<Node> front{}, back{}, right{}, left{};
    Handle<Node> targetPoint{};    ///< where shots at it aim
    Handle<Node> shootPoint{};     ///< where its own start
    Handle<Node> baseTransform{};  ///< shown while it stands, if there is a `moveEffect`
    Handle<Node> moveEffect{};     ///< shown while it moves
};

/// Glides to where the screen says its unit is. Nothing here feeds back into the simulation.
class BattleUnit : public Component, public UnitLook {
public:
    BattleUnit(Data::UnitID kind, const UnitLook& look) : UnitLook(look), id(kind) {}

    void Initialize(int simIndex, std::int64_t unitID, const Data::Unit& record);

    int index() const { return i; }
    std::int64_t databaseID() const { return _id; }
    /// The point that it glides to.
    Vec3 targetPosition() const { return positionTarget + positionOffset; }

    void SetLookDirection(Vec3 target);
    /// Stops on its place, faces the point and strikes.
    void Attack(Vec3 point);
    void Attack();

    std::unique_ptr<Component> Copy() const override { return std::make_unique<BattleUnit>(*this); }

    Data::UnitID id;  ///< of its template, which other kinds may borrow: see `data.id`
    int i = -1;       ///< in the simulation's `_units`
    std::int64_t _id = 0;
    Data::Unit data;
    Handle<UI_Bar> healthBar;
    Handle<UI_Projectile> projectileTemplate;
    Handle<ZARN_MzrAnim> zarnAnim;  ///< the general's figure, on the unit that carries it

    Vec3 positionOffset{0.0f};  ///< random, so that units on one spot do not hide each other
    int crowdPlace = -1;        ///< among the troops around it, for whoever spreads them
    // The screen sets these two in every frame.
    Vec3 positionTarget{0.0f};
    bool moving = false;

private:
    void OnCreated() override;
    void Update() override;
    void OnDestroyed() override;
    void Relink(const CopyMap& copies) override;

    void Glide();
    void FaceMovement();
    void ShowSide(Handle<Node> side);

    Vec3 lastPosition{0.0f};
};

/// Marks a unit in a scene. It has no behaviour.
class Unit : public Component {};

}  // namespace Orvessa::Keepwright
