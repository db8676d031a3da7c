/*
 * Keeps the play state and clock of a source, and works out how loud it reaches the listener.
 * Play, Pause, Resume and Stop move `_state` between its three values; a fresh start is reported
 * to Audio as Started, and a return to Stopped as Ended. Advance moves the clock and ends the
 * sound, also when its clip was exchanged. Loudness and Pitch are computed anew at each call, so
 * changed settings need no restart.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/math/Math.h"

REGISTER_TYPE(AudioSource)
REGISTER_TYPE(AudioListener)

void AudioSettings::Describe(Fields& fields)
{
    fields("clip", clip);
    fields("output", output);
    fields("playOnEnable", playOnEnable);
    fields("loop", loop);
    fields("mute", mute);
    fields("volume", volume);
    fields("pitch", pitch);
    fields("pitchSpread", pitchSpread);
    fields("stereoPan", stereoPan);
    fields("spatialBlend", spatialBlend);
    fields("minDistance", minDistance);
    fields("maxDistance", maxDistance);
    fields("rolloff", rolloff);
    fields("priority", priority);
    fields("ignoreListenerPause", ignoreListenerPause);
    fields("ignoreListenerVolume", ignoreListenerVolume);
    fields("bypassEffects", bypassEffects);
    fields("bypassListenerEffects", bypassListenerEffects);
    fields("bypassReverbZones", bypassReverbZones);
    fields("dopplerLevel", dopplerLevel);
    fields("reverbZoneMix", reverbZoneMix);
    fields("spatialize", spatialize);
    fields("spatializePostEffects", spatializePostEffects);
    fields("spread", spread);
    fields("velocityUpdateMode", velocityUpdateMode);
}

void AudioSource::Methods(MethodList& list)
{
    list("Play", &AudioSource::Play);
    list("Stop", &AudioSource::Stop);
    list("Pause", &AudioSource::Pause);
    list("Resume", &AudioSource::Resume);
}

void AudioSource::OnEnable()
{
    if (settings.playOnEnable)
        Play();
}

void AudioSource::OnDisable()
{
    Stop();
}

void AudioSource::Play()
{
    // A source paused on the same clip is spared, since it goes on from where it was.
    if (_state == State::Playing || (_state == State::Paused && _played != settings.clip))
        Stop();
    if (!settings.clip || !IsActiveAndEnabled())
        return;
    // A paused source leaves here with its old `_time`, `_change` and `_start`, so it counts as
    // the same sound.
    if (std::exchange(_state, State::Playing) == State::Paused)
        return;
    _played = settings.clip;
    // A spread of 0.05 gives a factor between 0.95 and 1.05, kept until the next start.
    _change = 1 + Audio::Current()._random.Range(-settings.pitchSpread, settings.pitchSpread);
    ++_start;
    Audio::Current().Started(*this);
}

void AudioSource::Stop()
{
    _time = 0;
    // The state changes before the call, so stopping twice reports only one end.
    if (std::exchange(_state, State::Stopped) != State::Stopped)
        Audio::Current().Ended(*this);
}

void AudioSource::Pause()
{
    if (_state == State::Playing)
        _state = State::Paused;
}

void AudioSource::Resume()
{
    if (_state == State::Paused)
        _state = State::Playing;
}

void AudioSource::PlayOneShot(const Ref<AudioClip>& clip, float volumeScale)
{
    if (!IsActiveAndEnabled())
        return;
    AudioSettings oneShot = settings;
    oneShot.clip = clip;
    oneShot.loop = false;
    oneShot.volume *= volumeScale;
    Audio::PlayOneShot(GameObject::Make("One-shot sound", GetTransform()), oneShot);
}

bool AudioSource::IsPlaying() const
{
    // False as soon as another clip is set, even before Advance has ended the old one.
    return _state == State::Playing && _played == settings.clip;
}

void AudioSource::Advance(float seconds)
{
    if (_played != settings.clip || !_played)
        return Stop();
    const float length = _played->Length();
    // A negative pitch counts as 0: the clock stands still rather than running back.
    _time += seconds * std::max(Pitch(), 0.0f);
    if (_time < length - 1e-5f)
        return;
    // A loop keeps the overshoot: 2.3 s into a clip of 2 s becomes 0.3 s. A clip of length 0 ends
    // even if looped, since fmod by 0 gives no number.
    if (settings.loop && length > 0)
        _time = std::fmod(_time, length);
    else
        Stop();
}

float AudioSource::Pitch() const
{
    return settings.pitch * _change * (settings.output ? settings.output->Pitch() : 1);
}

float AudioSource::DistanceVolume() const
{
    const Ref<AudioListener> listener = Audio::Current().Listener();
    if (!listener)
        return 1;
    // The lower bounds keep the division below from meeting 0, and the clamp's range in order.
    const float near = std::max(settings.minDistance, 0.01f);
    const float far = std::max(settings.maxDistance, near);
    const float distance = glm::distance(listener->GetTransform().Position(), GetTransform().Position());
    // Between 10 and 110, a distance of 60 gives 0.5.
    if (settings.rolloff == AudioRolloff::Linear)
        return 1 - Math::InverseLerp(near, far, distance);
    // With near at 1, a distance of 4 gives 0.25; beyond far it stays at near / far.
    return near / Math::Clamp(distance, near, far);
}

float AudioSource::Loudness() const
{
    const Audio& audio = Audio::Current();
    if (!IsPlaying() || settings.mute || (audio.isPaused && !settings.ignoreListenerPause))
        return 0;
    // Volume 0.8, blend 0.5 and a distance volume of 0.25 give 0.8 * 0.625 = 0.5.
    float loudness = Math::Clamp01(settings.volume) * Math::Lerp(1, DistanceVolume(), settings.spatialBlend);
    if (settings.output)
        loudness *= settings.output->Volume();
    return settings.ignoreListenerVolume ? loudness : loudness * Math::Clamp01(audio.volume);
}

void AudioListener::OnEnable()
{
    Audio::Current()._listeners.emplace_back(this);
}

void AudioListener::OnDisable()
{
    // The others keep their order, which is that of enabling.
    std::erase(Audio::Current()._listeners, Ref<AudioListener>(this));
}
