/*
 * Stores bundles as local files and opens them again by URL, after checking their content against
 * the hash in the file name. A file leaves the `kept` list when it is about to be opened and
 * enters it again through `Keep`. Only listed files count towards the budget and can be deleted
 * for it.
 */
#include "services/resources/web_files.hpp"

#include "core/digest.hpp"
#include "core/log.hpp"
#include "services/quality/web_env.hpp"

namespace Orvessa::Keepwright {
namespace {

namespace fs = std::filesystem;

std::int64_t KEEP_BUDGET() {
    constexpr std::int64_t kMebibyte = 1 << 20;
    return (ZARN_WebEnv::Crash() > 0 ? 30 : 100) * kMebibyte;
}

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
    kept.Erase(file);
    if (!ShaOk(file, url)) {
        Log::Error("[RES] SHA-256 sai {}", url);
        fs::remove(file);
        return nullptr;
    }
    const std::shared_ptr<Bundle> bundle = Bundle::OpenFile(file);
    if (!bundle && !loaded) {
        WebFileMode = false;
        Log::Warning("[RES] LoadFromFile khong mo duoc tren trinh duyet nay -> tat che do file");
    }
    return bundle ? bundle : loaded;
} catch (const std::exception& error) {
    // An exception from the file work also ends here, so it turns file mode off and reaches the
    // caller as null.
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
    // Erasing first lets a file that is listed already count as the newest again.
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
    // With a budget of 100 MiB and files of 60, 30 and 20 MiB, oldest first, the total of 110
    // costs the 60 and the loop stops at 50. An emptied list has a total of 0, so `begin` is not
    // read from it.
    while (total > KEEP_BUDGET()) {
        const auto [oldest, length] = *kept.begin();
        std::error_code ignored;
        fs::remove(oldest, ignored);
        kept.Erase(oldest);
        total -= length;
    }
}

}  // namespace Orvessa::Keepwright
