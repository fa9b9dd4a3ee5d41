// What the closed test brings: gift codes, which are typed into the premium shop, and the notice
// that nothing here is worth money.
#pragma once

#include "data/premium_state.hpp"
#include "features/channel.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace ZarnClosedAlpha {

// ---- Gift codes

inline constexpr const char* NOTICE_CODE =
    "Mã quà tặng do đội phát triển phát miễn phí qua sự kiện và trang cộng đồng.";

inline OrderLock redeemBusy;
/// Its state is the server's last verdict.
inline FeatureChannel<ZarnRedeemState> codes{RequestsID::REDEEM, "", &redeemBusy};

/// Sends a code, without the spaces around it. Nothing happens while another waits for its verdict.
void Redeem(std::string_view code);

/// The server's words, without the tick that it may put before them.
std::string WithoutTick(std::string_view message);

void InstallGiftCodes();

// ---- The notice

inline constexpr const char* NOTICE_FIRST =
    "Bản thử nghiệm kín. Kim và vật phẩm trong game chỉ dùng để trải nghiệm tính năng, không có "
    "giá trị quy đổi thành tiền hoặc hiện vật. Không mua, bán vật phẩm ảo, đơn vị ảo hoặc điểm "
    "thưởng giữa người chơi với nhau bằng tiền thật.";
/// For the premium shop. Players may trade at the market, so it says nothing against that.
inline constexpr const char* NOTICE_BAOCAC =
    "Kim và vật phẩm trong bản thử nghiệm không có giá trị quy đổi thành tiền.";

inline bool shownThisLaunch = false;

/// Opens the notice over the town, unless this player has acknowledged it on this device.
void MaybeShowFirstNotice();
/// For tests: as if nobody had ever seen it.
void ForgetNotice();

}  // namespace ZarnClosedAlpha

/// The notice while it is open. A battle closes it.
class ZarnNotice : public Component {
public:
    static inline Handle<ZarnNotice> I;

    explicit ZarnNotice(std::string preference) : key(std::move(preference)) {}

private:
    void OnCreated() override;
    void Acknowledge();

    std::string key;  ///< the preference that remembers the player's answer
};

}  // namespace Orvessa::Keepwright
