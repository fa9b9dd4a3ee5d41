/*
 * Saves memory in an iOS browser by closing bundles and keeping their files, so that they can be
 * reopened without a download. `MemoryTrim` hooks into the table: a request stamps `lastUse`, and
 * `openStored` looks for a kept file. `TrimBudget` closes the least recently used bundles while
 * the sizes in `sizeOf` exceed `IOS_BUDGET`, and `ZARN_ResTrimmer` has idle ones closed. A closed
 * bundle's file passes to `WebFiles`, which has a budget of its own. When file mode is switched
 * off, `IosTrim` turns false and fetched bundles open from their bytes.
 */
#include "services/resources/memory_trim.hpp"

#include "core/digest.hpp"
#include "core/files.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "services/quality/web_env.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace fs = std::filesystem;

// ---- Files that a browser keeps

namespace {

// Limits the files of closed bundles: 100 MiB, or 30 once the page has been killed.
std::int64_t KEEP_BUDGET() {
    constexpr std::int64_t kMebibyte = 1 << 20;
    return (ZARN_WebEnv::Crash() > 0 ? 30 : 100) * kMebibyte;
}

// A bundle's URL must end in a file name that is its SHA-256, in the form that `ToHex` gives,
// before the extension.
bool ShaOk(const fs::path& file, const std::string& url) {
    return ToHex(Digest::Sha256OfFile(file)) == fs::path(url).stem();
}

}  // namespace

fs::path WebFiles::WebPath(const std::string& url) {
    return folder / fs::path(url).filename();
}

std::shared_ptr<Bundle> WebFiles::OpenWebFile(const std::string& url,
                                              std::shared_ptr<Bundle> loaded) try {
    const fs::path file = WebPath(url);
    if (!fs::is_regular_file(file)) {
        return nullptr;
    }
    // Out of `kept`, the file cannot be deleted by `KeepBudget` while its bundle is in use;
    // `DropBundle` puts it back.
    kept.Erase(file);
    if (!ShaOk(file, url)) {
        Log::Error("[RES] SHA-256 sai {}", url);
        // Removed so that the next call finds no file and returns at once, without hashing the bad
        // one again.
        fs::remove(file);
        return nullptr;
    }
    const std::shared_ptr<Bundle> bundle = Bundle::OpenFile(file);
    // A failure is not held against file mode if a bundle of that name is already loaded; that one
    // is returned instead.
    if (!bundle && !loaded) {
        WebFileMode = false;
        Log::Warning("[RES] LoadFromFile khong mo duoc tren trinh duyet nay -> tat che do file");
    }
    return bundle ? bundle : loaded;
} catch (const std::exception& error) {
    WebFileMode = false;
    Log::Warning("[RES] goi qua file loi: {}", error.what());
    return nullptr;
}

std::int64_t WebFiles::Keep(const std::string& url) {
    const fs::path file = WebPath(url);
    std::error_code missing;
    const auto length = static_cast<std::int64_t>(fs::file_size(file, missing));
    if (missing) {
        return 0;
    }
    // Erased and added again to move it to the end, since `KeepBudget` deletes from the front.
    kept.Erase(file);
    kept[file] = length;
    KeepBudget();
    return length;
}

void WebFiles::KeepBudget() {
    std::int64_t total = 0;
    for (const auto& [file, length] : kept) {
        total += length;
    }
    // With a budget of 100 MiB and files of 60, 30 and 20, the first is deleted and 50 remain.
    while (total > KEEP_BUDGET()) {
        // A copy, because path and length are still needed once the entry is erased.
        const auto [oldest, length] = *kept.begin();
        std::error_code ignored;
        fs::remove(oldest, ignored);
        kept.Erase(oldest);
        total -= length;
    }
}

// ---- Closing what is idle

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
    // The table keeps `this` in both callbacks, so this object must stay alive and in place while
    // the table is used.
    bundles.requested.Connect([this](const std::string& name) { Touch(name); });
    bundles.openStored = std::bind_front(&MemoryTrim::OpenStored, this);
}

AssetList MemoryTrim::Cached(const ResourceKind& kind, const std::string& path, bool all,
                             const std::function<AssetList()>& load) {
    if (!IosTrim()) {
        return load();
    }
    // The type is part of the key, so one path loaded as two kinds has two entries. An empty list
    // does not count as cached, and its path is loaded again next time.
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
        // The bundle opens from the file if it can; should writing, the hash or opening fail, the
        // bytes are still at hand for the return below.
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
    // Stamps direct dependencies too, so they do not look idle while the bundle that needs them is
    // in use.
    for (const std::string& dependency : bundles_.bundleDeps.ValueOr(name)) {
        lastUse[dependency] = Time::Real();
    }
}

std::int64_t MemoryTrim::OpenBytes() const {
    std::int64_t total = 0;
    for (const auto& [name, size] : sizeOf) {
        // A size may be noted before its bundle is open, as in `OpenFetched`; it counts as 0 until
        // then.
        total += bundles_.open.ValueOr(name) ? size : 0;
    }
    return total;
}

// Lists open bundles that no other open one names as a dependency, leaving out audio. If A needs
// B, B is held back until A is closed.
std::vector<std::string> MemoryTrim::Droppable() const {
    std::vector<std::string> names;
    std::set<std::string> neededByOthers;
    for (const auto& [name, bundle] : bundles_.open) {
        if (!bundle) {
            continue;
        }
        names.push_back(name);
        // A bundle that lists itself is not counted as needed by others, or it could not be
        // closed.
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
        // Asked anew after each drop, since that may have released dependencies.
        std::vector<std::string> names = Droppable();
        std::erase_if(names, [this](const std::string& name) { return !sizeOf.contains(name); });
        if (names.empty()) {
            return;
        }
        // A name without a stamp reads as 0 and so goes first.
        DropBundle(std::ranges::min(names, {}, [this](const auto& name) { return lastUse[name]; }));
    }
}

void MemoryTrim::Trim(float idleSeconds) {
    if (!IosTrim()) {
        return;
    }
    const int before = Trimmed;
    // The list is a copy made beforehand, so entries can be erased during the loop; dependencies
    // released by it wait for the next call.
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
    // Erased, not set to null, because `Open` would take a null entry for a remembered failure and
    // not load the bundle again.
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
    // Tested once: if file mode is switched off later, the component stays and `Trim` returns at
    // once.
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
