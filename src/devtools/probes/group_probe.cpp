/*
 * Hides one group of renderers per call of GroupStep, so that the frame timings taken in between
 * can be compared. Each call first undoes the one before it, then Hide walks through the renderers
 * and either disables those of the group or, for planar shadows, takes materials away. gOff and
 * gMats hold what was changed, and Restore reads and empties them.
 */
#include "devtools/probes/group_probe.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "core/strings.hpp"
#include "devtools/probes/renderer_groups.hpp"
#include "engine/scene/registry.hpp"

namespace Orvessa::Keepwright {
namespace {

// GroupOfFull never names a single kind of vegetation, so for a "veg_" group VegKind decides as
// well. The group "vegetation" takes all kinds at once.
bool IsIn(std::string_view group, const Renderer& renderer) {
    const std::string_view own = RendererGroups::GroupOfFull(renderer);
    return own == group || (group.starts_with("veg_") && own == "vegetation" &&
                            RendererGroups::VegKind(renderer) == group);
}

/// So that a developer sees what the vaguer kinds of vegetation are.
void LogSamples(std::string_view group, const std::vector<Handle<Renderer>>& hidden) {
    constexpr std::size_t kMostSamples = 12;
    std::vector<std::string> samples;
    for (const Handle<Renderer>& renderer : hidden) {
        const std::string shader = RendererGroups::ShaderName(*renderer);
        const std::string sample =
            renderer->GetNode()->Name() + "/" + (shader.empty() ? "-" : shader);
        if (samples.size() < kMostSamples && std::ranges::count(samples, sample) == 0) {
            samples.push_back(sample);
        }
    }
    Log::Info("[GPUDIAG] {} mau: {}", group, Strings::Join(samples, " ; "));
}

}  // namespace

std::string GroupProbe::GroupStep() {
    ++gStep;
    Restore();
    // Steps 0 to 15 cover the 16 groups; after them the call restores all and hides nothing.
    if (gStep >= static_cast<int>(std::size(GROUPS))) {
        return "DONE";
    }
    const std::string_view group = GROUPS[gStep];
    const std::string label = fmt::format("GROUP_OFF:{} ({})", group, Hide(group));
    if (group == "veg_other" || group == "veg_hs") {
        LogSamples(group, gOff);
    }
    Log::Info("[GPUDIAG] GROUP buoc {} -> {}", gStep, label);
    return label;
}

void GroupProbe::Restore() {
    for (const Handle<Renderer>& renderer : gOff) {
        if (renderer) {
            renderer->SetEnabled(true);
        }
    }
    for (auto& [renderer, materials] : gMats) {
        if (renderer) {
            // The whole saved list returns, so the shadow is back at its old index.
            renderer->materials = std::move(materials);
        }
    }
    gOff.clear();
    gMats.clear();
}

int GroupProbe::Hide(std::string_view group) {
    constexpr int kInterfaceLayer = 5;
    int hidden = 0;
    for (const Handle<Renderer>& renderer : FindAll<Renderer>()) {
        // Disabled renderers are passed over, as Restore would otherwise enable what was off
        // before the step.
        if (!renderer->Enabled() || renderer->GetNode()->Layer() == kInterfaceLayer) {
            continue;
        }
        if (group == "planar_shadow") {
            hidden += TakePlanarShadows(renderer) ? 1 : 0;
        } else if (IsIn(group, *renderer)) {
            renderer->SetEnabled(false);
            gOff.push_back(renderer);
            ++hidden;
        }
    }
    return hidden;
}

bool GroupProbe::TakePlanarShadows(Handle<Renderer> renderer) {
    std::vector<Ref<Material>> others = renderer->materials;
    std::erase_if(others, [](const Ref<Material>& material) {
        return material && Strings::Contains(material->GetShader()->Name(), "PlanarShadow");
    });
    // An empty rest would leave the renderer without materials; an equal count means that no
    // planar shadow was found.
    if (others.empty() || others.size() == renderer->materials.size()) {
        return false;
    }
    gMats.emplace_back(renderer, std::exchange(renderer->materials, std::move(others)));
    return true;
}

}  // namespace Orvessa::Keepwright
