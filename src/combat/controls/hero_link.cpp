/*
 * Looks up a hero's slots and the names and texts for codes. Since codes and slots may come from
 * the server, an unknown number yields null, an empty name or a general sentence.
 */
#include "combat/controls/hero_link.hpp"

#include "core/strings.hpp"

namespace Orvessa::Keepwright::Combat {

const Data::ZarnHeroSlot* SlotOf(const Sim::Unit& hero, int slot) {
    const auto& slots = hero.unit.zarnSlots;
    // The range is tested before the index is used. The pointer leads into the hero's own data and
    // lasts no longer than that.
    return InRange(slot, slots) && !slots[slot].skillId.empty() ? &slots[slot] : nullptr;
}

std::string ShortName(std::string_view name) {
    const std::vector<std::string> words = Strings::Words(name, " ");
    // Only plain a to z counts as lowercase; an accented first letter does not.
    const auto isLink = [](const std::string& word) { return word[0] >= 'a' && word[0] <= 'z'; };
    // "Iron Moon Palm" becomes "Iron Moon", while "Rain of Swords" stays whole. Testing the size
    // first keeps words[1] in range.
    return words.size() < 3 || isLink(words[1]) ? std::string(name) : words[0] + " " + words[1];
}

std::string_view TargetModeName(int mode) {
    return InRange(mode, Data::ZarnTarget::NAME) ? Data::ZarnTarget::NAME[mode] : "";
}

std::string_view RejectName(int code) {
    const auto& names = Sim::HeroRules::ZARN_REJ_NAME;
    return InRange(code, names) ? names[code] : "";
}

std::string_view RejectText(int code) {
    using Rules = Sim::HeroRules;
    static constexpr std::pair<int, std::string_view> kTexts[] = {
        {Rules::ZARN_REJ_NOHERO, "Nhân vật đã trọng thương"},
        {Rules::ZARN_REJ_SLOT, "Ô này chưa gắn võ công"},
        {Rules::ZARN_REJ_COOLDOWN, "Chưa hồi chiêu xong"},
        {Rules::ZARN_REJ_RESOURCE, "Không đủ nội lực"},
        {Rules::ZARN_REJ_TARGET, "Không có mục tiêu trong tầm"},
        {Rules::ZARN_REJ_RANGE, "Ngoài tầm"},
        {Rules::ZARN_REJ_POSITION, "Vị trí không hợp lệ"},
        {Rules::ZARN_REJ_CONTROLLED, "Đang bị khống chế"},
        {Rules::ZARN_REJ_VECTOR, "Hướng không hợp lệ"},
        {Rules::ZARN_REJ_NOTMANUAL, "Chỉ di chuyển tay khi TỰ ĐIỀU KHIỂN"},
        {Rules::ZARN_REJ_CASTING, "Đang vận công"},
    };
    // Searched by value, so the table's order is free.
    for (const auto& [known, text] : kTexts) {
        if (known == code) {
            return text;
        }
    }
    return "Không ra chiêu được";
}

}  // namespace Orvessa::Keepwright::Combat
