/*
 * Numbers the frames it is given and saves a picture of those that the series setting picks.
 */
#include "engine/render/frame_series.hpp"

#include <fmt/format.h>

#include "engine/render/graphics.hpp"

namespace Orvessa {

FrameSeries::FrameSeries(std::filesystem::path folder, Style style)
    : folder_(std::move(folder)), style_(std::move(style)) {
    // If it cannot be made, no picture can be written, and `Add` tells.
    std::error_code ignored;
    std::filesystem::create_directories(folder_, ignored);
}

bool FrameSeries::Add() {
    return Add(Graphics::CaptureScreen);
}

bool FrameSeries::Add(const std::function<Bitmap()>& makePicture) {
    // Counted before the choice, so file names keep the frame's number: with every third frame
    // saved, f000 is followed by f003.
    const int number = count_++;
    if (number % Graphics::Settings().seriesEvery != 0) {
        return true;
    }
    const std::string name =
        fmt::format("{}{:0{}}{}", style_.prefix, number, style_.digits, style_.ending);
    // Skipped frames never get here, which spares them the capture.
    return makePicture().Save(folder_ / name, style_.jpegQuality);
}

}  // namespace Orvessa
