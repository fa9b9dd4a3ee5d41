#pragma once

#include <filesystem>

#include "engine/platform/child_process.hpp"
#include "engine/render/bitmap.hpp"

namespace Orvessa::Keepwright {

struct VideoFormat {
    int width = 0;
    int height = 0;
    int fps = 60;
    std::string codec = "ffv1";  ///< or "x264rgb" or "nvenc"; all are lossless
};

/// The outside program that turns frames into a film. `-zarnrecffmpeg` names another one.
class VideoEncoder {
public:
    /// Makes the film's folder. Throws when that or the program fails.
    VideoEncoder(const std::filesystem::path& file, const VideoFormat& format);

    /// For any thread. Throws when the encoder takes no more.
    void Write(const Bitmap& frame) { ff.Write(std::as_bytes(frame.Pixels())); }
    /// Ends the film, waiting for the encoder, though not for ever. False when it failed.
    bool Finish();
    /// Gives the film up.
    void Kill() { ff.Kill(); }

    /// What the program is told.
    static std::vector<std::string> Arguments(const std::filesystem::path& file,
                                              const VideoFormat& format);

private:
    ChildProcess ff;
};

}  // namespace Orvessa::Keepwright
