/*
 * Decodes a sound file into 16-bit stereo samples at the file's own rate; the mixer adapts the
 * rate while playing.
 */
#include "engine/audio/AudioClip.h"

#include <sndfile.h>

#include "engine/content/Content.h"

static std::shared_ptr<AudioClip> ReadClip(const std::string& path) {
    SF_INFO info{};
    // Closes the file on every way out, exceptions included.
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file(sf_open(path.c_str(), SFM_READ, &info), &sf_close);
    if (!file) throw IOException(path + ": " + sf_strerror(nullptr));
    std::vector<int16_t> read(size_t(info.frames * info.channels));
    // Cuts the buffer to the frames really read, which may be fewer than the header promises.
    read.resize(size_t(sf_readf_short(file.get(), read.data(), info.frames) * info.channels));

    auto clip = std::make_shared<AudioClip>();
    clip->rate = info.samplerate;
    clip->samples.reserve(read.size() / size_t(info.channels) * 2);
    for (size_t i = 0; i < read.size(); i += size_t(info.channels)) {
        clip->samples.push_back(read[i]);
        // Mono repeats its one channel on the right; of more than two channels, the first two are
        // kept.
        clip->samples.push_back(read[i + (info.channels > 1)]);
    }
    return clip;
}

static const bool g_declared = RegisterAsset<AudioClip>({"wav", "ogg", "flac"}, [](const AssetLocation& at) {
    return std::function([clip = ReadClip(at.file)] { return clip; });
});
