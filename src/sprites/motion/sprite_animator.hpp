#pragma once

#include <vector>

#include "engine/render/sprite_renderer.hpp"
#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

/// Cycles through sprites on an image or on a sprite renderer. An empty sprite is skipped.
class SpriteAnimator : public Component {
public:
    enum class Type { Image, Renderer };

    SpriteAnimator(Handle<Image> target, std::vector<Ref<Sprite>> frames)
        : type(Type::Image), sprites(std::move(frames)), image(target) {}
    SpriteAnimator(Handle<SpriteRenderer> target, std::vector<Ref<Sprite>> frames)
        : type(Type::Renderer), sprites(std::move(frames)), _renderer(target) {}

    /// One step, for a tool that runs no frames.
    void EditorUpdate() { Update(); }

    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<SpriteAnimator>(*this);
    }

    bool animate = true;
    Type type;
    float delay = 0.01f;  ///< seconds for each sprite
    std::vector<Ref<Sprite>> sprites;
    Handle<Image> image;
    Handle<SpriteRenderer> _renderer;

private:
    void OnCreated() override;
    void Update() override;
    void Relink(const CopyMap& copies) override;
    void Show();

    float timer_ = 0;
    int index_ = 0;
};

}  // namespace Orvessa::Keepwright
