#include "devtools/effect_lab/skill_scripts.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {

std::span<const SkillScript> SkillScripts() {
    static constexpr SkillScript kScripts[] = {
        {"25", SeqAlaHan}, {"27", SeqThienTruc}, {"128", SeqPalmDragon}, {"86", SeqPoison},
        {"111", SeqSlow},  {"171", SeqSword},    {"99", SeqAoE},         {"1201", SeqKimCang},
    };
    return kScripts;
}

StepsOf<bool> Seq(Lab& lab, std::string skill, bool source) {
    lab.stage.Clear();
    lab.stage.SetCam({-0.1f, 0.95f}, 1.9f);
    const std::string tag = skill + (source ? "_SOURCE" : "_REMASTER");
    lab.log.L("seq {}", tag);

    const auto script = std::ranges::find(SkillScripts(), skill, &SkillScript::skill);
    const bool isKnown = script != SkillScripts().end();
    if (isKnown) {
        co_await script->play(lab, {.source = source, .tag = tag});
        // The recording may outlast the scene.
        co_await Until([&lab] { return !lab.recorder.IsRecording(); });
    }
    lab.stage.Clear();
    co_return isKnown;
}

}  // namespace Orvessa::Keepwright
