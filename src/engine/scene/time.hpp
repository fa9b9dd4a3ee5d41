/// Time as a frame sees it, in seconds. All of it comes from `Clock`.
#pragma once

namespace Orvessa {

namespace Time {

/// Game time at the start of this frame, and its step. Both follow the time scale.
float Now();
float Delta();

/// Time and its step, whatever the time scale.
float Unscaled();
float UnscaledDelta();

/// The clock at this instant; it moves within a frame too.
float Real();

/// Counts from 1; 0 before the first frame.
int FrameCount();

/// 0 stops game time.
float Scale();
void SetScale(float scale);

/// Above 0, scaled and unscaled time advance by exactly this much a frame, whatever the clock does.
float CaptureStep();
void SetCaptureStep(float seconds);

/// Starts the next frame. Only the frame loop calls it.
void BeginFrame();

}  // namespace Time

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
