#include "engine/audio/AudioOutput.h"

#include "engine/audio/AudioClip.h"
#include "engine/log/Log.h"

#include <al.h>
#include <alc.h>
#include <dlfcn.h>

namespace
{
void Ignore(const char*, int, const char*, int, const char*, ...) {}

// Where there is no sound card the sound libraries fill the console with complaints.
void SilenceLibraries()
{
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    if (void* const library = dlopen("libasound.so.2", RTLD_LAZY))
        if (void* const set = dlsym(library, "snd_lib_error_set_handler"))
            reinterpret_cast<int (*)(decltype(&Ignore))>(set)(&Ignore);
}
} // namespace

AudioOutput::AudioOutput()
{
    SilenceLibraries();
    ALCdevice* const device = alcOpenDevice(nullptr);
    ALCcontext* const context = device ? alcCreateContext(device, nullptr) : nullptr;
    _device = device;
    _context = context;
    if (context)
        alcMakeContextCurrent(context);
    else
        Log::Info("There is no sound card: the game stays silent");
}

AudioOutput::~AudioOutput()
{
    if (_context)
    {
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
    alSourcef(source, AL_ROLLOFF_FACTOR, 0); // loudness has the distance in it
    alSourcef(source, AL_SEC_OFFSET, voice.time);
    return source;
}

// Its last moments may still be on their way to the ear when the game's clock says that it is over.
bool AudioOutput::IsEndingByItself(const Playing& playing)
{
    ALint state = 0, loops = 0;
    ALfloat time = 0;
    alGetSourcei(playing.source, AL_SOURCE_STATE, &state);
    alGetSourcei(playing.source, AL_LOOPING, &loops);
    alGetSourcef(playing.source, AL_SEC_OFFSET, &time);
    return state == AL_PLAYING && !loops && playing.length - time < 0.2f;
}

void AudioOutput::Play(std::span<const Voice> voices)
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
            alDeleteSources(1, &entry.second.source);
            return true;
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
        alSourcef(playing.source, AL_GAIN, voice.loudness);
        alSourcef(playing.source, AL_PITCH, std::max(voice.pitch, 0.01f));
        alSource3f(playing.source, AL_POSITION, voice.direction.x, voice.direction.y, -voice.direction.z);
        if (isNew)
            alSourcePlay(playing.source);
    }
}
