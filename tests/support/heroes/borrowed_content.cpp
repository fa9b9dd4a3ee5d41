/*
 * Builds a folder of symbolic links to the generated content, and replaces links by real folders
 * and files only where a test makes a change. Every change goes through `Remove`, which opens up
 * the linked folders on the way, and every new file through `Write`. Copies of models are edited
 * as text inside the binary glTF file, whose lengths are then put right.
 */
#include "tests/support/heroes/borrowed_content.hpp"

#include <cstring>

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "core/files.hpp"
#include "core/strings.hpp"

namespace Orvessa::Testing {
namespace {

namespace fs = std::filesystem;

// Offsets in a binary glTF file.
constexpr std::size_t kFileLengthAt = 8;
constexpr std::size_t kJsonLengthAt = 12;
constexpr std::size_t kJsonAt = 20;

// Reads the generated content and not the borrowed folder, so copies never build on earlier
// changes.
std::string Generated(const std::string& name) {
    return Files::ReadText(ContentFolder() / name).value();
}

// Lengths in the format are 32-bit and little-endian, which is what this copy writes on a
// little-endian machine.
void PutLength(std::string& file, std::size_t at, std::size_t length) {
    const auto word = static_cast<std::uint32_t>(length);
    std::memcpy(&file[at], &word, sizeof word);
}

/// Makes a folder of links to what another one holds.
void LinkEntries(const fs::path& from, const fs::path& folder) {
    fs::create_directories(folder);
    for (const fs::directory_entry& entry : fs::directory_iterator(from)) {
        fs::create_symlink(entry.path(), folder / entry.path().filename());
    }
}

}  // namespace

BorrowedContent::BorrowedContent() {
    LinkEntries(ContentFolder(), root_);
}

void BorrowedContent::Write(const std::string& name, std::string_view bytes) const {
    // Writing through a link that is still there would overwrite the generated file.
    Remove(name);
    EXPECT_TRUE(Files::WriteText(root_ / name, bytes)) << name;
}

void BorrowedContent::Remove(const std::string& name) const {
    // Through a linked folder, the change would reach the generated content itself.
    fs::path folder = root_;
    // For "a/b/c.png", link `a` becomes a folder of links, then `b` inside it does, and at last
    // only the link to c.png goes.
    for (const fs::path& step : fs::path(name).parent_path()) {
        folder /= step;
        if (fs::is_symlink(folder)) {
            // Must be read before the link is removed. Removing a link leaves its target alone.
            const fs::path generated = fs::read_symlink(folder);
            fs::remove(folder);
            LinkEntries(generated, folder);
        }
    }
    fs::remove(root_ / name);
}

void BorrowedContent::Copy(const std::string& from, const std::string& to) const {
    Write(to, Generated(from));
}

void BorrowedContent::CopyModel(const std::string& from, const std::string& to,
                                const Renames& renames) const {
    Renames texts;
    for (const auto& [before, after] : renames) {
        // The key and both quotes are part of the match, so renaming "arm" leaves "forearm" and
        // "arm_l" as they are.
        texts[fmt::format(R"("name":"{}")", before)] = fmt::format(R"("name":"{}")", after);
    }
    CopyChanged(from, to, texts);
}

void BorrowedContent::TurnModel(const std::string& name, const std::string& node) const {
    const std::string start = fmt::format(R"("name":"{}","rotation":)", node);
    // Quaternions are stored as x, y, z, w: no rotation becomes half a turn about the y axis. The
    // match is textual, so a rotation spelt in another way fails the expectation.
    CopyChanged(name, name, {{start + "[0.0,-0.0,-0.0,1.0]", start + "[0.0,1.0,0.0,0.0]"}});
}

void BorrowedContent::CopyChanged(const std::string& from, const std::string& to,
                                  const Renames& texts) const {
    std::string file = Generated(from);
    std::uint32_t jsonLength = 0;
    std::memcpy(&jsonLength, &file[kJsonLengthAt], sizeof jsonLength);
    std::string json = file.substr(kJsonAt, jsonLength);
    for (const auto& [before, after] : texts) {
        EXPECT_TRUE(Strings::Contains(json, before)) << from << " has no " << before;
        json = Strings::Replace(json, before, after);
    }
    // Chunks must end on a multiple of 4 bytes, and JSON is padded with spaces: 101 bytes become
    // 104.
    json.resize((json.size() + 3) / 4 * 4, ' ');
    // Uses the old length to find the end of the old JSON; the binary chunk behind it moves along
    // unchanged.
    file.replace(kJsonAt, jsonLength, json);
    PutLength(file, kJsonLengthAt, json.size());
    PutLength(file, kFileLengthAt, file.size());
    Write(to, file);
}

}  // namespace Orvessa::Testing
