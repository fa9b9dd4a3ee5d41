// The version handshake.
#pragma once

#include <string>
#include <string_view>

#include "net/wire/accounts.hpp"
#include "services/build_info.hpp"

namespace Orvessa::Keepwright {

/// The program that this client is.
struct BuildInfo {
    std::string kind = "DEV";
    std::string commit = "editor";

    static BuildInfo From(const BuildValues& values);
};

/// After every connect the client says which build and data it runs, and the server says whether
/// they match its own. A mismatch shows a banner; the game goes on.
class ZarnVersion {
public:
    static constexpr RequestsID ID = RequestsID::VERSION;
    static constexpr int PROTOCOL = kProtocolVersion;
    static constexpr std::string_view DATA = kDataVersion;

    /// The fingerprint of the skill release table.
    static const std::string& MarkerHash();
    /// Reads the build's information, once.
    static const BuildInfo& LoadInfo();
    static const std::string& Kind() { return LoadInfo().kind; }
    static const std::string& Commit() { return LoadInfo().commit; }

    static void Send();
    static void OnPacket(Packet& packet);
    /// What the banner says; empty while the versions match.
    static std::string BannerText();

    /// The last answer, if `Checked`.
    static inline bool Checked = false;
    static inline bool Match = true;
    static inline bool Blocked = false;
    static inline int ServerProtocol = 0;
    static inline std::string ServerData;
    static inline std::string ServerMarker;
};

}  // namespace Orvessa::Keepwright
