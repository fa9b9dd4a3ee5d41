#include "autopilot/steps/camera.hpp"

#include "base/home/ui_main.hpp"

namespace Orvessa::Keepwright {

Vec3 HomeCam() {
    constexpr float kRaise = 1.4f;
    return (Cell(13, 17) + Cell(40, 35)) / 2.0f + kUp * kRaise;
}

Vec3 Cell(int x, int y) {
    return UI_Main::instanse->_grid->GetCenterPosition(x, y, 1, 1);
}

Steps GifFrames(Autopilot& run, std::string name, int count, float every) {
    const std::filesystem::path folder = run.PathFor(name);
    std::filesystem::create_directories(folder);
    for (int i = 0; i < count; ++i) {
        co_await EndOfFrame();
        run.Capture(folder / fmt::format("f{:03}.jpg", i));
        co_await Seconds(every);
    }
    run.L("GIF frames {} = {}", name, count);
}

}  // namespace Orvessa::Keepwright
