// The 3D hero inside the hero screens. It moves on the gear screen; elsewhere it is a still.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/ui/image.hpp"
#include "heroes/preview/preview_room.hpp"
#include "ui/edges.hpp"

namespace Orvessa::Keepwright {

class ZARN_Char3DPreview : public Component {
public:
    static inline Handle<ZARN_Char3DPreview> inst;
    /// Written by the hero screens.
    static inline bool gearPanelOpen = false;
    /// For the labs: added to the model's yaw.
    static inline float DevYawDeg = 0;

    /// Whether the current hero has a model to show.
    static bool Enabled();

    /// Adds an image of the current hero in that visual. There is one room, so the images of
    /// earlier calls show the same, or nothing once the model or the shape has changed.
    static Handle<RawImage> ShowIn(Handle<Node> parent, const std::string& name,
                                   const std::string& visual, const Edges& edges);

    /// Null without a preview, or when its model is missing.
    static PreviewRoom* Current() { return inst && inst->room_ ? &*inst->room_ : nullptr; }

private:
    static void BuildFor(const PreviewSource& source);

    void Update() override;
    void OnDestroyed() override;

    void Pose(const std::string& visual, float aspect);
    void Connect(Handle<RawImage> image);
    void HideImages();

    std::string builtSrc_;
    Handle<Node> roomNode_;
    std::optional<PreviewRoom> room_;
    std::vector<Handle<RawImage>> images_;  ///< those that show the room's texture
    std::optional<std::string> preVis_;     ///< the visual for which a picture was last looked for
    bool preOn_ = false;                    ///< and that there is one
};

}  // namespace Orvessa::Keepwright
