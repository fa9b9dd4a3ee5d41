/*
 * Keeps functions by name and runs each at most once per database, with planted_seeds as the
 * record of what has been run.
 */
#include "server/frame/seeds.hpp"

#include <stdexcept>

#include <fmt/format.h>

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void Seeds::AddSchema(Schema& schema) {
    schema.Add("seeds", {"CREATE TABLE IF NOT EXISTS planted_seeds (name TEXT PRIMARY KEY)"});
}

void Seeds::Add(const std::string& name, std::function<void(Realm&)> plant) {
    if (!seeds_.emplace(name, std::move(plant)).second) {
        throw std::logic_error(fmt::format("two seeds are named '{}'", name));
    }
}

void Seeds::Plant(const std::string& name) {
    const auto seed = seeds_.find(name);
    if (seed == seeds_.end()) {
        std::string known;
        for (const auto& entry : seeds_) {
            known += " " + entry.first;
        }
        throw std::runtime_error(fmt::format("no seed is named '{}'; there are:{}", name, known));
    }
    // The name is noted before the seed runs, so seeds that plant each other do not go round in
    // circles: the second insert changes no row.
    if (realm_.db.Run("INSERT OR IGNORE INTO planted_seeds VALUES (?)", name) > 0) {
        seed->second(realm_);
    }
}

}  // namespace Orvessa::Keepwright::Server
