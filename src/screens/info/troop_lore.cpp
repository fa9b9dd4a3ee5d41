/*
 * Holds the Vietnamese texts of the troop sheet, one record for each troop, keyed by its `UnitID`.
 * `UI_Info::ZarnUnitInfoVI` looks a record up by id and sets its texts around the combat figures,
 * which it works out separately. A troop without a record gets no sheet, and the information panel
 * then keeps its plain description. The numbers inside these sentences are only words: no code
 * here takes them from the troop tables, so a change of a troop's figures has to be carried over
 * by hand.
 */
#include "screens/info/troop_lore.hpp"

namespace Orvessa::Keepwright {

using Data::UnitID;

// The header's `extern` declaration gives this const table external linkage, and both places state
// the size 14, so a new troop means changing both. A fifteenth record alone would not compile,
// while a missing one would leave an entry with empty texts and the default id `barbarian`.
// Designated fields must keep the order of the struct. The views point at string literals, which
// live as long as the program. Neighbouring literals are joined as they stand, hence the space
// before a closing quote. Some numbers also appear in the computed block: the archer's "1 chỗ"
// here and `housing = 1` in `FirstLevelFigures` must agree.
const std::array<TroopLore, 14> ZARN_TROOP_LORE{{
    {.id = UnitID::barbarian,
     .history = "Đao binh là xương sống của mọi đạo quân thời Tống – Kim: trai tráng các làng được "
                "phát một thanh đơn đao, luyện vài bộ đao pháp rồi ra trận. Rẻ, đông và gan lì.",
     .trait = "<b>Đông Quân</b> — mỗi Đao Binh đứng cạnh +1,5% công (tối đa +4,5%). Thả thành cụm.",
     .strengths = "Rẻ, luyện nhanh, chỉ tốn 1 chỗ · đông quân để hút đạn cho tuyến sau",
     .weaknesses = "Máu và giáp mỏng · dễ chết hàng loạt trước Máy Bắn Đá",
     .combination = "Đi đầu che cho Cung Thủ / Nỏ Thủ"},
    {.id = UnitID::archer,
     .history = "Cung thủ xuất thân từ thợ săn vùng biên ải, quen bắn trúng con mồi từ xa trong "
                "rừng núi. Triều đình chiêu mộ họ thành những đội tiễn binh giữ thành.",
     .trait = "<b>Liên Châu</b> — cứ phát tên thứ 8 gây ×1,6 sát thương.",
     .strengths = "Bắn từ xa qua tường · rẻ, 1 chỗ",
     .weaknesses = "Máu rất mỏng · chết nhanh nếu bị áp sát",
     .combination = "Đứng sau Đao Binh / Khiên Binh"},
    {.id = UnitID::khienbinh,
     .history = "Khiên binh mang khiên tròn bọc sắt và giáp nặng, được cấm quân dùng làm bức tường "
                "người chặn kỵ binh Kim. Họ bước chậm nhưng không lùi.",
     .trait = "<b>Khiên Chắn</b> — chỉ nhận 65% sát thương; đồng đội đứng trong 1,5 ô nhận 85%.",
     .strengths = "Máu rất dày · đi thẳng vào công trình phòng thủ, hút đạn cho cả đội",
     .weaknesses = "Sát thương thấp · chậm",
     .combination = "Thả trước, rồi Cung Thủ / Thuật Sĩ theo sau"},
    {.id = UnitID::phathanh,
     .history =
         "Phá thành là những lực sĩ vác chùy sắt, chuyên đập cổng và tường khi công thành. Trong "
         "quân họ được gọi là đội cảm tử, vì luôn là người đầu tiên lao vào chân thành.",
     .trait = "<b>Bộc Phá</b> — khi ngã thì nổ: tường / cổng trong 1,2 ô mất 90 máu.",
     .strengths = "Gây sát thương lên TƯỜNG gấp 6 lần · chạy nhanh · 2 chỗ",
     .weaknesses = "Máu mỏng · đánh công trình thường yếu",
     .combination = "Mở lối tường cho Đao Binh / Kỵ Binh tràn vào"},
    {.id = UnitID::siegecatapult,
     .history = "Xe bắn đá là khí giới công thành của nhà Tống: cần gỗ dài, quả nặng, ném đá tảng "
                "qua tường thành. Một cỗ xe cần cả chục người kéo.",
     .trait = "<b>Đá Nổ</b> — sát thương lan 1,2 ô, cực mạnh vào tường.",
     .strengths = "Tầm rất xa · đá NỔ LAN, phá tường ×6 · phá cả cụm công trình",
     .weaknesses = "Rất chậm · tốn 8 chỗ · cần quân che chắn",
     .combination = "Khiên Binh đi trước che, Xe Bắn Đá dọn tường"},
    {.id = UnitID::siegeballista,
     .history = "Xe nỏ (sàng nỏ) bắn những mũi tên to như cây giáo, xuyên cả khiên gỗ lẫn tháp "
                "canh. Đây là nỗi khiếp sợ của các chòi gác.",
     .trait = "<b>Nỏ Công Thành</b> — tầm xa, sát thương lớn vào công trình phòng thủ.",
     .strengths = "Tầm xa 6 ô · ưu tiên công trình phòng thủ ×3",
     .weaknesses = "Chậm · tốn 8 chỗ · bị Nỏ Lớn (tầm 7) bắn trả",
     .combination = "Đi sau tuyến cận chiến để hạ tháp"},
    {.id = UnitID::thuongbinh,
     .history = "Thương binh luyện trận trường thương của một dòng danh tướng lừng lẫy: giữ vững "
                "hàng ngũ, đâm thẳng và không sợ ngựa. Họ là khắc tinh của chòi canh và trụ tên.",
     .trait = "<b>Đâm Xuyên</b> — mỗi đòn đâm xuyên, công trình kề bên (≤ 1 ô) nhận thêm 50%.",
     .strengths = "Ưu tiên PHÒNG THỦ ×1,6 · máu khá · mở sớm (Nhà Chính 2)",
     .weaknesses = "Đánh kho tài nguyên bình thường · chậm hơn kỵ",
     .combination = "Cùng Khiên Binh phá tuyến phòng thủ"},
    {.id = UnitID::kybinh,
     .history = "Kỵ binh cưỡi ngựa chiến phương Bắc, cầm trường thương xung phong. Thời Tống – "
                "Kim, một đội kỵ binh có thể quét sạch kho lương của cả một trại.",
     .trait = "<b>Xung Phong</b> — đòn đầu sau khi phi ngựa ≥ 3 ô gây ×1,8.",
     .strengths = "Nhanh nhất chiến trường · ưu tiên KHO TÀI NGUYÊN ×1,8 · máu dày",
     .weaknesses = "Tốn 8 chỗ · đắt · bỏ qua phòng thủ nên dễ bị bắn khi đi lạc",
     .combination = "Cướp tài nguyên nhanh; Phá Thành mở tường trước"},
    {.id = UnitID::ysu,
     .history = "Y sư là các thầy thuốc theo quân, mang bùa và thuốc chữa thương. Họ không cầm vũ "
                "khí: chỉ niệm chú cầm máu cho đồng đội.",
     .trait = "<b>Trị Thương</b> — hồi máu quân mình ở gần.",
     .strengths = "HỒI MÁU liên tục cho quân mình gần nhất · kéo dài sức chiến đấu cả đội",
     .weaknesses = "Không đánh công trình · máu mỏng · tốn 8 chỗ",
     .combination = "Đi cùng Khiên Binh / Đại Đao Tướng"},
    {.id = UnitID::xungxa,
     .history = "Xung xa là cỗ xe gỗ bọc da sống, bên trong treo một khúc gỗ lớn để húc cổng "
                "thành. Quân lính đẩy xe tiến dưới mưa tên.",
     .trait = "<b>Giáp Gỗ Dày</b> — chỉ nhận 70% sát thương.",
     .strengths = "Máu cực dày · húc TƯỜNG / CỔNG ×8",
     .weaknesses = "Rất chậm · tốn 8 chỗ · chỉ giỏi phá tường",
     .combination = "Mở cổng cho đạo quân chính"},
    {.id = UnitID::nothu,
     .history = "Nỏ thủ dùng thần tí nỏ, loại nỏ mạnh có thể xuyên giáp từ hơn trăm bước. Nhà Tống "
                "dựa vào nỏ thủ để giữ thành trước kỵ binh Kim.",
     .trait = "<b>Xuyên Giáp</b> — ×1,08 sát thương vào công trình phòng thủ.",
     .strengths = "Tầm xa 5 ô (xa hơn cung) · ưu tiên PHÒNG THỦ ×1,4",
     .weaknesses = "Máu mỏng · bắn chậm",
     .combination = "Bắn tháp từ sau Khiên Binh"},
    {.id = UnitID::thichkhach,
     .history = "Thích khách thuộc các tổ chức bí mật, mặc dạ hành y, đột nhập ban đêm đốt kho và "
                "hạ thủ lĩnh. Họ đến rồi đi như bóng ma.",
     .trait = "<b>Ám Sát</b> — đòn đầu vào mỗi mục tiêu mới gây ×1,6.",
     .strengths = "Rất nhanh · sát thương cao · ưu tiên KHO TÀI NGUYÊN ×2,2",
     .weaknesses = "Máu mỏng · 4 chỗ · không chịu được đòn",
     .combination = "Thả ở rìa xa phòng thủ để cướp kho"},
    {.id = UnitID::thuatsi,
     .history = "Thuật sĩ là đạo nhân tu luyện bùa chú, phóng cầu lửa thiêu cả một vùng. Trong "
                "quân, họ hiếm và được bảo vệ cẩn mật.",
     .trait = "<b>Pháp Nổ</b> — sát thương lan 1 ô quanh mục tiêu.",
     .strengths = "Phép NỔ LAN · sát thương mạnh · bắn từ xa",
     .weaknesses = "Máu rất mỏng · chậm · 5 chỗ",
     .combination = "Đứng sau Khiên Binh; mạnh khi công trình đứng sát nhau"},
    {.id = UnitID::daituong,
     .history = "Đại đao tướng là võ tướng cầm Thanh Long đại đao, mặc giáp sắt trọng. Chỉ cần ông "
                "xuất hiện, sĩ khí cả đạo quân đã dâng cao.",
     .trait = "<b>Uy Hùng</b> — quân mình đứng trong 2 ô +15% sát thương.",
     .strengths = "Máu khổng lồ · sát thương mạnh · ưu tiên PHÒNG THỦ ×1,3",
     .weaknesses = "Tốn 15 chỗ · chậm · đắt",
     .combination = "Mở đường xuyên tuyến phòng thủ cho cả đội"},
}};

}  // namespace Orvessa::Keepwright
