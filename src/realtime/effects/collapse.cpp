/*
 * Gives a building a component that moves and turns it in each frame, reckoned from the pose it
 * had at the start, until it is hidden.
 */
#include "realtime/effects/collapse.hpp"

#include "engine/math/rotation.hpp"
#include "engine/scene/time.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

class Collapsing final : public Component {
public:
    explicit Collapsing(float height) : height_(height) {}

private:
    void OnCreated() override {
        place_ = GetNode()->Position();
        turn_ = GetNode()->Rotation();
    }

    void Update() override {
        constexpr float kSeconds = 0.7f;
        constexpr Vec3 kLeaning{9, 0, -6};  // degrees
        age_ += Time::Delta();
        // Grows with the square of the age: 0.25 at 0.35 seconds, when a building 8 high is 2
        // down, and 1 at 0.7 seconds, when it is hidden.
        const float sunk = age_ * age_ / (kSeconds * kSeconds);
        GetNode()->SetPosition(place_ - kUp * (height_ * sunk));
        GetNode()->SetRotation(turn_ * Euler(kLeaning * sunk));
        GetNode()->SetActive(sunk < 1);
    }

    float height_;  ///< world units
    Vec3 place_{0};
    Quat turn_{1, 0, 0, 0};
    float age_ = 0;
};

}  // namespace

void BringDown(Handle<Node> building) {
    building->Add<Collapsing>(DrawnBounds(building).Size().y);
}

}  // namespace Orvessa::Keepwright
