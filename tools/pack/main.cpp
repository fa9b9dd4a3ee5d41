// keepwright-pack: makes signing keys and content updates. See docs/services.md.
#include <fmt/format.h>

#include "core/parse.hpp"
#include "services/patch/patch_site.hpp"
#include "tools/pack/packer.hpp"

// The try block spans the whole function, so a failure in Packer ends as one line on stderr and
// exit code 1. Wrong usage gives 2 and success 0.
int main(int count, char** arguments) try {
    using namespace Orvessa;
    using namespace Orvessa::Keepwright;
    const std::vector<std::string> words(arguments + 1, arguments + count);
    if (words.size() == 3 && words[0] == "keys") {
        Packer::MakeKeys(words[1], words[2]);
        return 0;
    }
    // A version that is not a number fails this test and falls through to the usage text.
    if ((words.size() == 5 || words.size() == 6) && words[0] == "pack" && Parse::Int(words[4])) {
        const std::string platform = words.size() == 6 ? words[5] : PatchSite::Platform();
        const std::filesystem::path site = std::filesystem::path(words[2]) / platform;
        Manifest manifest = Packer::Pack(words[1], site);
        // Pack leaves the version and platform unset. They must be filled in before Publish,
        // because it signs the manifest as it stands.
        manifest.content_version = *Parse::Int(words[4]);
        manifest.platform = platform;
        Packer::Publish(manifest, site, words[3]);
        return 0;
    }
    fmt::print(stderr,
               "usage: keepwright-pack keys PRIVATE.pem ZARN_PATCH_PUBKEY.xml\n"
               "       keepwright-pack pack SOURCE SITE PRIVATE.pem VERSION [PLATFORM]\n");
    return 2;
} catch (const std::exception& error) {
    fmt::print(stderr, "keepwright-pack: {}\n", error.what());
    return 1;
}
