// Where a troop's model stands, and who films it.
#pragma once

#include "figures/figure_view.hpp"
#include "figures/troops/npc_3d_atlas.hpp"
#include "figures/troops/troop_body.hpp"

namespace Orvessa::Keepwright {

/// How a troop is filmed for the 2D view.
namespace TroopLens {

inline constexpr float VIEW_M = 3.4f;  ///< the side of a figure's square picture, in metres
inline constexpr FigureLens kLens{.side = VIEW_M, .lookUp = 0.95f};
inline constexpr RenderTextureOptions kFilm{.samples = 2};

/// The child "Cam", which sees only troops.
Handle<Camera> AddCamera(Handle<Node> parent);

/// Lights the troops' layer, once, and takes that layer from all other lights.
void SharedLights();

/// The side, in pixels, for a picture that is `worldSize` wide in the main camera's view.
int PixelsFor(float worldSize);

/// A picture of that side is no longer near enough to the wanted one.
bool HasDrifted(int pixels, int wanted);

}  // namespace TroopLens

/// A figure's picture: a part of a texture.
struct TroopPicture {
    Ref<Texture> texture;
    Rect uv{0, 0, 1, 1};
};

/// A cell of the atlas; failing that, a hidden spot with a camera of its own; or, once and for
/// good, a place in the 3D world.
class TroopRoom {
public:
    /// Starts at the origin, where a body can be measured exactly.
    TroopRoom();
    TroopRoom(const TroopRoom&) = delete;
    ~TroopRoom();

    /// The 3D world is there to be entered, and troops may.
    static bool WorldMode();

    Handle<Node> GetNode() const { return node_; }
    Handle<Camera> GetCamera() const { return camera_; }
    bool InWorld() const { return inWorld_; }
    /// -1 outside the atlas.
    int Cell() const { return cell_; }

    void GoBackstage(const TroopBody& body);
    void GoWorld(TroopBody& body);

    /// In the world: `size` is the figure's 2D world units for each metre.
    void ScaleInWorld(float size) const;
    /// In the world: follows a point of the 2D view.
    void PlaceWorld(Vec3 point) const;

    // Backstage, once a frame.

    /// What it knows about the figure when it decides whether to film.
    struct Demand {
        int pixels = 0;
        bool onScreen = true;
        bool mayRest = false;  ///< it has no action, so half the pictures will do in a crowd
        int figures = 0;
    };
    void Film(TroopBody& body, const Demand& demand);
    TroopPicture Picture() const;

private:
    void FilmAlone(const Demand& demand, bool isCulled);
    void FreeCell();

    Handle<Node> node_;
    Handle<Camera> camera_;
    Handle<ZARN_Npc3DAtlas> atlas_;
    int cell_ = -1;
    bool inWorld_ = false;
    bool hasPicture_ = false;
    bool cullOn_;
    int crowdN_;
};

}  // namespace Orvessa::Keepwright
