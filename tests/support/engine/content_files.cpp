/*
 * Writes sets of files for tests, either as a temporary content folder that replaces the current
 * one or as a zip bundle.
 */
#include "tests/support/engine/content_files.hpp"

#include <gtest/gtest.h>
#include <zip.h>

#include "core/files.hpp"
#include "engine/assets/resources.hpp"

namespace Orvessa::Testing {

TemporaryContent::TemporaryContent(const FileSet& files) : previous_(Resources::Folder()) {
    for (const auto& [name, bytes] : files) {
        EXPECT_TRUE(Files::WriteText(folder / "content" / name, bytes)) << name;
    }
    Resources::SetFolder(folder / "content");
}

// The body runs before the members are destroyed, so the old folder is back in use before the
// temporary one is deleted.
TemporaryContent::~TemporaryContent() {
    Resources::SetFolder(previous_);
}

std::filesystem::path WriteBundle(const std::filesystem::path& file, const std::string& name,
                                  const FileSet& files) {
    // Truncating drops whatever archive was at that path, so old entries do not mix with the new.
    zip_t* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    zip_set_archive_comment(archive, name.data(), static_cast<zip_uint16_t>(name.size()));
    for (const auto& [fileName, bytes] : files) {
        // With 0 as the last argument libzip neither copies nor frees the bytes. It reads them in
        // `zip_close`, so `files` has to stay unchanged until then.
        zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
        zip_file_add(archive, fileName.c_str(), source, ZIP_FL_ENC_UTF_8);
    }
    EXPECT_EQ(zip_close(archive), 0) << file;
    return file;
}

}  // namespace Orvessa::Testing
