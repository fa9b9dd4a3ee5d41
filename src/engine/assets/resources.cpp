/*
 * Serves assets from one folder on disk through a single process-wide source. ContentFolder
 * supplies only raw reads and listings; loading and keeping assets come from its base class. The
 * static calls share that one instance, which is built on first use.
 */
#include "engine/assets/resources.hpp"

#include "core/files.hpp"
#include "engine/assets/bundle.hpp"
#include "engine/platform/folders.hpp"

namespace Orvessa {
namespace {

namespace fs = std::filesystem;

class ContentFolder final : public ResourceSource {
public:
    const fs::path& Root() const { return root_; }

    void SetRoot(fs::path root) {
        root_ = std::move(root);
        // Assets and misses are kept by kind and path, without the root, so entries from the old
        // folder would answer for the new one.
        ForgetAll();
    }

private:
    std::optional<std::string> ReadFile(const std::string& fileName) const override {
        return Files::ReadText(root_ / fileName);
    }

    std::vector<std::string> ListFiles(const std::string& prefix) const override {
        std::vector<std::string> files;
        const fs::path folder = root_ / prefix;
        // With an error code, a folder that cannot be opened gives an end iterator, so a missing
        // one lists as empty instead of throwing.
        std::error_code error;
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(
                 folder, fs::directory_options::skip_permission_denied, error)) {
            if (entry.is_regular_file(error)) {
                // Names are relative to the root: prefix "ui/" and a file icons/ok.png below it
                // give "ui/icons/ok.png".
                files.push_back(prefix + entry.path().lexically_relative(folder).generic_string());
            }
        }
        return files;
    }

    fs::path root_ = Folders::Program().parent_path() / "content";
};

ContentFolder& TheContent() {
    static ContentFolder content;
    return content;
}

}  // namespace

ResourceSource& Resources::BuiltIn() {
    return TheContent();
}

const fs::path& Resources::Folder() {
    return TheContent().Root();
}

void Resources::SetFolder(fs::path folder) {
    TheContent().SetRoot(std::move(folder));
}

void Resources::UnloadUnused() {
    for (const std::shared_ptr<Bundle>& bundle : Bundle::AllOpen()) {
        bundle->UnloadUnused();
    }
    TheContent().UnloadUnused();
}

}  // namespace Orvessa
