/*
 * Checks the XML form of the game's records, from exact output to the refusal of hostile or broken
 * input. Writing is compared with whole documents built by small helpers, while reading is checked
 * field by field or by writing the result out again. CloneClass serves as a round trip, so it
 * shows what survives the text and what does not. Further tests walk the record descriptions
 * themselves, and the last ones carry serialized text through compression and futures.
 */
#include "data/serialize.hpp"

#include <cmath>
#include <cstdlib>
#include <ctime>
#include <limits>

#include <gtest/gtest.h>

#include "data/battle_report.hpp"
#include "data/clan.hpp"
#include "data/hero_state.hpp"
#include "data/initialization_data.hpp"
#include "data/player.hpp"
#include "tests/support/data/sample_player.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

// A record that contains itself, so a test can nest it to any depth.
struct Tree {
    std::vector<Tree> branches;
};
RECORD(Tree, branches);

// Wraps one value, so that its text can be tested without the fields of a real record. The aliases
// below supply the names that appear as root elements.
template <class T>
struct Holder {
    T value{};
};
using FloatHolder = Holder<float>;
using TimeHolder = Holder<DateTime>;
RECORD(FloatHolder, value);
RECORD(TimeHolder, value);

// The header is compared byte for byte, so the order of the two namespaces matters, and so does
// the declared encoding, although the text itself is held in a std::string.
std::string Document(const std::string& root, const std::string& body) {
    return "<?xml version=\"1.0\" encoding=\"utf-16\"?>\n<" + root +
           " xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\""
           " xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\">" +
           body + "</" + root + ">";
}

std::string ValueDocument(const std::string& root, const std::string& value) {
    return Document(root, "\n  <value>" + value + "</value>\n");
}

// Builds the deep and the long inputs for the limit tests.
std::string Repeated(const std::string& text, int times) {
    std::string result;
    for (int time = 0; time < times; ++time) {
        result += text;
    }
    return result;
}

TEST(Serialize, WritesABattleFrameToTheByte) {
    // Only some members are set, so the document also shows which defaults are written: b appears
    // as -1 and the empty spells list as a bare element.
    const BattleFrame frame{
        .frame = 41,
        .units = {{.id = 900000001, .x = 12, .y = 30}},
        .cmds = {{.type = 1, .slot = 2, .gx = 1450, .dy = -1000, .seq = 3, .srvOk = true}},
        .zarnSeq = 7};
    EXPECT_EQ(Serialize(frame), Document("BattleFrame", R"(
  <frame>41</frame>
  <units>
    <BattleFrameUnit>
      <id>900000001</id>
      <x>12</x>
      <y>30</y>
    </BattleFrameUnit>
  </units>
  <spells />
  <cmds>
    <ZarnCmd>
      <type>1</type>
      <slot>2</slot>
      <b>-1</b>
      <gx>1450</gx>
      <gy>0</gy>
      <dx>0</dx>
      <dy>-1000</dy>
      <seq>3</seq>
    </ZarnCmd>
  </cmds>
  <zarnSeq>7</zarnSeq>
)"));
    // srvOk was true in the frame but is no part of the XML: it is not written, a clone loses it,
    // and a document that supplies it is not believed.
    EXPECT_FALSE(CloneClass(frame).cmds.at(0).srvOk);
    EXPECT_FALSE(Desrialize<ZarnCmd>("<ZarnCmd><srvOk>true</srvOk></ZarnCmd>").srvOk);
}

TEST(Serialize, TellsNullFromEmptyAndEscapesText) {
    // accountID exceeds 32 bits, and the version strings cover escaping: &, < and > are replaced
    // in text, while quotes stay as they are.
    const InitializationData data{.accountID = 5'000'000'000,
                                  .versions = {{"a<b & \"c\">", ""}},
                                  .research = {{.id = 1, .type = ResearchType::spell}}};
    EXPECT_EQ(Serialize(data), Document("InitializationData", R"(
  <accountID>5000000000</accountID>
  <password />
  <versions>
    <string>a&lt;b &amp; "c"&gt;</string>
    <string />
  </versions>
  <serverBuildings />
  <serverUnits />
  <serverSpells />
  <research>
    <Research>
      <id>1</id>
      <type>spell</type>
      <level>0</level>
      <researching>false</researching>
      <end>0001-01-01T00:00:00</end>
    </Research>
  </research>
  <zarnSnow>false</zarnSnow>
)"));
    EXPECT_EQ(CloneClass(data).versions, data.versions);
    // The missing globalID had no element at all and must come back unset, not as 0.
    EXPECT_FALSE(CloneClass(data).research.at(0).globalID);
    // A list that is absent and one that is present but empty are different states, and both must
    // survive the round trip.
    EXPECT_FALSE(CloneClass(OpponentData{}).buildings);
    EXPECT_TRUE(CloneClass(OpponentData{.buildings = std::vector<Building>()}).buildings);
}

TEST(Serialize, NamesListsAfterTheirItems) {
    EXPECT_EQ(Serialize(std::vector<std::int64_t>{4, -9}),
              Document("ArrayOfLong", "\n  <long>4</long>\n  <long>-9</long>\n"));

    // std::vector<bool> hands out proxies instead of references to its elements, so it needs a
    // check apart from other lists.
    const std::vector<bool> flags = {true, false, true};
    EXPECT_EQ(CloneClass(ZarnLoadoutView{.activeAuto = flags}).activeAuto, flags);
    EXPECT_EQ(Serialize(std::vector{false}),
              Document("ArrayOfBoolean", "\n  <boolean>false</boolean>\n"));

    // A null item keeps its place through xsi:nil. Read into plain strings, which have no null, it
    // becomes an empty one.
    const std::vector<std::optional<std::string>> names = {std::nullopt, "b"};
    const std::string text = Serialize(names);
    EXPECT_EQ(text,
              Document("ArrayOfString", "\n  <string xsi:nil=\"true\" />\n  <string>b</string>\n"));
    EXPECT_EQ(CloneClass(names), names);
    EXPECT_EQ(Desrialize<std::vector<std::string>>(text), (std::vector<std::string>{"", "b"}));
}

TEST(Serialize, RefusesAValueWithoutEnumerator) {
    // 17 is a gap in the enumeration, so there is no name to write. A CharMessage left at its
    // defaults is refused as well.
    EXPECT_THROW(Serialize(Player{.buildings = {{.id = BuildingID{17}}}}), RecordError);
    EXPECT_THROW(Serialize(CharMessage{}), RecordError);
}

TEST(Serialize, FloatsReadBackExactly) {
    constexpr float kInfinity = std::numeric_limits<float>::infinity();
    const std::pair<float, std::string> cases[] = {
        {0.3f, "0.3"},         {5.0f, "5"},   {1e-5f, "1E-05"},   {3.4028235e38f, "3.4028235E+38"},
        {1e-45f, "1E-45"},     {-0.0f, "-0"}, {kInfinity, "INF"}, {-kInfinity, "-INF"},
        {std::nanf(""), "NaN"}};
    // Compares documents and not values, because NaN differs from itself and -0 equals 0; a
    // comparison of floats would fail on the first and miss a lost sign on the second.
    for (const auto& [value, text] : cases) {
        const std::string document = ValueDocument("FloatHolder", text);
        EXPECT_EQ(Serialize(FloatHolder{value}), document);
        EXPECT_EQ(Serialize(Desrialize<FloatHolder>(document)), document);
    }
    // A third has no finite binary or decimal form, so equality holds only if enough digits are
    // written for a double.
    EXPECT_EQ(CloneClass(Building{.percentage = 1.0 / 3}).percentage, 1.0 / 3);
}

TEST(Serialize, DateTimesKeepTicksAndZoneKind) {
    // In this notation the sign is reversed: ICT-7 lies seven hours ahead of UTC. The C library
    // takes up the new value with tzset, and the expected +07:00 depends on it.
    setenv("TZ", "ICT-7", 1);
    tzset();
    const std::int64_t noon =
        DateTime::From({.year = 2024, .month = 2, .day = 29, .hour = 12}).ticks;
    // A tick is 100 ns, so one more tick shows in the seventh decimal, and 2,500,000 of them make
    // .25 with the trailing zeros dropped. Tick 0 in local time must work too, although in UTC it
    // would fall before year 1.
    const std::pair<DateTime, std::string> cases[] = {
        {{noon, ZoneKind::Unspecified}, "2024-02-29T12:00:00"},
        {{noon + 1, ZoneKind::Utc}, "2024-02-29T12:00:00.0000001Z"},
        {{noon + 2'500'000, ZoneKind::Local}, "2024-02-29T12:00:00.25+07:00"},
        {{0, ZoneKind::Local}, "0001-01-01T00:00:00+07:00"},
        {{DateTime::kMaxTicks}, "9999-12-31T23:59:59.9999999"}};
    for (const auto& [time, text] : cases) {
        const std::string document = ValueDocument("TimeHolder", text);
        EXPECT_EQ(Serialize(TimeHolder{time}), document);
        const DateTime read = Desrialize<TimeHolder>(document).value;
        EXPECT_EQ(read.ticks, time.ticks) << text;
        EXPECT_EQ(read.kind, time.kind) << text;
    }
    // 01:30 at -03:30 is 05:00 UTC, which is 12:00 in the zone set above.
    const std::string elsewhere = ValueDocument("TimeHolder", "2024-02-29T01:30:00-03:30");
    EXPECT_EQ(Desrialize<TimeHolder>(elsewhere).value.ticks, noon);
}

TEST(Desrialize, TakesAnyOrderSkipsTheUnknownAndKeepsDefaults) {
    // Mixes what a lenient reader must cope with: an unknown attribute, an unknown item inside a
    // list, fields out of order, spaces around a number and 1 for true. The level "x" in Castle
    // would be an error if skipped elements were parsed.
    const Player player = Desrialize<Player>(R"(<Player mood="fine">
        <buildings>
          <Building><level> +3 </level><id>hiddentesla</id></Building>
          <Castle><level>x</level></Castle>
          <Building><id>cho</id><isConstructing>1</isConstructing></Building>
        </buildings>
        <future><gems>1</gems></future>
        <gems>120</gems>
      </Player>)");
    EXPECT_EQ(player.name, "Player");
    // The gems nested in the unknown element must not be taken for the player's own.
    EXPECT_EQ(player.gems, 120);
    ASSERT_EQ(player.buildings.size(), 2u);
    EXPECT_EQ(player.buildings[0].level, 3);
    // Fields the document leaves out keep the default of the record, here -1, and are not zeroed.
    EXPECT_EQ(player.buildings[0].warX, -1);
    EXPECT_EQ(static_cast<int>(player.buildings[0].id), 19);
    EXPECT_EQ(static_cast<int>(player.buildings[1].id), 42);
    EXPECT_TRUE(player.buildings[1].isConstructing);

    const auto state = Desrialize<ZarnState>("<ZarnState><message>Đã học</message></ZarnState>");
    EXPECT_EQ(state.message, "Đã học");
    EXPECT_EQ(state.heroXpNeed, 128);
    // Parts that are missing from the document stay unset instead of being created empty.
    EXPECT_FALSE(state.hero || state.loadout);
}

TEST(Desrialize, KeepsOnlySignificantSpace) {
    // Text of nothing but white space counts as empty, yet spaces around other text are kept. Line
    // ends become \n, text on both sides of a comment is joined with CDATA and character
    // references, and an invalid byte turns into U+FFFD.
    const std::pair<std::string, std::string> cases[] = {
        {"<name />", ""},
        {"<name> \n </name>", ""},
        {"<name> a b </name>", " a b "},
        {"<name>a\r\nb\rc</name>", "a\nb\nc"},
        {"<name>a<!-- b --><![CDATA[<c>]]>&#x1EAF;</name>", "a<c>ắ"},
        {"<name>a\xFF</name>", "a\uFFFD"}};
    for (const auto& [element, name] : cases) {
        EXPECT_EQ(Desrialize<Player>("<Player>" + element + "</Player>").name, name);
    }
}

TEST(Desrialize, RefusesBrokenDocumentsAndValues) {
    using namespace std::string_literals;
    // The last entry needs the s suffix: as a plain literal it would end at the null character and
    // look like a valid document.
    const std::string documents[] = {"",
                                     "text",
                                     "<Player>",
                                     "<Player></Clan>",
                                     "<Clan />",
                                     "<Player /><Player />",
                                     "<Player />tail",
                                     "<Player xmlns=\"urn:other\" />",
                                     "<Player />\0<"s};
    for (const std::string& text : documents) {
        EXPECT_THROW(Desrialize<Player>(text), RecordError) << text;
    }
    // Covers near misses that a looser parser might take: a decimal comma, "inf" for INF, 1e99
    // beyond a float, "True", an enumerator given by number, 29 February in a common year, hour
    // 24, a point without digits and an offset without minutes.
    const std::pair<std::string, std::string> values[] = {{"level", ""},
                                                          {"level", "1.5"},
                                                          {"level", "2147483648"},
                                                          {"level", "+-1"},
                                                          {"level", "<x>1</x>"},
                                                          {"damage", "1,5"},
                                                          {"damage", "inf"},
                                                          {"damage", "1e99"},
                                                          {"zarnBoss", "True"},
                                                          {"id", "Townhall"},
                                                          {"id", "0"},
                                                          {"boost", "2023-02-29T00:00:00"},
                                                          {"boost", "2024-01-01T24:00:00"},
                                                          {"boost", "2024-01-01T00:00:00."},
                                                          {"boost", "2024-01-01T00:00:00+7"}};
    for (const auto& [field, value] : values) {
        const std::string text =
            "<Building><" + field + ">" + value + "</" + field + "></Building>";
        EXPECT_THROW(Desrialize<Building>(text), RecordError) << text;
    }
}

TEST(Desrialize, BoundsDepthAndMemory) {
    const auto tree = [](int depth) {
        return Repeated("<Tree><branches>", depth) + Repeated("</branches></Tree>", depth);
    };
    // Moderate nesting must still be read; the limit lies somewhere between this depth and the
    // 100,000 refused next.
    EXPECT_EQ(Desrialize<Tree>(tree(20)).branches.size(), 1u);
    EXPECT_THROW(Desrialize<Tree>(tree(100'000)), RecordError);

    // Three ways to exhaust a reader: deep nesting in elements it would merely skip, too many
    // items in a known list, and too many unknown siblings. The last two are flat, so a limit on
    // depth alone would not stop them.
    const std::string bodies[] = {Repeated("<a>", 100'000) + Repeated("</a>", 100'000),
                                  "<buildings>" + Repeated("<Building/>", 200'000) + "</buildings>",
                                  Repeated("<a/>", 2'000'001)};
    for (const std::string& body : bodies) {
        EXPECT_THROW(Desrialize<Player>("<Player>" + body + "</Player>"), RecordError);
    }
}

/// Every record reachable from `shape` must list its fields in the order of their declaration.
void ExpectDeclarationOrder(const Shape& shape) {
    // For a list, the check goes on with the type of its items. A record that contains itself,
    // such as Tree, would never end here, so it must not be reachable from the shapes passed in.
    if (shape.container.item != nullptr) {
        ExpectDeclarationOrder(shape.container.item());
    }
    for (std::size_t index = 0; index < shape.fields.size(); ++index) {
        const Field& field = shape.fields[index];
        // The first listed field must sit at offset 0 and each later one beyond its predecessor.
        // Swapped fields or an unlisted first member fail; an unlisted member further on goes
        // unnoticed.
        EXPECT_TRUE(index == 0 ? field.offset == 0 : field.offset > shape.fields[index - 1].offset)
            << shape.name << "::" << field.name;
        ExpectDeclarationOrder(field.shape());
    }
}

TEST(Records, ListTheirFieldsInDeclarationOrder) {
    // Only the outer records are named, since the recursion reaches those nested in them. A new
    // record that none of these contains has to be added here.
    for (const ShapeGetter shape :
         {&ShapeOf<InitializationData>, &ShapeOf<OpponentData>, &ShapeOf<BattleStartBuildingData>,
          &ShapeOf<BattleReport>, &ShapeOf<BattleReportItem>, &ShapeOf<ClansList>,
          &ShapeOf<ClanWarData>, &ShapeOf<ClanWarSearch>, &ShapeOf<JoinRequest>,
          &ShapeOf<CharMessage>, &ShapeOf<PlayersRanking>, &ShapeOf<ZarnState>,
          &ShapeOf<ZarnBattleResult>}) {
        ExpectDeclarationOrder(shape());
    }
}

TEST(Records, EnumerationsKnowTheirGapsAndNegativeValues) {
    // The count of names is well below the highest value, because the numbering has gaps; an
    // undefined value is printed as its number instead of failing.
    EXPECT_EQ(EnumValues<BuildingID>().size(), 41u);
    EXPECT_FALSE(IsDefined(BuildingID{18}));
    EXPECT_EQ(ToString(BuildingID{18}), "18");
    EXPECT_EQ(ToString(BuildingID::bombtower), "bombtower");
    // Enumerators may be negative, so -1 must not double as a sign that nothing was found.
    EXPECT_EQ(ParseEnum<ClanJoinType>("NotAcceptingNewMembers"), ClanJoinType{-1});
    EXPECT_FALSE(ParseEnum<UnitID>(""));
}

TEST(Records, SkillClassFallsBackOnTheType) {
    // An explicit skillClass wins and is returned as given; otherwise the type is put in capitals,
    // and a default definition counts as ACTIVE.
    EXPECT_EQ(ZarnSkillDef{}.Class(), "ACTIVE");
    EXPECT_EQ(ZarnSkillDef{.type = "passive"}.Class(), "PASSIVE");
    EXPECT_EQ((ZarnSkillDef{.type = "passive", .skillClass = "AURA"}.Class()), "AURA");
}

TEST(Compress, ReadsAForeignGzipStreamButNoCutOrDamagedOne) {
    // "abc" as one stored block, followed by its CRC-32 and its length.
    Bytes stream = {0x1f, 0x8b, 8,   0,   0,   0,    0,    0,    0,    0xff, 1, 3, 0,
                    0xfc, 0xff, 'a', 'b', 'c', 0xc2, 0x41, 0x24, 0x35, 3,    0, 0, 0};
    EXPECT_EQ(Decompress(stream), "abc");
    // Each cut must throw, including those that lose only part of the trailer after all three
    // letters have been read.
    for (std::size_t size = 0; size < stream.size(); ++size) {
        EXPECT_THROW(Decompress(ByteView(stream).first(size)), RecordError) << size;
    }
    // Turns abc into axc while the stored CRC-32 still belongs to abc.
    stream[16] = 'x';
    EXPECT_THROW(Decompress(stream), RecordError);
    EXPECT_THROW(Decompress(AsBytes("<Player />")), RecordError);
}

TEST(Compress, RoundTripsAroundTheBufferSize) {
    // Sizes one below, at and one above 4096, its double, and the empty text.
    for (const std::size_t size : {0, 1, 4095, 4096, 4097, 8192}) {
        const std::string text(size, 'x');
        EXPECT_EQ(Decompress(Compress(text)), text);
    }
}

TEST(Compress, StopsABomb) {
    // The text is a single byte too long, and its compressed form is tiny, so the size of the
    // input gives no warning.
    const Bytes bomb = Compress(std::string(kMaxPayloadBytes + 1, 'x'));
    EXPECT_THROW(Decompress(bomb), RecordError);
}

TEST(SerializeAsync, CarriesAWholeTownAndDeliversFailures) {
    const Player player = SamplePlayer(300);
    // Each stage is waited for before the next starts, as it needs the finished result as its
    // input.
    const Bytes payload = CompressAsync(SerializeAsync(player).get()).get();
    const Player received = DesrializeAsync<Player>(DecompressAsync(payload).get()).get();
    // The count guards against two equally empty texts passing the comparison below.
    EXPECT_EQ(received.buildings.size(), 300u);
    EXPECT_EQ(Serialize(received), Serialize(player));

    std::future<Player> broken = DesrializeAsync<Player>("<Player>");
    broken.wait();
    // A future that holds an exception is ready like any other, so readiness says nothing about
    // success; the error appears on get().
    EXPECT_TRUE(IsReady(broken));
    EXPECT_THROW(broken.get(), RecordError);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Data
