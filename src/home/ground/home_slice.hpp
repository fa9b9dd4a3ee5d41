// The flat ground of the home town, and of a town that is only viewed.
#pragma once

#include "core/periodic.hpp"
#include "engine/render/line_renderer.hpp"
#include "home/ground/flat_ground.hpp"
#include "home/ground/prop_scatter.hpp"
#include "home/town_on_show.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// The props of the home's ground. Trees, bushes and rocks are nodes named "~HS_" and their kind.
/// What lies flat is two meshes: one around the grid, and one inside it.
class HomeProps {
public:
    HomeProps(Handle<Node> root, const CellLayout& cells);

    /// Takes away what the town covers, and brings back what it no longer does.
    void RebuildInner(const std::vector<Plot>& plots, const GroundMask& mask);

    int tallProps = 0;
    int flatRing = 0;
    int flatInner = 0;

private:
    void Plant(Handle<Node> root, const PropAtlas& atlas, const CellLayout& cells);
    void Mark(Handle<Node> root, const CellLayout& cells);

    std::vector<Prop> innerCand;
    Ref<Mesh> innerMesh;  ///< none without an atlas
};

/// The ground and all that lies on it. It builds itself whenever a town is on show outside a
/// battle. Under the 3D view only its screen shades and the footprint's outline show, but it goes
/// on working out the rest.
class ZARN_HomeSlice : public Component {
public:
    /// Leaves the town's ground as it was before this.
    static constexpr OnWhenGiven Off{"-zarnhboff"};
    static void Boot();
    static bool Active();

    /// Those on the grid, confirmed or not, and the one being placed.
    static std::vector<Handle<Building>> All();
    /// Changes whenever the ground must be painted again.
    static std::uint32_t Signature();

    /// The opacity of the build grid.
    static float GridAlpha() { return _i && _i->built_ ? _i->built_->gridA : 0; }
    /// Null while nothing is built.
    static const HomeProps* Props() { return _i && _i->built_ ? &_i->built_->props : nullptr; }

    static inline bool Hide3D = false;
    static inline Rect FootRect{};  ///< the outlined footprint, in cells; empty for none
    static inline Color FootCol = kWhite;
    static inline int maskBuilds = 0;
    static inline float lastMaskMs = 0;

    int ExecutionOrder() const override { return kGroundExecutionOrder; }

private:
    struct Built {
        explicit Built(const CellLayout& cells);

        FlatGround ground;
        HomeProps props;
        std::vector<Handle<Renderer>> scenery;  ///< what the 3D view replaces
        Handle<LineRenderer> foot;
        std::optional<std::uint32_t> sig;
        Periodic scan{.seconds = 0.5f};
        float gridA = 0;
        bool hid3D = false;
    };

    static inline Handle<ZARN_HomeSlice> _i;

    void Update() override;
    void OnDestroyed() override { Clear(); }
    void Clear();
    void RebuildMask();
    void UpdateGridFoot();
    void Outline(Handle<Building> building) const;
    void Apply3DHide();

    std::optional<Built> built_;
};

}  // namespace Orvessa::Keepwright
