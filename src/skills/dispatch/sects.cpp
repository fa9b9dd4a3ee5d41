/*
 * Gathers the effect lists of all the sects below into one list, built on the first call and
 * shared from then on.
 */
#include "skills/dispatch/sects.hpp"

#include <algorithm>
#include <iterator>

#include "skills/con_lon/con_lon.hpp"
#include "skills/doan_thi/doan_thi.hpp"
#include "skills/duong_mon/duong_mon.hpp"
#include "skills/minh_giao/minh_giao.hpp"
#include "skills/nga_mi/nga_mi.hpp"
#include "skills/ngu_doc/ngu_doc.hpp"
#include "skills/thien_nhan/thien_nhan.hpp"
#include "skills/thien_vuong/thien_vuong.hpp"
#include "skills/thieu_lam/thieu_lam.hpp"
#include "skills/thuy_yen/thuy_yen.hpp"
#include "skills/vo_dang/vo_dang.hpp"
#include "skills/voz_eved/voz_eved.hpp"

namespace Orvessa::Keepwright::Skills {

const SectEffects& AllSectEffects() {
    static const SectEffects all = [] {
        SectEffects effects;
        // The order here is the order in the joined list, and so the order in which several
        // effects of one skill start. A new sect has to be added here to be found.
        for (const auto sect : {
                 ConLonEffects,
                 DoanThiEffects,
                 DuongMonEffects,
                 MinhGiaoEffects,
                 NgaMiEffects,
                 NguDocEffects,
                 ThienNhanEffects,
                 ThienVuongEffects,
                 ThieuLamEffects,
                 ThuyYenEffects,
                 VoDangEffects,
                 VozEvedEffects,
             }) {
            // Each call returns a list whose entries are moved, not copied, into the joined one.
            std::ranges::move(sect(), std::back_inserter(effects));
        }
        return effects;
    }();
    return all;
}

}  // namespace Orvessa::Keepwright::Skills
