#include "devtools/effect_lab/vfx_lab.hpp"

#include "core/files.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "devtools/effect_lab/capture_program.hpp"
#include "effects/vfx.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/folders.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Opens the lab, in test mode.
constexpr OnWhenGiven OpensLab{"-zarnvfxlab"};
/// The word after it.
constexpr TextOption LabMode{OpensLab.word};

constexpr std::string_view kInteractive = "interactive";
constexpr std::string_view kCapture = "capture";

}  // namespace

void ZARN_VfxLab::Boot() {
    if (!OpensLab()) {
        return;
    }
    if (!ZARN_Device::TestMode()) {
        Log::Error("[ZARN_VFXLAB] can -zarnslice -zarndevice NN (khong dung thiet bi that)");
        return;
    }
    if (!FindFirst<ZARN_VfxLab>()) {
        const std::string word = LabMode.Or(kInteractive);
        CreatePersistent<ZARN_VfxLab>("~ZARN_VFX_LAB",
                                      word.starts_with("-") ? std::string(kInteractive) : word);
    }
}

void ZARN_VfxLab::Start() {
    if (!OpenStage()) {
        return;
    }
    lab_->log.L("PREWARM ms={}", Format::Number(ZARN_Vfx::Prewarm() * 1000, "0"));
    lab_->log.L("mode={} CharH={} device={} engine={} gpu={}", mode,
                Format::Number(ZARN_Vfx::CharH(), "0.000"), ZARN_Device::Id(),
                Application::Version(), Platform().graphicsDevice);
    if (mode == kCapture) {
        Run(CaptureAll(*lab_));
    } else {
        panel_ = std::make_unique<LabPanel>(*lab_);
    }
}

/// False when the log cannot be written: then there is no lab.
bool ZARN_VfxLab::OpenStage() {
    const std::filesystem::path outDir = TestRun::OutputFolder.Or(Folders::Data().string());
    const std::filesystem::path file = outDir / Files::SafeName(fmt::format("lab_{}.log", mode));
    LabLog log;
    if (log.Open(file)) {
        lab_ = std::make_unique<Lab>(*this, outDir, std::move(log));
        return true;
    }
    Log::Error("[ZARN_VFXLAB] khong ghi duoc {}", file.string());
    if (mode == kCapture) {
        Application::Quit(1);
    }
    return false;
}

void ZARN_VfxLab::LateUpdate() {
    if (!lab_) {
        return;
    }
    if (lastIsolate.IsDue(Time::Unscaled())) {
        lab_->stage.DisableOthers();
    }
    if (!lab_->recorder.Capture()) {
        StopAllSteps();
        FailCapture(*lab_, "khong ghi duoc anh");
    }
    if (panel_) {
        panel_->Repeat();
    }
    if (mode == kInteractive) {
        panel_->OnGui();
    }
}

}  // namespace Orvessa::Keepwright
