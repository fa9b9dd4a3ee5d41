/*
 * Films a small changing scene with ZARN_ContentRecorder, decodes the film with ffmpeg and
 * compares it with what was drawn. The fixture works in one order: Begin launches with the test's
 * options and opens the clip, Film draws frames and keeps a copy of each in shown, End waits for
 * the clip to finish, and Played reads the file back. The last test checks only the encoder's
 * argument list and runs no encoder.
 */
#include "autopilot/recording/content_recorder.hpp"

#include <fstream>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "autopilot/recording/video_clip.hpp"
#include "core/files.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/audio/audio_source.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright {
using namespace Testing;
namespace {

/// Films a scene of which no two frames are alike, and whose top edge is white. One row and one
/// column of the screen are too many for a film.
class ContentRecorder : public PixelTest {
protected:
    static constexpr int kWidth = 96;
    static constexpr int kHeight = 64;

    ContentRecorder() : PixelTest(kWidth + 1, kHeight + 1) {
        camera = AddPixelCamera();
        // Four high around y 62, the edge takes in row 63, the film's top row, by which an
        // upside-down film is told apart.
        const auto edge = Node::Create("Edge")->Add<SpriteRenderer>(PlainSprite(kWhite));
        edge->GetNode()->SetPosition({kWidth / 2, kHeight - 2, 0});
        edge->GetNode()->SetLocalScale({kWidth + 2, 4, 1});
    }

    /// Begins a clip, and gives whether it could.
    bool Begin(std::vector<std::string> options = {}) {
        // The options must be in place before the recorder begins. An exception from it is caught
        // and gives false.
        LaunchWith(std::move(options));
        return Guarded([this] { ZARN_ContentRecorder::Begin(file); });
    }

    void Film(int count) {
        for (int i = 0; i < count; ++i) {
            // Red rises and blue falls by 1/255 with each frame in shown, so a lost or swapped
            // frame is noticed. Shades stay distinct for 255 frames after shown was last cleared.
            const auto shade = static_cast<float>(shown.size() + 1);
            camera->background = {shade / 255, 0.5f, 1 - shade / 255, 1};
            shown.push_back(Draw().Cropped({.width = kWidth, .height = kHeight}));
        }
    }

    /// Ends the clip, and gives whether it is whole.
    bool End() {
        bool whole = false;
        // The flag turns true only if End runs through without an exception. Passing it by
        // reference works because RunUntil waits here until the steps are done.
        const auto end = [](bool& result) -> Steps {
            co_await ZARN_ContentRecorder::End();
            result = true;
        };
        const RunningSteps ending = ZARN_ContentRecorder::I->Run(end(whole));
        EXPECT_TRUE(RunUntil([&] { return !ending.IsRunning(); }));
        return whole;
    }

    /// The clip's frames, as a player shows them.
    std::vector<Bitmap> Played() const {
        const std::filesystem::path raw = folder / "raw";
        ChildProcess decoder(
            "ffmpeg", {"-v", "error", "-y", "-i", file, "-f", "rawvideo", "-pix_fmt", "rgba", raw},
            [](std::string_view line) { ADD_FAILURE() << line; });
        EXPECT_EQ(decoder.WaitForExit(60), 0);
        std::vector<Bitmap> frames;
        Bitmap frame(kWidth, kHeight);
        std::ifstream pixels(raw, std::ios::binary);
        // One buffer is filled again and again and copied into the list. The loop ends when a read
        // falls short, so a torn last frame is left out.
        while (ReadFrame(pixels, frame)) {
            frames.push_back(frame);
        }
        return frames;
    }

    TemporaryFolder folder;
    /// A name that could be taken for an option, or for the end of a quoted word.
    std::filesystem::path file = folder / "new/-y \"a b.mkv";
    Handle<Camera> camera;
    std::vector<Bitmap> shown;

private:
    /// Films begin with the top row.
    static bool ReadFrame(std::ifstream& pixels, Bitmap& frame) {
        // Row 0 of a Bitmap is its lowest, so the first row read goes to y 63 and the last to y 0.
        for (int y = kHeight - 1; y >= 0; --y) {
            const std::span row = frame.Pixels().subspan(y * kWidth, kWidth);
            pixels.read(reinterpret_cast<char*>(row.data()), row.size_bytes());
        }
        return static_cast<bool>(pixels);
    }
};

void ExpectSame(const std::vector<Bitmap>& played, const std::vector<Bitmap>& shown) {
    // A fatal check, since the loop indexes played by the length of shown.
    ASSERT_EQ(played.size(), shown.size());
    for (std::size_t i = 0; i < shown.size(); ++i) {
        EXPECT_TRUE(std::ranges::equal(played[i].Pixels(), shown[i].Pixels())) << "frame " << i;
    }
}

TEST_F(ContentRecorder, KeepsEveryPixelInOrderAndUpright) {
    for (const std::string codec : {"ffv1", "x264rgb"}) {
        SCOPED_TRACE(codec);
        shown.clear();
        ASSERT_TRUE(Begin({"-zarnreccodec", codec, "-zarnrecfps", "20"}));
        Film(40);
        // While a clip runs, the clock moves one film frame a step, 0.05 s at 20 a second, however
        // long the drawing takes. End sets it free.
        EXPECT_FLOAT_EQ(Time::Delta(), 1.0f / 20);
        EXPECT_EQ(ZARN_ContentRecorder::Frames(), 40);
        EXPECT_TRUE(End());
        EXPECT_EQ(Time::CaptureStep(), 0);
        const std::vector<Bitmap> played = Played();
        ExpectSame(played, shown);
        EXPECT_TRUE(Shows(played.at(0), 5, kHeight - 1, kWhite));
        EXPECT_FALSE(Shows(played.at(0), 5, 0, kWhite));
    }
}

TEST_F(ContentRecorder, QuittingLeavesAFilmThatPlays) {
    ASSERT_TRUE(Begin());
    Film(20);
    // End is not called: taking the recorder down with the scene has to finish the file, with all
    // 20 frames.
    Scenes::DestroyEverything();
    ExpectSame(Played(), shown);
}

TEST_F(ContentRecorder, OnTheRealClockAFrameIsRepeatedOrLeftOut) {
    // Ten gaps after the first frame make 0.2 s, so a drawn frame lasts 0.02 s. At 108 a second
    // that is 21.6 film frames, kept as 22, so pictures repeat. Below, 25 gaps make 0.5 s, which
    // at 5 a second is 2.5 frames, kept as 3.
    ASSERT_TRUE(Begin({"-zarnrecreal", "1", "-zarnrecfps", "108"}));
    Film(11);
    EXPECT_TRUE(End());
    EXPECT_EQ(Played().size(), 22) << "for 0.2 s after the first";

    ASSERT_TRUE(Begin({"-zarnrecreal", "1", "-zarnrecfps", "5"}));
    Film(26);
    EXPECT_TRUE(End());
    EXPECT_EQ(Played().size(), 3);
}

TEST_F(ContentRecorder, OnTheRealClockAFilmThatEndsAtOnceIsEmpty) {
    Film(20);
    ASSERT_TRUE(Begin({"-zarnrecreal", "1"}));
    EXPECT_TRUE(End());
    EXPECT_EQ(ZARN_ContentRecorder::Frames(), 0);
}

TEST_F(ContentRecorder, OnTheRealClockAFilmNeedsItsSound) {
    camera->GetNode()->Add<AudioListener>();
    const std::filesystem::path sound = std::filesystem::path(file).replace_extension(".wav");
    // A folder in the place of the sound file keeps it from being opened, so Begin has to give up
    // the clip.
    std::filesystem::create_directories(sound);
    expectedExceptions = 1;
    EXPECT_FALSE(Begin({"-zarnrecreal", "1"}));
    EXPECT_FALSE(ZARN_ContentRecorder::Recording());

    std::filesystem::remove(sound);
    ASSERT_TRUE(Begin({"-zarnrecreal", "1"}));
    Film(11);
    EXPECT_TRUE(End());
    EXPECT_GT(std::filesystem::file_size(sound), 0.2 * kMixRate);
}

TEST_F(ContentRecorder, AnEncoderThatFailsIsReported) {
    // Three bad rates, one encoder that does not exist and the End of the last clip make five.
    expectedExceptions = 5;
    for (const std::string rate : {"0", "29.97", "fast"}) {
        EXPECT_FALSE(Begin({"-zarnrecfps", rate})) << rate;
    }
    EXPECT_FALSE(Begin({"-zarnrecffmpeg", "no-such-encoder"}));
    EXPECT_FALSE(ZARN_ContentRecorder::Recording());

    // The command false starts and exits at once, so Begin succeeds and the failure shows only
    // later.
    ASSERT_TRUE(Begin({"-zarnrecffmpeg", "false"}));
    Film(60);
    EXPECT_FALSE(End());
    EXPECT_TRUE(logs.Has("[CONTENTREC] write fail ")) << "once more frames came than wait in line";
    EXPECT_TRUE(logs.Has("size MISSING"));
}

TEST_F(ContentRecorder, RecordsNothingInGoldenMode) {
    ASSERT_TRUE(Begin({"-zarngolden", "1"}));
    EXPECT_FALSE(ZARN_ContentRecorder::Recording());
    EXPECT_TRUE(End());
    EXPECT_FALSE(std::filesystem::exists(file));
}

TEST(VideoEncoder, EveryCodecIsLossless) {
    const std::pair<std::string, std::string> codecs[] = {
        {"ffv1", "-c:v ffv1 -level 3 -g 1 -slices 16 -slicecrc 1 -pix_fmt bgr0"},
        {"x264rgb", "-c:v libx264rgb -qp 0 -preset ultrafast"},
        {"nvenc", "-c:v h264_nvenc -preset p7 -tune lossless -pix_fmt yuv444p"}};
    for (const auto& [codec, words] : codecs) {
        const VideoFormat format{.width = 1920, .height = 1080, .fps = 30, .codec = codec};
        // Joined only for the comparison; the path with a space is one argument. Raw frames are
        // sent bottom row first, hence vflip, and input and output have the same rate so that no
        // frame is added or dropped.
        EXPECT_EQ(Strings::Join(VideoEncoder::Arguments("/films/a b.mkv", format), " "),
                  "-y -loglevel error -f rawvideo -pix_fmt rgba -s 1920x1080 -framerate 30 -i -"
                  " -vf vflip " +
                      words + " -r 30 /films/a b.mkv");
    }
}

}  // namespace

}  // namespace Orvessa::Keepwright
