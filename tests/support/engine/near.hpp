// Compares vectors that were worked out in floats.
#pragma once

#include <gtest/gtest.h>

#include "engine/math/vectors.hpp"

namespace Orvessa::Testing {

/// `EXPECT_TRUE(IsNear(node->Position(), {1, 2, 3}))`.
inline testing::AssertionResult IsNear(Vec3 actual, Vec3 expected, float tolerance = 1e-3f) {
    if (Distance(actual, expected) <= tolerance) {
        return testing::AssertionSuccess();
    }
    return testing::AssertionFailure()
           << Format::Vector(actual, "0.0000") << " is not " << Format::Vector(expected, "0.0000");
}

}  // namespace Orvessa::Testing
