#pragma once

#include <functional>
#include <set>
#include <string>
#include <unordered_map>

#include "core/ordered_map.hpp"
#include "core/periodic.hpp"
#include "engine/render/sprite.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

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
