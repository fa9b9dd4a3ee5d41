/*
 * Logs a line for each of the first eight vehicles among the 3D figures, then a line of totals.
 * Each vehicle's line ends with the text Describe makes for every renderer of its body, so a mesh
 * that stays unseen can be traced to its switches, layer, size, vertices or shader. Nothing in the
 * world is changed by it.
 */
#include "autopilot/scenarios/war/vehicle_dump.hpp"

#include "engine/render/mesh_renderer.hpp"
#include "figures/troops/npc_3d.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Bool;
using Format::Vector;

std::string Describe(Renderer& renderer) {
    // Renderers of another kind, or without a mesh, show -1 vertices, which tells them from a mesh
    // that is there but empty and shows 0.
    const auto* shown = dynamic_cast<const MeshRenderer*>(&renderer);
    const Ref<Material> material = renderer.GetMaterial();
    return fmt::format(" [{} on={} act={} vis={} lop={} b={} dinh={} sh={}]",
                       renderer.GetNode()->Name(), Bool(renderer.Enabled()),
                       Bool(renderer.GetNode()->ActiveInHierarchy()), Bool(renderer.IsVisible()),
                       renderer.GetNode()->Layer(), Vector(renderer.WorldBounds().Size(), "0.0"),
                       shown != nullptr && shown->mesh ? shown->mesh->VertexCount() : -1,
                       material && material->GetShader() ? material->GetShader()->Name() : "null");
}

}  // namespace

void KvVehDump(Autopilot& run, std::string_view tag) {
    constexpr int kListed = 8;
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    int vehicles = 0;
    int drawn = 0;
    for (const Handle<ZARN_Npc3D>& figure : ZARN_Npc3D::All()) {
        // The count rises only for real vehicles, and before it is compared, so those past the
        // limit are still counted: 11 vehicles give eight lines and a total of 11.
        if (!figure || !figure->IsVehicle() || ++vehicles > kListed) {
            continue;
        }
        std::string meshes;
        for (const Handle<Renderer>& renderer : figure->BodyRenderers()) {
            meshes += Describe(*renderer);
            // This counts visible renderers, not vehicles, and only those of the listed ones.
            drawn += renderer->IsVisible() ? 1 : 0;
        }
        const Vec3 place = figure->WorldPos();
        run.L("KVVEH {} #{} side={} inWorld={} khung={} pos={}{}", tag, vehicles, figure->side,
              Bool(figure->InWorld()), Vector(camera ? camera->WorldToViewport(place) : Vec3(0.0f)),
              Vector(place, "0.0"), meshes);
    }
    run.L("KVVEH {} tong xe {} | dang ve {} | cam3 {} mask {}", tag, vehicles, drawn,
          Bool(bool(camera)), camera ? camera->layers : 0);
}

}  // namespace Orvessa::Keepwright
