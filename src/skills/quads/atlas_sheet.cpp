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

AtlasSheet::AtlasSheet(std::string name, Ref<Texture> texture, bool shines)
    : name_(std::move(name)),
      materials_{
          MaterialFor("BENCH_" + name_ + "_ADD", "ZARN_W3DFxAdd", texture),
          MaterialFor("BENCH_" + name_ + (shines ? "_ALPHA" : "_TEXALPHA"),
                      shines ? "ZARN_W3DFxAlpha" : "ZARN_W3DFxTexAlpha", texture),
      } {}

AtlasSheet* AtlasSheet::Of(const Atlas& atlas) {
    const auto [entry, isNew] = sheets.try_emplace(atlas.path);
    if (isNew) {
        const std::string name(atlas.path.substr(atlas.path.rfind('/') + 1));
        if (Ref<Texture> texture = ZARN_Res::Load<Texture>(atlas.path)) {
            entry->second.reset(new AtlasSheet(name, std::move(texture), atlas.shines));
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
    const bool onGround = plane == QuadPlane::Ground;
    Handle<QuadBatch>& batch = batches_[alpha][onGround];
    if (!batch) {
        batch = QuadBatch::Make(
            "~BENCH_" + name_ + (alpha ? "_alpha" : "_add") + (onGround ? "_ground" : ""),
            ZARN_SkillBench::Ensure().GetNode(),
            onGround ? ZARN_World3D::LAYER : ZARN_World3D::FX_LAYER, materials_[alpha]);
    }
    return *batch;
}

}  // namespace Orvessa::Keepwright::Skills
