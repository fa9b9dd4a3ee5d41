// For the branches whose art the generator does not make.
#pragma once

#include <map>
#include <string>

#include "tests/support/engine/content_files.hpp"

namespace Orvessa::Testing {

/// The generated content, in which a test may add, replace and remove files. A file that has been
/// asked for is not looked at again, so change it first. Names have their extensions.
class BorrowedContent {
public:
    /// Old names and new ones, of a model's nodes, meshes and clips.
    using Renames = std::map<std::string, std::string>;

    BorrowedContent();

    void Write(const std::string& name, std::string_view bytes) const;
    void Remove(const std::string& name) const;
    /// From the generated content, whatever has been put in its place here.
    void Copy(const std::string& from, const std::string& to) const;
    void CopyModel(const std::string& from, const std::string& to, const Renames& renames) const;
    /// Turns one of its nodes about, with all that hangs on it.
    void TurnModel(const std::string& name, const std::string& node) const;

private:
    void CopyChanged(const std::string& from, const std::string& to, const Renames& texts) const;

    TemporaryContent content_{{}};
    const std::filesystem::path root_ = content_.folder / "content";
};

}  // namespace Orvessa::Testing
