#pragma once

#include <functional>
#include <optional>

#include "services/patch/content_store.hpp"
#include "services/patch/patch_screen.hpp"

namespace Orvessa::Keepwright {

/// Brings the content up to date before the game connects. Whatever goes wrong, the game starts
/// with the content that it had.
class ZARN_Patch : public Component {
public:
    /// Calls `continuation` exactly once; at once when no content server is set.
    static void Begin(std::function<void()> continuation);

private:
    struct Plan {
        std::vector<BundleInfo> needed;
        int reused = 0;
        std::int64_t total = 0;     ///< bytes to download
        std::int64_t finished = 0;  ///< bytes of the bundles stored so far
    };

    Steps RunThen(std::function<void()> continuation);
    Steps BringUpToDate();
    StepsOf<Manifest> FetchManifest();
    Steps UpdateTo(Manifest remote, float began);
    Steps StreamFromWeb(Manifest remote);
    void MakePlan(const Manifest& remote);
    StepsOf<bool> DownloadAll();
    StepsOf<bool> DownloadUntilStored(BundleInfo bundle);
    void ShowProgress(std::int64_t partBytes);

    std::string base_;
    std::optional<Manifest> active_;
    Handle<PatchScreen> screen_;
    Plan plan_;
};

}  // namespace Orvessa::Keepwright
