/*
 * Holds the help texts of buildings, troops and spells and finds them by id. Of gives the default
 * text: for a building it asks the table of added buildings first and then the paired table, for
 * troops and spells the paired table alone. The Vietnamese half of a pair leaves this code only
 * through All, while the Persian texts sit in maps of their own behind InPersian. The texts are
 * literals, so the views handed out stay valid for the whole run.
 */
#include "services/language/descriptions.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "core/ordered_map.hpp"

namespace Orvessa::Keepwright::Descriptions {
namespace {

using Data::BuildingID;
using Data::SpellID;
using Data::UnitID;

// One row of a paired table. The id type is a parameter so that buildings, troops and spells share
// the layout and the search in EnglishOf, while their ids cannot be mixed up. The tables fill the
// fields by position, so a changed order here would have to be followed in every row.
template <class Id>
struct Row {
    // Has to be unique within its table. The search stops at the first match, so a second row with
    // the same id would never be found by Of, although All would still list it.
    Id id;
    // The English text comes first and the Vietnamese second in each row. Of and All read this
    // same field, so the English text that Of returns is exactly the one that All pairs with its
    // Vietnamese.
    LocalizationVI::Entry text;
};

// The compiler joins neighbouring literals without adding anything, so each piece of a longer text
// has to end with its own space, as in "new buildings, " before "troops". The two languages are
// written separately and do not say the same: the Vietnamese text of the barracks names level 8 as
// the last that opens a new troop, while the English one gives no number. Nothing here derives
// that 8, so a changed rule means editing the text by hand.
constexpr Row<BuildingID> kBuildings[] = {
    {BuildingID::townhall,
     {"This is the main building of your settelment. Upgrading it will unlock new buildings, "
      "troops and spells. Protection of this building is critical and enemy forces will achive one "
      "star just for destroying it in battle.",
      "Trái tim của thành. Nâng cấp để mở công trình mới và các cấp cao hơn."}},
    {BuildingID::goldmine,
     {"This building collects Gold from an unlimited underground reserve and stores it until "
      "collected by the player and placed into a storage. When the building is full, production "
      "will be stopped until it is collected or raided by an enemy player.",
      "Khai thác vàng ngày đêm. Hãy thu vàng trước khi mỏ đầy."}},
    {BuildingID::elixirmine,
     {"This building collects Elixir from an unlimited underground reserve and stores it until "
      "collected by the player and placed into a storage. When the building is full, production "
      "will be stopped until it is collected or raided by an enemy player.",
      "Trồng lương thực nuôi quân. Hãy thu hoạch thường xuyên."}},
    {BuildingID::goldstorage,
     {"All your precious Gold is stored here. This building allows players to save hard earned "
      "Gold so that it can be used for future upgrades. Protection of this building is critical "
      "and enemy forces can steal the Gold inside it during battle.",
      "Nơi cất giữ vàng. Hãy canh cẩn thận, vì giặc phá kho là cướp được vàng."}},
    {BuildingID::elixirstorage,
     {"All your precious Elixir is stored here. This building allows players to save hard earned "
      "Elixir so that it can be used for future upgrades. Protection of this building is critical "
      "and enemy forces can steal the Elixir inside it during battle.",
      "Nơi tích trữ lương thực. Nâng cấp để chứa được nhiều hơn."}},
    {BuildingID::buildershut,
     {"Nothing gets done around here without Builders. Each of this building can only hold one "
      "Builder at a time. You can not build or upgrade anything unless you have free Builders.",
      "Nơi ở của một thợ xây. Càng nhiều nhà, càng xây được nhiều cùng lúc."}},
    {BuildingID::armycamp,
     {"Your troops are stationed here. This is the building that unlocks troop capacity. Higher "
      "troop capacity allows you to have a larger army.",
      "Quân lính đóng ở đây chờ xuất chiến. Trại càng lớn, quân càng đông."}},
    {BuildingID::barracks,
     {"This building allow you to train troops to attack your enemies. Upgrade it to unlock "
      "advanced units that can win epic battles. Each specific level unlocks a new troop. Queued "
      "troops can be cancelled at any time but the resources will not be refunded.",
      "Nơi huấn luyện quân. Tới cấp 8, mỗi cấp mở binh chủng mới."}},
    {BuildingID::spellfactory,
     {"This building allows the player to create spells. You can use the spells abilities to gain "
      "advantage in battle. Useing the spells at the right time and on the right target cange "
      "change the corse of battle.",
      "Nơi luyện những trận pháp có thể xoay chuyển chiến cuộc."}},
    {BuildingID::laboratory,
     {"This is a building where you can upgrade your Troops and Spells by improving their stats "
      "such as damage and hitpoints.",
      "Nghiên cứu tại đây giúp quân lính mạnh hơn."}},
    {BuildingID::clancastle,
     {"This building is needed for creating or joining a Clan. By being in a Clan you can "
      "participate in wars and progress through the game with your clanmates.",
      "Lập hoặc gia nhập bang hội tại đây để cùng nhau ra trận."}},
    {BuildingID::cannon,
     {"This is a single-target defense that deals moderate damage. It is the first defensive "
      "structure that a player builds at the start of their adventure. This building is both cheap "
      "and quick to upgrade at lower levels.",
      "Bắn những mũi tên lớn vào từng kẻ địch một."}},
    {BuildingID::archertower,
     {"It is a single-target defense in the game. They are the second defense available to players "
      "and the first defense to attack aerial troops. These buildings are extremely versatile "
      "structures. They are able to target both ground and air units, and they have excellent "
      "range.",
      "Cung thủ trên tháp bắn xa, từng kẻ địch một."}},
    {BuildingID::mortor,
     {"They shoot long-range explosive shells which deal devastating splash damage to every ground "
      "unit within a small radius of the impact point. Their splash damage, combined with their "
      "long-range, makes them deadly weapons against large groups of weaker enemies.",
      "Ném đá vào đám đông, nhưng không bắn được địch ở gần."}},
    {BuildingID::airdefense,
     {"It is a powerful turret that exclusively targets aerial foes with very high damage. It has "
      "good reach and decent hitpoints. These buildings can only target and shoot one air troop at "
      "a time.",
      "Bắn hạ địch trên không, nhưng không đánh địch dưới đất."}},
    {BuildingID::wizardtower,
     {"This building is capable of inflicting powerful splash damage to both ground and air units, "
      "though it is limited to a relatively short range.",
      "Giáng sét xuống cả toán địch."}},
    {BuildingID::infernotower,
     {"It is one of the most feared defenses on the game. This building shoots a stream of flame "
      "that burns through even the thickest armor.",
      "Ngọn lửa bền bỉ thiêu cháy cả lớp giáp dày nhất."}},
    {BuildingID::wall,
     {"The main purpose of Walls is to hinder attacking ground troops, allowing defenses to damage "
      "and kill attackers as they attempt to breach the Walls. Once breaches occur, the attacking "
      "troops have free rein to destroy the defenses and other buildings within the Walls.",
      "Cản bước quân địch để công trình phòng thủ ra tay."}},
};

// The texts describe behaviour that is decided elsewhere, such as goblins going for resource
// buildings first and giants for defenses. When a troop's choice of targets changes, both halves
// of its row need a look, and its Persian text as well. The order of the rows matters only to All,
// which lists them as they stand.
constexpr Row<UnitID> kUnits[] = {
    {UnitID::barbarian,
     {"A sturdy swordsman, cheap to train and strong in numbers.",
      "Lính cầm đao gan dạ, dễ huấn luyện và mạnh khi đông."}},
    {UnitID::archer,
     {"Shoots over walls from a distance, but falls quickly.",
      "Bắn qua tường thành từ xa, nhưng dễ bị hạ."}},
    {UnitID::goblin,
     {"These units prioritize resource buildings above all other targets, and will bypass all "
      "other types of enemy buildings and troops while any resource buildings remain on the "
      "battlefield.",
      "Quân cướp nhanh nhẹn, lao thẳng tới các kho."}},
    {UnitID::healer,
     {"A flying unit with no attacking capabilities, but can heal any ground troops.",
      "Chữa thương cho quân ta và không bao giờ tấn công."}},
    {UnitID::wallbreaker,
     {"This unit will go after Walls, dealing massive damage to them and attacks by locating the "
      "nearest protected building and destroying its protective Walls, blowing itself up in the "
      "process.",
      "Ôm thuốc nổ tới bức tường gần nhất để mở lối vào."}},
    {UnitID::giant,
     {"These units first target is defenses, making them an ideal troop to deploy to get rid of "
      "defenses fast. However, due to their low attack damage they are better used in large "
      "groups.",
      "Chậm chạp nhưng rất lì đòn, luôn đánh công trình phòng thủ trước."}},
    {UnitID::miner,
     {"These units can burrow their way underground and appear anywhere in the arena.",
      "Đào ngầm dưới tường rồi trồi lên ngay cạnh mục tiêu."}},
    {UnitID::balloon,
     {"These units have high damage for their housing space, but low attack range and rate. They "
      "also can't hit air units. The priority of these units is to attack the enemy's defense "
      "systems",
      "Bay qua tường thành và thả lửa xuống công trình phòng thủ."}},
    {UnitID::wizard,
     {"These are fragile ground units with high splash damage. They are commonly used in large "
      "groups for fire support or as a force multiplier, but they can also be effective in smaller "
      "numbers, especially at lower levels.",
      "Thân thể yếu ớt nhưng ra đòn rất mạnh từ xa."}},
    {UnitID::dragon,
     {"They are fearsome flying units capable of attacking both ground and air units, with both "
      "high health and damage.",
      "Làm chủ bầu trời và thiêu rụi mọi thứ bên dưới."}},
    {UnitID::pekka,
     {"They are slow single target melee troops that occupies a big amount of housing space but "
      "comes with large amounts of hitpoints and damage.",
      "Dũng sĩ giáp nặng, mỗi đòn đều có sức nghiền nát."}},
    {UnitID::babydragon,
     {"They are excellent farming troops since they deal high damage and have decent health. They "
      "can destroy outside collectors fast. However, anti air defenses can cut them down, so it is "
      "recommended to have some sort of initial phase to deal with one or two of them.",
      "Chiến binh bay hung dữ, không tường nào cản nổi."}},
};

// These texts speak of a ring, a small radius or a while, and never of a number, so tuning the
// strength, size or duration of a spell leaves them true. A new spell needs a row here to get a
// text from Of and to appear in All, and a separate entry in kPersianSpells.
constexpr Row<SpellID> kSpells[] = {
    {SpellID::rage,
     {"This spell creates a ring on the battlefield that boosts the movement speed and damage of "
      "any friendly troops inside it.",
      "Quân trong vòng trận chạy nhanh hơn và đánh mạnh hơn."}},
    {SpellID::healing,
     {"This spell creates a ring on the battlefield that heals all troops inside.",
      "Hồi máu cho quân ta khi còn đứng trong vòng trận."}},
    {SpellID::lightning,
     {"This spell damages enemy buildings and troops in a small radius.",
      "Giáng sấm sét xuống một vùng nhỏ."}},
    {SpellID::freeze,
     {"This spell is used to temporarily disable enemy defenses within a small radius.",
      "Đóng băng công trình phòng thủ trong vòng trận một lúc."}},
    {SpellID::invisibility,
     {"This spell used to temporarily make the defenses can't see your troops who are in this "
      "spell radius. Defenses that are fired before they went invisible will still hit their "
      "target.",
      "Giúp quân ta ẩn mình trước công trình phòng thủ một lúc."}},
};

// A building with one text instead of a pair. As there is no English half, such a row cannot
// become an Entry, and for that reason All does not list it.
struct AddedBuilding {
    BuildingID id;
    // Vietnamese, and returned by Of as it stands, in the place where other buildings give their
    // English text.
    std::string_view text;
};

// No id here occurs in kBuildings as well; the two tables together cover the buildings that have a
// text. The entry for tangkinh names its own limits: up to level 8 each level lets skills be
// trained one level higher, and from 9 on it adds only health. These numbers are plain text, so
// they have to be changed here whenever the rule behind them changes.
constexpr AddedBuilding kAddedBuildings[] = {
    {BuildingID::voduong,
     "Nơi nhân vật luyện võ công của môn phái. Võ Đường càng cao, võ công càng luyện được cao."},
    {BuildingID::tangkinh,
     "Nơi mua và học bí kíp để học sớm hoặc nâng võ công. Tới cấp 8, mỗi cấp luyện được cao hơn "
     "một cấp; từ cấp 9 chỉ thêm máu."},
    {BuildingID::donthu,
     "Quân trú ở đây ra giữ thành khi bạn bị tấn công. Đồn càng cao, chứa được càng nhiều quân."},
    {BuildingID::cho,
     "Nơi mua bán trang bị với người chơi khác. Chợ càng cao, bày bán được càng nhiều món."},
    {BuildingID::obstacle, "Có sẵn quanh thành. Giữ lại làm cảnh, hoặc dọn đi để lấy đất xây."},
};

// Rows is the array type itself, taken by reference, so the length survives and std::end works for
// tables of different sizes. Id comes from the argument and also picks the Row type of the
// projection, so asking a table with the wrong kind of id does not compile.
template <class Rows, class Id>
std::string_view EnglishOf(const Rows& rows, Id id) {
    // A plain scan from the front. The longest table has 18 rows, and none of them needs to be
    // sorted.
    const auto row = std::ranges::find(rows, id, &Row<Id>::id);
    // An id without a row leaves the iterator at the end, where it must not be dereferenced, so
    // the test comes before the access and the fallback literal is given instead.
    return row == std::end(rows) ? "" : row->text.english;
}

// Covers the ids of kBuildings and of kAddedBuildings in one map, so a building that moves from
// one of those tables to the other needs no change here. Persian is shown from right to left, but
// the pieces are stored in reading order: the joining space is the last character of a literal,
// even where an editor draws it at the left edge. The map is const and not constexpr, so static
// initialisers in other files should not count on it being built yet.
const OrderedMap<BuildingID, std::string_view> kPersianBuildings{
    {BuildingID::townhall,
     "این ساختمان اصلی شهرک شماست. ارتقاء آن قفل ساختمان ها، نیروها و جادوهای جدید را باز می کند. "
     "حفاظت از این ساختمان حیاتی است و نیروهای دشمن تنها برای از بین بردن آن در نبرد به یک ستاره "
     "دست خواهند یافت."},
    {BuildingID::goldmine,
     "این ساختمان طلا را از یک ذخیره نامحدود زیرزمینی جمع آوری می کند و آن را ذخیره می کند تا "
     "زمانی که توسط بازیکن جمع آوری شده و در یک انبار قرار گیرد. وقتی ساختمان پر شد، تولید متوقف "
     "می شود تا زمانی که بازیکن آن را جمع آوری کند و یا دشمن آن را مورد حمله قرار دهد."},
    {BuildingID::goldstorage,
     "تمام طلاهای گرانبهای شما در اینجا ذخیره می شود. این ساختمان به بازیکنان اجازه می دهد تا طلای "
     "سخت به دست آمده را ذخیره کنند تا بتوان از آن برای ارتقاء های بعدی استفاده کرد. حفاظت از این "
     "ساختمان بسیار مهم است و نیروهای دشمن می توانند طلاهای داخل آن را در حین نبرد بدزدند."},
    {BuildingID::elixirmine,
     "این ساختمان اکسیر را از یک ذخیره نامحدود زیرزمینی جمع آوری می کند و آن را ذخیره می کند تا "
     "زمانی که توسط بازیکن جمع آوری شده و در یک انبار قرار گیرد. وقتی ساختمان پر شد، تولید متوقف "
     "می شود تا زمانی که بازیکن آن را جمع آوری کند و یا دشمن آن را مورد حمله قرار دهد."},
    {BuildingID::elixirstorage,
     "تمام اکسیر های با ارزش شما در اینجا ذخیره می شود. این ساختمان به بازیکنان اجازه می دهد تا "
     "اکسیر سخت به دست آمده را ذخیره کنند تا بتوان از آن برای ارتقاء های بعدی استفاده کرد. حفاظت "
     "از این ساختمان بسیار مهم است و نیروهای دشمن می توانند اکسیر داخل آن را در حین نبرد بدزدند."},
    {BuildingID::buildershut,
     "هیچ کاری در اینجا بدون سازندگان انجام نمی شود. هر یک از این ساختمان ها می توانند هر بار فقط "
     "یک سازنده را در خود جای دهند. شما نمی توانید چیزی بسازید یا ارتقا دهید مگر اینکه سازندگان "
     "آزاد داشته باشید."},
    {BuildingID::armycamp,
     "نیروهای شما در اینجا مستقر هستند. این ساختمانی است که ظرفیت نیروها را باز می کند. ظرفیت "
     "بیشتر نیروها به شما امکان می دهد ارتش بزرگتری داشته باشید."},
    {BuildingID::barracks,
     "این ساختمان به شما اجازه می دهد تا نیروهایی را برای حمله به دشمنان خود آموزش دهید. آن را "
     "ارتقا دهید تا واحدهای پیشرفته ای را باز کنید که می توانند در نبردهای حماسی پیروز شوند. هر "
     "سطح خاص قفل یک سرباز جدید را باز می کند. سربازان در صف را می توان در هر زمان لغو کرد اما "
     "منابع بازگردانده نمی شوند."},
    {BuildingID::wall,
     "هدف اصلی دیوارها جلوگیری از حمله نیروهای زمینی است و به نیروهای دفاعی اجازه میدهد تا مهاجمان "
     "را در هنگام شکستن دیوارها آسیب بزنند و بکشند. هنگامی که دیوار شکسته میشود، نیروهای مهاجم "
     "میتوانند نیروهای دفاعی و دیگر ساختمانهای داخل دیوار را از بین ببرند."},
    {BuildingID::cannon,
     "این یک سیستم دفاعی تک هدف است که خسارت متوسطی را وارد می کند. این اولین سیستم دفاعی است که "
     "یک بازیکن در شروع ماجراجویی خود می سازد. این ساختمان هم ارزان است و هم به سرعت در سطوح پایین "
     "تر ارتقا می یابد."},
    {BuildingID::archertower,
     "این یک سیستم دفاعی تک هدف در بازی است. آنها دومین سیستم دفاعی در دسترس بازیکنان و اولین دفاع "
     "برای حمله به نیروهای هوایی هستند. این ساختمان ها سازه های بسیار متنوعی هستند. آنها قادر به "
     "هدف قرار دادن واحدهای زمینی و هوایی هستند و برد بسیار خوبی دارند."},
    {BuildingID::mortor,
     "این سیستم دفاعی گلولههای انفجاری دوربرد شلیک میکند که به هر واحد زمینی در شعاع کوچکی از نقطه "
     "برخورد آسیب میرساند. خسارت پاششی همراه با برد بلند، آنها را به سلاح های مرگبار در برابر گروه "
     "های بزرگی از دشمنان ضعیف تر تبدیل می کند."},
    {BuildingID::airdefense,
     "این یک برجک قدرتمند است که منحصراً دشمنان هوایی را با آسیب بسیار زیاد هدف قرار می دهد. دسترسی "
     "خوب و امتیازات مناسبی دارد. این ساختمان ها فقط می توانند یک نیروی هوایی را در یک زمان هدف "
     "قرار دهند و به آنها شلیک کنند."},
    {BuildingID::wizardtower,
     "این ساختمان میتواند آسیبهای پاشش شدیدی به واحدهای زمینی و هوایی وارد کند، اگرچه به برد نسبتاً "
     "کوتاهی محدود است."},
    {BuildingID::infernotower,
     "این یکی از ترسناک ترین دفاع ها در بازی است. این ساختمان جریانی از شعله پرتاب می کند که حتی "
     "ضخیم ترین زره ها را می سوزاند."},
    {BuildingID::obstacle,
     "طبیعت اطراف بازی که در صورت عدم رسیدگی به دهکده خود افزایش پیدا می کند."},
    {BuildingID::clancastle,
     "این ساختمان برای ایجاد یا پیوستن به یک قبیله مورد نیاز است. با حضور در یک قبیله می توانید در "
     "جنگ ها شرکت کنید و در طول بازی با هم قبیله های خود پیشرفت کنید."},
    {BuildingID::spellfactory,
     "این ساختمان به بازیکن اجازه می دهد تا طلسم ایجاد کند. شما می توانید از توانایی های جادوها "
     "برای به دست آوردن مزیت در نبرد استفاده کنید. استفاده از جادوها در زمان مناسب و روی هدف مناسب "
     "می تواند باعث تغییر سرنوشت نبرد شود."},
    {BuildingID::laboratory,
     "این ساختمانی است که در آن میتوانید سربازان و طلسمهای خود را ارتقا دهید و باعث افزایش خسارت، "
     "قدرت دفاعی و سایر خصوصیات آنها شوید."},
    {BuildingID::voduong,
     "قهرمان شما اینجا مهارت های مکتب خود را تمرین می کند. هر چه سطح آن بالاتر باشد، مهارت ها به "
     "سطح بالاتری می رسند."},
    {BuildingID::tangkinh,
     "اینجا کتاب های مهارت را می خرید و می آموزید. هر کتاب یک مهارت را زودتر یاد می دهد یا یک سطح "
     "به "
     "آن می افزاید."},
    {BuildingID::donthu,
     "سربازان این پادگان هنگام حمله دشمن از شهرک دفاع می کنند. هر چه سطح آن بالاتر باشد، سربازان "
     "بیشتری در آن جا می گیرند."},
    {BuildingID::cho,
     "اینجا تجهیزات را با بازیکنان دیگر خرید و فروش می کنید. هر چه سطح آن بالاتر باشد، کالاهای "
     "بیشتری می فروشید."},
};

// The Persian texts are found by id alone and have no tie to the pairs in kUnits, so an edit there
// does not carry over. An id may have a row in kUnits and no entry here; InPersian then gives the
// map's fallback, and a caller has to be ready for that.
const OrderedMap<UnitID, std::string_view> kPersianUnits{
    {UnitID::goblin,
     "این واحدها ساختمان های منابع را بیش از همه اهداف دیگر در اولویت قرار می دهند و تا زمانی که "
     "ساختمان های منابع در میدان نبرد وجود دارند، همه انواع دیگر ساختمان ها و نیروهای دشمن را "
     "نادیده میگیرند."},
    {UnitID::healer, "یک واحد پرنده بدون قابلیت حمله، اما می تواند هر نیروی زمینی را درمان کند."},
    {UnitID::wallbreaker,
     "این واحد به دنبال دیوارها می رود و با پیدا کردن نزدیک ترین ساختمان محافظت شده و تخریب "
     "دیوارهای محافظ آن، آسیب های هنگفتی به آنها وارد می کند و در این فرآیند خود را منفجر می کند."},
    {UnitID::giant,
     "این نیرو ها ابتدا به سیستم های دفاعی دشمن حمله می کنند که این امر آنها را به یک نیروی ایده "
     "آل برای خلاصی سریع از شر دفاع تبدیل می کند. با این حال، به دلیل خسارت کم، آنها بهتر است در "
     "گروه های بزرگ استفاده شوند."},
    {UnitID::miner,
     "این واحدها می توانند راه خود را در زیر زمین حفاری کنند و در هر نقطه از میدان جنگ ظاهر شوند."},
    {UnitID::balloon,
     "این واحدها قدرت خسارت زیادی دارند، اما دامنه و سرعت حمله پایینی دارند. آنها همچنین نمی "
     "توانند به واحدهای هوایی ضربه بزنند. اولویت این نیروها حمله به سیستم های دفاعی دشمن است."},
    {UnitID::wizard,
     "اینها واحدهای زمینی شکننده با آسیب پاششی زیاد هستند. آنها معمولاً در گروه های بزرگ برای "
     "پشتیبانی آتش یا به عنوان یک تقویت کننده استفاده می شوند، اما می توانند در تعداد کمتر نیز "
     "موثر باشند."},
    {UnitID::dragon,
     "آنها واحدهای پرنده ترسناکی هستند که قادر به حمله به واحدهای زمینی و هوایی دشمن میباشند و "
     "دارای سلامت و خسارت بالا هستند."},
    {UnitID::pekka,
     "آنها نیروهای تک هدف و آهسته ای هستند که حجم زیادی از ظرفیت نیروها را اشغال می کنند اما دارای "
     "مقادیر زیادی سلامتی و خسارت میباشند."},
    {UnitID::babydragon,
     "آنها نیروهای غارتگر عالی هستند زیرا خسارت زیادی وارد می کنند و سلامتی مناسبی دارند. آنها می "
     "توانند به سرعت منابع خارجی را نابود کنند. با این حال، دفاع ضد هوایی می تواند آنها را نابود "
     "کند."},
};

// The order differs from that of kSpells, which does no harm, since entries are found by their id
// and this map is not part of All. Like the English texts, these give no numbers for radius or
// duration.
const OrderedMap<SpellID, std::string_view> kPersianSpells{
    {SpellID::lightning, "این طلسم در شعاع کمی به ساختمان ها و نیروهای دشمن آسیب می زند."},
    {SpellID::healing,
     "این طلسم حلقه ای در میدان نبرد ایجاد می کند که تمام نیروهای داخل آن را درمان میکند."},
    {SpellID::rage,
     "این طلسم حلقهای را در میدان جنگ ایجاد میکند که سرعت حرکت و خسارت هر سرباز خودی را در داخل آن "
     "افزایش میدهد."},
    {SpellID::freeze,
     "این طلسم برای غیرفعال کردن موقت سیستم های دفاعی دشمن در شعاع کوچک استفاده می شود."},
    {SpellID::invisibility,
     "این طلسم باعث می شود که سیستم دفاعی دشمن نیروهای شما را که در شعاع طلسم هستند نبینند. گلوله "
     "هایی که قبل از نامرئی شدن شلیک میشوند همچنان به هدف خود ضربه میزنند."},
};

}  // namespace

// The language of the result depends on the table that answers. Of(BuildingID::cho) is found among
// the added buildings and gives Vietnamese; Of(BuildingID::cannon) is not, so the search goes on
// in kBuildings and gives English.
std::string_view Of(BuildingID id) {
    // The added buildings are asked first, so an id entered in both tables would show its single
    // text and hide the English one. The result is a pointer into the constant table, or null when
    // the id is not there.
    const auto* added = FindIn(kAddedBuildings, id, &AddedBuilding::id);
    return added != nullptr ? added->text : EnglishOf(kBuildings, id);
}

// Troops have no second table, so the answer is English or the fallback of EnglishOf. The overload
// is chosen by the enum type, so a call needs a typed id and not a bare number.
std::string_view Of(UnitID id) {
    return EnglishOf(kUnits, id);
}

// Works as for troops: a spell that is added to the enum without a row in kSpells still compiles,
// and only gets the fallback text at run time.
std::string_view Of(SpellID id) {
    return EnglishOf(kSpells, id);
}

// Collects the pairs for a caller that needs both languages at once. The vector is built anew on
// each call and belongs to the caller, so it is better kept than asked for repeatedly. At present
// it holds 35 entries: 18 buildings, 12 troops and 5 spells.
std::vector<LocalizationVI::Entry> All() {
    std::vector<LocalizationVI::Entry> all;
    // Generic, because the three tables have three different Row types. Only the text is taken, so
    // the caller can no longer tell which id an entry belongs to.
    const auto add = [&](const auto& row) { all.push_back(row.text); };
    // Buildings come first, then troops, then spells, each in the order of its table. The ranges
    // have to be named one by one, so a new paired table appears in the result only when it gets a
    // line of its own here.
    std::ranges::for_each(kBuildings, add);
    std::ranges::for_each(kUnits, add);
    std::ranges::for_each(kSpells, add);
    return all;
}

// One look-up is enough, unlike in Of, because the Persian map holds the added buildings next to
// the others. The result is Persian for both kinds, so Of(BuildingID::cho) and
// InPersian(BuildingID::cho) differ in language just as they do for the cannon.
std::string_view InPersian(BuildingID id) {
    // No default is passed, so an id without an entry gets the map's own fallback and not the
    // English text. A caller that wants English in that case has to ask Of itself.
    return kPersianBuildings.ValueOr(id);
}

// Looks only in the Persian map and never falls back to kUnits, so a troop's English text cannot
// turn up among Persian ones unnoticed.
std::string_view InPersian(UnitID id) {
    return kPersianUnits.ValueOr(id);
}

// Each spell of kSpells has an entry in the Persian map, so the fallback matters only for an id
// that neither of the two lists.
std::string_view InPersian(SpellID id) {
    return kPersianSpells.ValueOr(id);
}

}  // namespace Orvessa::Keepwright::Descriptions
