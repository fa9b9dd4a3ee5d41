#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/render/renderer.hpp"

namespace Orvessa::Keepwright {

/// Hides one part of the scene at a time, so that the timings show what each costs.
class GroupProbe {
public:
    static constexpr std::string_view GROUPS[] = {
        "ALL_ON",     "ground",        "houses",     "walls",     "props",     "veg_tree",
        "veg_bush",   "veg_grass",     "veg_bamboo", "veg_hs",    "veg_other", "vegetation",
        "characters", "planar_shadow", "particles",  "ALL_ON_END"};

    /// Shows all again, and hides the next part. The label says what is hidden; it is "DONE" once
    /// every part has had its turn.
    std::string GroupStep();

private:
    void Restore();
    int Hide(std::string_view group);
    /// Whether the renderer had planar shadows beside other materials.
    bool TakePlanarShadows(Handle<Renderer> renderer);

    int gStep = -1;
    std::vector<Handle<Renderer>> gOff;
    std::vector<std::pair<Handle<Renderer>, std::vector<Ref<Material>>>> gMats;  ///< as they were
};

}  // namespace Orvessa::Keepwright
