/*
 * Films the 3D preview figure on a fixed step and writes a table that pairs each picture with its
 * time, the latest motion event and the idle time. The room is looked up again in each round,
 * because it can be gone after a wait.
 */
#include "autopilot/scenarios/looks/preview_film.hpp"

#include "engine/scene/fixed_step.hpp"
#include "heroes/preview/char_3d_preview.hpp"

namespace Orvessa::Keepwright {
namespace {

// Needs an open preview; `CsRecord` tests for one in the same round, with no wait between.
// Rendering comes first, so the texture read back shows the present pose.
Bitmap PictureOfPreview() {
    PreviewRoom& room = *ZARN_Char3DPreview::Current();
    room.Render();
    return room.Texture()->ReadBack();
}

std::string Row(int frame, float elapsed, const PreviewMotion& motion) {
    return fmt::format("{},{},{},{}\n", frame, Format::Number(elapsed, "0.000"), motion.LastEvent,
                       Format::Number(motion.IdleTime(), "0.000"));
}

}  // namespace

std::string PreviewInfo() {
    const PreviewRoom* room = ZARN_Char3DPreview::Current();
    return room != nullptr ? room->ModInfo : "null";
}

Steps CsRecord(Autopilot& run, std::string tag, float seconds, float every) {
    FrameSeries pictures(run.PathFor("cs_" + tag), {.prefix = "", .digits = 4, .ending = ".png"});
    std::string table = "i,t,event,idleT\n";
    // Holds for the whole coroutine, so the spacing of the pictures does not depend on how long it
    // takes to write them.
    const FixedStep onePictureAFrame(every);
    const float began = Time::Now();
    for (float elapsed = 0; elapsed < seconds; elapsed = Time::Now() - began) {
        co_await EndOfFrame();
        const PreviewRoom* room = ZARN_Char3DPreview::Current();
        // Leaving here skips the table: pictures already captured stay without a frames.csv.
        if (room == nullptr) {
            run.Fail("CS khong co preview");
            co_return;
        }
        // The row comes before the capture, while the count is still this picture's own number.
        table += Row(pictures.Count(), elapsed, room->motion);
        run.Capture(pictures, PictureOfPreview);
        co_await NextFrame();
    }
    run.Save(pictures.Folder() / "frames.csv", table);
    run.L("CS {} ghi {} khung | {}", tag, pictures.Count(), PreviewInfo());
}

}  // namespace Orvessa::Keepwright
