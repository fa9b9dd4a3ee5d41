#include "services/resources/memory_trim.hpp"

#include "core/files.hpp"
#include "core/strings.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "services/quality/web_env.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kMostDropsAtOnce = 200;
constexpr float kIdleSeconds = 10;

bool AudioPack(const std::string& name) {
    return Strings::ContainsAny(name, {"sfx", "music", "audio"});
}

}  // namespace

bool MemoryTrim::IosTrim() {
    return WebFiles::WebFileMode && ZARN_WebEnv::IOS();
}

MemoryTrim::MemoryTrim(BundleTable& bundles) : bundles_(bundles) {
    bundles.requested.Connect([this](const std::string& name) { Touch(name); });
    bundles.openStored = std::bind_front(&MemoryTrim::OpenStored, this);
}

AssetList MemoryTrim::Cached(const ResourceKind& kind, const std::string& path, bool all,
                             const std::function<AssetList()>& load) {
    if (!IosTrim()) {
        return load();
    }
    AssetList& assets = (all ? allCache : objCache)[path + "|" + kind.type.name()];
    if (assets.empty()) {
        assets = load();
        TrimBudget();
    }
    return assets;
}

std::shared_ptr<Bundle> MemoryTrim::OpenFetched(const std::string& name, const std::string& url,
                                                std::string bytes) {
    if (IosTrim()) {
        Touch(name);
        sizeOf[name] = std::ssize(bytes);
        const bool stored = Files::WriteText(WebFiles::WebPath(url), bytes);
        if (std::shared_ptr<Bundle> bundle = stored ? OpenStored(name, url) : nullptr) {
            return bundle;
        }
    }
    return Bundle::OpenBytes(std::move(bytes));
}

std::shared_ptr<Bundle> MemoryTrim::OpenStored(const std::string& name, const std::string& url) {
    std::shared_ptr<Bundle> bundle =
        IosTrim() ? files_.OpenWebFile(url, bundles_.FindLoaded(name)) : nullptr;
    if (bundle) {
        sizeOf[name] =
            static_cast<std::int64_t>(std::filesystem::file_size(WebFiles::WebPath(url)));
    }
    return bundle;
}

void MemoryTrim::Touch(const std::string& name) {
    if (!IosTrim()) {
        return;
    }
    lastUse[name] = Time::Real();
    for (const std::string& dependency : bundles_.bundleDeps.ValueOr(name)) {
        lastUse[dependency] = Time::Real();
    }
}

std::int64_t MemoryTrim::OpenBytes() const {
    std::int64_t total = 0;
    for (const auto& [name, size] : sizeOf) {
        total += bundles_.open.ValueOr(name) ? size : 0;
    }
    return total;
}

std::vector<std::string> MemoryTrim::Droppable() const {
    std::vector<std::string> names;
    std::set<std::string> neededByOthers;
    for (const auto& [name, bundle] : bundles_.open) {
        if (!bundle) {
            continue;
        }
        names.push_back(name);
        std::ranges::remove_copy(bundles_.bundleDeps.ValueOr(name),
                                 std::inserter(neededByOthers, neededByOthers.end()), name);
    }
    std::erase_if(names, [&](const std::string& name) {
        return AudioPack(name) || neededByOthers.contains(name);
    });
    return names;
}

void MemoryTrim::TrimBudget() {
    for (int drops = 0; drops < kMostDropsAtOnce && OpenBytes() > IOS_BUDGET; ++drops) {
        std::vector<std::string> names = Droppable();
        std::erase_if(names, [this](const std::string& name) { return !sizeOf.contains(name); });
        if (names.empty()) {
            return;
        }
        DropBundle(std::ranges::min(names, {}, [this](const auto& name) { return lastUse[name]; }));
    }
}

void MemoryTrim::Trim(float idleSeconds) {
    if (!IosTrim()) {
        return;
    }
    const int before = Trimmed;
    for (const std::string& name : Droppable()) {
        if (!lastUse.contains(name) || Time::Real() - lastUse[name] >= idleSeconds) {
            DropBundle(name);
        }
    }
    if (Trimmed > before) {
        Log::Info("[RES] iPhone tra RAM {} goi (tong {} goi, {} MB) | dang mo {}", Trimmed - before,
                  Trimmed, TrimmedBytes >> 20, bundles_.open.size());
    }
}

void MemoryTrim::DropBundle(const std::string& name) {
    bundles_.open[name]->Unload();
    bundles_.open.Erase(name);
    lastUse.erase(name);
    sizeOf.erase(name);
    if (const std::string location = bundles_.bundleFile.ValueOr(name);
        BundleTable::IsUrl(location)) {
        TrimmedBytes += files_.Keep(location);
    }
    ++Trimmed;
}

void ZARN_ResTrimmer::Boot() {
    if (MemoryTrim::IosTrim()) {
        CreatePersistent<ZARN_ResTrimmer>("~ZARN_ResTrimmer");
    }
}

void ZARN_ResTrimmer::Update() {
    if (trim_.IsDue(Time::Unscaled())) {
        ZARN_Res::Memory().Trim(kIdleSeconds);
    }
}

}  // namespace Orvessa::Keepwright
