/*
 * Times raid frames together with the GPU's work and sets them against a bare OpenGL scene of like
 * size. One raid frame is run first, and its draw and triangle counts decide how the bare scene is
 * built. Each iteration then times twenty raid frames and, with the benchmark's clock paused,
 * twenty bare ones. Both draw through the same OpenGL state, so the bare scene sets its own anew
 * at each draw. The medians of the two series give the reported ratio.
 */
#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "core/clock.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/render_counters.hpp"
#include "tests/support/app/big_raid_test.hpp"

namespace Orvessa::Keepwright {
namespace {

// The version directive has to open the shader's text, so nothing may stand between the bracket
// and it. The tile spans 0 to 1 both ways; place.z scales it, place.xy shifts it, and doubling
// less one takes it to clip space. The normal leans outward from the tile's middle, so the light
// differs from vertex to vertex.
constexpr const char* kVertexShader = R"(#version 300 es
layout(location = 0) in vec2 corner;
uniform vec3 place;  // of the tile, and its size
out vec2 at;
out vec3 light;
void main() {
    at = corner;
    vec3 normal = normalize(vec3(corner - 0.5, 1.0));
    light = vec3(0.4) + vec3(0.7, 0.65, 0.6) * max(dot(normal, normalize(vec3(1.0, 1.0, 2.0))), 0.0);
    gl_Position = vec4(2.0 * (place.xy + place.z * corner) - 1.0, 0.0, 1.0);
})";
constexpr const char* kFragmentShader = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
in vec2 at;
in vec3 light;
out vec4 color;
void main() { color = vec4(texture(picture, at).rgb * light, 1.0); })";

/// Plain OpenGL without an engine: as many draws and triangles as a frame of the game has. They
/// cover the screen twice, with a picture and with light that is worked out at the vertices.
class BareScene {
public:
    // Needs a current OpenGL context and a frame with at least one draw, because the triangles are
    // divided by the draws. The target takes the screen's size at this moment, while Draw reads
    // the size again for its viewport, so the size must not change in between.
    explicit BareScene(const FrameCounters& like)
        : draws_(like.draws), cellsAcross_(CellsAcross(like)) {
        MakeTarget();
        MakeProgram();
        MakeTile();
        MakePicture();
    }

    void Draw() const {
        UseOwnState();
        // The grid has about half as many places as there are draws, and the tiles go round it
        // twice. With 200 draws it is 10 across, and tiles 100 to 199 cover the same places again.
        // With 150 draws it is rounded up to 9 across, so 69 of the 81 places are covered twice
        // and the rest once.
        const int across = static_cast<int>(std::ceil(std::sqrt(draws_ / 2.0)));
        const float size = 1.0f / static_cast<float>(across);
        glClear(GL_COLOR_BUFFER_BIT);
        for (int tile = 0; tile < draws_; ++tile) {
            const int cell = tile % (across * across);
            glUniform3f(place_, size * static_cast<float>(cell % across),
                        size * static_cast<float>(cell / across), size);
            // Six indices for each cell. The null pointer is an offset of zero into the element
            // buffer that the vertex array remembers.
            glDrawElements(GL_TRIANGLES, 6 * cellsAcross_ * cellsAcross_, GL_UNSIGNED_SHORT,
                           nullptr);
        }
    }

private:
    static int CellsAcross(const FrameCounters& like) {
        // A cell holds two triangles, so the side is the root of half a draw's share. 40000
        // triangles in 200 draws make 200 for each, and thus 10 cells across. A share too small
        // for one cell still gets one.
        const double triangles = static_cast<double>(like.triangles) / like.draws;
        return std::max(1, static_cast<int>(std::round(std::sqrt(triangles / 2))));
    }

    /// The game has drawn meanwhile.
    void UseOwnState() const {
        glBindFramebuffer(GL_FRAMEBUFFER, target_);
        glUseProgram(program_);
        glBindVertexArray(tile_);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, picture_);
        glViewport(0, 0, Screen::Width(), Screen::Height());
        // Left on by the game, these could change which pixels are filled or what each one costs.
        // The scissor test would also limit the clearing.
        for (const GLenum unwanted : {GL_SCISSOR_TEST, GL_BLEND, GL_DEPTH_TEST, GL_CULL_FACE}) {
            glDisable(unwanted);
        }
    }

    void MakeTarget() {
        // The scene is drawn into a buffer of its own and not into the window. The buffer's name
        // is not kept, since the framebuffer refers to it from here on.
        GLuint buffer = 0;
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, Screen::Width(), Screen::Height());
        glGenFramebuffers(1, &target_);
        glBindFramebuffer(GL_FRAMEBUFFER, target_);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, buffer);
    }

    void MakeProgram() {
        program_ = glCreateProgram();
        for (const auto& [stage, text] :
             {std::pair(GL_VERTEX_SHADER, kVertexShader), {GL_FRAGMENT_SHADER, kFragmentShader}}) {
            const GLuint shader = glCreateShader(stage);
            glShaderSource(shader, 1, &text, nullptr);
            glCompileShader(shader);
            glAttachShader(program_, shader);
        }
        glLinkProgram(program_);
        // Uniform locations exist only once the program is linked, so this must come after the
        // linking.
        place_ = glGetUniformLocation(program_, "place");
    }

    /// A square of cells, each of two triangles.
    void MakeTile() {
        std::vector<Vec2> corners;
        std::vector<GLushort> indices;
        // A row has one corner more than it has cells: 10 cells need 11 corners, 121 for the whole
        // tile. The indices have 16 bits, so a tile can have at most 255 cells across, which makes
        // 65536 corners.
        const int row = cellsAcross_ + 1;
        for (int y = 0; y < row; ++y) {
            for (int x = 0; x < row; ++x) {
                corners.push_back(Vec2(x, y) / static_cast<float>(cellsAcross_));
                if (x < cellsAcross_ && y < cellsAcross_) {
                    const int first = y * row + x;
                    // The two triangles share the diagonal between the second and third corner.
                    // With 11 corners in a row, the first cell gives 0, 1, 11 and 11, 1, 12.
                    // Corners in the last row and column start no cell.
                    for (const int step : {0, 1, row, row, 1, row + 1}) {
                        indices.push_back(static_cast<GLushort>(first + step));
                    }
                }
            }
        }
        std::array<GLuint, 2> buffers{};
        glGenVertexArrays(1, &tile_);
        // The vertex array records the element buffer and the attribute's layout, so it must be
        // bound before either is set. Draw then needs to bind nothing but the array.
        glBindVertexArray(tile_);
        glGenBuffers(2, buffers.data());
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(Vec2)),
                     corners.data(), GL_STATIC_DRAW);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER,
                     static_cast<GLsizeiptr>(indices.size() * sizeof(GLushort)), indices.data(),
                     GL_STATIC_DRAW);
        glEnableVertexAttribArray(0);
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, 0, nullptr);
    }

    void MakePicture() {
        constexpr int kSide = 256;
        std::vector<std::uint32_t> pixels(kSide * kSide);
        // Counting up makes neighbouring texels differ. The 65536 values change only the low 16
        // bits, so on a little-endian machine alpha stays at 255.
        std::iota(pixels.begin(), pixels.end(), 0xff000000U);
        glGenTextures(1, &picture_);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, picture_);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, kSide, kSide, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     pixels.data());
        // The smaller levels are made from the picture, so it must be uploaded first. The filter
        // set next reads between levels and needs the full chain.
        glGenerateMipmap(GL_TEXTURE_2D);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    }

    int draws_;
    int cellsAcross_;
    GLuint target_ = 0;
    GLuint program_ = 0;
    GLuint tile_ = 0;
    GLuint picture_ = 0;
    GLint place_ = -1;
};

class DrawnRaid : public Testing::BigRaidTest {
    void TestBody() override {}
};

/// Real seconds until the frame is drawn.
double TimeDrawn(const std::function<void()>& frame) {
    const double began = Clock::MachineSeconds();
    frame();
    // Waits until the GPU has finished what was issued. Without it the clock would leave out work
    // that is still queued.
    glFinish();
    return Clock::MachineSeconds() - began;
}

/// Other work on the machine makes some frames slow.
double Median(std::vector<double> times) {
    // Puts only the middle value in its place, which is cheaper than sorting. For an even number
    // of times it is the upper of the two middle ones: of 200, the 101st smallest. There must be
    // at least one time. The list is a copy, so the caller's keeps its order.
    const auto middle = times.begin() + static_cast<std::ptrdiff_t>(times.size() / 2);
    std::ranges::nth_element(times, middle);
    return *middle;
}

/// Whole frames with their pixels, twenty an iteration. The counters compare them with what plain
/// OpenGL needs, in turns, so that other work on the machine slows both. The first frames after a
/// change of turn take several times as long, and do not move the median.
void DrawnRaidFrame(benchmark::State& state) {
    constexpr int kFramesATurn = 20;
    DrawnRaid raid;
    raid.StartBigRaid();
    // Set before the first frame, so that the counts that shape the bare scene come from a frame
    // drawn in this mode.
    Graphics::Settings().drawMode = DrawMode::Always;
    DrawnRaid::RunFrames();
    const FrameCounters frame = GetRenderCounters().lastFrame;
    const BareScene scene(frame);
    scene.Draw();
    std::vector<double> ours;
    std::vector<double> bare;
    for (auto _ : state) {
        for (int i = 0; i < kFramesATurn; ++i) {
            ours.push_back(TimeDrawn([] { DrawnRaid::RunFrames(); }));
        }
        // The benchmark's own time is to cover the raid frames alone. The bare ones are still
        // timed, but by the clock in TimeDrawn.
        state.PauseTiming();
        for (int i = 0; i < kFramesATurn; ++i) {
            bare.push_back(TimeDrawn([&] { scene.Draw(); }));
        }
        state.ResumeTiming();
    }
    state.counters["draws"] = frame.draws;
    state.counters["triangles"] = static_cast<double>(frame.triangles);
    state.counters["ours_ms"] = Median(ours) * 1000;
    state.counters["bare_ms"] = Median(bare) * 1000;
    // A raid median of 8 ms against a bare one of 2 ms gives 4.
    state.counters["times"] = Median(ours) / Median(bare);
}
// Waiting for the GPU need not use processor time, so the benchmark is told to go by real time.
BENCHMARK(DrawnRaidFrame)
    ->Name("frame/raid_drawn")
    ->Iterations(10)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
