/*
 * Follows Vietnamese text to English and back on three levels: PhraseTable with a small table
 * written here, the table loaded as ZARN_BOOT/i18n_en, and live labels that are switched while
 * frames run. The table tests need no scene. The Translator tests boot ZARN_I18NRunner and then
 * run frames before they read a label, because a label is rewritten in a frame and not by the call
 * that sets the language. The language belongs to the whole process, so tests that depend on it
 * start with LaunchWith.
 */
#include <gmock/gmock.h>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "core/verbatim.hpp"
#include "engine/assets/resources.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/label.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/language/phrase_table.hpp"
#include "services/language/template_texts.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "tests/support/services/untranslated.hpp"

namespace Orvessa::Keepwright {
namespace {

// A longer key beats a shorter one inside it: "Kho Vàng" gives Treasury, not "Kho Gold". Keys
// match at word borders, so "Vàngô" stays, and "21 món" uses the row "món" and not "1 món". A key
// that starts with a sign, such as "% máu", may follow a letter. The one-letter key "Ô" counts
// only when it is the whole text. Capitals are matched for keys of several words (KHO VÀNG), but
// the one-word ĐÁ and CAM stay.
TEST(PhraseTable, RewritesWholeTextsThenWholeWordsLongestFirst) {
    // The second row for Vàng loses to the first, so Yellow is expected nowhere. Rows with an
    // empty key or an empty value are passed over, and one row ends in \r\n. In cells, backslash-n
    // and backslash-t are read as line break and tab; a backslash before such a pair stays, so
    // "two" is followed by one backslash and a line break.
    const PhraseTable table(
        "Vàng\tGold\r\nKho Vàng\tTreasury\nVàng\tYellow\nXây\tBuild\n% máu\t% health\n"
        "Ô\tCell\nđá\tstone\nmón\titems\n1 món\t1 item\n\tno "
        "key\nrỗng\t\nDòng\\nhai\tLine\\ttwo\\\\n\nMinh Quang\tRadiance\nCam\tOrange\n");
    // Full stops become commas only in numbers grouped by threes: 1.250.000 changes, while 1.25,
    // 0.125, 1234.567, addresses and version numbers stay. "thua" and "KN" are translated without
    // a row in the table above. A Verbatim part keeps its Vàng, although the same word after it
    // becomes Gold.
    const std::pair<std::string, std::string> cases[] = {
        {"  Xây  ", "  Build  "},
        {"Xây Kho Vàng: 5 Vàng", "Build Treasury: 5 Gold"},
        {"Vàngô và ôVàng", "Vàngô và ôVàng"},
        {"x% máu", "x% health"},
        {"KHO VÀNG", "TREASURY"},
        {"ĐÁ", "ĐÁ"},
        {"MINH QUANG", "RADIANCE"},
        {"CAM", "CAM"},
        {"Ô", "Cell"},
        {"Ô 3", "Ô 3"},
        {"1 món, 21 món", "1 item, 21 items"},
        {"rỗng", "rỗng"},
        {"12.500 Vàng, 1.250.000 Vàng. 5.", "12,500 Gold, 1,250,000 Gold. 5."},
        {"1.25 Vàng 0.125 1.0.123 1234.567", "1.25 Gold 0.125 1.0.123 1234.567"},
        {"192.168.1.5 10.200.300:5555 v1.234 a/1.234",
         "192.168.1.5 10.200.300:5555 v1.234 a/1.234"},
        {"thua, thuat, Thua, 5 KN", "loss, thuat, Thua, 5 EXP"},
        {"Dòng\nhai", "Line\ttwo\\\n"},
        {Verbatim("Tám Vàng") + ": 5 Vàng", Verbatim("Tám Vàng") + ": 5 Gold"},
    };
    for (const auto& [written, english] : cases) {
        EXPECT_EQ(table.Translate(written), english);
    }
}

// Two files may hold the very same line, so that each screen's file is complete.
TEST(EnglishTable, HasNoMalformedLineAndOneTranslationOfEachText) {
    // What the first row with a key said, and the file it stood in, so that a later row can be
    // held against both.
    struct Seen {
        std::string file;
        std::string english;
    };
    // try_emplace leaves an existing entry alone, so a repeated key is compared with its first
    // row: the same file fails, and so does different English.
    std::map<std::string, Seen> seen;
    std::string file;
    const Ref<TextAsset> table = Resources::Load<TextAsset>("ZARN_BOOT/i18n_en");
    ASSERT_TRUE(table);
    for (const std::string& line : Strings::Words(table->text, "\n")) {
        // A comment has no tab and thus splits into one cell. A line that starts with # but holds
        // one tab is judged as a translation.
        const std::vector<std::string> cells = Strings::Split(line, '\t');
        if (cells.size() == 1 && line.starts_with('#')) {
            file = line.ends_with(".tsv") ? line : file;
        } else if (cells.size() != 2 || cells[0].empty() || cells[1].empty()) {
            ADD_FAILURE() << file << ": not Vietnamese, one tab, English: " << line;
        } else if (Unicode::Compose(line) != line || PhraseTable::HasVi(cells[1])) {
            ADD_FAILURE() << file << ": loose accents, or accents in the English: " << line;
        } else if (const auto [first, isNew] = seen.try_emplace(cells[0], Seen{file, cells[1]});
                   !isNew && (first->second.file == file || first->second.english != cells[1])) {
            ADD_FAILURE() << file << ": \"" << cells[0] << "\" is already \""
                          << first->second.english << "\" in " << first->second.file;
        }
    }
    // Shows that rows were read at all, since the loop also passes on a table without any. For a
    // missing key, operator[] adds an empty entry and the comparison fails.
    EXPECT_EQ(seen["Mỏ Vàng"].english, "Gold Mine");
}

TEST(EnglishTable, KnowsOneThingFromSeveral) {
    const PhraseTable table(Resources::Load<TextAsset>("ZARN_BOOT/i18n_en")->text);
    // The number decides the plural: 1 gives CHEST and ingot, but 11 and 21 give CHESTS and
    // ingots, although they end in 1.
    const std::pair<std::string, std::string> cases[] = {
        {"RƯƠNG", "CHEST"},
        {" · VƯỢT 1 RƯƠNG ĐỂ THẮNG", " · BEAT 1 CHEST TO WIN"},
        {" · GIỮ ĐỊCH ≤ 11 RƯƠNG", " · THEY WIN ABOVE 11 CHESTS"},
        {"Đã tặng 1 KNB.", "Gave 1 ingot."},
        {"Đã tặng 21 KNB.", "Gave 21 ingots."},
    };
    for (const auto& [vietnamese, english] : cases) {
        EXPECT_EQ(table.Translate(vietnamese), english);
    }
}

// Words such as Kho, THUA and Bang carry no accents, so a search for Vietnamese letters would not
// notice them left in the English. Comparing whole sentences does.
TEST(EnglishTable, LeavesNoUnaccentedWordBehind) {
    const PhraseTable table(Resources::Load<TextAsset>("ZARN_BOOT/i18n_en")->text);
    EXPECT_EQ(table.Translate("BANG CHIẾN kết thúc: THUA, Chiến Công 312 : 323."),
              "The CLAN WAR is over: DEFEAT, merit 312 : 323.");
    EXPECT_EQ(table.Translate("Trận trước: THUA — Chiến Công 5 : 6 · Bang: +45 KN, +0 Uy Danh"),
              "Last war: DEFEAT — Merit 5 : 6 · Clan: +45 EXP, +0 Renown");
    EXPECT_EQ(table.Translate("Đánh: Kho"), "Attack: Storage");
    EXPECT_EQ(table.Translate("Khoá mục tiêu: Kho"), "Locked: Storage");
    EXPECT_EQ(table.Translate("Không có đường tới Kho"), "No path to Storage");
    EXPECT_EQ(table.Translate("Đã đạt tối đa +12 (đồ Cam)."),
              "At its highest: +12 (gear: Orange).");
    EXPECT_EQ(table.Translate("LĨNH HỘI VÕ CÔNG MỚI: KIM CHUNG"), "NEW SKILL LEARNED: GOLDEN BELL");
    EXPECT_EQ(table.Translate("Dạy võ công: Phong Hoa"), "Teaches: Wind Blossom");
    EXPECT_EQ(table.Translate("Minh Quang là võ công hào quang — không gắn vào ô này."),
              "Radiance is an aura — it does not go in this slot.");
}

TEST(WrittenNumbers, ChangeNoFullStopOfTheTextAroundThem) {
    // Vietnamese swaps the separators: 1.5 becomes 1,5 and 12,500 becomes 12.500. The stops after
    // "cấp 3" and at the end have no digit behind them and must stay.
    Testing::LaunchWith({"-zarnlang", "vi"});
    EXPECT_EQ(WrittenNumber("Tự mở ở cấp 3. Sát thương 1.5, hồi 12,500."),
              "Tự mở ở cấp 3. Sát thương 1,5, hồi 12.500.");
}

TEST(TemplateTexts, MatchExactlyButForSpacesAround) {
    // Adding or dropping a text changes this count, so the number has to move with the list.
    EXPECT_EQ(ZARN_VI::Count(), 175);
    EXPECT_EQ(ZARN_VI::Get(" Gold Mine "), "Mỏ Vàng");
    EXPECT_EQ(ZARN_VI::Get("gold mine"), std::nullopt);
    EXPECT_EQ(ZARN_VI::Get("Gold" + std::string(57, ' ')), std::nullopt);
    EXPECT_EQ(ZARN_VI::Or("Unlisted"), "Unlisted");
}

class Translator : public Testing::PixelTest {
protected:
    Translator() : PixelTest(1280, 720) {}

    Handle<Node> canvas = Node::Create("Screen")->Add<Canvas>();
};

TEST_F(Translator, SwitchesLabelsBothWaysAndLeavesPlayersWordsAlone) {
    Testing::LaunchWith({"-zarnlang", "en"});
    ZARN_I18NRunner::Boot();
    // "xyzư" has no translation, so this label stays partly Vietnamese and is the one that
    // UntranslatedTexts reports below.
    const auto title = AddWidget<Label>(canvas, "Title", {}, "Mỏ Vàng xyzư");
    const auto hidden = AddWidget<Label>(canvas, "Hidden", {}, "Kho Vàng");
    // It stays inactive to the end of the test, so the checks on it show that inactive labels are
    // switched too.
    hidden->GetNode()->SetActive(false);
    const auto rewritten = AddWidget<Label>(canvas, "Rewritten", {}, "Vàng");
    const auto chat = AddWidget<Label>(canvas, "Chat", {}, "Vàng");
    chat->GetNode()->Add<Untranslated>();
    const Handle<Node> box = AddRect(canvas, "Field");
    const auto field = box->Add<InputField>();
    field->Attach({.viewport = box,
                   .text = AddWidget<Label>(box, "Typed"),
                   .placeholder = AddWidget<Label>(box, "Hint", {}, "Vàng")});
    field->SetText("Vàng");
    RunFrames(3);
    EXPECT_FALSE(Node::FindActive("LanguageChooser"));
    EXPECT_EQ(title->Text(), "Gold Mine xyzư");
    EXPECT_EQ(chat->Text(), "Vàng");
    EXPECT_EQ(box->Find<Label>("Typed")->Text(), "Vàng");
    EXPECT_EQ(box->Find<Label>("Hint")->Text(), "Gold");
    // The chat and the typed text are Vietnamese as well but are not reported. The argument in the
    // next check names words that may stay.
    EXPECT_THAT(Testing::UntranslatedTexts(), testing::ElementsAre("Mỏ Vàng xyzư"));
    EXPECT_THAT(Testing::UntranslatedTexts({"xyzư"}), testing::IsEmpty());

    // The text changes while English is on. Going back to Vietnamese must keep 120 and not bring
    // back the Vàng that the label held first.
    rewritten->SetText("120");
    ZARN_I18N::Set("vi");
    RunFrames();
    EXPECT_EQ(title->Text(), "Mỏ Vàng xyzư");
    EXPECT_EQ(hidden->Text(), "Kho Vàng");
    EXPECT_EQ(rewritten->Text(), "120");

    ZARN_I18N::Set("en");
    RunFrames();
    EXPECT_EQ(hidden->Text(), "Gold Storage");
}

TEST_F(Translator, AsksOnTheFirstRunOnly) {
    // No language is named, so the chooser comes up, and English is in force until a button is
    // pressed.
    Testing::LaunchWith({});
    ZARN_I18NRunner::Boot();
    EXPECT_TRUE(ZARN_I18N::EN());
    Testing::KeepPicture(Draw(), "language_chooser");

    Testing::Click(Node::FindActive("LanguageChooser/Cover/vi"));
    RunFrames();
    EXPECT_FALSE(Node::FindActive("LanguageChooser"));
    // The choice must outlive Forget, or the chooser would come up again.
    ZARN_I18N::Forget();
    EXPECT_TRUE(ZARN_I18N::Chosen());
    EXPECT_FALSE(ZARN_I18N::EN());
}

}  // namespace
}  // namespace Orvessa::Keepwright
