// The tables of the database, and how a database of an older server gets them.
#pragma once

#include <initializer_list>
#include <string>

#include "server/frame/database.hpp"

namespace Orvessa::Keepwright::Server {

/// Each topic lists every change to its tables as a step. A database notes how many of them it has
/// had, so an old one and a new one end up with the same tables.
class Schema {
public:
    explicit Schema(Database& db) : db_(db) {}

    /// Runs the steps that the database has not had yet. Only ever append to a topic's steps.
    /// Throws when the database has had more than these.
    void Add(const std::string& topic, std::initializer_list<Sql> steps);

    /// When every topic is added. Throws when the database knows another topic, or when a table
    /// has other columns than the steps give it.
    void Check();

private:
    Database& db_;
    Database model_;  ///< in memory: what the steps make of an empty database
};

}  // namespace Orvessa::Keepwright::Server
