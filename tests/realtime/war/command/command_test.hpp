// For tests of what the player of a war is told.
#pragma once

#include <gmock/gmock.h>

#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright {

/// Texts are as the code writes them.
class WarCommandTest : public testing::Test {
protected:
    WarCommandTest() { Testing::LaunchWith({"-zarnlang", "vi"}); }
};

}  // namespace Orvessa::Keepwright
