#pragma once

#include "engine/scene/time.hpp"

namespace Orvessa {

/// While it lives, time advances by exactly that many seconds a frame. Then the step that it found
/// is back, since a run may be on a fixed step from its start.
class FixedStep {
public:
    explicit FixedStep(float seconds) { Time::SetCaptureStep(seconds); }
    ~FixedStep() { Time::SetCaptureStep(before_); }
    FixedStep(const FixedStep&) = delete;
    FixedStep& operator=(const FixedStep&) = delete;

private:
    const float before_ = Time::CaptureStep();
};

}  // namespace Orvessa
