/*
 * Reads the samples of a sound on first use and keeps them as 16-bit values in one or two
 * channels. Length comes from these samples, or from the stored length when there are none.
 */
#include "engine/audio/AudioClip.h"

#include "engine/log/Log.h"

#include <SDL.h>

REGISTER_TYPE(AudioClip)

namespace
{
AudioSamples ReadWav(const std::string& path)
{
    const auto fail = [&] { throw std::runtime_error("Can't read the sound \"" + path + "\": " + SDL_GetError()); };
    SDL_AudioSpec kind{};
    Uint8* bytes = nullptr;
    Uint32 size = 0;
    if (!SDL_LoadWAV(path.c_str(), &kind, &bytes, &size))
        fail();
    const std::unique_ptr<Uint8, void (*)(Uint8*)> owner(bytes, SDL_FreeWAV);

    // More than two channels are mixed down, since the output has just a mono and a stereo format.
    const auto channels = std::min<Uint8>(kind.channels, 2);
    SDL_AudioCVT conversion;
    if (SDL_BuildAudioCVT(&conversion, kind.format, kind.channels, kind.freq, AUDIO_S16SYS, channels, kind.freq) < 0)
        fail();
    std::vector<Uint8> buffer;
    if (conversion.needed)
    {
        // SDL converts in place and may need up to len_mult times the space on the way; len_cvt is
        // the size that results.
        buffer.resize(std::size_t(size) * static_cast<std::size_t>(conversion.len_mult));
        std::copy_n(bytes, size, buffer.begin());
        conversion.buf = buffer.data();
        conversion.len = static_cast<int>(size);
        if (SDL_ConvertAudio(&conversion) < 0)
            fail();
        bytes = buffer.data();
        size = static_cast<Uint32>(conversion.len_cvt);
    }
    const auto* const first = reinterpret_cast<const std::int16_t*>(bytes);
    return {kind.freq, channels, {first, first + size / sizeof *first}};
}
} // namespace

const AudioSamples& AudioClip::Samples() const
{
    if (!_samples)
    {
        // Set before reading, so a file that fails is logged once and then counts as silence
        // instead of being read again.
        _samples.emplace();
        if (!_file.empty())
            try
            {
                _samples = ReadWav((Application::Current().Settings().dataFolder / _file).string());
            }
            catch (const std::exception& error)
            {
                Log::Error(error.what());
            }
    }
    return *_samples;
}

float AudioClip::Length() const
{
    const AudioSamples& samples = Samples();
    if (samples.values.empty())
        return _length;
    // For example, 88200 values in 2 channels at 44100 per second last 1 second. The check above
    // also keeps this from dividing by zero.
    return static_cast<float>(double(samples.values.size()) / samples.channels / samples.frequency);
}

void AudioClip::Describe(Fields& fields)
{
    fields("file", _file);
    fields("length", _length);
    // The file name may have changed, so the samples are read anew on the next use.
    if (fields.IsReading())
        _samples.reset();
}
