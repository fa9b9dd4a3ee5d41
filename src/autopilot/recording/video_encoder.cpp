/*
 * Runs an encoder program as a child process, tells it how raw frames will come in, and judges by
 * its exit code whether the film was made. The constructor starts the program, frames then go in
 * through `Write`, and `Finish` closes the input and waits.
 */
#include "autopilot/recording/video_encoder.hpp"

#include "core/log.hpp"
#include "core/strings.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The program that encodes films.
constexpr TextOption Program{"-zarnrecffmpeg", "ffmpeg"};

std::string_view CodecArguments(std::string_view codec) {
    if (codec == "nvenc") {
        return "-c:v h264_nvenc -preset p7 -tune lossless -pix_fmt yuv444p";
    }
    if (codec == "x264rgb") {
        return "-c:v libx264rgb -qp 0 -preset ultrafast";
    }
    return "-c:v ffv1 -level 3 -g 1 -slices 16 -slicecrc 1 -pix_fmt bgr0";
}

void MakeFolderOf(const std::filesystem::path& file) {
    std::filesystem::create_directories(file.parent_path());
}

ChildProcess Start(const std::filesystem::path& file, const VideoFormat& format) {
    // The folder has to be there first, since ffmpeg does not make one.
    MakeFolderOf(file);
    return ChildProcess(Program(), VideoEncoder::Arguments(file, format),
                        [](std::string_view line) { Log::Info("[CONTENTREC] ffmpeg: {}", line); });
}

}  // namespace

VideoEncoder::VideoEncoder(const std::filesystem::path& file, const VideoFormat& format)
    : ff(Start(file, format)) {}

// Raw frames carry no header, so their size and layout stand before `-i -`, which reads standard
// input: at 1280x720 each frame is 1280 * 720 * 4 = 3686400 bytes. The path is added after the
// split into words, so that a space in it does not break it in two.
std::vector<std::string> VideoEncoder::Arguments(const std::filesystem::path& file,
                                                 const VideoFormat& format) {
    // Frames come as they lie in memory, with the bottom row first.
    std::vector<std::string> arguments = Strings::Words(fmt::format(
        "-y -loglevel error -f rawvideo -pix_fmt rgba -s {}x{} -framerate {} -i - -vf vflip {} -r "
        "{}",
        format.width, format.height, format.fps, CodecArguments(format.codec), format.fps));
    // An absolute path can be taken neither for an option nor for an address.
    arguments.push_back(std::filesystem::absolute(file).string());
    return arguments;
}

bool VideoEncoder::Finish() {
    constexpr double kPatience = 120;
    // The end of its input tells the program that no frame follows, so it can complete the file
    // and exit.
    ff.CloseInput();
    const std::optional<int> exitCode = ff.WaitForExit(kPatience);
    // An empty result, when the time ran out, also differs from 0, so this covers both failures.
    if (exitCode != 0) {
        Log::Error("[CONTENTREC] ffmpeg: {}",
                   exitCode ? fmt::format("exit code {}", *exitCode) : "does not end");
    }
    return exitCode == 0;
}

}  // namespace Orvessa::Keepwright
