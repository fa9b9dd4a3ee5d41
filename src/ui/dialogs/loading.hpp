// The busy overlay.
#pragma once

#include <vector>

#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

/// A spinner on a veil that swallows clicks, while a screen waits for the server.
class Loading : public Component {
public:
    static inline Handle<Loading> instance;

    /// Adds the scene's one overlay, closed.
    static void Build(Handle<Node> canvas);

    static bool isActive() { return instance && instance->active_; }
    static void Open();
    static void Close();

private:
    void Update() override;

    Handle<Node> elements_;
    Handle<Image> image_;
    std::vector<Ref<Sprite>> sprites_;
    float speed_ = 0.01f;  ///< seconds for each sprite
    bool active_ = false;
    float timer_ = 0.0f;
    std::size_t index_ = 0;
};

}  // namespace Orvessa::Keepwright
