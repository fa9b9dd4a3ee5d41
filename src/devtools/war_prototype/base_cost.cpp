/*
 * Adds up the triangles of the enabled meshes under each direct child of a node, then logs the
 * totals and the costliest children. CostOf turns a child into two counts and one finished line of
 * text, so LogBaseCost ranks the children by sorting strings.
 */
#include "devtools/war_prototype/base_cost.hpp"

#include <algorithm>
#include <functional>

#include "core/log.hpp"
#include "engine/render/lod_group.hpp"
#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {
namespace {

struct Cost {
    int triangles = 0;
    int ofFullDetail = 0;
    std::string line;  ///< begins with the triangles, so that lines sort by them
};

// A name with neither mark counts as full detail, so a mesh without such levels is in both sums.
bool HasFullDetail(std::string_view name) {
    return name.find("_LOD1") == name.npos && name.find("_LOD2") == name.npos;
}

Cost CostOf(Handle<Node> thing) {
    constexpr std::size_t kLongest = 89;
    Cost cost;
    int renderers = 0;
    std::string parts;
    for (const Handle<MeshRenderer>& part : thing->GetAllInTree<MeshRenderer>()) {
        if (!part->Enabled() || !part->mesh) {
            continue;
        }
        const int triangles = part->mesh->TriangleCount();
        const std::string& name = part->GetNode()->Name();
        ++renderers;
        cost.triangles += triangles;
        cost.ofFullDetail += HasFullDetail(name) ? triangles : 0;
        // Tested before adding, so the text may run past the limit by one entry; the counts above
        // go on regardless.
        if (parts.size() <= kLongest) {
            parts += fmt::format("{}:{} ", name, triangles);
        }
    }
    // Nine digits with zeros in front make text sort as numbers: 000000950 stays below 000012000,
    // while a bare 950 would sort above 12000.
    cost.line = fmt::format("{:09} {} r={} lod={} | {}", cost.triangles, thing->Name(), renderers,
                            thing->Get<LodGroup>() ? "True" : "False", parts);
    return cost;
}

}  // namespace

void LogBaseCost(Handle<Node> detail) {
    constexpr std::size_t kLinesShown = 12;
    int triangles = 0;
    int ofFullDetail = 0;
    std::vector<std::string> lines;
    for (const Handle<Node>& thing : detail->Children()) {
        Cost cost = CostOf(thing);
        triangles += cost.triangles;
        ofFullDetail += cost.ofFullDetail;
        lines.push_back(std::move(cost.line));
    }
    std::ranges::sort(lines, std::greater());
    Log::Info("[KHARU] DIAG BASE tong={} lod0={} cong trinh={}", triangles, ofFullDetail,
              lines.size());
    // Cut only after the totals are logged, which need the full count; min keeps a short list from
    // being padded with empty lines.
    lines.resize(std::min(lines.size(), kLinesShown));
    for (const std::string& line : lines) {
        Log::Info("[KHARU] DIAG {}", line);
    }
}

}  // namespace Orvessa::Keepwright
