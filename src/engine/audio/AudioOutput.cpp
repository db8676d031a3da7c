#include "engine/audio/AudioOutput.h"

#include "engine/audio/AudioClip.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"

#define AL_ALEXT_PROTOTYPES
#include <al.h>
#include <alc.h>
#include <alext.h>
#include <dlfcn.h>
#include <fstream>
#include <iomanip>
#include <thread>

namespace
{
void Ignore(const char*, int, const char*, int, const char*, ...) {}

// Without a sound card, the sound libraries fill the console with complaints.
void SilenceLibraries()
{
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    if (void* const library = dlopen("libasound.so.2", RTLD_LAZY))
        if (void* const set = dlsym(library, "snd_lib_error_set_handler"))
            reinterpret_cast<int (*)(decltype(&Ignore))>(set)(&Ignore);
}

// A sound that is cut off in the middle of a wave clicks, so it fades. True when the source is gone.
bool FadeOut(ALuint source)
{
    ALfloat loudness = 0;
    alGetSourcef(source, AL_GAIN, &loudness);
    alSourcef(source, AL_GAIN, loudness / 2);
    if (loudness > 0.01f)
        return false;
    alDeleteSources(1, &source);
    return true;
}
} // namespace

// What the player would hear, as a WAV file with two channels of 16 bits.
struct AudioOutput::Recording
{
    static constexpr std::uint32_t frequency = 44100;

    explicit Recording(const std::filesystem::path& file) : sound(file, std::ios::binary), list(file.string() + ".txt")
    {
        if (!sound || !list)
            throw FileError("Can't write the sound \"" + file.string() + "\"");
        WriteHeader();
    }
    ~Recording()
    {
        sound.seekp(0);
        WriteHeader();
        if (!sound.flush() || !list.flush())
            Log::Error("The recording of the sound isn't whole: the disk may be full");
    }
    void WriteHeader()
    {
        const auto put = [this](auto value) { sound.write(reinterpret_cast<const char*>(&value), sizeof value); };
        const std::uint32_t size = frames * 4;
        sound << "RIFF";
        put(size + 36);
        sound << "WAVEfmt ";
        put(std::uint32_t(16));
        put(std::uint16_t(1));
        put(std::uint16_t(2));
        put(frequency);
        put(frequency * 4);
        put(std::uint16_t(4));
        put(std::uint16_t(16));
        sound << "data";
        put(size);
    }
    void GoOn(ALCdevice* device, float seconds)
    {
        passed += seconds;
        const auto count = static_cast<std::uint32_t>(passed * frequency) - frames;
        samples.resize(std::size_t(count) * 2);
        alcRenderSamplesSOFT(device, samples.data(), static_cast<ALCsizei>(count));
        sound.write(reinterpret_cast<const char*>(samples.data()), count * 4);
        frames += count;
    }

    std::ofstream sound, list;
    double passed = 0; // seconds
    std::uint32_t frames = 0;
    std::vector<std::int16_t> samples;
};

AudioOutput::AudioOutput(const std::filesystem::path& recording)
{
    std::vector<ALCint> wishes{ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE}; // keeps many simultaneous sounds from crackling
    if (!recording.empty())
    {
        _recording = std::make_unique<Recording>(recording);
        wishes.insert(
            wishes.end(), {ALC_FREQUENCY, Recording::frequency, ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT,
                           ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT});
    }
    wishes.push_back(0);
    SilenceLibraries();
    ALCdevice* const device = _recording ? alcLoopbackOpenDeviceSOFT(nullptr) : alcOpenDevice(nullptr);
    ALCcontext* const context = device ? alcCreateContext(device, wishes.data()) : nullptr;
    _device = device;
    _context = context;
    if (context)
        alcMakeContextCurrent(context);
}

AudioOutput::~AudioOutput()
{
    if (_context)
    {
        if (!_playing.empty() && !_recording && !IsLost())
        {
            alListenerf(AL_GAIN, 0); // the library fades to it, and what it has mixed takes a while to be heard
            std::this_thread::sleep_for(std::chrono::milliseconds(80));
        }
        for (const auto& [id, playing] : _playing)
            alDeleteSources(1, &playing.source);
        for (const auto& [clip, buffer] : _buffers)
            alDeleteBuffers(1, &buffer);
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(static_cast<ALCcontext*>(_context));
    }
    if (_device)
        alcCloseDevice(static_cast<ALCdevice*>(_device));
}

bool AudioOutput::IsLost() const
{
    ALCint isConnected = ALC_TRUE;
    if (_context && !_recording)
        alcGetIntegerv(static_cast<ALCdevice*>(_device), ALC_CONNECTED, 1, &isConnected);
    return !isConnected;
}

unsigned AudioOutput::BufferOf(const Ref<AudioClip>& clip)
{
    unsigned& buffer = _buffers[clip];
    if (!buffer)
    {
        const AudioSamples& samples = clip->Samples();
        alGenBuffers(1, &buffer);
        alBufferData(
            buffer, samples.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.values.data(),
            static_cast<ALsizei>(samples.values.size() * sizeof(std::int16_t)), samples.frequency);
    }
    return buffer;
}

unsigned AudioOutput::Start(const Voice& voice)
{
    alGetError();
    ALuint source = 0;
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR)
        return 0; // more sounds at once than the card can play
    alSourcei(source, AL_BUFFER, static_cast<ALint>(BufferOf(voice.clip)));
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(source, AL_ROLLOFF_FACTOR, 0); // voice.loudness already includes the distance
    alSourcef(source, AL_SEC_OFFSET, voice.time);
    alSourcef(source, AL_GAIN, 0);
    return source;
}

// The end of a sound may still be on its way to the loudspeaker when the game's clock says that the sound is over.
bool AudioOutput::IsEndingByItself(const Playing& playing)
{
    ALint state = 0, loops = 0;
    ALfloat time = 0;
    alGetSourcei(playing.source, AL_SOURCE_STATE, &state);
    alGetSourcei(playing.source, AL_LOOPING, &loops);
    alGetSourcef(playing.source, AL_SEC_OFFSET, &time);
    return state == AL_PLAYING && !loops && playing.length - time < 0.2f;
}

void AudioOutput::Play(std::span<const Voice> voices, float seconds)
{
    if (!_context)
        return;
    std::erase_if(
        _playing,
        [&](const auto& entry)
        {
            const auto isSame = [&](const Voice& voice) { return voice.id == entry.first; };
            if (std::any_of(voices.begin(), voices.end(), isSame) || IsEndingByItself(entry.second))
                return false;
            return FadeOut(entry.second.source);
        });
    for (const Voice& voice : voices)
    {
        Playing& playing = _playing[voice.id];
        const bool isNew = playing.source == 0;
        if (isNew)
            playing = {Start(voice), voice.clip->Length()};
        if (!playing.source)
        {
            _playing.erase(voice.id);
            continue;
        }
        alSourcei(playing.source, AL_LOOPING, voice.loop);
        // A sound that begins in the middle of a wave, such as a loop or a sound that resumes after a pause, would
        // click as well. So it fades in from silence.
        const bool isFromStart = isNew && voice.time == 0 && !voice.loop;
        if (isFromStart)
            alSourcef(playing.source, AL_GAIN, voice.loudness);
        else if (!isNew)
        {
            ALfloat loudness = 0;
            alGetSourcef(playing.source, AL_GAIN, &loudness);
            alSourcef(playing.source, AL_GAIN, std::min(voice.loudness, loudness + 0.1f));
        }
        alSourcef(playing.source, AL_PITCH, std::max(voice.pitch, 0.01f));
        alSource3f(playing.source, AL_POSITION, voice.direction.x, voice.direction.y, -voice.direction.z);
        if (!isNew)
            continue;
        alSourcePlay(playing.source);
        if (_recording)
            _recording->list << std::fixed << std::setprecision(2) << std::setw(8) << _recording->passed << std::setw(6)
                             << voice.loudness << "  " << voice.clip->Name() << '\n';
    }
    if (_recording)
        _recording->GoOn(static_cast<ALCdevice*>(_device), seconds);
}
