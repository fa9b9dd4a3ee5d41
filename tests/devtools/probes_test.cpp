/*
 * Tests four developer probes: the log of stalled frames, the list of sheets in use, the check for
 * overlapping labels and the grouping of renderers. The first three are switched on by launch
 * options and watch while frames run, then their log lines or file are compared. The grouping is
 * asked directly, without a frame. Some probes go by the machine's real clock, so the tests allow
 * for extra reports or scans.
 */
#include <chrono>
#include <thread>

#include "core/files.hpp"
#include "core/strings.hpp"
#include "devtools/probes/hitch_log.hpp"
#include "devtools/probes/scene_census.hpp"
#include "devtools/probes/ui_overlap_audit.hpp"
#include "engine/platform/folders.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/image.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

struct Probes : PixelTest {
    Probes() : PixelTest(Screen::kDefaultWidth, Screen::kDefaultHeight) {}
};

TEST_F(Probes, AStalledFrameGivesOneReportWithItsFirstLinesAndTheLatest) {
    constexpr int kLines = 20;
    // The limit that is kept in place of 1 ms is far below the stall, and a busy machine may stall
    // other frames too: so the report is known by its lines.
    LaunchWith({"-zarnhitchms", "1"});
    ZARN_HitchLog::Boot();
    RunFrames(2);
    for (int line = 0; line < kLines; ++line) {
        Log::Info("packet {} answered", line);
    }
    // A real sleep, because the stall has to show on the machine's clock. The lines above were
    // logged without a frame in between and so belong to this one.
    std::this_thread::sleep_for(std::chrono::milliseconds(30));
    RunFrames(3);

    std::vector<std::string> reports;
    for (const std::string& line : logs.Lines()) {
        if (line.starts_with("[HITCH]") && Strings::Contains(line, "packet")) {
            reports.push_back(line);
        }
    }
    ASSERT_EQ(reports.size(), 1);
    EXPECT_TRUE(Strings::Contains(reports[0], "s | 20 dong log\n"));
    EXPECT_TRUE(Strings::Contains(reports[0], "packet 12 answered\n"));
    EXPECT_FALSE(Strings::Contains(reports[0], "packet 13 answered"));
    // Of 20 lines the first 13 are kept, 0 to 12, and the latest, 19. The 6 between them, 13 to
    // 18, are replaced by a count.
    EXPECT_TRUE(reports[0].ends_with("packet 19 answered\n    (bo qua 6 dong giua)"));
}

TEST_F(Probes, TheUsageFileTellsADrawnSheetFromALoadedOne) {
    const TemporaryFolder folder;
    Folders::SetData(folder / "");
    // The slash of the tag becomes an underscore in the file's name, so the file stays inside the
    // data folder.
    LaunchWith({"-zarntag", "../hall"});
    AddPixelCamera();
    const auto show = [](const std::string& name, float alpha) {
        const auto renderer = Node::Create(name)->Add<SpriteRenderer>(PlainSprite(kRed, 8, 8));
        renderer->GetNode()->SetPosition({20, 20, 0});
        renderer->color.a = alpha;
        return renderer->sprite;
    };
    const Ref<Sprite> wall = show("Wall", 1);
    // At an alpha of 0.04 the sprite is active but counts as not drawn, so its sheet is listed
    // under LOADED_ONLY.
    const Ref<Sprite> ghost = show("Ghost", 0.04f);
    // A second user of the wall's sheet. The file still has a single WALL line, counted once a
    // scan.
    AddWidget<Image>(Node::Create("Canvas")->Add<Canvas>(), "Icon", {}, wall);
    RunFrames(2);
    ZARN_QoUsage::Loaded("WALL", wall->texture);
    ZARN_QoUsage::Loaded("GHOST", ghost->texture);
    // The number of scans must stay below ten, as one digit of it is read back from the file.
    RunFor(12.5f);

    const std::optional<std::string> text = Files::ReadText(folder / "qo_usage_.._hall.txt");
    ASSERT_TRUE(text);
    // The machine's own time counts too, so there may be a scan more or less.
    const std::string scans = text->substr(std::string_view("VISIBLE 1 | quet ").size(), 1);
    EXPECT_EQ(*text, "VISIBLE 1 | quet " + scans + "\nWALL\t" + scans +
                         "\tWall (canh: , tran: False)\nLOADED_ONLY\nGHOST\n");
}

TEST_F(Probes, OverlappingLabelsAreReportedOnce) {
    LaunchWith({"-zarnuioverlap", "1"});
    ZARN_UiOverlapAudit::Boot();
    const auto canvas = Node::Create("Canvas")->Add<Canvas>();
    const auto other = Node::Create("Other")->Add<Canvas>();
    const TextFormat format{.size = 40};
    // Each label is 380 wide and they share one height, so x alone decides: 20 to 400 and 30 to
    // 410 overlap, while 700 lies clear.
    const auto add = [&](Handle<Canvas> root, const char* name, float x, std::string_view text) {
        return AddWidget<Label>(root, name, Placement::Edges(x, 20, x + 380, 120), text, format);
    };
    add(canvas, "Name", 20, "<b>Thành</b>\nMới");
    add(canvas, "Level", 30, "Cấp 12");
    add(canvas, "Far", 700, "Cấp 13");
    // Both this one and the last lie over the first two labels, yet neither is reported: this one
    // is too faint, the other is on a different canvas.
    add(canvas, "Faint", 20, "Cấp 14")->color.a = 0.1f;
    add(other, "Elsewhere", 20, "Cấp 15");
    RunFor(3.5f);

    EXPECT_EQ(logs.Count("[UIOVL] DE NHAU"), 1);
    // The text is reported without its markup, and the line break appears as a slash, which keeps
    // the report on one line.
    EXPECT_TRUE(logs.Has("%: Canvas/Name 'Thành / Mới'  x  Canvas/Level 'Cấp 12'"));
}

TEST_F(Probes, APartOfTheSceneIsToldByNameAndSize) {
    const struct {
        const char* name;
        float width;
        // The name is tried in either case and may hold more than the key word. A barn changes
        // from props to houses somewhere between 1.4 and 1.6 in width.
        std::string_view group;
    } cases[] = {{"old_palisade_3", 4, "walls"},
                 {"Barn", 1.4f, "props"},
                 {"Barn", 1.6f, "houses"},
                 {"W_BAMBOO_2", 4, "vegetation"},
                 {"Ground", 4, "ground"}};
    for (const auto& c : cases) {
        const auto renderer = Node::Create(c.name)->Add<MeshRenderer>(Primitives::Cube(), nullptr);
        renderer->GetNode()->SetLocalScale({c.width, 0.5f, 1});
        EXPECT_EQ(RendererGroups::GroupOfFull(*renderer), c.group) << c.name << " " << c.width;
    }
}

}  // namespace
}  // namespace Orvessa::Testing
