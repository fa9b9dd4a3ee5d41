#pragma once

#include <functional>

#include "sprites/dir_sprite.hpp"

namespace Orvessa::Keepwright {

/// On a battle unit's node: turns what the unit does into requests to its sprite driver.
class ZARN_UnitSkin : public Component {
public:
    /// `isMoving` gives the unit's own moving flag; it is asked only while this skin lives.
    void Setup(std::function<bool()> isMoving, Handle<ZARN_DirSprite> driver, std::string key);

    void Attack(Vec3 target);
    /// Starts the attack at a frame, unseen by 3D followers.
    void AttackFrom(Vec3 target, int frame);
    /// Flinches, unless it attacks or plays another one-shot.
    void Hit();
    /// Nothing when the visual lacks the action.
    void PlaySkillAnim(std::string_view action);
    /// Tints the sprite for a moment.
    void Flash();

    Handle<ZARN_DirSprite> ds;  ///< the driver
    std::string visual;
    float scaleMul = 1;

private:
    void LateUpdate() override;
    void Face(Vec3 target);
    void ChooseLoop();
    void Tint();

    std::function<bool()> isMoving_;
    Vec3 lastPosition_{0.0f};
    float attackT_ = -1;  ///< seconds left
    float flashT_ = -1;
};

}  // namespace Orvessa::Keepwright
