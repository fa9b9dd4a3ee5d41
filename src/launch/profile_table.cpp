/*
 * Holds the launch words that belong to each profile name. The test profiles start from the
 * production list and append options to it; HOME_TEST also replaces a value. The table is built on
 * the first call and then shared, so the reference stays good for the rest of the run.
 */
#include "launch/profile_table.hpp"

#include <algorithm>

#include "launch/profile.hpp"

namespace Orvessa::Keepwright {
namespace {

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

Words WithValue(Words words, std::string_view option, std::string_view value) {
    // `find` gives the option's place and +1 its value: in the list "-a", "1" the value of "-a"
    // has index 1. With the option missing the index is size + 1, which `at` refuses with an
    // exception.
    words.at(std::ranges::find(words, option) - words.begin() + 1) = value;
    return words;
}

}  // namespace

const OrderedMap<std::string, Words>& ProfileTable() {
    // Statics are set up in order, so both lists exist before the table copies them.
    static const Words PROD = ProductionWords();
    static const Words OVERLAY{"-zarnprofileoverlay", "1"};
    // Look-ups take a word's first occurrence. The 16 for "-zarncityn" therefore has to replace
    // production's 10, while the pairs that SKILL_WOW_TEST adds repeat values already there.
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

}  // namespace Orvessa::Keepwright
