/*
 * Works out the program's folder and keeps one data folder, which is chosen from the environment
 * on first use and can be replaced.
 */
#include "engine/platform/folders.hpp"

#include <cstdlib>

namespace Orvessa::Folders {
namespace {

namespace fs = std::filesystem;

fs::path FromEnvironment(const char* variable) {
    const char* value = std::getenv(variable);
    return value != nullptr ? value : "";
}

fs::path UserDataFolder() {
    const fs::path chosen = FromEnvironment("XDG_DATA_HOME");
    // Only an absolute XDG_DATA_HOME counts; a relative one gives way to the folder under HOME.
    return (chosen.is_absolute() ? chosen : FromEnvironment("HOME") / ".local/share") /
           "keepwright";
}

fs::path& TheDataFolder() {
    static fs::path folder = UserDataFolder();
    return folder;
}

}  // namespace

fs::path Program() {
    std::error_code error;
    return fs::read_symlink("/proc/self/exe", error).parent_path();
}

const fs::path& Data() {
    return TheDataFolder();
}

void SetData(const fs::path& folder) {
    // Made absolute now, so a later change of working directory does not move it.
    TheDataFolder() = fs::absolute(folder);
}

}  // namespace Orvessa::Folders
