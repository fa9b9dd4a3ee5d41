// keepwright-content FAMILY FOLDER [LIST]: writes one family of stand-in content.
// keepwright-content --sheet SHEET.png PICTURE.png...: lays pictures out on a contact sheet.

#include <algorithm>
#include <cstdio>

#include <fmt/format.h>

#include "content/generator/families.hpp"
#include "content/generator/kit/paint/sprite.hpp"
#include "core/files.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright::Content {
namespace {

/// Removes what the last run wrote and this one did not, then lists this run's files.
void UpdateList(const std::filesystem::path& list, const std::filesystem::path& folder,
                const Output& output) {
    for (const std::string& path : Strings::Words(Files::ReadText(list).value_or(""), "\n")) {
        if (!output.Paths().contains(path)) {
            std::filesystem::remove(folder / path);
        }
    }
    if (!Files::WriteText(list, fmt::format("{}\n", fmt::join(output.Paths(), "\n")))) {
        throw std::runtime_error("cannot write " + list.string());
    }
}

void WriteContactSheet(const std::filesystem::path& sheet,
                       const std::vector<std::filesystem::path>& pictures) {
    Output(std::filesystem::absolute(sheet).parent_path())
        .Write(sheet.filename(), Paint::EncodePng(Paint::ContactSheet(pictures)));
}

int PrintUsage() {
    fmt::print(stderr,
               "usage: keepwright-content FAMILY FOLDER [LIST]\n"
               "       keepwright-content --sheet SHEET.png PICTURE.png...\nfamilies:");
    for (const Family& family : Families()) {
        fmt::print(stderr, " {}", family.name);
    }
    fmt::print(stderr, "\n");
    return 2;
}

int Run(const std::vector<std::string>& words) {
    if (words.size() > 2 && words[0] == "--sheet") {
        WriteContactSheet(words[1], {words.begin() + 2, words.end()});
        return 0;
    }
    if (words.size() < 2 || words.size() > 3) {
        return PrintUsage();
    }
    const std::vector<Family> families = Families();
    const auto family = std::ranges::find(families, words[0], &Family::name);
    if (family == families.end()) {
        return PrintUsage();
    }
    Output output(words[1]);
    family->generate(output);
    if (words.size() == 3) {
        UpdateList(words[2], words[1], output);
    }
    return 0;
}

}  // namespace
}  // namespace Orvessa::Keepwright::Content

int main(int argc, char** argv) {
    try {
        return Orvessa::Keepwright::Content::Run({argv + 1, argv + argc});
    } catch (const std::exception& error) {
        fmt::print(stderr, "keepwright-content: {}\n", error.what());
        return 1;
    }
}

/// Read by the leak sanitizer: the font library under Cairo never frees its configuration.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig.so";
}
