#include "data/release_table.hpp"
#include "net/wire/versions.hpp"
#include "server/accounts/handlers.hpp"

namespace Orvessa::Keepwright::Server {

void HandleVersion(Request& request) {
    const int protocol = request.packet.ReadInt();
    const std::string data = request.packet.ReadString();
    const std::string fingerprint = request.packet.ReadString();
    const std::string buildKind = request.packet.ReadString();

    const std::string ownFingerprint = ZarnReleaseTable::Fingerprint();
    const bool match =
        protocol == kProtocolVersion && data == kDataVersion && fingerprint == ownFingerprint;
    // A developer is only warned; any other build is told to update.
    const bool blocked = !match && buildKind != "DEV";
    request.Answer(match, blocked, kProtocolVersion, kDataVersion, ownFingerprint);
}

}  // namespace Orvessa::Keepwright::Server
