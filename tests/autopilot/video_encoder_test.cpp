/*
 * Compares the whole argument list that VideoEncoder builds for three codecs. Raw RGBA frames come
 * in through standard input and are flipped vertically; the codec's own words sit between that
 * filter and the output rate, and the file name comes last.
 */
#include <gtest/gtest.h>

#include "autopilot/recording/video_clip.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright {
namespace {

TEST(VideoEncoder, EveryCodecIsLossless) {
    const std::pair<std::string, std::string> codecs[] = {
        {"ffv1", "-c:v ffv1 -level 3 -g 1 -slices 16 -slicecrc 1 -pix_fmt bgr0"},
        {"x264rgb", "-c:v libx264rgb -qp 0 -preset ultrafast"},
        {"nvenc", "-c:v h264_nvenc -preset p7 -tune lossless -pix_fmt yuv444p"}};
    for (const auto& [codec, words] : codecs) {
        const VideoFormat format{.width = 1920, .height = 1080, .fps = 30, .codec = codec};
        // Joining the arguments makes their order part of the check: ffmpeg applies options to the
        // next file named, so those before -i describe the input.
        EXPECT_EQ(Strings::Join(VideoEncoder::Arguments("/films/a b.mkv", format), " "),
                  "-y -loglevel error -f rawvideo -pix_fmt rgba -s 1920x1080 -framerate 30 -i -"
                  " -vf vflip " +
                      words + " -r 30 /films/a b.mkv");
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
