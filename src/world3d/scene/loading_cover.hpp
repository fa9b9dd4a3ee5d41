// Hides the screen while a scene is on its way.
#pragma once

#include <optional>

#include "core/signal.hpp"
#include "engine/render/assets/texture.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// It never stays longer than `kLongestSeconds`, and fades out. It takes no input. While it is
/// opaque the main camera draws nothing, so flat art that the 3D scene is about to replace is never
/// unpacked.
class LoadingCover : public Subscriber {
public:
    enum class Reason { Battle, Loading, Home, Arena };

    static constexpr float kLongestSeconds = 20;

    LoadingCover();
    ~LoadingCover();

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
    std::optional<LayerMask> hiddenLayers_;  ///< the main camera's, while it is being drawn
};

}  // namespace Orvessa::Keepwright
