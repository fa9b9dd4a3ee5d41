/*
 * Reads a table's file when it is first asked for and keeps the parsed value under its name.
 */
#include "server/frame/tables.hpp"

#include <stdexcept>

#include <fmt/format.h>

#include "core/files.hpp"

namespace Orvessa::Keepwright::Server {

const std::any& Tables::Find(const std::string& name,
                             const std::function<std::any(std::string_view)>& parse) {
    if (const auto found = loaded_.find(name); found != loaded_.end()) {
        return found->second;
    }
    const std::filesystem::path file = folder_ / (name + ".json");
    const auto text = Files::ReadText(file);
    if (!text) {
        throw std::runtime_error(fmt::format("cannot read {}", file.string()));
    }
    try {
        // Stored only if parse succeeds, so a damaged file is read again next time. Entries of a
        // std::map do not move, so references given out earlier stay valid.
        return loaded_.emplace(name, parse(*text)).first->second;
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("{}: {}", file.string(), error.what()));
    }
}

}  // namespace Orvessa::Keepwright::Server
