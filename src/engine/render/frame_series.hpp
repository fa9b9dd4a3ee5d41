// A film of the game as numbered pictures.
#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "engine/render/assets/bitmap.hpp"

namespace Orvessa {

/// Pictures, mostly of the screen, in one folder: "f000.jpg", "f001.jpg" and so on. With
/// "--series-every N" every frame is counted, but only each Nth is drawn and saved.
class FrameSeries {
public:
    struct Style {
        std::string prefix = "f";
        int digits = 3;               ///< at the least
        std::string ending = ".jpg";  ///< or ".png"
        int jpegQuality = 80;
    };

    explicit FrameSeries(std::filesystem::path folder) : FrameSeries(std::move(folder), Style()) {}
    FrameSeries(std::filesystem::path folder, Style style);

    /// Takes the frame that has just ended. False when its picture cannot be written.
    [[nodiscard]] bool Add();
    /// Takes another picture for this frame, which is made only if it is to be saved.
    [[nodiscard]] bool Add(const std::function<Bitmap()>& makePicture);

    int Count() const { return count_; }
    const std::filesystem::path& Folder() const { return folder_; }

private:
    std::filesystem::path folder_;
    Style style_;
    int count_ = 0;
};

}  // namespace Orvessa
