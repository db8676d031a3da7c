/*
 * Keeps a list of started sounds and turns those still playing into voices for the output. Started
 * adds an entry and Ended marks it, while BeforeFrame moves the sources' time on and Draw sends
 * the current state of each audible sound. The output is opened when there is first something to
 * hear, and is replaced when it gets lost.
 */
#include "engine/audio/Audio.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioOutput.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"

namespace
{
constexpr std::size_t rememberedSounds = 128;
} // namespace

Audio::Audio() = default;
Audio::~Audio() = default;

AudioSource& Audio::PlayAt(const Vector3& position, Ref<AudioClip> clip, float loudness)
{
    GameObject& object = GameObject::Make("One-shot sound");
    object.GetTransform().SetPosition(position);
    AudioSettings settings;
    settings.clip = std::move(clip);
    settings.volume = loudness;
    settings.spatialBlend = 1;
    return PlayOneShot(object, settings);
}

AudioSource& Audio::PlayOneShot(GameObject& object, const AudioSettings& settings)
{
    AudioSource& source = object.AddComponent<AudioSource>();
    source.settings = settings;
    source.Play();
    // Needs the sound just started to be the last entry of _sounds. A sound that didn't start
    // would never end, so its object goes at once.
    if (source.IsPlaying())
        Current()._sounds.back().isOneShot = true;
    else
        Destroy(object);
    return source;
}

void Audio::Started(AudioSource& source)
{
    // Forgets the oldest sound that has ended. Playing ones are kept, so the list grows beyond the
    // limit when all of them play.
    if (_sounds.size() >= rememberedSounds)
    {
        const auto ended =
            std::find_if(_sounds.begin(), _sounds.end(), [](const PlayedSound& sound) { return !sound.isPlaying; });
        if (ended != _sounds.end())
            _sounds.erase(ended);
    }
    _sounds.push_back({source, source._played, source.GetTransform().Position()});
}

void Audio::Ended(const AudioSource& source)
{
    // A source can have several entries from earlier plays; just the one still playing is ended.
    for (PlayedSound& sound : _sounds)
        if (sound.isPlaying && sound.source.Get() == &source)
        {
            sound.isPlaying = false;
            if (sound.isOneShot)
                Destroy(source.GetGameObject());
        }
}

void Audio::BeforeFrame()
{
    // hasBegun is set in Draw, so a new sound is first sent at its starting time and moves on from
    // the next frame.
    for (std::size_t i = 0; i < _sounds.size(); ++i)
        if (_sounds[i].isPlaying && _sounds[i].hasBegun)
        {
            AudioSource& source = *_sounds[i].source;
            if (source._state == AudioSource::State::Playing && (!isPaused || source.settings.ignoreListenerPause))
                source.Advance(Time::UnscaledDeltaTime());
        }
}

void Audio::Draw()
{
    _voices.clear();
    const Ref<AudioListener> listener = Listener();
    for (PlayedSound& sound : _sounds)
    {
        if (!sound.isPlaying)
            continue;
        sound.hasBegun = true;
        const AudioSource& source = *sound.source;
        const AudioSettings& settings = source.settings;
        sound.position = source.GetTransform().Position();
        const float loudness = source.Loudness();
        // Such a sound isn't sent, but BeforeFrame still advances it, so silence of a given length
        // takes its time.
        if (loudness == 0 || sound.clip->Samples().values.empty())
            continue;

        // Straight ahead, shifted sideways by the pan. A spatialBlend of 0 keeps this direction,
        // and 1 uses just the place relative to the listener.
        Vector3 direction(settings.stereoPan, 0, 1);
        if (listener)
        {
            const Transform& ears = listener->GetTransform();
            const Vector3 away = ears.InverseTransformDirection(sound.position - ears.Position());
            direction = Math::Lerp(direction, Math::Normalize(away), settings.spatialBlend);
        }
        // The output tells sounds apart by id, so a changed _start makes the same source a new
        // sound.
        _voices.push_back(
            {.id = {source.InstanceId(), source._start},
             .clip = sound.clip,
             .time = source._time,
             .loudness = loudness,
             .pitch = source.Pitch(),
             .loop = settings.loop,
             .direction = direction});
    }
    if (!_output && !_voices.empty() && !Application::Current().Settings().isStepped)
    {
        _output = std::make_unique<AudioOutput>();
        if (!_output->IsHeard())
            Log::Info("There is no sound card: the game stays silent");
    }
    if (!_output)
        return;
    // Stays set until a new output is heard, with at least 5 seconds between tries. An output that
    // never got a context doesn't count as lost, so it isn't retried.
    _isLost |= _output->IsLost();
    if (_isLost && Time::RealtimeSinceStartup() >= _nextTry)
    {
        _nextTry = Time::RealtimeSinceStartup() + 5;
        _output.reset(); // first, since the new output makes itself the current one
        _output = std::make_unique<AudioOutput>();
        _isLost = !_output->IsHeard();
    }
    _output->Play(_voices, Time::UnscaledDeltaTime());
}

void Audio::Record(const std::filesystem::path& file)
{
    _output = std::make_unique<AudioOutput>(file);
}

void Audio::FadeOut()
{
    // Each sound missing from the list is halved per call: from a gain of 1, it is gone at the
    // eighth. The 0 seconds add nothing to a recording.
    if (_output)
        _output->Play({}, 0);
}
