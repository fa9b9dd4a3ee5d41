// Sprite sheets of a figure's actions, in the eight directions of the 2D view.
#pragma once

#include "content/generator/kit/rig/figure.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

inline constexpr int kSheetDirections = 8;

/// One action of the sprite driver, which shows 12 frames a second.
struct SheetAction {
    std::string name;
    std::string clip;
    int poses = 1;
    int hold = 1;    ///< frames for each pose
    float from = 0;  ///< the share of the clip that its first pose
    float to = 1;    ///< and its last one show

    /// Its own, and those of the actions that it stands in for.
    std::vector<std::string> Names() const;
    int FramesPerDirection() const { return poses * hold; }
    /// The moment of a pose in the figure's clip; 0 without that clip.
    float Seconds(const Figure& figure, int pose) const;
};

/// Standing, walking, attacking, flinching and dying.
std::vector<SheetAction> SheetActions();

/// The two files of a frame set.
struct Sheet {
    std::string description;
    Bytes png;

    /// `key` is the resource path of both.
    void Write(Output& output, const std::string& key) const;
    /// Only the description, as the timing-only set of a key.
    void WriteTiming(Output& output, const std::string& key) const;
};

/// `detail` is the sheet's pixels per unit, of which the game's own scale is 100.
Sheet RenderSheet(const SheetAction& action, int detail,
                  const std::function<Mesh(int pose)>& posed);
Sheet RenderSheet(const SheetAction& action, int detail, const Figure& figure);

/// The degrees that a figure faces in a direction of the sheet.
float SheetFacing(int direction);

/// Turns a figure that faces so: x then runs to the viewer's right, and z toward the viewer.
glm::mat4 TowardViewer(float facing);

inline const std::string kReferenceFolder = "ZARN_REFERENCE/";

}  // namespace Orvessa::Keepwright::Content::Models::Figures
