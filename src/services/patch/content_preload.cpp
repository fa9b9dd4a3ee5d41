/*
 * Fetches the bundles a manifest wants ahead of time, with their dependencies, a few at once, and
 * registers each with the resource loader. The version must already be active, since the loader
 * supplies the URLs. A bundle that fails is logged and the others continue.
 */
#include "services/patch/content_preload.hpp"

#include "core/format.hpp"
#include "engine/scene/time.hpp"
#include "services/resources/fetch_ahead.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kFetchesAtOnce = 4;

}  // namespace

Steps Preload(Manifest manifest, Handle<PatchScreen> screen) {
    if (manifest.preload.empty()) {
        co_return;
    }
    std::map<std::string, std::int64_t> sizes;
    for (const BundleInfo& bundle : manifest.bundles) {
        sizes[bundle.name] = bundle.size;
    }
    const std::vector<std::string> wanted = FetchAhead::WithDependencies(manifest.preload);
    std::int64_t total = 0;
    for (const std::string& name : wanted) {
        // A name that the manifest does not list counts as 0 bytes.
        total += sizes[name];
    }

    int opened = 0;
    std::int64_t done = 0;
    const auto fetch = [&](std::string name) {
        // Holds its own copy of `name`, because it runs after `fetch` has returned. The counters
        // are references, valid since the loop is awaited below.
        const auto arrived = [&, name](const std::shared_ptr<Bundle>& bundle, std::int64_t) {
            ZARN_Res::Register(name, bundle);
            if (bundle) {
                ++opened;
            } else {
                Log::Warning("[PATCH] preload loi {}", name);
            }
            // Failures count as well, so the bar still reaches its end.
            done += sizes[name];
            screen->Progress(done, total, Mb(done) + " / " + Mb(total));
        };
        return ZARN_Res::FetchAsync(ZARN_Res::UrlOf(name).value(), arrived, name);
    };

    const float began = Time::Real();
    screen->Say("Đang tải nội dung làng...", "0 / " + Mb(total));
    co_await FetchAhead::ForEach(screen, wanted, kFetchesAtOnce, fetch);
    Log::Info("[PATCH] preload lang: {}/{} goi {} trong {} s (loi {})", opened, wanted.size(),
              Mb(total), Format::Number(Time::Real() - began, "0.0"), Count(wanted) - opened);
}

}  // namespace Orvessa::Keepwright
