#include "world3d/overlay/diagnostics.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/mesh.hpp"
#include "engine/scene/time.hpp"
#include "services/quality/frame_window.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Vector;

constexpr int kSitesDescribed = 6;
constexpr std::size_t kLongestNames = 119;
constexpr std::size_t kLongestGrowth = 900;

std::string DescribeCamera() {
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    if (!camera) {
        return "null";
    }
    return fmt::format("{} cull {} on {}", Vector(camera->GetNode()->Position(), "F1"),
                       camera->layers, Format::Bool(camera->Enabled()));
}

void DescribeSite(const std::string& tag, const Site& site) {
    const auto renderers = site.go->GetAllInTree<Renderer>(Inactive::Include);
    Bounds merged{};
    Bounds last{};
    int shown = 0;
    std::string names;
    for (const Handle<Renderer>& renderer : renderers) {
        if (!renderer->IsActive()) {
            continue;
        }
        last = renderer->WorldBounds();
        merged = shown++ == 0 ? last : merged;
        merged.Encapsulate(last);
        names += names.size() <= kLongestNames ? renderer->GetNode()->Name() + "," : "";
    }

    const Handle<Node> inner = site.go->ChildCount() > 0 ? site.go->Child(0) : nullptr;
    Log::Info("[W3D] {} khoi {} bounds tam {} co {} | inner scale {} pos {} | {}", tag,
              site.go->Name(), Vector(merged.center, "F1"), Vector(merged.Size(), "F2"),
              inner ? Vector(inner->LocalScale(), "F3") : "-",
              inner ? Vector(inner->LocalPosition(), "F1") : "-", names);
    Log::Info(
        "[W3D] {} chan doan site {} active={} renderer {}/{} layer {} tam hinh {} cam3 {} "
        "foot (x:{}, y:{}, width:{}, height:{}) decor={} alive={}",
        tag, site.go->Name(), Format::Bool(site.go->ActiveInHierarchy()), shown, renderers.size(),
        site.go->Layer(), Vector(last.center, "F1"), DescribeCamera(), site.foot.xMin,
        site.foot.yMin, site.foot.width, site.foot.height, Format::Bool(site.decor),
        Format::Bool(site.Alive()));
}

std::string NameOr(const Asset& asset, const std::string& description) {
    return asset.Name().empty() ? fmt::format("(khong ten {})", description) : asset.Name();
}

}  // namespace

void SiteDiagnosis::Tick() {
    if (done_ || !ZARN_World3D::ReplayDiag()) {
        return;
    }
    due_ = due_.value_or(Time::Unscaled() + delay_);
    if (Time::Unscaled() <= *due_) {
        return;
    }
    done_ = true;
    const std::vector<Site>& sites = ZARN_W3DCity::Sites();
    for (int i = 0; i < std::min(Count(sites), kSitesDescribed); ++i) {
        if (sites[i].go) {
            DescribeSite(tag_, sites[i]);
        }
    }
}

MemoryCensus::Counts MemoryCensus::CountByName() {
    Counts counts;
    std::size_t nodes = 0;
    for (const Handle<Node>& root : Node::Roots()) {
        ++counts["O:" + root->Name()];
        nodes += root->Tree().size();
    }
    Log::Info("[MEM] so vat trong canh {}", nodes);
    for (const Ref<Material>& material : Asset::All<Material>()) {
        ++counts["M:" + NameOr(*material, material->GetShader()->Name())];
    }
    for (const Ref<Mesh>& mesh : Asset::All<Mesh>()) {
        ++counts["G:" + NameOr(*mesh, fmt::format("{}v", mesh->VertexCount()))];
    }
    return counts;
}

void MemoryCensus::Take(bool home) {
    const char* kind = home ? "nha" : "tran";
    const MemoryUse memory = MemoryUse::Now();
    Log::Info("[MEM] dung #{} {} | texture {} RT {} material {} mesh {} | cap {} MB giu {} MB",
              ++memBuilds, kind, Asset::All<Texture>().size(), Asset::All<RenderTexture>().size(),
              Asset::All<Material>().size(), Asset::All<Mesh>().size(), ToInt(memory.allocated),
              ToInt(memory.reserved));

    const Counts counts = CountByName();
    const std::optional<Counts> before = std::exchange(home ? memPrevHome : memPrevBattle, counts);
    if (!before) {
        return;
    }
    std::string growth;
    for (const auto& [key, count] : counts) {
        if (const int more = count - before->ValueOr(key); more > 0) {
            growth += fmt::format("{} +{}  ", key, more);
        }
    }
    if (!growth.empty()) {
        Log::Info("[MEM] tang so voi lan dung {} truoc: {}", kind,
                  growth.substr(0, kLongestGrowth));
    }
}

}  // namespace Orvessa::Keepwright
