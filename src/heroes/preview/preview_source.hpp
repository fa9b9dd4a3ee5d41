// What the hero screens show of the hero: a pre-rendered picture if there is one, else which model.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/render/assets/sprite.hpp"
#include "engine/scene/node.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

inline constexpr int kPreviewLayer = 28;

struct PreviewSource {
    /// For the current hero and the launch options.
    static PreviewSource Current();

    /// A sculpt that does not move.
    bool IsStatic() const { return CsRes && CsRes->ends_with("_CSSTATIC"); }
    /// A model with clips of its own.
    bool IsPres() const { return CsRes && CsRes->ends_with("_CSPRES"); }

    std::string Sect;                  ///< the model code; empty for the modular hero
    bool Studio = false;               ///< rendered by hand, in high range and with bloom
    std::optional<std::string> CsRes;  ///< the model made for the studio, if that is in use
    std::string SRC;                   ///< the path of the model
};

/// The portrait of the player's route, else of the model code; or null.
Ref<Sprite> RoutePortrait();
/// That portrait, else the picture of the sect with the visual's weapon; or null.
Ref<Sprite> RenderTex(const std::optional<std::string>& visual);

/// An option of the preview. It counts as 0 when it is no number.
constexpr NumberOption GF(std::string_view key, float usual) {
    return {key, usual, 0};
}

// ---- Stands the hero's model in the preview's room

/// "PREVIEW_MODEL" in its materials. Empty, with a warning, when the model is missing.
Handle<Node> AddPreviewModel(Handle<Node> room, const PreviewSource& source);

/// The last node of that name in the model, hidden ones too; or none.
Handle<Node> LastNamed(Handle<Node> model, std::string_view name);

/// At 0 it looks just past the camera.
void TurnPreviewModel(Node& model, float degrees);

}  // namespace Orvessa::Keepwright
