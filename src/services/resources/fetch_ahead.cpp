#include "services/resources/fetch_ahead.hpp"

#include "core/numbers.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright::FetchAhead {
namespace {

void Collect(const std::vector<std::string>& names, std::set<std::string>& seen,
             std::vector<std::string>& want) {
    for (const std::string& name : names) {
        if (seen.insert(name).second && ZARN_Res::UrlOf(name)) {
            Collect(ZARN_Res::DepsOf(name), seen, want);
            want.push_back(name);
        }
    }
}

}  // namespace

std::vector<std::string> WithDependencies(const std::vector<std::string>& names) {
    std::set<std::string> seen;
    std::vector<std::string> want;
    Collect(names, seen, want);
    return want;
}

Steps ForEach(Handle<Component> owner, std::vector<std::string> names, int atOnce,
              std::function<Steps(std::string name)> fetch) {
    std::vector<RunningSteps> live;
    const auto countLive = [&] {
        std::erase_if(live, [](const RunningSteps& steps) { return !steps.IsRunning(); });
        return Count(live);
    };
    for (const std::string& name : names) {
        co_await Until([&] { return countLive() < atOnce; });
        live.push_back(owner->Run(fetch(name)));
    }
    co_await Until([&] { return countLive() == 0; });
}

}  // namespace Orvessa::Keepwright::FetchAhead
