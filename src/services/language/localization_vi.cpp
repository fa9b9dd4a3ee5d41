/*
 * Translates English text into Vietnamese from fixed tables. `Get` looks up a whole text in two
 * indexes built from all the tables on its first call, one by exact text and one by upper case.
 * `Line` tries `Get` first and, failing that, replaces the longest known beginning and keeps the
 * rest, which suits sentences that end in a number or a name. Where tables share a key, their
 * order decides: `Functional`, `TempContent`, then `RuntimeText`, which itself runs from messages
 * through descriptions to labels.
 */
#include "services/language/localization_vi.hpp"

#include <unordered_map>
#include <vector>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "services/language/descriptions.hpp"

namespace Orvessa::Keepwright {
namespace {

using Index = std::unordered_map<std::string, std::string_view>;

/// Shorter phrases, such as "War", would match the beginnings of unrelated words.
constexpr int kShortestBeginning = 6;

/// All three tables under one form of their keys. The first entry of a key wins.
template <class Form>
Index IndexBy(Form form) {
    // The keys are owned strings, as the form may build new text, while the values are only views.
    // The Vietnamese text must therefore live as long as the index, which `Get` keeps until the
    // program ends.
    Index index;
    // This order is the priority between tables. Moving one changes which translation wins for a
    // key they share.
    for (const auto table : {LocalizationVI::Functional(), LocalizationVI::TempContent(),
                             LocalizationVI::RuntimeText()}) {
        for (const auto& [english, vietnamese] : table) {
            // `emplace` leaves an existing key alone, which is what makes the first entry win;
            // assigning through `[]` would let the last one win. In the upper-case index "Max
            // Level" and "Max level" fall together, and the first row stays.
            index.emplace(form(english), vietnamese);
        }
    }
    return index;
}

// Sentences for players, some of them only pieces. A piece that ends in a space, such as "Upgrade
// to Level ", is a beginning that `Line` completes with the rest of the text, so the space has to
// stay on both sides. An end piece such as "characters." is found only when it is looked up by
// itself, since `Line` never replaces an end. Split literals join into one key, so the space
// before the break counts too.
constexpr LocalizationVI::Entry kMessages[] = {
    {"Failed to connect to server. Please check you internet connection and try again.",
     "Không kết nối được máy chủ. Hãy kiểm tra kết nối mạng rồi thử lại."},
    {"Failed to authenticate your account.", "Không xác thực được tài khoản của bạn."},
    {"Your account has been banned. Please contact us for more information.",
     "Tài khoản của bạn đã bị khoá. Hãy liên hệ với chúng tôi để biết thêm."},
    {"There is a new version available. We recommend you to update the game.",
     "Đã có phiên bản mới. Bạn nên cập nhật trò chơi."},
    {"This version is expired. Please download the new version of the game.",
     "Phiên bản này đã hết hạn. Hãy tải bản mới của trò chơi."},
    {"Try Again", "Thử lại"},
    {"Log Out", "Đăng xuất"},
    {"Log out of your account? If you haven't binded your account to an email then all "
     "your progress will be lost.",
     "Đăng xuất khỏi tài khoản? Nếu bạn chưa liên kết email thì toàn bộ tiến trình sẽ mất."},
    {"Enter a name for your new account:", "Đặt tên cho tài khoản mới:"},
    {"Enter the name.", "Hãy nhập tên."},
    {"Name is not acceptable.", "Không dùng được tên này."},
    {"Email is not valid.", "Email không hợp lệ."},
    {"Email is in sync with another account.", "Email đã được liên kết với tài khoản khác."},
    {"Code is not valid.", "Mã không đúng."},
    {"Failed to send the code.", "Không gửi được mã."},
    {"Please enter the code that has been sent to your email:",
     "Hãy nhập mã đã được gửi tới email của bạn:"},
    {"Please enter the confirmation code. You can find it in your email address inbox or "
     "spams.",
     "Hãy nhập mã xác nhận. Mã nằm trong hộp thư đến hoặc thư rác của bạn."},
    {"Please enter your account recovery email.", "Hãy nhập email khôi phục tài khoản."},
    {"Change language to ", "Đổi ngôn ngữ sang "},
    {"Time expired.", "Đã hết thời gian."},
    {"You don't have enough resources.", "Bạn không đủ tài nguyên."},
    {"You do not have enough resources", "Bạn không đủ tài nguyên"},
    {"You don't have minimum requirements.", "Bạn chưa đạt yêu cầu tối thiểu."},
    {"You do not have available worker", "Bạn không còn thợ rảnh"},
    {"Upgrade to Level ", "Nâng lên cấp "},
    {"Chưa có ", "Chưa có "},
    {"You do not have any units for battle.", "Bạn chưa có quân để xuất chiến."},
    {"There is no target to attack at this moment. Please try again later.",
     "Lúc này chưa có mục tiêu để tấn công. Hãy thử lại sau."},
    {"Search started by ", "Bắt đầu tìm bởi "},
    {"War has ended", "Trận chiến đã kết thúc"},
    {"Clan war started.", "Bang chiến đã bắt đầu."},
    {"Draw", "Hoà"},
    {"Buy the shield pack?", "Mua gói khiên bảo vệ?"},
    {"Target pack purchased successfully.", "Đã mua gói thành công."},
    {"Target shield purchased and activated successfully.",
     "Đã mua và kích hoạt khiên bảo vệ thành công."},
    {"Can not find the clan.", "Không tìm thấy bang hội."},
    {"Clan capacity is full.", "Bang hội đã đủ người."},
    {"Clan is not accepting new members.", "Bang hội không nhận thành viên mới."},
    {"Clan name should not be less than ", "Tên bang hội không được ngắn hơn "},
    {"characters.", "ký tự."},
    {"Failed to create the clan.", "Không lập được bang hội."},
    {"Failed to edit the clan.", "Không sửa được bang hội."},
    {"Failed to join the clan.", "Vào bang hội thất bại."},
    {"Failed to leave the clan.", "Không rời được bang hội."},
    {"Leave the clan?", "Rời bang hội?"},
    {"You already are in a clan.", "Bạn đã ở trong một bang hội."},
    {"You can not leave during war.", "Không thể rời bang khi đang bang chiến."},
    {"You can only join a clan every 24 hours.", "Mỗi 24 giờ chỉ được gia nhập bang hội một lần."},
    {"You don't have permission to edit the clan.", "Bạn không có quyền sửa bang hội."},
    {"Request to join the clan has been sent. You have to wait for them to accept your "
     "request.",
     "Đã gửi đơn xin gia nhập. Hãy chờ bang hội chấp thuận."},
    {"Are you sure that you want to kick out ", "Bạn có chắc muốn đuổi "},
    {"Are you sure that you want to demote ", "Bạn có chắc muốn giáng chức "},
    {"from the clan.", "khỏi bang hội."},
    {"demoted your clan rank.", "đã giáng chức bạn trong bang."},
    {"promoted your clan rank.", "đã thăng chức bạn trong bang."},
    {"`s clan rank.", " trong bang."},
    {"Leadership will be transfered to somone else.", "Chức Bang Chủ sẽ được trao cho người khác."},
    {"Leader", "Bang Chủ"},
    {"Co-Leader", "Phó Bang Chủ"},
    {"Elder", "Trưởng Lão"},
    {"Member", "Thành Viên"},
    {"Anyone Can Join", "Ai cũng vào được"},
    {"Request Only", "Phải xin phép"},
    {"Closed", "Đóng"},
    {"None", "Không có"},
    {"Report abuse or profanity?", "Báo cáo lời lẽ xúc phạm hoặc thô tục?"},
    {"Report submited successfully. This case will be checked by us and if any violation "
     "is observed, the intended user will be dealt with.",
     "Đã gửi báo cáo. Chúng tôi sẽ xem xét và xử lý nếu người chơi đó vi phạm."},
    {"You are banned from sending message.", "Bạn đang bị cấm gửi tin nhắn."},
    {"Your number of reports in the last 24 hours has reached it's limit.",
     "Bạn đã dùng hết lượt báo cáo trong 24 giờ qua."},
};

// Short texts of buttons, headings and input fields. They come last in `RuntimeText`, so a message
// or description with the same key goes first. "War" or "Save" is translated only as a whole,
// being too short for `Line`; a label of six or more characters can also replace the start of a
// longer text, which is worth checking before adding one.
constexpr LocalizationVI::Entry kLabels[] = {
    {"Town Hall Upgrade is Required", "Cần nâng cấp Nhà Chính trước"},
    {"Town Hall Upgrade Is Required", "Cần nâng cấp Nhà Chính trước"},
    {"Building is at Max Level", "Công trình đã đạt cấp tối đa"},
    {"Required Buildings", "Công trình cần có"},
    {"Upgrade to Level 99", "Nâng lên cấp 99"},
    {"Attack", "Tấn công"},
    {"Scout", "Do thám"},
    {"Boost", "Tăng tốc"},
    {"Instant", "Xong ngay"},
    {"Brew", "Luyện"},
    {"Brew Spells", "Luyện trận pháp"},
    {"Spell", "Trận pháp"},
    {"Cancel Search", "Huỷ tìm kiếm"},
    {"Player Started the Search", "Người bắt đầu tìm kiếm"},
    {"Save", "Lưu"},
    {"Send", "Gửi"},
    {"Accept", "Chấp nhận"},
    {"Reject", "Từ chối"},
    {"Kick", "Đuổi"},
    {"In", "Vào"},
    {"Out", "Ra"},
    {"Sound", "Âm thanh"},
    {"Music", "Nhạc"},
    {"English", "Tiếng Anh"},
    {"Global", "Thế giới"},
    {"Global Chat is Locked", "Kênh thế giới đang khoá"},
    {"Reports", "Chiến báo"},
    {"Players Ranking", "Xếp hạng người chơi"},
    {"Player Rank", "Hạng người chơi"},
    {"Change Name", "Đổi tên"},
    {"Display Name", "Tên hiển thị"},
    {"Banner Color", "Màu cờ"},
    {"Icon Color", "Màu huy hiệu"},
    {"Color", "Màu"},
    {"Create New Clan", "Lập bang hội mới"},
    {"Create Clan Price:", "Phí lập bang:"},
    {"Join Requests", "Đơn xin gia nhập"},
    {"Min Town Hall Level", "Cấp Nhà Chính tối thiểu"},
    {"Min Trophies", "Uy Danh tối thiểu"},
    {"War", "Bang chiến"},
    {"Start War", "Khai chiến"},
    {"War Details", "Chi tiết bang chiến"},
    {"War History", "Lịch sử bang chiến"},
    {"Prep Time", "Thời gian chuẩn bị"},
    {"War required mermber counts: 5, 10, 15, 20", "Bang chiến cần 5, 10, 15 hoặc 20 thành viên"},
    {"One Day Shield", "Bảo hộ một ngày"},
    {"One Week Shield", "Bảo hộ một tuần"},
    {"Two Hours Shield", "Bảo hộ hai giờ"},
    {"Gem Pack 1", "Gói Kim Nguyên Bảo 1 (DEV — chưa có thanh toán)"},
    {"Gem Pack 2", "Gói Kim Nguyên Bảo 2 (DEV — chưa có thanh toán)"},
    {"Gem Pack 3", "Gói Kim Nguyên Bảo 3 (DEV — chưa có thanh toán)"},
    {"Gem Pack 4", "Gói Kim Nguyên Bảo 4 (DEV — chưa có thanh toán)"},
    {"Gem Pack 5", "Gói Kim Nguyên Bảo 5 (DEV — chưa có thanh toán)"},
    {"Fill 10% Gold Free Capacity", "Đổ đầy 10% chỗ trống kho Vàng"},
    {"Fill 50% Gold Free Capacity", "Đổ đầy 50% chỗ trống kho Vàng"},
    {"Fill 100% Gold Free Capacity", "Đổ đầy 100% chỗ trống kho Vàng"},
    {"Fill 10% Elixir Free Capacity", "Đổ đầy 10% chỗ trống kho Lương"},
    {"Fill 50% Elixir Free Capacity", "Đổ đầy 50% chỗ trống kho Lương"},
    {"Fill 100% Elixir Free Capacity", "Đổ đầy 100% chỗ trống kho Lương"},
    {"Clan Name ...", "Tên bang hội ..."},
    {"Name ...", "Tên ..."},
    {"Code ...", "Mã ..."},
    {"Message ...", "Tin nhắn ..."},
    {"Email:", "Địa chỉ email:"},
    {"Barbarian", "Bộ binh"},
    {"Soldier", "Đao Binh"},
    {"Boomb", "Bẫy Nổ"},
    {"Lightning", "Sấm sét"},
    {"Healing", "Hồi xuân"},
    {"Rage", "Cuồng nộ"},
    {"Freeze", "Băng phong"},
    {"Invisibility", "Tàng hình"},
    {"Earthquake", "Địa chấn"},
    {"Haste", "Thần hành"},
};

}  // namespace

// Goes from the strictest match to the loosest: the text as given, then trimmed, then trimmed and
// in upper case. " login " fails the first two and is found as "LOGIN", giving "Đăng nhập".
// Punctuation always counts, so "Defeat" and "Defeat:" are separate keys. The result is empty when
// nothing fits, which lets callers choose their own fallback.
std::optional<std::string> LocalizationVI::Get(std::string_view key) {
    // Built once, on the first call, and kept. The language guarantees that threads arriving
    // together wait for one to finish building.
    static const Index exact = IndexBy([](std::string_view text) { return std::string(text); });
    // Rows that differ only in case share one key here, so this index may hold fewer entries than
    // the exact one.
    static const Index ci = IndexBy(Unicode::ToUpper);

    const std::string_view trimmed = Strings::Trim(key);
    // The untrimmed text goes first because some keys end in a space themselves. "Change language
    // to " would miss its entry if it were trimmed beforehand.
    for (const std::string_view form : {key, trimmed}) {
        // The map is keyed by `std::string` and has no lookup by view, hence the temporary string.
        if (const auto found = exact.find(std::string(form)); found != exact.end()) {
            return std::string(found->second);
        }
    }
    // Comes after both exact tries, so that a row written in the very case of the text wins over
    // one that merely matches in upper case.
    const auto found = ci.find(Unicode::ToUpper(trimmed));
    return found == ci.end() ? std::nullopt : std::optional(std::string(found->second));
}

// Always returns something to show: a full translation, a translated beginning with the rest as it
// was, or the text unchanged. "Search started by Lan" is no entry, but "Search started by " is, so
// the result is "Bắt đầu tìm bởi Lan".
std::string LocalizationVI::Line(std::string_view text) {
    // The whole text has to be tried before any beginning. "Leaderboard" starts with the entry
    // "Leader" and would otherwise come out as "Bang Chủboard" instead of "Bảng xếp hạng".
    if (std::optional<std::string> whole = Get(text)) {
        return *whole;
    }
    Entry longest;
    // Only these entries serve as beginnings. The rows of `Functional` and `TempContent` are
    // matched as whole texts through `Get` alone.
    for (const Entry& entry : RuntimeText()) {
        // The longest beginning wins wherever it stands in the table: for "Upgrade to Level 995"
        // the entry ending in 99 beats the one ending in "Level ". As the comparison is strict,
        // the first of two equal keys is kept, just as in the index. Unlike `Get`, this match
        // respects case and leading spaces.
        if (entry.english.size() > longest.english.size() && text.starts_with(entry.english) &&
            Unicode::Length(entry.english) >= kShortestBeginning) {
            longest = entry;
        }
    }
    // With no match `longest` is still empty, so nothing is put in front and the text is kept from
    // position 0. With a match the cut cannot lie past the end, because the text starts with that
    // entry.
    return std::string(longest.vietnamese).append(text.substr(longest.english.size()));
}

// Common words of the interface. Being first in `IndexBy`, a row here overrides the same key in
// the other tables.
LocalizationVI::Table LocalizationVI::Functional() {
    // Static because the returned `Table` refers to this array instead of copying it; a plain
    // local would be gone when the caller reads it.
    static constexpr Entry kEntries[] = {
        {"Login", "Đăng nhập"},
        {"Register", "Đăng ký"},
        {"Logout", "Đăng xuất"},
        {"Player Name", "Tên người chơi"},
        {"Name", "Tên"},
        {"Email Address ...", "Địa chỉ email ..."},
        {"Privacy Policy", "Chính sách bảo mật"},
        {"Confirm", "Xác nhận"},
        {"Cancel", "Huỷ"},
        {"OK", "Đồng ý"},
        {"Edit", "Sửa"},
        {"Exit", "Thoát"},
        {"Yes", "Có"},
        {"No", "Không"},
        {"Settings", "Thiết lập"},
        {"Report", "Báo cáo"},
        {"Time", "Thời gian"},
        {"Title", "Tiêu đề"},
        {"Upgrade", "Nâng cấp"},
        {"Build", "Xây dựng"},
        {"Remove", "Dọn bỏ"},
        {"Info", "Thông tin"},
        {"Shop", "Cửa hàng"},
        {"Research", "Nghiên cứu"},
        {"Researching", "Đang nghiên cứu"},
        {"Max Level", "Cấp tối đa"},
        {"Max level", "Cấp tối đa"},
        {"Cooldown:", "Thời gian chờ:"},
        {"Train", "Huấn luyện"},
        {"Train Units", "Huấn luyện quân"},
        {"Tain Units", "Huấn luyện quân"},
        {"Army", "Quân đội"},
        {"Units", "Quân lính"},
        {"Spells", "Trận pháp"},
        {"Battle", "Xuất chiến"},
        {"Find a Match", "Tìm đối thủ"},
        {"Find Battle", "Tìm đối thủ"},
        {"Multiplayer", "Đối kháng"},
        {"Battle Starts In:", "Trận bắt đầu sau:"},
        {"Battle Ends In:", "Trận kết thúc sau:"},
        {"End Battle", "Kết thúc trận"},
        {"Surrender", "Đầu hàng"},
        {"Next", "Tiếp theo"},
        {"Available Loot:", "Có thể cướp:"},
        {"Overall Damage", "Mức phá huỷ"},
        {"Victory", "Chiến thắng"},
        {"Defeat", "Thua trận"},
        {"Defeat:", "Nếu thua:"},
        {"You got:", "Bạn nhận được:"},
        {"Battle Reports", "Chiến báo"},
        {"Battle Report", "Chiến báo"},
        {"Replay", "Xem lại"},
        {"Clan", "Bang Hội"},
        {"Clan Name", "Tên liên minh"},
        {"Clan War", "Bang Chiến"},
        {"Clans", "Các Bang Hội"},
        {"Join", "Gia nhập"},
        {"Leave", "Rời bang"},
        {"Create", "Tạo mới"},
        {"Members", "Thành viên"},
        {"Donate", "Quyên góp"},
        {"Chat", "Trò chuyện"},
        {"Message Text", "Nội dung tin nhắn"},
        {"Trophy", "Uy Danh"},
        {"Trophies", "Uy Danh"},
        {"Shield", "Bảo hộ"},
        {"Level", "Cấp"},
        {"Leaderboard", "Bảng xếp hạng"},
        {"Rank", "Hạng"},
        {"No resources", "Không đủ tài nguyên"},
        {"No resources.", "Không đủ tài nguyên."},
        {"No builder", "Không có thợ rảnh"},
        {"No capacity.", "Không còn chỗ chứa."},
        {"Place taken", "Chỗ này đã có công trình"},
        {"Max limit reached", "Đã đạt giới hạn"},
        {"Name is not valid.", "Tên không hợp lệ."},
        {"Name length is longer that 20 characters.", "Tên dài quá 20 ký tự."},
        {"Unknown", "Không rõ"},
        {"Create New Account", "Tạo tài khoản mới"},
        {"Already have an account?", "Đã có tài khoản?"},
        {"Display Name ...", "Tên hiển thị ..."},
        {"Confirmation Code ...", "Mã xác nhận ..."},
        {"Terms Of Service", "Điều khoản sử dụng"},
        {"I Accept", "Tôi đồng ý"},
        {"I Reject", "Tôi từ chối"},
        {"Loading ...", "Đang tải ..."},
        {"Log Messages", "Nhật ký"},
        {"Button Text", "Nút"},
    };
    return kEntries;
}

// Names of resources, buildings and obstacles. The building names tables look up their English
// names here, so a key must keep the wording used there, apart from case: "Mortor" finds "Máy Bắn
// Đá". "Tree", "Rock" and "Obstacle" are the three names an obstacle can have.
LocalizationVI::Table LocalizationVI::TempContent() {
    static constexpr Entry kEntries[] = {
        {"Town Hall", "Nhà Chính"},
        {"Gold", "Vàng"},
        {"Elixir", "Lương"},
        {"Dark Elixir", "Hắc Lương"},
        {"Gems", "Kim Nguyên Bảo"},
        {"Gold Mine", "Mỏ Vàng"},
        {"Gold Storage", "Kho Vàng"},
        {"Elixir Collector", "Ruộng Lương"},
        {"Elixir Storage", "Kho Lương"},
        {"Dark Elixir Drill", "Giếng Hắc Lương"},
        {"Dark Elixir Storage", "Kho Hắc Lương"},
        {"Builders Hut", "Nhà Thợ"},
        {"Army Camp", "Trại Quân"},
        {"Barracks", "Doanh Trại"},
        {"Dark Barracks", "Hắc Doanh Trại"},
        {"Wall", "Tường Thành"},
        {"Cannon", "Nỏ Lớn"},
        {"Archer Tower", "Trụ Tên"},
        {"Mortor", "Máy Bắn Đá"},
        {"Air Defense", "Phòng Không"},
        {"Lightning Tower", "Tháp Sét"},
        {"Hidden Tesla", "Tháp Ẩn"},
        {"Bomb Tower", "Tháp Nổ"},
        {"X Bow", "Nỏ Liên Châu"},
        {"Inferno Tower", "Tháp Hoả Ngục"},
        {"Air Sweeper", "Quạt Đẩy"},
        {"Clan Castle", "Thành Liên Minh"},
        {"Clan Center", "Bang Hội"},
        {"Spell Factory", "Xưởng Phép"},
        {"Dark Spell Factory", "Xưởng Hắc Phép"},
        {"Laboratory", "Phòng Nghiên Cứu"},
        {"Decoration", "Trang Trí"},
        {"Obstacle", "Chướng Ngại"},
        {"Rock", "Tảng Đá"},
        {"Tree", "Cây"},
    };
    return kEntries;
}

// Joins messages, descriptions and labels into one list, used both for the indexes and for the
// beginnings in `Line`.
LocalizationVI::Table LocalizationVI::RuntimeText() {
    // Filled on the first call by a function run on the spot, then const. The returned `Table`
    // refers to this vector, so it must neither grow nor be replaced later.
    static const std::vector<Entry> entries = [] {
        // Descriptions arrive as a vector at run time, which is why this table cannot be constexpr
        // like the other two.
        std::vector<Entry> all = Descriptions::All();
        // Inserting at the front puts messages ahead of descriptions, and the next line puts
        // labels behind both. That order settles duplicate keys, so appending the messages instead
        // would let a description win over them.
        all.insert(all.begin(), std::begin(kMessages), std::end(kMessages));
        all.insert(all.end(), std::begin(kLabels), std::end(kLabels));
        return all;
    }();
    return entries;
}

}  // namespace Orvessa::Keepwright
