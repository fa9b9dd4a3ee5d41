/*
 * Builds the list of launch words once and answers look-ups from it. `Merge` joins the command
 * line, the platform's words and the chosen profile's words; `TheLaunch` keeps the result until
 * `Forget`, and the accessors read it from there. `Boot` logs the summary, reports an unknown
 * profile and may add the on-screen label. The cached state has no lock, and references from
 * `Args` and `Name` end with `Forget`.
 */
#include "launch/profile.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "core/ordered_map.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/folders.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/component.hpp"
#include "engine/scene/node.hpp"
#include "engine/text/overlay.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

struct Launch {
    Words _args;
    std::string _name;
    bool _missing = false;
};

/// An option a line. The three without a value are only tested for presence.
Words ProductionWords() {
    // clang-format off
    return {
        "-zarnprod",
        "-zarnsectprod", "1",
        "-zarnorigtl",
        "-zarnorigver", "quoril",
        "-zarnorig3d",
        "-zarn3dwpn", "quoril",
        "-zarn3dfx", "0",
        "-zarn3dnative", "1",
        "-zarn3dinertia", "0",
        "-zarnrollin", "0.15",
        "-zarnrollout", "0.30",
        "-zarntrailmode", "2",
        "-zarncoreseq", "C:7.4-31.4#17:0.065~13^20.2",
        "-zarn3dmodular", "1",
        "-zarnvslayers", "trail,contact,react,audio",
        "-zarnefkseal", "1",
        "-zarnagency", "1",
        "-zarn3dmx", "1",
        "-zarnmxaccent", "A",
        "-zarnmxdefer", "1",
        "-zarnsk24", "1",
        "-zarnsk24t", "2",
        "-zarnsk24roll", "65",
        "-zarnaudio2", "1",
        "-zarnworld3d", "1",
        "-zarnhome3d", "1",
        "-zarncitylife", "1",
        "-zarncityn", "10",
        "-zarnnpc3d", "1",
        "-zarntvq", "1",
        "-zarntvvfx3d", "1",
        "-zarnbench", "1",
        "-zarnnmmotion2", "1",
        "-zarnworldreact", "1",
        "-zarnpost", "1",
        "-zarncine", "1",
        "-zarnlightpool", "1",
        "-zarnshadow", "1",
        "-zarnefknc", "sk1,nm96,dm72,dt6m",
    };
    // clang-format on
}

Words Joined(std::initializer_list<Words> lists) {
    Words joined;
    for (const Words& list : lists) {
        joined.insert(joined.end(), list.begin(), list.end());
    }
    return joined;
}

// Takes its own copy, so the caller's list stays as it was. The option must be there with a word
// after it; otherwise the index passes the end and `at` throws.
Words WithValue(Words words, std::string_view option, std::string_view value) {
    words.at(std::ranges::find(words, option) - words.begin() + 1) = value;
    return words;
}

/// The words of each named launch profile.
const OrderedMap<std::string, Words>& ProfileTable() {
    // PROD and OVERLAY come first because the table's entries are built from them. An appended
    // option cannot override one in PROD, as look-ups take the first: HOME_TEST replaces the 10
    // after "-zarncityn" with 16 instead of adding a second pair.
    static const Words PROD = ProductionWords();
    static const Words OVERLAY{"-zarnprofileoverlay", "1"};
    static const OrderedMap<std::string, Words> PROFILES{
        {std::string(ZARN_Profile::PRODUCTION), PROD},
        {"LEGACY_2D", OVERLAY},
        {"WORLD_TEST", Joined({PROD, OVERLAY, {"-zarnw3ddebug", "1"}})},
        {"HOME_TEST", Joined({WithValue(PROD, "-zarncityn", "16"), OVERLAY})},
        {"VFX_TEST", Joined({PROD, OVERLAY, {"-zarntvvfxlod", "full"}})},
        {"SKILL_WOW_TEST", Joined({PROD, OVERLAY, {"-zarnbench", "1", "-zarnnmmotion2", "1"}})},
    };
    return PROFILES;
}

// Must not call `Args`, `Has` or an option: `launch` is still empty here, so `TheLaunch` would
// call `Merge` again without end. `FlagsOf` reads just the table.
Launch Merge() {
    Words words = Application::Arguments();
    std::ranges::copy(WordsOfPlatform(Platform(), Folders::Data()), std::back_inserter(words));

    // The last "-zarnprofile" wins, so for the name the platform's words beat the command line,
    // though look-ups of other options take the first.
    std::string name = WordAfterLast(words, "-zarnprofile").value_or("");
    if (name.empty()) {
        name = ZARN_Profile::PRODUCTION;
    }
    // Appended last, the profile fills in what was not given: with HOME_TEST and "-zarncityn 5"
    // the list holds 5 before 16, and a look-up yields 5.
    std::ranges::copy(ZARN_Profile::FlagsOf(name), std::back_inserter(words));
    // Worked out before `name` is moved from. "NONE" adds no words and is still a valid choice.
    const bool missing = name != "NONE" && !ProfileTable().Contains(name);
    return {._args = std::move(words), ._name = std::move(name), ._missing = missing};
}

std::optional<Launch> launch;

const Launch& TheLaunch() {
    if (!launch) {
        launch = Merge();
    }
    return *launch;
}

/// Shows the profile's name on screen.
constexpr OnWhenOne ShowsOverlay{"-zarnprofileoverlay"};

/// The gold label in the top left corner that names the launch profile.
class ZARN_ProfileOverlay : public Component {
public:
    /// Shows it for the rest of the run.
    static void Show();

private:
    void LateUpdate() override;

    int fontSize_ = 0;  ///< chosen when it is first drawn
};

constexpr int kDepth = -20000;
constexpr int kLinesOnScreen = 60;
constexpr int kSmallestFont = 12;
constexpr Rect kLabelArea{.x = 8, .y = 4, .width = 600, .height = 40};
constexpr Rect kShadowArea{.x = 9, .y = 5, .width = 600, .height = 40};
constexpr Color kGold{1, 0.85f, 0.3f, 1};
constexpr Color kShadow{0, 0, 0, 0.7f};

void ZARN_ProfileOverlay::Show() {
    const Handle<Node> node = Node::Create("~ZARN_ProfileOverlay");
    node->KeepAcrossScenes();
    node->Add<ZARN_ProfileOverlay>();
}

void ZARN_ProfileOverlay::LateUpdate() {
    // Zero means not chosen yet. A height of 1080 gives 18 and one of 600 gives 12, as 10 is below
    // the smallest; a later change of height has no effect.
    if (fontSize_ == 0) {
        fontSize_ = std::max(kSmallestFont, Screen::Height() / kLinesOnScreen);
    }
    const std::string text = "BUILD PROFILE: " + ZARN_Profile::Name();
    const auto size = static_cast<float>(fontSize_);
    const Overlay overlay(kDepth);
    // The shadow is drawn first, one unit to the right and down, so that the gold text lies over
    // it.
    overlay.Label(kShadowArea, text, {.size = size, .bold = true, .color = kShadow});
    overlay.Label(kLabelArea, text, {.size = size, .bold = true, .color = kGold});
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
    // "NONE" is not among them, though it may be chosen.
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
    // The run goes on with the given words alone, since an unknown name adds none.
    if (Missing()) {
        Log::Error(
            "[PROFILE] profile '{}' KHONG TON TAI trong ZARN_ProductionProfile"
            " -> chi dung co dong lenh (khong am tham ve 2D)",
            Name());
    }
    // The named profiles other than production hold "-zarnprofileoverlay 1" and so turn this on; a
    // given 0 comes first in the list and hides the label.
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
