/*
 * Gives a test a scratch folder that lives as long as its object, and turns the paths that the
 * build defines as macros into functions.
 */
#include "tests/support/core/folders.hpp"

#include <cstdlib>
#include <stdexcept>
#include <string>

namespace Orvessa::Testing {

TemporaryFolder::TemporaryFolder() {
    std::string name = std::filesystem::temp_directory_path() / "keepwright-test-XXXXXX";
    // `mkdtemp` writes the real name over the six X's, so the path is taken from `name` only
    // afterwards.
    if (mkdtemp(name.data()) == nullptr) {
        throw std::runtime_error("cannot make a temporary folder");
    }
    path_ = name;
}

TemporaryFolder::~TemporaryFolder() {
    std::error_code ignored;
    // The overload with an error code reports a failure without throwing, which a destructor must
    // not do.
    std::filesystem::remove_all(path_, ignored);
}

std::filesystem::path ContentFolder() {
    return KEEPWRIGHT_CONTENT_DIR;
}

std::filesystem::path BuildFolder() {
    return ContentFolder().parent_path();
}

std::filesystem::path ServerTablesFolder() {
    return KEEPWRIGHT_SERVER_TABLES;
}

std::filesystem::path SavedTownsFolder() {
    return KEEPWRIGHT_SAVED_TOWNS;
}

}  // namespace Orvessa::Testing
