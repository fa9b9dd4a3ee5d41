// Tours of the whole game, which must log no error and ask for no content that is not there.
#include <fstream>
#include <ranges>
#include <regex>

#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include "battle/ui_scout.hpp"
#include "core/hook.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/hero/slice_ui.hpp"
#include "server/army/troops.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/core/log_capture.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace fs = std::filesystem;
using namespace Keepwright;
namespace {

using testing::IsEmpty;

constexpr Int2 kLanding{10, 14};

// A file that cannot be opened gives no lines and no error, since the first getline fails at once.
std::vector<std::string> LinesOf(const fs::path& file) {
    std::vector<std::string> lines;
    std::ifstream text(file);
    for (std::string line; std::getline(text, line);) {
        lines.push_back(line);
    }
    return lines;
}

/// Of the paths that a run has listed, those that are neither there nor optional.
std::vector<std::string> MissingContent(const fs::path& askedFor) {
    std::vector<std::string> paths = LinesOf(askedFor);
    // An absent list reads as an empty one, and an empty one has nothing missing, so a run that
    // listed nothing has to fail here.
    EXPECT_THAT(paths, testing::Not(IsEmpty()));
    for (const fs::path& file : fs::recursive_directory_iterator(ContentFolder())) {
        // Listed paths are relative to the content folder and lack their last extension, so
        // "a/b.png" strikes out "a/b". Duplicates go together, and folders count as content too,
        // because the iterator visits them.
        std::erase(paths, file.lexically_relative(ContentFolder()).replace_extension().string());
    }
    for (const std::string& line : LinesOf(BuildFolder() / "optional_content.txt")) {
        if (!line.empty() && !line.starts_with('#')) {
            const std::regex optional(line);
            // The expression has to match the whole path: "a/b" excuses "a/b" but not "a/b_2".
            std::erase_if(paths, [&](const auto& path) { return regex_match(path, optional); });
        }
    }
    return paths;
}

// A tour signs in with what Listing returns, walks through the game and calls ExpectNothingAmiss
// last. A new fixture is built for each test, so the folder and the log capture are its own.
class Tour : public RaidTest {
protected:
    void InstallModules() override { InstallGame(); }
    void DefineScenes() override {}
    void EnterTown() override {
        PassSectChoice();
        RunFor(1);  // the loading cover fades
    }

    // Names the same "asked" file that ExpectNothingAmiss reads; a test that signs in without it
    // finds no list there and fails. The caller's options come before the two added here.
    Start Listing(std::vector<std::string> seeds, std::vector<std::string> options = {}) const {
        options.insert(options.end(), {"-zarnresall", (folder_ / "asked").string()});
        return {.seeds = std::move(seeds), .options = std::move(options), .login = "hero_99"};
    }

    // Judges the log and the list as they stand at the call, so whatever a test does afterwards
    // goes unchecked.
    void ExpectNothingAmiss() const {
        EXPECT_THAT(log_.Errors(), IsEmpty());
        EXPECT_THAT(MissingContent(folder_ / "asked"), IsEmpty());
    }

    /// Long enough for the server's answers and for what they bring on show.
    static void Linger() {
        AwaitSync();
        RunFor(0.6f);
    }

private:
    const TemporaryFolder folder_;
    const LogCapture log_;
};

struct Launching {
    const char* name;
    std::vector<std::string> options;

    // PrintToStringParamName builds the test's name from this text, so names must be unique and
    // hold only letters, digits and underscores.
    friend void PrintTo(const Launching& launch, std::ostream* out) { *out << launch.name; }
};

const Launching kProfiles[] = {
    {"Default", {}},
    {"Legacy2D", {"-zarnprofile", "LEGACY_2D"}},
    // Without the reference art, the 2D view has no pictures of its fighters.
    {"Legacy2DWithArt", {"-zarnprofile", "LEGACY_2D", "-zarnqodev", "1"}},
    {"None", {"-zarnprofile", "NONE"}},
};

class ProfileTour : public Tour, public testing::WithParamInterface<Launching> {};

TEST_P(ProfileTour, ARaidWithTroopsSpellsAndTheHeroAndItsReplay) {
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/3,
                 Listing({"midgame", "prodigy"}, GetParam().options));
    // The spell is given on the server's side, so AwaitSync has to follow before the search. The
    // cast further down takes the first spell in the bar and needs one to be there.
    server->Do([account = Player::instanse->data.id](Server::Realm& realm) {
        Server::GiveSpell(realm, account, Data::SpellID::lightning);
    });
    AwaitSync();
    Search();
    LookAt(kLanding, 6);
    // The hero's card is the first, and its controls cover a part of the field.
    for (const Handle<UI_BattleUnit>& card : Raid().bar.units | std::views::reverse) {
        // Each card is emptied in one go, which is what lets the check after the loop ask for a
        // bar with nothing left.
        Deploy(card, kLanding, card->count());
    }
    EXPECT_FALSE(Raid().bar.HaveUnitLeftToPlace());
    FightFor(50);
    // The hero is looked for, and the picture taken, while the fight is still going on; PlayOut
    // comes later.
    EXPECT_TRUE(Raid().field.FindUnit(Data::zarnHeroDatabaseID));
    Photograph(fmt::format("profile_{}", GetParam().name));
    LookAt({22, 22});
    Deploy(Raid().bar.spells.at(0), {22, 22});
    PlayOut();
    const std::shared_ptr<Battle> fought = Raid().Sim();
    EXPECT_GT(fought->percentage, 0);
    RunFor(3);
    GoHomeBy("ButtonOk");

    RunFor(1);
    Press("Button_Reports");
    OpenLatestReplay();
    RunFor(1);
    Press("PanelReport/ButtonPlay");
    FightFor(200);
    // Shows that the replay really advanced, not merely that its screen opened.
    EXPECT_GT(UI_Scout::instanse->field.battle->frameCount, 100);
    GoHomeBy("ButtonBack");
    ExpectNothingAmiss();
}

INSTANTIATE_TEST_SUITE_P(Each, ProfileTour, testing::ValuesIn(kProfiles),
                         testing::PrintToStringParamName());

class SectTour : public Tour, public testing::WithParamInterface<const char*> {};

TEST_P(SectTour, TheHeroShowsItsGearAndSkillsAndFights) {
    SignIn(Listing({"midgame", GetParam(), "veteran"}));
    for (const char* panel : {"gear", "sect", "loadout", "tangkinh", "army", "daily", "pve"}) {
        ZARN_SliceUI::I->Open(panel);
        // Gives each panel time to load before the next one opens, so that its requests and errors
        // are in by the final check.
        Linger();
    }
    ZARN_SliceClient::OpenStage(1);
    AwaitPreparation();
    RunFor(1);
    LookAt({12, 12});
    Deploy(Data::UnitID::chuongmon, {12, 12});
    FightFor(400);
    ExpectNothingAmiss();
}

// Those whose models, weapons or sounds are loaded in a way of their own.
INSTANTIATE_TEST_SUITE_P(Some, SectTour,
                         testing::Values("SECT_01_R1", "SECT_02_R1", "SECT_02_R2", "SECT_03_R1",
                                         "SECT_04_R1", "SECT_12_R1"),
                         [](const auto& info) { return std::string(info.param); });

// The high tier is asked for together with two crashes, and the crashes win: nothing casts a
// shadow, yet the 3D world is still shown.
TEST_F(Tour, ABrowserThatKeepsCrashingGetsBlobsForShadows) {
    SignIn(Listing({"midgame"}, {"-zarnwebtier", "high", "-zarnwebcrash", "2"}));
    EXPECT_EQ(ZARN_W3DShadow::Casters, 0);
    EXPECT_TRUE(ZARN_World3D::Shown());
    Photograph("shadows_off");
    ExpectNothingAmiss();
}

TEST_F(Tour, TheClanItsWarAndTheChat) {
    SignIn(Listing({"midgame", "clanbattle"}, {"-zarngwarui", "0"}));
    // Only the first entry spells out its type; the plain braces after it take theirs from it, so
    // whichever entry comes first must name the pair.
    for (const auto& [open, close] : {std::pair{"Button_Chat", "~ZARN_ChatClose"},
                                      {"Button_Ranking", "ButtonClose"},
                                      {"Button_Shop", "ButtonClose"}}) {
        Press(open);
        Linger();
        Press(close);
        Linger();
    }
    UI_Clan::instanse->Open();
    Await([] { return bool(Showing("ButtonWar")); });
    Press("ButtonWar");
    Await([] { return bool(Showing("WarMap")); });
    Linger();
    ExpectNothingAmiss();
}

TEST_F(GameTest, LeavesNoHookEmpty) {
    SignIn();
    // Joining the hooks into a text, instead of counting them, makes a failure say which ones are
    // empty.
    EXPECT_EQ(fmt::format("{}", fmt::join(Hooks::Empty(), " ")), "");
}

}  // namespace

}  // namespace Orvessa::Testing
