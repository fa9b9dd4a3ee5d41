/*
 * Keeps a constant table of generals and remembers which one the player chose. The choice is
 * stored in the preferences as a key, not as an index, and Selected turns it back into a row at
 * each call. Select lets only keys of the table through. Labels and colours of sources come from a
 * second small table, read by the number of the source. Nothing changes the rows after they are
 * built, so references and pointers to them hold for as long as the program runs.
 */
#include "screens/hero/generals.hpp"

#include "core/lookup.hpp"
#include "engine/platform/preferences.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::SpellID;
using Data::UnitID;

// The defaults are the answer for a number that has no row, so "?" and white need no branch of
// their own.
struct SourceLook {
    std::string_view label = "?";
    Color color = kWhite;
};

SourceLook LookOf(int source) {
    // The rows follow the order of ZARN_Source, whose value is the index: LEGENDARY is 1 and takes
    // the second row. A new source needs its row at the same position.
    constexpr SourceLook kLooks[] = {{"CHÍNH SỬ", {0.85f, 0.72f, 0.38f, 1.0f}},
                                     {"TRUYỀN THUYẾT", {0.62f, 0.78f, 0.86f, 1.0f}},
                                     {"THẦN THOẠI", {0.86f, 0.58f, 0.34f, 1.0f}}};
    // std::ssize is signed, so a negative source is compared as it is and fails the first test.
    // With three rows, 2 is the last valid number and 3 gets the defaults.
    return source >= 0 && source < std::ssize(kLooks) ? kLooks[source] : SourceLook{};
}

// The first row is the default general, so the table must not be empty and moving another row to
// the front changes what players without a valid choice see. Renaming a key drops the choice of
// those who stored it. Skill names belong to the general and not to the spell: SpellID::healing is
// "QUÂN LỆNH AN DÂN" in one row and "HỒI SỨC" in the next. The vector is built during static
// initialisation, so other files' static initialisers must not rely on it.
const std::vector<ZARN_GeneralDef> kGenerals = {
    {.key = "velmorin",
     .name = "VELMORIN",
     .title = "Thống soái ba quân",
     .era = "Thế kỷ XIII",
     .source = ZARN_Source::HISTORICAL,
     .sourceNote = "Hành trạng được chép rõ trong chính sử.",
     .role = "Chủ soái — cận chiến, cổ vũ toàn quân",
     .weapon = "Trường kiếm",
     .bio = "Ông cầm quân giữ nước qua nhiều cuộc chiến lớn. Ông coi lòng dân là thành luỹ vững "
            "nhất, và thương lính như con.",
     .color = {0.78f, 0.20f, 0.16f, 1.0f},
     .unit = UnitID::pekka,
     .skill1 = SpellID::healing,
     .skill2 = SpellID::haste,
     .ultimate = SpellID::rage,
     .basicAttackName = "Trảm Kiếm",
     .skill1Name = "QUÂN LỆNH AN DÂN",
     .skill2Name = "BINH QUÝ THẦN TỐC",
     .ultimateName = "BA QUÂN MỘT LÒNG",
     .ultimateQuote = "Trên dưới một lòng, thành nào cũng vững.",
     .ultimateQuoteNote = "Lời tương truyền là của ông trước ngày ra trận."},
    {.key = "dastrel",
     .name = "DASTREL",
     .title = "Tướng thuỷ quân",
     .era = "Thế kỷ XIII",
     .source = ZARN_Source::LEGENDARY,
     .sourceNote = "Nhân vật có trong sử, nhưng phần lớn chiến công là truyền thuyết.",
     .role = "Đặc công thuỷ — phá công trình phòng thủ",
     .weapon = "Đoản đao, dùi sắt",
     .bio = "Người con làng chài, lặn dưới nước như đi trên cạn. Đêm đêm ông đục thủng thuyền "
            "giặc rồi biến mất theo con nước.",
     .color = {0.24f, 0.64f, 0.74f, 1.0f},
     .unit = UnitID::wallbreaker,
     .skill1 = SpellID::haste,
     .skill2 = SpellID::healing,
     .ultimate = SpellID::invisibility,
     .basicAttackName = "Dùi Sắt",
     .skill1Name = "LƯỚT SÓNG",
     .skill2Name = "HỒI SỨC",
     .ultimateName = "ẨN MÌNH ĐÁY SÔNG",
     .ultimateQuote = "Mặt sông chưa gợn, thuyền giặc đã chìm.",
     .ultimateQuoteNote = "Kể lại theo truyền thuyết, không phải lời trích."},
    {.key = "corvanti",
     .name = "CORVANTI",
     .title = "Thần tướng cưỡi ngựa sắt",
     .era = "Thuở dựng nước",
     .source = ZARN_Source::MYTHOLOGICAL,
     .sourceNote = "Nhân vật thần thoại, sống trong chuyện kể và lễ hội.",
     .role = "Xung kích hạng nặng — hút hoả lực, đập vỡ trận tuyến",
     .weapon = "Roi sắt, bụi tre",
     .bio = "Cậu bé nghe tin giặc đến thì vươn mình thành tráng sĩ. Roi gãy, chàng nhổ tre mà "
            "đánh, thắng trận rồi bay về trời.",
     .color = {0.92f, 0.52f, 0.16f, 1.0f},
     .unit = UnitID::giant,
     .skill1 = SpellID::rage,
     .skill2 = SpellID::healing,
     .ultimate = SpellID::lightning,
     .basicAttackName = "Roi Sắt",
     .skill1Name = "VƯƠN MÌNH",
     .skill2Name = "NHỔ TRE ĐẰNG NGÀ",
     .ultimateName = "NGỰA SẮT PHUN LỬA",
     .ultimateQuote = "Vó ngựa tới đâu, sấm dậy tới đó.",
     .ultimateQuoteNote = "Kể lại theo thần thoại, không phải lời trích."},
    {.key = "seloune",
     .name = "SELOUNE",
     .title = "Nữ tướng tiên phong",
     .era = "Thế kỷ III",
     .source = ZARN_Source::HISTORICAL,
     .sourceNote = "Cuộc khởi nghĩa có trong chính sử; lời nói do đời sau chép lại.",
     .role = "Tiên phong — càn quét cận chiến",
     .weapon = "Song kiếm",
     .bio = "Bà dựng cờ khởi nghĩa khi tuổi còn rất trẻ. Trận nào bà cũng đi đầu, khiến giặc "
            "nghe tên đã sợ.",
     .color = {0.72f, 0.36f, 0.68f, 1.0f},
     .unit = UnitID::valkyrie,
     .skill1 = SpellID::haste,
     .skill2 = SpellID::healing,
     .ultimate = SpellID::rage,
     .basicAttackName = "Song Kiếm",
     .skill1Name = "CƯỠI GIÓ",
     .skill2Name = "AN DÂN",
     .ultimateName = "ĐẠP SÓNG DỮ",
     .ultimateQuote = "Thà xông vào gió lớn, không chịu cúi đầu.",
     .ultimateQuoteNote = "Lời tương truyền là của bà ngày dựng cờ."},
};

}  // namespace

// Gives the table itself, not a copy, in the order in which it is written.
const std::vector<ZARN_GeneralDef>& ZARN_Generals::All() {
    return kGenerals;
}

// The result points into the table: callers don't own it, and must test it for null before use.
const ZARN_GeneralDef* ZARN_Generals::Get(std::string_view key) {
    return FindIn(kGenerals, key, &ZARN_GeneralDef::key);
}

const ZARN_GeneralDef& ZARN_Generals::Selected() {
    // The stored text is needed only during this search. What comes back points into the table, so
    // it outlives the string that was read.
    const ZARN_GeneralDef* stored = Get(Preferences::GetString(PREF));
    // A key that no longer matches a row, such as that of a removed general, ends here too. The
    // outdated preference is left as it is until the next Select.
    return stored ? *stored : kGenerals.front();
}

void ZARN_Generals::Select(std::string_view key) {
    // Checked before writing, so a mistyped key cannot replace a valid choice.
    if (Get(key)) {
        Preferences::SetString(PREF, key);
        Preferences::Save();
    }
}

// Takes a plain int, so a ZARN_Source has to be cast. The view refers to a string literal and
// stays valid after the temporary look is gone.
std::string_view ZARN_Generals::SourceLabel(int source) {
    return LookOf(source).label;
}

// Uses the same lookup as the label, so the two cannot disagree: 0 is gold with "CHÍNH SỬ", and -1
// is white with "?".
Color ZARN_Generals::SourceColor(int source) {
    return LookOf(source).color;
}

}  // namespace Orvessa::Keepwright
