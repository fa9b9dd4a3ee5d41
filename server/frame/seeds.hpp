// Named starting situations, which tests and developers load with `--seed NAME`.
#pragma once

#include <functional>
#include <map>
#include <string>

namespace Orvessa::Keepwright::Server {

struct Realm;
class Schema;

class Seeds {
public:
    explicit Seeds(Realm& realm) : realm_(realm) {}

    static void AddSchema(Schema& schema);

    void Add(const std::string& name, std::function<void(Realm&)> plant);

    /// Does nothing when this database already has the seed, so one seed may plant another that it
    /// builds on. Throws for an unknown name.
    void Plant(const std::string& name);

private:
    Realm& realm_;
    std::map<std::string, std::function<void(Realm&)>> seeds_;
};

}  // namespace Orvessa::Keepwright::Server
