/*
 * Reads where reports go from a resource, tells whether the game server is the production one, and
 * sends escaped texts as GET queries. The settings load on first use and are shared from then on,
 * so the production test and the sender see the same values.
 */
#include "session/telemetry/report_host.hpp"

#include <cctype>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/json.hpp"
#include "engine/assets/text_asset.hpp"
#include "launch/device.hpp"
#include "services/http_request.hpp"
#include "services/resources/res.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright::ReportHost {
namespace {

constexpr int kTimeoutSeconds = 10;

Settings LoadSettings() {
    Settings settings;
    if (const Ref<TextAsset> asset = ZARN_Res::Load<TextAsset>("ZARN_REPORTS")) {
        Guarded([&] { settings = Data::FromJson<Settings>(asset->text); });
    }
    return settings;
}

// Turns bytes other than letters and digits into a percent sign and two hex digits: "a b" gives
// "a%20b". Bytes are unsigned because isalnum is undefined for negative values.
std::string QueryValue(std::string_view text) {
    std::string escaped;
    for (const unsigned char byte : text) {
        if (std::isalnum(byte) != 0) {
            escaped += static_cast<char>(byte);
        } else {
            escaped += fmt::format("%{:02X}", byte);
        }
    }
    return escaped;
}

}  // namespace

Settings& Configured() {
    static Settings settings = LoadSettings();
    return settings;
}

bool Prod() {
    const Settings& settings = Configured();
    if (settings.url.empty()) {
        return false;
    }
    const std::string host = ZARN_ServerAddr::Ip("");
    const std::string domain = Unicode::ToLower(settings.productionDomain);
    // An empty domain would be found in every host, so it must not count as a match.
    return (!domain.empty() && Strings::Contains(Unicode::ToLower(host), domain)) ||
           (!host.empty() && host == settings.productionAddress);
}

// Parameters are taken by value because the coroutine may outlive its caller's strings. `more` is
// appended unescaped, so the caller must escape it.
Steps Send(std::string key, std::string text, std::string more) {
    HttpRequest request(
        {.url = fmt::format("{}?{}={}{}", Configured().url, key, QueryValue(text), more),
         .timeoutSeconds = kTimeoutSeconds});
    co_await Until([&] { return request.IsDone(); });
}

std::int64_t AccountId() {
    return Player::instanse ? Player::instanse->data.id : 0;
}

}  // namespace Orvessa::Keepwright::ReportHost
