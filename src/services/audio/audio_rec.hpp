#pragma once

#include <atomic>
#include <filesystem>
#include <fstream>
#include <optional>
#include <span>
#include <vector>

#include "engine/audio/mixer.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// Streams the mix into a 16-bit WAV file. The header is written last, when the length is known.
class WavWriter {
public:
    /// Samples below `floor` are held to it. Throws when the file cannot be made.
    WavWriter(const std::filesystem::path& path, std::int16_t floor);

    void Append(std::span<const float> samples);
    /// Throws when anything could not be written.
    void Finish();

    std::int64_t DataBytes() const { return bytes_; }

private:
    std::ofstream file_;
    std::int16_t floor_;
    std::int64_t bytes_ = 0;
    std::string converted_;
};

/// Keeps what is heard in memory, and writes one WAV file when the time is up or the recorder goes.
class ZARN_AudioRec : public Component {
public:
    static inline Handle<ZARN_AudioRec> I;

    /// Starts the run's one recorder, if it is asked for and the scene has a listener.
    static void EnsureFromArgs();
    static void SaveNow();

private:
    void OnCreated() override;
    void Update() override;
    void OnDestroyed() override { Save(); }
    void Hear(std::span<const float> samples);
    void Save();

    std::string path;  ///< empty once saved
    float maxSec = 60;
    std::vector<float> buf;  ///< the audio thread's, for as long as the tap lives
    std::atomic<bool> done = false;
    std::optional<AudioTap> tap_;
};

/// Streams everything that is heard into a WAV file, for recordings of any length.
class ZARN_RecAudioTap : public Component {
public:
    /// Throws when the file cannot be made.
    void Open(const std::filesystem::path& path);
    /// From now on the open file takes what is heard.
    void Listen();
    /// Completes the file and removes this component. Nothing without an open file.
    void Close();

private:
    void OnDestroyed() override { Close(); }

    std::optional<WavWriter> file_;  ///< the audio thread's, for as long as the tap lives
    std::optional<AudioTap> tap_;
};

}  // namespace Orvessa::Keepwright
