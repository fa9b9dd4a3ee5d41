/*
 * Checks the small services round the launch: reading options, the identity of the device, the
 * server address and the freeing of what a node owns. The tests share global state, namely the
 * launch words, the preferences, Platform() and the loadText hook. The fixture keeps the
 * preferences in a temporary folder and puts the last three back when it ends.
 */
#include <gtest/gtest.h>

#include "core/files.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/preferences.hpp"
#include "launch/device.hpp"
#include "launch/free_on_destroy.hpp"
#include "launch/hooks.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::LaunchWith;

class Shell : public Testing::SceneTest {
protected:
    Shell() { Preferences::Open(data / "preferences.json"); }
    ~Shell() override {
        // Closes the preferences while their folder still exists; data is destroyed after this
        // body.
        Preferences::Open({});
        Platform() = {};
        LaunchHooks::loadText.Clear();
    }

    std::string Saved() const { return Files::ReadText(data / "preferences.json").value_or(""); }

    Testing::TemporaryFolder data;
};

TEST_F(Shell, OptionsGiveTheNextWordOrTheirFallback) {
    // The first -a wins. Its value may have spaces round it and an exponent, so " -2.5e1 " gives
    // -25, while "1,5" is no number and gives the fallback.
    LaunchWith({"-a", " -2.5e1 ", "-a", "7", "-comma", "1,5"});
    EXPECT_EQ(ZARN_Device::ArgF("-a", 3), -25);
    EXPECT_EQ(ZARN_Device::ArgF("-comma", 3), 3);
    EXPECT_EQ(ZARN_Device::Arg("-A", "none"), "none");
    // Arg returns the next word even when that is itself an option; here both words come from the
    // default profile.
    EXPECT_EQ(ZARN_Device::Arg("-zarnprod"), "-zarnsectprod");
    EXPECT_TRUE(ZARN_Device::Prod());
}

TEST_F(Shell, OnlyTestModeGivesATestIdentityAndItsOwnKeys) {
    Platform().deviceId = "real";
    // -zarndevice has no effect without -zarnslice. The last row picks NONE so that no word of a
    // profile follows the bare -zarndevice and passes for its value; the number is then 01.
    const struct {
        std::vector<std::string> given;
        const char* id;
        const char* key;
    } cases[] = {
        {{"-zarndevice", "07"}, "real", "password"},
        {{"-zarndevice", "07", "-zarnslice"}, "ZARN_SLICE_TEST_07", "zarntest_07_password"},
        {{"-zarnprofile", "NONE", "-zarnslice", "-zarndevice"},
         "ZARN_SLICE_TEST_01",
         "zarntest_01_password"},
    };
    for (const auto& c : cases) {
        LaunchWith(c.given);
        EXPECT_EQ(ZARN_Device::Id(), c.id);
        EXPECT_EQ(ZARN_Device::Key("password"), c.key);
    }
}

TEST_F(Shell, AddressSplitsAtItsLastColon) {
    // Splitting at the last colon keeps "::1:77" whole as host "::1" and port 77. With nothing
    // before the colon, as in ":77", the whole text is the host and the port falls back.
    const struct {
        const char* address;
        const char* ip;
        int port;
    } cases[] = {
        {"host:77", "host", 77}, {"host", "host", 1},   {"host:x", "host", 1},
        {":77", ":77", 1},       {"::1:77", "::1", 77}, {"", "default", 1},
    };
    for (const auto& c : cases) {
        // The last -zarnserver counts, even when it is empty: "first:1" is never used.
        LaunchWith({"-zarnserver", "first:1", "-zarnserver", c.address});
        EXPECT_EQ(ZARN_ServerAddr::Ip("default"), c.ip) << c.address;
        EXPECT_EQ(ZARN_ServerAddr::Port(1), c.port) << c.address;
    }
}

TEST_F(Shell, AddressComesFromCommandLinePreferenceOrResourceButNeverFromALink) {
    Platform() = {.kind = PlatformKind::Web, .pageAddress = "?zarn=-zarnserver+evil:1"};
    // The text comes with white space round it, which must not end up in the address.
    LaunchHooks::loadText.Fill([](std::string_view) { return " built:1\n"; });
    LaunchWith({});
    EXPECT_EQ(ZARN_ServerAddr::Raw(), "built:1");
    EXPECT_EQ(ZARN_ServerAddr::Port(0), 1);
    // The address has been asked for twice by now but is logged once.
    EXPECT_EQ(logs.Count("[NET] game server = built:1"), 1);

    ZARN_ServerAddr::Set("stored:2");
    EXPECT_EQ(ZARN_ServerAddr::Raw(), "stored:2");
    // Set() has already written the file, without a separate save.
    EXPECT_NE(Saved().find("stored:2"), std::string::npos);

    LaunchWith({"-zarnserver", "given:3"});
    EXPECT_EQ(ZARN_ServerAddr::Raw(), "given:3");
}

TEST_F(Shell, WhatANodeOwnsGoesWithIt) {
    const Handle<Node> owner = Node::Create("owner");
    const Handle<Node> helper = Node::Create("helper");
    // Neither an empty asset nor an empty owner may create the component.
    ZARN_FreeOnDestroy::Add(owner, Ref<Asset>());
    ZARN_FreeOnDestroy::Add({}, helper);
    EXPECT_FALSE(owner->Get<ZARN_FreeOnDestroy>());

    Ref<Asset> asset = std::make_shared<Asset>();
    // The reference itself is moved away below, so the owner's component holds the asset alone and
    // its end can be seen here.
    const std::weak_ptr<Asset> watch = asset;
    ZARN_FreeOnDestroy::Add(owner, std::move(asset));
    ZARN_FreeOnDestroy::Add(owner, helper);
    RunFrames();
    EXPECT_FALSE(watch.expired());

    owner->Destroy();
    RunFrames(2);
    EXPECT_TRUE(watch.expired());
    EXPECT_FALSE(helper);
}

}  // namespace
}  // namespace Orvessa::Keepwright
