#include "services/language/descriptions.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Descriptions {
namespace {

using Data::BuildingID;
using Data::SpellID;
using Data::UnitID;

template <class Id>
struct Row {
    Id id;
    LocalizationVI::Entry text;
};

constexpr Row<BuildingID> kBuildings[] = {
    {BuildingID::townhall,
     {"The heart of your town. Upgrade it to unlock new buildings and higher levels.",
      "Trái tim của thành. Nâng cấp để mở công trình mới và các cấp cao hơn."}},
    {BuildingID::goldmine,
     {"Digs gold by day and night. Collect it before the mine is full.",
      "Khai thác vàng ngày đêm. Hãy thu vàng trước khi mỏ đầy."}},
    {BuildingID::elixirmine,
     {"Grows the provisions that feed your army. Harvest them often.",
      "Trồng lương thực nuôi quân. Hãy thu hoạch thường xuyên."}},
    {BuildingID::goldstorage,
     {"Holds your gold. Guard it well, for raiders come here first.",
      "Nơi cất giữ vàng. Hãy canh cẩn thận, vì giặc sẽ đến đây trước."}},
    {BuildingID::elixirstorage,
     {"Holds your provisions. Upgrade it to store more.",
      "Nơi tích trữ lương thực. Nâng cấp để chứa được nhiều hơn."}},
    {BuildingID::buildershut,
     {"Houses one builder. With more huts you can build more at once.",
      "Nơi ở của một thợ xây. Càng nhiều lều, càng xây được nhiều cùng lúc."}},
    {BuildingID::armycamp,
     {"Your troops wait here for battle. Larger camps hold a larger army.",
      "Quân lính đóng ở đây chờ xuất chiến. Trại càng lớn, quân càng đông."}},
    {BuildingID::barracks,
     {"Trains your troops. Upgrade it to unlock new kinds.",
      "Nơi huấn luyện quân. Nâng cấp để mở binh chủng mới."}},
    {BuildingID::spellfactory,
     {"Prepares the spells that can turn a battle.",
      "Nơi luyện những trận pháp có thể xoay chuyển chiến cuộc."}},
    {BuildingID::laboratory,
     {"Research here makes your troops and spells stronger.",
      "Nghiên cứu tại đây giúp quân lính và trận pháp mạnh hơn."}},
    {BuildingID::clancastle,
     {"Found or join a clan here, and go to war together.",
      "Lập hoặc gia nhập bang hội tại đây để cùng nhau ra trận."}},
    {BuildingID::cannon,
     {"Shoots heavy bolts at one enemy on the ground.",
      "Bắn những mũi tên lớn vào một kẻ địch trên mặt đất."}},
    {BuildingID::archertower,
     {"Its archers shoot far, at enemies on the ground and in the air.",
      "Cung thủ trên tháp bắn xa, trúng cả địch dưới đất lẫn trên không."}},
    {BuildingID::mortor,
     {"Hurls stones into crowds, but cannot hit what stands close.",
      "Ném đá vào đám đông, nhưng không bắn được địch ở gần."}},
    {BuildingID::airdefense,
     {"Brings down flying enemies. It ignores those on the ground.",
      "Bắn hạ địch trên không, nhưng không đánh địch dưới đất."}},
    {BuildingID::wizardtower,
     {"Calls lightning down on groups, on the ground and in the air.",
      "Giáng sét xuống cả toán địch, dưới đất lẫn trên không."}},
    {BuildingID::infernotower,
     {"Its steady flame burns through the thickest armour.",
      "Ngọn lửa bền bỉ thiêu cháy cả lớp giáp dày nhất."}},
    {BuildingID::wall,
     {"Holds attackers back while your defences do their work.",
      "Cản bước quân địch để công trình phòng thủ ra tay."}},
};

constexpr Row<UnitID> kUnits[] = {
    {UnitID::barbarian,
     {"A sturdy swordsman, cheap to train and strong in numbers.",
      "Lính cầm đao gan dạ, dễ huấn luyện và mạnh khi đông."}},
    {UnitID::archer,
     {"Shoots over walls from a distance, but falls quickly.",
      "Bắn qua tường thành từ xa, nhưng dễ bị hạ."}},
    {UnitID::goblin,
     {"A swift raider who runs straight for the stores.",
      "Quân cướp nhanh nhẹn, lao thẳng tới các kho."}},
    {UnitID::healer,
     {"Mends the wounds of your troops and never attacks.",
      "Chữa thương cho quân ta và không bao giờ tấn công."}},
    {UnitID::wallbreaker,
     {"Carries a powder keg to the nearest wall and opens a breach.",
      "Ôm thuốc nổ tới bức tường gần nhất để mở lối vào."}},
    {UnitID::giant,
     {"Slow and very tough. He goes for the defences first.",
      "Chậm chạp nhưng rất lì đòn, luôn đánh công trình phòng thủ trước."}},
    {UnitID::miner,
     {"Digs under walls and comes up beside his target.",
      "Đào ngầm dưới tường rồi trồi lên ngay cạnh mục tiêu."}},
    {UnitID::balloon,
     {"Drifts over walls and drops fire on the defences.",
      "Bay qua tường thành và thả lửa xuống công trình phòng thủ."}},
    {UnitID::wizard,
     {"Frail, but strikes hard from a distance.", "Thân thể yếu ớt nhưng ra đòn rất mạnh từ xa."}},
    {UnitID::dragon,
     {"Rules the sky and scorches all that lies below.",
      "Làm chủ bầu trời và thiêu rụi mọi thứ bên dưới."}},
    {UnitID::pekka,
     {"A champion in heavy armour whose every blow is crushing.",
      "Dũng sĩ giáp nặng, mỗi đòn đều có sức nghiền nát."}},
    {UnitID::babydragon,
     {"A fierce flyer that no wall can stop.", "Chiến binh bay hung dữ, không tường nào cản nổi."}},
};

constexpr Row<SpellID> kSpells[] = {
    {SpellID::rage,
     {"Troops inside its ring run faster and hit harder.",
      "Quân trong vòng trận chạy nhanh hơn và đánh mạnh hơn."}},
    {SpellID::healing,
     {"Heals your troops for as long as they stay inside its ring.",
      "Hồi máu cho quân ta khi còn đứng trong vòng trận."}},
    {SpellID::lightning,
     {"Strikes a small area with bolts of lightning.", "Giáng sấm sét xuống một vùng nhỏ."}},
    {SpellID::freeze,
     {"Freezes the defences inside its ring for a short while.",
      "Đóng băng công trình phòng thủ trong vòng trận một lúc."}},
    {SpellID::invisibility,
     {"Hides your troops from the defences for a short while.",
      "Giúp quân ta ẩn mình trước công trình phòng thủ một lúc."}},
};

template <class Rows, class Id>
std::string_view EnglishOf(const Rows& rows, Id id) {
    const auto row = std::ranges::find(rows, id, &Row<Id>::id);
    return row == std::end(rows) ? "" : row->text.english;
}

}  // namespace

std::string_view Of(BuildingID id) {
    return EnglishOf(kBuildings, id);
}

std::string_view Of(UnitID id) {
    return EnglishOf(kUnits, id);
}

std::string_view Of(SpellID id) {
    return EnglishOf(kSpells, id);
}

std::vector<LocalizationVI::Entry> All() {
    std::vector<LocalizationVI::Entry> all;
    const auto add = [&](const auto& row) { all.push_back(row.text); };
    std::ranges::for_each(kBuildings, add);
    std::ranges::for_each(kUnits, add);
    std::ranges::for_each(kSpells, add);
    return all;
}

}  // namespace Orvessa::Keepwright::Descriptions
