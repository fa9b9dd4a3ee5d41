// Leaves pictures of the town's screens, and checks that the skin finds its widgets in them.
#include "base/hooks.hpp"
#include "base/ui_shop.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "server/town/town.hpp"
#include "services/language/i18n.hpp"
#include "tests/support/base/town_test.hpp"
#include "tests/support/services/untranslated.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;
using enum Data::BuildingID;

// Signs in to the town once for each display and leaves one picture of each screen the test walks
// through. The fixture applies the display before it signs in, the test then shapes the town on
// the server, waits for the client to have it, and opens one screen after another with Keep.
// Sprite names are compared along the way, and in English the shown texts are searched for
// untranslated ones. The steps build on each other: the selection, the shop and the placement each
// start from the state the last one left.
struct Display {
    const char* name;
    Int2 size;
    float notch;
    const char* language;
    bool grown;
};

class TownPictures : public TownTest, public testing::WithParamInterface<Display> {
protected:
    // The hooks get empty bodies because this test installs nothing else behind them. Size, inset
    // and language are set before SignIn, so the town comes up under them instead of being changed
    // afterwards.
    void SetUp() override {
        using namespace BaseHooks;
        for (auto* hook : {&openSearch, &openChat, &openSettings, &openRanking, &openBattleReports,
                           &openTrain}) {
            hook->Fill([] {});
        }
        openPremiumShop.Fill([](bool) {});
        openBuildingInfo.Fill([](auto, int) {});

        const Display& display = GetParam();
        Screen::SetSize(display.size.x, display.size.y);
        Platform().safeInsets.left = display.notch;
        ZARN_I18N::Set(display.language);
        SignIn(display.grown ? Start{.seeds = {"midgame"}, .login = "hero_99"} : Start{});
    }

    void Keep(std::string_view screen) {
        // A second of play goes by before the shutter, and the picture's name joins screen and
        // display, as in town_home_720_vi.
        RunFor(1);
        Photograph(fmt::format("town_{}_{}", screen, GetParam().name));
        if (ZARN_I18N::EN()) {
            EXPECT_EQ(UntranslatedTexts(), std::vector<std::string>{}) << screen;
        }
    }

    // The path must lead to a showing widget whose Image has a sprite, since each step is
    // dereferenced.
    static std::string SpriteOf(std::string_view path) {
        return Showing(path)->Get<Image>()->sprite->Name();
    }
};

TEST_P(TownPictures, ShowEveryScreen) {
    EditOnServer([](Server::Town& town) {
        town.Add(buildershut, 1, {40, 40});
        town.stock.gold /= 2;
        int& hallLevel = town.Find(First(townhall)->databaseID)->level;
        // A grown town keeps its higher hall; a fresh one is lifted to level 2.
        hallLevel = std::max(hallLevel, 2);
        for (Server::TownBuilding& building : town.buildings) {
            building.produce = 300;
        }
        // 200 of 600 seconds are left, so the work is pictured two thirds done.
        town.Find(First(barracks)->databaseID)->work =
            Server::Work{.end = town.time.AddSeconds(200), .seconds = 600, .paid = {}};
        town.Find(First(elixirmine)->databaseID)->boostEnd = town.time.AddSeconds(600);
    });
    // The edits above exist on the server alone until this returns.
    AwaitSync();
    UI_Main::instanse->ChangeUnreadBattleReports(1);
    Keep("home");
    const std::pair<const char*, const char*> skinned[] = {
        {"UI_Resource_Gold/Icon", "ui2_ic_coin"},
        {"UI_Resource_Gem/Icon", "ui2_ic_knb"},
        {"UI_Resource_Trophie/Icon", "ui2_hud_seal"},
        {"UI_Builders/Icon", "ui2_hud_tools"},
        {"UI_Shield/Icon", "ui2_hud_truce"},
        {"Button_Battle", "ui2_btn_primary"},
        {"Button_Shop", "ui2_btn"},
        {"Button_Chat", "ui2_medal"}};
    for (const auto& [path, sprite] : skinned) {
        EXPECT_EQ(SpriteOf(path), sprite) << path;
    }

    Select(First(barracks));
    Keep("options");
    EXPECT_EQ(SpriteOf("ButtonInstant/Button"), "ui2_btn");
    Press("Button_Shop");
    Keep("shop");
    // The shop must reach the right edge of the screen on every display, give or take one unit.
    EXPECT_NEAR(UI_Shop::instanse->_buildingsGrid->ParentRect()->WorldRect().Right(),
                Screen::Size().x, 1);
    EXPECT_EQ(SpriteOf("Footer/Gem/Icon"), "ui2_ic_knb");
    EXPECT_EQ(SpriteOf("Resource/Image"), "ui2_btn_primary");
    UI_Shop::instanse->PlaceBuilding(elixirmine);
    LookAt(CellOf(Building::buildInstanse));
    Keep("placing");
    DragCell(CellOf(Building::buildInstanse), {22, 19});
    Keep("blocked");
    Press("ButtonCancel");
    Select(First(cannon));
    LookAt({22, 22}, 13);
    Keep("overview");
}

// The names end up in test names and picture names, so they must be unique and hold only letters,
// digits and underscores.
const Display kDisplays[] = {
    {"720_vi", {1280, 720}, 0, "vi", false},      {"720_en", {1280, 720}, 0, "en", true},
    {"notch_vi", {2400, 1080}, 110, "vi", false}, {"notch_en", {2400, 1080}, 110, "en", true},
    {"tablet_vi", {1600, 1200}, 0, "vi", true},   {"tablet_en", {1600, 1200}, 0, "en", false},
};
INSTANTIATE_TEST_SUITE_P(, TownPictures, testing::ValuesIn(kDisplays),
                         [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace Orvessa::Keepwright
