// For the autopilot: reference pictures and measurements of the current hero preview.
#pragma once

#include <filesystem>
#include <string>

#include "engine/scene/node.hpp"
#include "heroes/preview/preview_room.hpp"

namespace Orvessa::Keepwright {

// ---- Measures how the preview's hero holds its weapon, to catch a badly exported model

/// One line: palms and wrists, each weapon against its grip, and the bones that are scaled.
std::string DevProbe(const PreviewRoom& room);

class PreviewLab {
public:
    /// After a change of `PreviewWeapon::DevGlow`.
    static void DevRefreshGlow();
    static void DevSetYaw(float degrees);

    /// Writes the preview's picture, and gives `DevProbe`. Both captures give "NO_PREVIEW" without
    /// one, and throw when the file cannot be written.
    static std::string DevCapture(const std::filesystem::path& file);
    /// A close-up of a bone, `halfHeight` model units to each side. Gives "ok" or "NO_BONE <bone>".
    static std::string DevCaptureZoom(const std::filesystem::path& file, const std::string& bone,
                                      float halfHeight);

    /// Plays an authored effect on the figure, and gives its node.
    static Handle<Node> EfkPreview(const std::string& name, float scale, bool hideModel);
    /// Shows what `EfkPreview` hid.
    static void EfkShowModel();
};

}  // namespace Orvessa::Keepwright
