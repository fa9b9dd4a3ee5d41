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

    /// Most seeds shape the player's account. One of the world is planted once, whoever plays.
    enum class Of { Player, World };

    void Add(const std::string& name, std::function<void(Realm&)> plant, Of whom = Of::Player);

    /// Does nothing when this database already has the seed, so one seed may plant another that it
    /// builds on. "partner:NAME" shapes the account of the seed "partner" instead of the player's.
    /// Throws for an unknown name.
    void Plant(const std::string& name);

    bool IsPlanted(const std::string& name) const;

    /// The seed of the account that is shaped now.
    const std::string& Player() const { return player_; }

private:
    struct Seed {
        std::function<void(Realm&)> plant;
        Of whom = Of::Player;
    };

    std::string KeyOf(const std::string& name) const;

    Realm& realm_;
    std::map<std::string, Seed> seeds_;
    std::string player_ = "player";
};

}  // namespace Orvessa::Keepwright::Server
