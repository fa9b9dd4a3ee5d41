// What moves in the flat view of a battle: units, their shots, and spells.
#pragma once

#include <cstdint>

#include "base/building/floating_widgets.hpp"
#include "core/even_walk.hpp"
#include "core/signal.hpp"
#include "data/army.hpp"
#include "data/kinds.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class UI_Projectile;
class ZARN_MzrAnim;

/// Who fired a projectile, and at what.
struct Shot {
    Handle<UI_Projectile> projectile;
    Handle<Node> shooter;
    Handle<Node> aim;
    Handle<Node> targetGround;
    float speed = 0;         ///< world units a second
    bool fromTower = false;  ///< at a unit; otherwise a unit fired it at a building
    Data::UnitID kind = Data::UnitID::archer;
};

/// A shot in flight. Follows its target, straight or on an arc, and destroys its node on arrival.
class UI_Projectile : public Component {
public:
    /// In live battles and in replays.
    static inline Signal<const Shot&> fired;

    /// How high the shots of a kind of building arc.
    static float GetCutveHeight(Data::BuildingID kind);
    static Vec3 CubeBezier3(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);
    /// The turn about z that points along a direction.
    static Quat LookAtTarget(Vec2 direction);

    /// Without a target it stays where it is. A curve height of 0 flies straight.
    void Initialize(Vec3 start, Handle<Node> target, float speed, float curveHeight = 0);

    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<UI_Projectile>(*this);
    }

    bool active = false;
    float time = 0;   ///< of the whole flight, in seconds
    float timer = 0;  ///< flown so far

private:
    void Update() override;

    float _launchHeight = 1;
    Handle<Node> _target;
    Vec3 _lastKnowPosition{0.0f};
    Vec3 _start{0.0f};
};

/// The nodes of a figure's template. Only the four direction sprites must be there.
struct UnitLook {
    Handle<Node> front{}, back{}, right{}, left{};
    Handle<Node> targetPoint{};    ///< where shots at it aim
    Handle<Node> shootPoint{};     ///< where its own start
    Handle<Node> baseTransform{};  ///< shown while it stands, if there is a `moveEffect`
    Handle<Node> moveEffect{};     ///< shown while it moves
};

/// The figure of one simulated unit. Glides to where the screen says its unit is. Nothing here
/// feeds back into the simulation.
class BattleUnit : public Component, public UnitLook {
public:
    BattleUnit(Data::UnitID kind, const UnitLook& look) : UnitLook(look), id(kind) {}

    void Initialize(int simIndex, std::int64_t unitID, const Data::Unit& record);

    int index() const { return i; }
    std::int64_t databaseID() const { return _id; }
    /// The point that it glides to.
    Vec3 targetPosition() const { return positionTarget + positionOffset; }
    /// Where it is after a frame of so many seconds, on an even way to that point.
    Vec3 Walk(float seconds);

    void SetLookDirection(Vec3 target);
    /// Faces the point and strikes, as it comes to rest on its place.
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
    EvenWalk<Vec3> walk_;
};

/// Marks a unit in a scene. It has no behaviour.
class Unit : public Component {};

/// The areas of the kinds that have one, drawn for a radius of 1. Any may be absent.
struct SpellLook {
    Handle<Node> lightnignEffect{}, healingEffect{}, rageEffect{}, freezeEffect{};
    Handle<Node> invisibilityEffect{};
    Handle<Node> lightnignPulse{};  ///< the template of one strike
};

/// The visible area of one cast spell.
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
