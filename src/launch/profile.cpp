#include "launch/profile.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/folders.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "launch/profile_overlay.hpp"
#include "launch/profile_table.hpp"

namespace Orvessa::Keepwright {
namespace {

struct Launch {
    Words _args;
    std::string _name;
    bool _missing = false;
};

std::optional<Launch> launch;

/// Shows the profile's name on screen.
constexpr OnWhenOne ShowsOverlay{"-zarnprofileoverlay"};

Launch Merge() {
    Words words = Application::Arguments();
    std::ranges::copy(WordsOfPlatform(Platform(), Folders::Data()), std::back_inserter(words));

    std::string name = WordAfterLast(words, "-zarnprofile").value_or("");
    if (name.empty()) {
        name = ZARN_Profile::PRODUCTION;
    }
    std::ranges::copy(ZARN_Profile::FlagsOf(name), std::back_inserter(words));
    const bool missing = name != "NONE" && !ProfileTable().Contains(name);
    return {._args = std::move(words), ._name = std::move(name), ._missing = missing};
}

const Launch& TheLaunch() {
    if (!launch) {
        launch = Merge();
    }
    return *launch;
}

}  // namespace

const Words& ZARN_Profile::Args() {
    return TheLaunch()._args;
}

const std::string& ZARN_Profile::Name() {
    return TheLaunch()._name;
}

bool ZARN_Profile::Missing() {
    return TheLaunch()._missing;
}

Words ZARN_Profile::Names() {
    Words names;
    for (const auto& [name, words] : ProfileTable()) {
        names.push_back(name);
    }
    return names;
}

Words ZARN_Profile::FlagsOf(const std::string& profile) {
    return ProfileTable().ValueOr(profile);
}

bool ZARN_Profile::Has(std::string_view word) {
    return std::ranges::find(Args(), word) != Args().end();
}

std::string ZARN_Profile::Val(std::string_view key) {
    return ZARN_Device::Arg(key, "0");
}

std::string ZARN_Profile::Line() {
    // By their words: the layers declare these options in modules above this one.
    const bool sects3d = Has("-zarnorig3d") && Val("-zarnsectprod") == "1";
    const bool legacy = !ZARN_Device::Prod() && !ZARN_Device::TestMode();
    return fmt::format(
        "[PROFILE] PROFILE={}{} SECT3D={:d} WORLD3D={} HOME3D={} CITYLIFE={} NPC3D={} VFX3D={}"
        " DIRECT_CONTROL={} LEGACY_FALLBACK={:d}",
        Name(), Missing() ? "(KHONG TON TAI)" : "", sects3d, Val("-zarnworld3d"),
        Val("-zarnhome3d"), Val("-zarncitylife"), Val("-zarnnpc3d"), Val("-zarntvvfx3d"),
        Val("-zarnagency"), legacy);
}

void ZARN_Profile::Boot() {
    Log::Info("{}", Line());
    if (Missing()) {
        Log::Error(
            "[PROFILE] profile '{}' KHONG TON TAI trong ZARN_ProductionProfile"
            " -> chi dung co dong lenh (khong am tham ve 2D)",
            Name());
    }
    if (ShowsOverlay()) {
        ZARN_ProfileOverlay::Show();
    }
}

void ZARN_Profile::RequiredFail(std::string_view feature, std::string_view why) {
    Log::Error("[PROFILE][LOI] {} can {} nhung: {}", Name(), feature, why);
}

void ZARN_Profile::Forget() {
    launch.reset();
}

}  // namespace Orvessa::Keepwright
