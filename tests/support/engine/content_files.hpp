#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "tests/support/core/folders.hpp"

namespace Orvessa::Testing {

/// File names, with their extensions, and their bytes.
using FileSet = std::map<std::string, std::string>;

/// Makes these files the built-in content for as long as it lives.
class TemporaryContent {
public:
    explicit TemporaryContent(const FileSet& files);
    ~TemporaryContent();

    /// The content is its subfolder "content".
    TemporaryFolder folder;

private:
    std::filesystem::path previous_;
};

/// Packs the files as a bundle of that name, and gives `file` back.
std::filesystem::path WriteBundle(const std::filesystem::path& file, const std::string& name,
                                  const FileSet& files);

}  // namespace Orvessa::Testing
