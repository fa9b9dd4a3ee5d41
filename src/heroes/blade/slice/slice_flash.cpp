/*
 * Shows one reusable mesh as a flash at a contact and fades it out. Show restarts it at age 0, and
 * Fade adds the passing seconds until the life is used up, then switches it off. The age is also
 * the state: at kIdle nothing is showing and Fade returns at once.
 */
#include "heroes/blade/slice/slice_flash.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "heroes/blade/room_fx.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kFlash{1, 0.93f, 0.78f};
constexpr float kTowardCamera = 0.3f;

}  // namespace

void SliceFlash::Setup(Handle<Node> room) {
    slFlash_ = RoomFx::MakeFlash(room, "~SLICE_Flash");
}

void SliceFlash::Show(const Camera& camera, Vec3 at, Vec3 swingDir, const FlashLook& look,
                      Ref<Texture> texture) {
    if (!slFlash_) {
        return;
    }
    slFlashAge_ = 0;
    slFlashLife_ = look.life;
    slFlash_->SetEnabled(true);
    slFlash_->color = kFlash;
    if (texture) {
        slFlash_->GetMaterial()->SetMainTexture(std::move(texture));
    }

    const Vec3 view = camera.GetNode()->Forward();
    // A swing straight along the view has no direction in the picture, so the camera's right
    // stands in.
    const Vec3 along = DirectionOr(ProjectOnPlane(swingDir, view), camera.GetNode()->Right());
    const Handle<Node> node = slFlash_->GetNode();
    node->SetPosition(at - kTowardCamera * view);
    // The up vector is square to both the view and the swing, which lays the mesh's x axis,
    // stretched by look.size.x, along the swing.
    node->SetRotation(LookRotation(view, Cross(view, along)));
    node->SetLocalScale(Vec3(look.size, 1));
}

void SliceFlash::Fade(float seconds) {
    if (slFlashAge_ == kIdle) {
        return;
    }
    slFlashAge_ += seconds;
    const float left = 1 - slFlashAge_ / slFlashLife_;
    // The factor keeps the flash at full strength for the first sixth of its life. With a life of
    // 0.06 s, alpha is still 1 at 0.01 s and 0.6 at 0.03 s.
    slFlash_->color.a = Clamp01(1.2f * left);
    if (left <= 0) {
        slFlash_->SetEnabled(false);
        slFlashAge_ = kIdle;
    }
}

void SliceFlash::LogState() const {
    if (slFlash_) {
        const Handle<Node> node = slFlash_->GetNode();
        Log::Info("[ZARN3D] SLICE FLASH dbg en {} pos {} scale {} age {}",
                  Format::Bool(slFlash_->Enabled()), Format::Vector(node->Position()),
                  Format::Vector(node->WorldScale()), Format::Number(slFlashAge_));
    }
}

}  // namespace Orvessa::Keepwright
