#include "data/release_table.hpp"
#include "net/wire/accounts.hpp"
#include "server/accounts/handlers.hpp"

namespace Orvessa::Keepwright::Server {

void HandleVersion(Request& request) {
    const auto client = ReadLayout<VersionRequest>(request.packet);
    VersionAnswer own{.marker = ZarnReleaseTable::Fingerprint()};
    own.match =
        client.protocol == own.protocol && client.data == own.data && client.marker == own.marker;
    // A developer is only warned; any other build is told to update.
    own.blocked = !own.match && client.build != "DEV";
    request.Answer(own);
}

}  // namespace Orvessa::Keepwright::Server
