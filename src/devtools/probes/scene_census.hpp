/// What there is to draw, a line each.
#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>

#include "core/ordered_map.hpp"
#include "core/periodic.hpp"
#include "engine/render/assets/sprite.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

namespace SceneCensus {

/// Every enabled camera with its settings.
std::string DescribeCameras();
/// The render textures in memory, the big ones by name.
std::string DescribeRenderTextures();
/// How many renderers of each kind are seen, and the lights and particles.
std::string DescribeVisible();

}  // namespace SceneCensus

namespace RendererGroups {

/// "ground", "houses", "walls", "props", "vegetation", "characters", "particles" or "other".
std::string_view GroupOfFull(const Renderer& renderer);
/// Of vegetation: "veg_tree", "veg_bush", "veg_grass", "veg_bamboo", "veg_hs" or "veg_other".
std::string_view VegKind(const Renderer& renderer);
/// Of the first material; empty without one.
std::string ShaderName(const Renderer& renderer);

}  // namespace RendererGroups

/// Tells the artists which sheets are seen on screen and which are only loaded, in a file of the
/// data folder. It exists from the first loaded sheet on.
class ZARN_QoUsage : public Component {
public:
    /// A sheet was loaded for a key.
    static void Loaded(const std::string& key, const Ref<Texture>& sheet);

private:
    struct Sighting {
        std::string place;  ///< the first
        int seenN = 0;      ///< scans that found it
    };

    void Update() override;
    void Scan();
    void See(const Ref<Sprite>& picture, const std::function<std::string()>& describePlace);
    void Dump() const;

    std::unordered_map<InstanceId, std::string> texKey;  ///< by texture; a later key wins
    OrderedMap<std::string, bool> loaded;                ///< a set of keys
    OrderedMap<std::string, Sighting> visible;
    std::set<std::string> seenNow_;  ///< by the present scan
    int scans = 0;
    Periodic scanT{.seconds = 2};
    Periodic dumpT{.seconds = 10};
};

}  // namespace Orvessa::Keepwright
