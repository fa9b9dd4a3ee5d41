/*
 * Keeps one sheet for each texture path and makes its batches on demand. Of loads the texture and
 * builds both materials at the first request, Batch then hands out the list of vertices for one
 * material and plane, and ClearBatches empties those lists but keeps the batches for the next
 * filling.
 */
#include "skills/quads/atlas_sheet.hpp"

#include <map>
#include <memory>

#include "core/log.hpp"
#include "services/resources/res.hpp"
#include "skills/layer/skill_bench.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Null for a texture that is missing.
std::map<std::string_view, std::unique_ptr<AtlasSheet>> sheets;

Ref<Material> MaterialFor(const std::string& name, std::string_view shader,
                          const Ref<Texture>& texture) {
    const auto material = std::make_shared<Material>(
        ZARN_Res::Load<Shader>(fmt::format("ZARN_World3D/{}", shader)), name);
    material->SetMainTexture(texture);
    return material;
}

}  // namespace

// The adding material must come first and the covering one second, because Batch uses its alpha
// flag as the index. The name is read from the member, as the parameter has been moved from.
AtlasSheet::AtlasSheet(const Atlas& atlas, std::string name, const Ref<Texture>& texture)
    : name_(std::move(name)),
      isFlame_(atlas.stands),
      materials_{
          MaterialFor("BENCH_" + name_ + "_ADD", "ZARN_W3DFxAdd", texture),
          MaterialFor("BENCH_" + name_ + (atlas.shines ? "_ALPHA" : "_TEXALPHA"),
                      atlas.shines ? "ZARN_W3DFxAlpha" : "ZARN_W3DFxTexAlpha", texture),
      } {}

// The path alone is the key: a second atlas with the same path gets the first one's sheet, flags
// included. The key is a view, so the path's text must outlive the map.
AtlasSheet* AtlasSheet::Of(const Atlas& atlas) {
    const auto [entry, isNew] = sheets.try_emplace(atlas.path);
    // A failed load leaves the null entry in place, so it is neither tried nor logged again.
    if (isNew) {
        const std::string name(atlas.path.substr(atlas.path.rfind('/') + 1));
        if (const Ref<Texture> texture = ZARN_Res::Load<Texture>(atlas.path)) {
            // The constructor is private, which std::make_unique could not reach.
            entry->second.reset(new AtlasSheet(atlas, name, texture));
        } else {
            Log::Warning("[BENCH] thieu {}", name);
        }
    }
    return entry->second.get();
}

void AtlasSheet::ClearBatches() {
    for (const auto& [path, sheet] : sheets) {
        if (!sheet) {
            continue;
        }
        for (const auto& planes : sheet->batches_) {
            for (const Handle<QuadBatch>& batch : planes) {
                if (batch) {
                    batch->vertices.clear();
                }
            }
        }
    }
}

QuadBatch& AtlasSheet::Batch(bool alpha, QuadPlane plane) {
    // After all solid things, and flames after the smoke.
    constexpr float kAfterSolids = -1000;
    // Flames get the lower bias, -1001 against -1000, to come after the smoke.
    constexpr float kAfterSmoke = -1001;
    const bool onGround = plane == QuadPlane::Ground;
    Handle<QuadBatch>& batch = batches_[alpha][onGround];
    // Batches are made one by one, so a sheet that never draws on the ground has no ground batch.
    if (!batch) {
        batch = QuadBatch::Make(
            "~BENCH_" + name_ + (alpha ? "_alpha" : "_add") + (onGround ? "_ground" : ""),
            ZARN_SkillBench::Ensure().GetNode(),
            onGround ? ZARN_World3D::LAYER : ZARN_World3D::FX_LAYER, materials_[alpha]);
        if (!onGround) {
            batch->sortingBias = isFlame_ ? kAfterSmoke : kAfterSolids;
        }
    }
    return *batch;
}

}  // namespace Orvessa::Keepwright::Skills
