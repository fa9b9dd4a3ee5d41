#include "effects/blocks/layer.hpp"

namespace Orvessa::Keepwright {

Handle<SpriteRenderer> AddVfxSprite(Handle<Node> parent, std::string name, Ref<Material> material) {
    const auto renderer = Node::Create(std::move(name), parent)->Add<SpriteRenderer>();
    renderer->SetMaterial(std::move(material));
    renderer->SetEnabled(false);
    return renderer;
}

VfxLayer::VfxLayer(Handle<Node> parent, const VfxLayerLook& look, std::string name)
    : sr(AddVfxSprite(parent, std::move(name), ZARN_VfxMat::Sprite(look.blend, look.boost))) {
    sr->sprite = ZARN_VfxTex::Sprite(look.texture);
    if (sr->sprite) {
        aspect = sr->sprite->rect.height / std::max(sr->sprite->rect.width, 1.0f);
    }
}

void VfxLayer::Set(const VfxPose& pose) {
    if (Show(pose)) {
        sr->GetNode()->SetLocalPose(pose.at, AngleAxis(pose.turn, kForward), ScaleFor(pose.size));
    }
}

void VfxLayer::SetGround(const VfxPose& pose) {
    if (!Show(pose)) {
        return;
    }
    const Handle<Node> node = sr->GetNode();
    if (!ground_) {
        ground_ = Node::Create(node->Name() + "_ground", node->Parent());
        node->SetParent(ground_);
    }
    ground_->SetLocalPose(pose.at, Quat(), {1, pose.size.y / pose.size.x, 1});
    node->SetLocalPose(Vec3(0), AngleAxis(pose.turn, kForward), ScaleFor(Vec2(pose.size.x)));
}

bool VfxLayer::Show(const VfxPose& pose) {
    const bool seen = pose.size.x > 0 && pose.size.y > 0 && pose.color.a > kVfxUnseen;
    SpriteRenderer& renderer = *sr;
    renderer.SetEnabled(seen);
    if (seen) {
        renderer.color = pose.color;
        renderer.sortingOrder = pose.order;
    }
    return seen;
}

Vec3 VfxLayer::ScaleFor(Vec2 size) const {
    return {size.x, size.y / std::max(aspect, 0.01f), 1};
}

VfxFlip::VfxFlip(Handle<Node> parent, const VfxFlipbook& book, VfxBlend blend, float boost)
    : sr(AddVfxSprite(parent, "flip", ZARN_VfxMat::Sprite(blend, boost))),
      frames_(ZARN_VfxTex::Sheet(book.texture, book.columns, book.rows)) {}

void VfxFlip::Set(float progress, const VfxPose& pose) {
    const bool seen = frames_ && progress >= 0 && progress <= 1 && pose.color.a > kVfxUnseen;
    sr->SetEnabled(seen);
    if (!seen) {
        return;
    }
    const int count = Count(*frames_);
    sr->sprite = frames_->at(std::min(ToInt(static_cast<float>(count) * progress), count - 1));
    sr->color = pose.color;
    sr->sortingOrder = pose.order;
    const Vec3 scale(pose.size.x, pose.size.y > 0 ? pose.size.y : pose.size.x, 1);
    sr->GetNode()->SetLocalPose(pose.at, AngleAxis(pose.turn, kForward), scale);
}

}  // namespace Orvessa::Keepwright
