// Books kept from the server's journal alone, to compare with what everyone really has.
#pragma once

#include <map>
#include <string>

#include "server/ledger/purse.hpp"

namespace Orvessa::Testing {

class Books {
public:
    /// By place, how much of everything: "bac", "knb", the key of a kind that stacks, or the key
    /// and the id of an item.
    using Contents = std::map<Keepwright::Server::Place, std::map<std::string, std::int64_t>>;

    /// Begins with what everyone has now.
    explicit Books(Keepwright::Server::Realm& realm);

    /// Goes on with its database, which another server has worked on meanwhile.
    void Reopen(Keepwright::Server::Realm& realm) { realm_ = &realm; }

    /// What everyone should have by the journal.
    const Contents& Expected();
    Contents Found();

private:
    std::string LabelOf(const std::string& key, std::int64_t item);
    void Move(Keepwright::Server::Place place, const std::string& label, std::int64_t amount);

    Keepwright::Server::Realm* realm_;
    Contents expected_;
    std::int64_t lastRow_ = 0;
};

}  // namespace Orvessa::Testing
