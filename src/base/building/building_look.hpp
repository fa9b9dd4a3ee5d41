// The art of one building: its levels, facings, wall pieces and markers.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/grid/build_grid.hpp"
#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright {

/// Part of a `Building`. Every node but the base may be absent.
class BuildingLook {
public:
    /// One facing of a defence.
    struct Angles {
        float angle = 0;  ///< see `AngleOf`
        Handle<Node> renderer{};
        Handle<Node> muzzle{};
        Handle<Node> direction{};
    };

    struct Wall {
        Handle<Node> center{};  ///< stands alone
        Handle<Node> back{};    ///< joins the next cell along y
        Handle<Node> left{};    ///< joins the next cell along x
    };

    /// Levels that look alike share their nodes.
    struct Level {
        int level = 1;
        Handle<Node> elements{};
        std::string projectile{};  ///< the name of its shots' template; empty for none
        std::optional<Wall> wall{};
        /// The first child of a facing is its muzzle, and the second marks its direction.
        std::vector<Handle<Node>> _angles{};
        std::vector<Angles> angles{};
    };

    /// Degrees, 0..360: down-right is 0, right 45, up 135, left 225 and down 315.
    static float AngleOf(Vec2 direction);

    /// Hides the markers and works out the facings around `centre`.
    void Prepare(Vec3 centre);
    void Relink(const CopyMap& copies);

    /// Centres and scales the art on a footprint, and sorts it among the sprites by its place.
    void Arrange(const CellLayout& layout, const Footprint& footprint);
    /// While the base shows, the art is lifted over the town, and reddened where it does not fit.
    void ShowBase(bool shown);
    void TintBase(bool fits);
    void ShowLevel(int level);
    void ShowWall(bool joinsAlongX, bool joinsAlongY) const;
    void Face(Vec3 direction);

    /// Null before a level is shown.
    const Level* ShownLevel() const;
    Handle<Node> Muzzle() const;

    Handle<Node> _center;
    Handle<Node> _selectEffects;
    Handle<Node> _rangeEffects;
    Handle<Node> _blindRangeEffects;
    Handle<Node> _boostEffects;
    Handle<Node> _constructionEffects;
    Handle<SpriteRenderer> _baseArea;  ///< green or red while the building is placed or moved
    std::vector<Level> _levels;
    int levelIndex = -1;
    float _angle = 0;
    int _angleIndex = -1;

    Handle<Node> plot;  ///< holds what covers the footprint; drawn for one cell
    Handle<Node> art;   ///< holds what stands on it; drawn for `artCells` a side
    int artCells = 1;

private:
    void RefreshArt() const;

    int standingOrder_ = 0;
};

/// Shows or hides a node that may be absent.
void ShowIfPresent(Handle<Node> node, bool shown);

}  // namespace Orvessa::Keepwright
