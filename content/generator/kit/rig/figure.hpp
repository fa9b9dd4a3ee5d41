// A finished figure: to be posed for a picture, or written as a model.
#pragma once

#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/output.hpp"
#include "content/generator/kit/rig/motion.hpp"
#include "content/generator/kit/studio/studio.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// A named motion of a whole skeleton.
struct Clip {
    std::string name;
    Timing timing;
    std::function<Posture(float seconds)> at;
};

/// A motion of the humanoid as a clip.
Clip Perform(std::string name, const Motion& motion);

struct Figure {
    Skeleton skeleton = Humanoid();  ///< empty for a thing that does not bend
    Mesh body;
    Mesh rightWeapon;
    Mesh leftWeapon;
    std::vector<Clip> clips;

    /// Null when it has no such clip.
    const Clip* FindClip(std::string_view name) const;
    /// Body and weapons as one still mesh; at rest when it has no such clip.
    Mesh Posed(std::string_view clip, float seconds) const;
};

/// A picture of a posed figure that faces `facing` degrees: 0 looks at the viewer, 90 to the
/// viewer's right. The light stays where it is for the town's buildings.
Bitmap Photograph(const Mesh& posed, const Window& window, float facing, float pitch = 30);
inline constexpr float kPortraitFacing = 24;
/// The whole figure, as large as a square picture can show it.
Bitmap FullPicture(const Mesh& posed, int size, float facing = kPortraitFacing);
/// The head and chest of a standing humanoid.
Bitmap Bust(const Mesh& posed, int size);

/// A model that holds only the skeleton's bones.
Model Rigged(const Skeleton& skeleton);
/// These return the new node.
int AddSkin(Model& model, std::string name, const Mesh& body);
int AddGrip(Model& model, std::string name, Bone hand, const Mesh& weapon = {});
/// Samples clips at every frame. They also hold still the empty grips that the model has by now,
/// which the game may have moved.
void AddClips(Model& model, const std::vector<Clip>& clips);

/// A mesh as a model of the game needs it: equal vertices are shared, there is no pattern,
/// and its colours are darker, since the game lights figures more strongly than the studio does.
Mesh ForGame(const Mesh& mesh);

/// Figures are coloured in their vertices, so the colour map that the game asks for is white.
void WriteWhiteTexture(Output& output, const std::string& path);

/// Troops and townspeople against heroes: any taller, and an army would hide the houses.
inline constexpr float kCommonStature = 0.8f;

/// The whole figure times `scale`: its bones, its gear and its strides.
Figure Resized(Figure figure, float scale);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
