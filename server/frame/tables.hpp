// The numbers of the rules: the JSON files of server/tables/.
#pragma once

#include <any>
#include <filesystem>
#include <functional>
#include <map>
#include <string>

#include "data/json.hpp"

namespace Orvessa::Keepwright::Server {

class Tables {
public:
    explicit Tables(std::filesystem::path folder) : folder_(std::move(folder)) {}

    /// `<name>.json` as a RECORD or a list of them, read once. Throws when it is missing or
    /// damaged: ask for it when the topic is installed, and such a server does not start.
    template <class Table>
    const Table& Get(const std::string& name) {
        const auto parse = [](std::string_view text) { return Data::FromJson<Table>(text); };
        return std::any_cast<const Table&>(Find(name, parse));
    }

private:
    const std::any& Find(const std::string& name,
                         const std::function<std::any(std::string_view)>& parse);

    std::filesystem::path folder_;
    std::map<std::string, std::any> loaded_;
};

}  // namespace Orvessa::Keepwright::Server
