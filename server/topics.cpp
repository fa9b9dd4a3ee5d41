#include "server/topics.hpp"

#include "server/accounts/install.hpp"

namespace Orvessa::Keepwright::Server {

std::vector<Topic> AllTopics() {
    return {
        InstallAccounts,
    };
}

}  // namespace Orvessa::Keepwright::Server
