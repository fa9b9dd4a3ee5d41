// What players of the closed test are told once: nothing here is worth money.
#pragma once

#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

namespace ZarnClosedAlpha {

inline constexpr const char* NOTICE_FIRST =
    "Bản thử nghiệm kín. Kim và vật phẩm trong game chỉ dùng để trải nghiệm tính năng, không có "
    "giá trị quy đổi thành tiền hoặc hiện vật. Không mua, bán vật phẩm ảo, đơn vị ảo hoặc điểm "
    "thưởng giữa người chơi với nhau.";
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
