/*
 * Reads content files out of zip archives opened from disk or from memory. Both ways of opening
 * end in `Admit`, which names the bundle and puts it in the shared list of open ones. That list
 * holds a share of each bundle until `Unload`. After that the archive is null, and reading or
 * listing finds nothing.
 */
#include "engine/assets/bundle.hpp"

#include <algorithm>

#include <zip.h>

#include "core/log.hpp"

namespace Orvessa {
namespace {

std::vector<std::shared_ptr<Bundle>> openBundles;

/// Reads until the end, which is where the checksum is tested, and trusts no stated size.
std::optional<std::string> ReadEntry(zip_file_t* entry) {
    constexpr std::size_t kChunkBytes = 64 * 1024;
    std::string bytes;
    std::string chunk(kChunkBytes, '\0');
    while (true) {
        const zip_int64_t count = zip_fread(entry, chunk.data(), chunk.size());
        if (count <= 0) {
            // Zero marks the end and a negative count an error, in which case the bytes read so
            // far are dropped.
            return count == 0 ? std::optional(std::move(bytes)) : std::nullopt;
        }
        bytes.append(chunk, 0, static_cast<std::size_t>(count));
    }
}

}  // namespace

void Bundle::CloseArchive::operator()(zip* archive) const {
    // Closes without writing anything back to the archive.
    zip_discard(archive);
}

std::shared_ptr<Bundle> Bundle::OpenFile(const std::filesystem::path& file) {
    auto bundle = std::make_shared<Bundle>();
    bundle->archive_.reset(zip_open(file.c_str(), ZIP_RDONLY, nullptr));
    return Admit(std::move(bundle));
}

std::shared_ptr<Bundle> Bundle::OpenBytes(std::string bytes) {
    if (bytes.empty()) {
        return nullptr;
    }
    auto bundle = std::make_shared<Bundle>();
    // The bytes move into the bundle first, because libzip reads from this buffer without copying
    // it. `bytes_` is declared before `archive_`, so it also outlives it on destruction.
    bundle->bytes_ = std::move(bytes);
    zip_source_t* source =
        zip_source_buffer_create(bundle->bytes_.data(), bundle->bytes_.size(), 0, nullptr);
    bundle->archive_.reset(zip_open_from_source(source, ZIP_RDONLY, nullptr));
    if (!bundle->archive_) {
        // The archive takes over the source only when opening succeeds; after a failure it still
        // has to be freed here.
        zip_source_free(source);
    }
    return Admit(std::move(bundle));
}

std::shared_ptr<Bundle> Bundle::Admit(std::shared_ptr<Bundle> bundle) {
    if (!bundle->archive_) {
        return nullptr;
    }
    if (const char* comment = zip_get_archive_comment(bundle->archive_.get(), nullptr, 0)) {
        bundle->name_ = comment;
    }
    const auto sameName = [&](const auto& other) { return other->name_ == bundle->name_; };
    // Bundles without a name are not compared, so several of them can be open at once.
    if (!bundle->name_.empty() && std::ranges::any_of(openBundles, sameName)) {
        return nullptr;
    }
    openBundles.push_back(bundle);
    return bundle;
}

const std::vector<std::shared_ptr<Bundle>>& Bundle::AllOpen() {
    return openBundles;
}

void Bundle::Unload() {
    ForgetAll();
    // The archive goes before the bytes it may read from. The swap then releases their storage,
    // which `clear` need not do.
    archive_.reset();
    std::string().swap(bytes_);
    // Last, because this may be the only thing that still holds the bundle.
    std::erase_if(openBundles, [this](const auto& bundle) { return bundle.get() == this; });
}

std::optional<std::string> Bundle::ReadFile(const std::string& fileName) const {
    // An unloaded bundle and an unknown name both give -1 and end quietly; only an entry that is
    // found but cannot be read is logged.
    const zip_int64_t index = archive_ ? zip_name_locate(archive_.get(), fileName.c_str(), 0) : -1;
    if (index < 0) {
        return std::nullopt;
    }
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> entry(
        zip_fopen_index(archive_.get(), static_cast<zip_uint64_t>(index), 0), &zip_fclose);
    std::optional<std::string> bytes = entry ? ReadEntry(entry.get()) : std::nullopt;
    if (!bytes) {
        Log::Warning("[ASSET] {} in bundle {} is damaged", fileName, name_);
    }
    return bytes;
}

std::vector<std::string> Bundle::ListFiles(const std::string& prefix) const {
    std::vector<std::string> files;
    const zip_int64_t count = archive_ ? zip_get_num_entries(archive_.get(), 0) : 0;
    for (zip_int64_t index = 0; index < count; ++index) {
        const char* stored = zip_get_name(archive_.get(), static_cast<zip_uint64_t>(index), 0);
        const std::string_view name = stored != nullptr ? stored : "";
        // Names that end in a slash are folder entries. An empty prefix lets all the others
        // through.
        if (!name.empty() && name.starts_with(prefix) && !name.ends_with('/')) {
            files.emplace_back(name);
        }
    }
    return files;
}

}  // namespace Orvessa
