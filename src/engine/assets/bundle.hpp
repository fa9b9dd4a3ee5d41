#pragma once

#include <filesystem>

#include "engine/assets/resource_source.hpp"

struct zip;

namespace Orvessa {

/// A zip of ordinary content files. The archive's comment is the bundle's name, and only one
/// bundle of a name can be open. It stays open until `Unload`, whoever holds it.
class Bundle final : public ResourceSource {
public:
    /// Both give null when it is no zip, or when a bundle of its name is open already.
    static std::shared_ptr<Bundle> OpenFile(const std::filesystem::path& file);
    static std::shared_ptr<Bundle> OpenBytes(std::string bytes);

    /// In the order they were opened.
    static const std::vector<std::shared_ptr<Bundle>>& AllOpen();

    const std::string& Name() const { return name_; }

    /// Closes the archive. Assets already taken from it stay alive.
    void Unload();

private:
    struct CloseArchive {
        void operator()(zip* archive) const;
    };

    static std::shared_ptr<Bundle> Admit(std::shared_ptr<Bundle> bundle);

    std::optional<std::string> ReadFile(const std::string& fileName) const override;
    std::vector<std::string> ListFiles(const std::string& prefix) const override;

    std::string name_;
    std::string bytes_;  ///< what an archive opened from memory reads from
    std::unique_ptr<zip, CloseArchive> archive_;
};

}  // namespace Orvessa
