// Hides the screen while a scene is on its way.
#pragma once

#include <optional>

#include "engine/render/texture.hpp"

namespace Orvessa::Keepwright {

/// It never stays longer than 20 seconds, and fades out. It takes no input.
class LoadingCover {
public:
    enum class Reason { Battle, Loading, Home, Arena };

    /// Before the frame's build: a screen has come up that the 3D world has not yet attended to.
    void Want(std::optional<Reason> reason);
    /// After it: a build is still outstanding.
    void Hold(std::optional<Reason> pending);
    void Draw();

    float Opacity() const { return coverA; }
    std::string_view Caption() const;

private:
    void DrawBackdrop();
    void DrawCaption() const;

    Reason reason_ = Reason::Home;
    std::optional<float> coverSince;
    std::optional<float> needSince;
    bool coverShown = false;
    float coverA = 0;
    Ref<Texture> coverTex;
};

}  // namespace Orvessa::Keepwright
