/*
 * Checks which errors and events the client reports to a web host, and in what form. A local HTTP
 * server on its own thread stores what it receives; the tests cause reports through log lines or
 * direct calls, then wait until enough have arrived. Both threads use the list of reports, so each
 * access holds the mutex.
 */
#include <mutex>
#include <thread>

#include <gmock/gmock.h>
#include <httplib.h>

#include "core/clock.hpp"
#include "session/telemetry/client_errors.hpp"
#include "session/telemetry/funnel.hpp"
#include "session/telemetry/report_host.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "tests/support/session/session_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using testing::HasSubstr;
using testing::StartsWith;
using testing::UnorderedElementsAre;

/// With a web host on this machine that keeps what it is sent.
class Telemetry : public SessionTest {
protected:
    Telemetry() {
        host_.Get("/ping.txt", [this](const httplib::Request& request, httplib::Response&) {
            const std::scoped_lock lock(mutex_);
            reports_.push_back(request.params.begin()->second);
        });
        // Binding comes first because it yields the port for the URL; Await then holds the test
        // back until the thread is serving.
        const int port = host_.bind_to_any_port("127.0.0.1");
        serving_ = std::jthread([this] { host_.listen_after_bind(); });
        Await([this] { return host_.is_running(); });
        ReportHost::Configured() = {.url = fmt::format("http://127.0.0.1:{}/ping.txt", port),
                                    .productionDomain = "game.example",
                                    .productionAddress = "127.0.0.1"};
        LaunchAgainst(1);
    }

    ~Telemetry() override {
        ReportHost::Configured() = {};
        // Makes listen_after_bind return, without which joining the thread would never end.
        // serving_ is declared last and so is destroyed first, while the host and the list it uses
        // still exist.
        host_.stop();
    }

    /// Waits for that many.
    std::vector<std::string> Reports(std::size_t count) {
        std::vector<std::string> reports;
        // Returns everything received so far, which can be more than was asked for; callers that
        // need an exact number check the size.
        Await([&] {
            const std::scoped_lock lock(mutex_);
            reports = reports_;
            return reports.size() >= count;
        });
        return reports;
    }

private:
    std::mutex mutex_;
    std::vector<std::string> reports_;
    httplib::Server host_;
    std::jthread serving_;
};

TEST_F(Telemetry, OnlyTheProductionServerIsReportedOn) {
    const std::pair<const char*, bool> cases[] = {
        {"eu.GAME.example:1", true}, {"127.0.0.1:1", true}, {"127.0.0.11:1", false}};
    for (const auto& [address, production] : cases) {
        LaunchWith({"-zarnserver", address});
        EXPECT_EQ(ZARN_Funnel::Prod(), production) << address;
    }
    ReportHost::Configured() = {};
    EXPECT_FALSE(ZARN_ClientErrors::Prod());
}

TEST_F(Telemetry, EachErrorIsReportedOnceEscapedAndUpToTheLimit) {
    ZARN_ClientErrors::Boot();
    Log::Warning("not an error");
    for (int i = 0; i < 30; ++i) {
        Log::Error("a|b \"c\"\x01 & d");
        // Logs from another thread, joined at once so that the errors keep their order.
        std::jthread([=] { Log::Error("error {}", i); }).join();
    }
    EXPECT_THAT(Reports(1).at(0), StartsWith(R"({"k":"Error","m":"a|b \"c\"\u0001 & d","st":)"));

    for (std::size_t sent = 2; sent <= ZARN_ClientErrors::MAX_PER_SESSION; ++sent) {
        // Reports leave one at a time: each 2.02 s let exactly one more go.
        RunFor(2.02f);
        ASSERT_EQ(Reports(sent).size(), sent);
    }
    EXPECT_THAT(Reports(25).back(), HasSubstr(R"("m":"error 23")"));
    // There are 31 different errors, the repeated one and 30 numbered from 0. The 25 sent end with
    // "error 23", which leaves 24 to 29, six in all, as dropped.
    EXPECT_THAT(Reports(25).back(), HasSubstr(R"("n":25,"drop":6})"));
}

TEST_F(Telemetry, AnErrorDoesNotTellThePlayersLogin) {
    ::setenv("HOME", "/home/anna.nguyen", /*overwrite=*/1);
    // The last part of HOME is replaced by ~ in other paths too, as under /media.
    ZARN_ClientErrors::Boot();
    Log::Error("no /home/anna.nguyen/a.png, nor /media/anna.nguyen/disk/a.png");
    EXPECT_THAT(Reports(1).at(0), HasSubstr(R"("m":"no /home/~/a.png, nor /media/~/disk/a.png")"));
}

TEST_F(Telemetry, EventsComeFromLogLinesAndRepeatsAreDropped) {
    ZARN_Funnel::Boot();
    Log::Info("[ZARN_TOWER] op 1");
    Log::Info("[ZARN_TOWER] op 2");
    // The value is trimmed, its double quote becomes a single one and its backslash is escaped.
    Log::Info("[ZARN_RESULT] THANG 3 sao | loai  a\"b\\ ");
    Log::Info("[MP] gui JOIN 'x@bf'");
    for (const char* code : {"2:A", "2:A", "2:B"}) {
        ZARN_Funnel::Ev("auth_fail", code);
    }
    // Six are start, one tower for two lines, battle_win, mp_join and two different auth_fail. The
    // clock moves only after they are in, and adds "alive".
    Reports(6);
    Clock::Advance(301);

    const auto event = [](const char* name, const char* value) {
        return StartsWith(fmt::format(R"({{"ev":"{}","v":"{}","acc":0,"sid":")", name, value));
    };
    EXPECT_THAT(Reports(7),
                UnorderedElementsAre(event("start", ""), event("tower", ""),
                                     event("battle_win", R"(a'b\\)"), event("mp_join", "trandia"),
                                     event("auth_fail", "2:A"), event("auth_fail", "2:B"),
                                     event("alive", "5m")));
}

}  // namespace
}  // namespace Orvessa::Testing
