/*
 * Plays sounds by id on pooled sources. Each PlayOnce starts the routine Play, which takes a
 * source through CreateAudio, sets its place and pitch, waits until the clip is over and gives it
 * back by Release. Callers that steer a sound themselves use CreateAudio and Release directly. The
 * mapper decides on the clip and the source kind, and there is one pool for each kind. Awake has
 * to run before Instance can find the system, since it puts the system into the shared asset.
 */
#include "ui/audio/AudioSystem.h"

#include "core/ids/AudioID.h"
#include "core/ids/AudioResourceID.h"
#include "core/Order.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Template.h"
#include "engine/time/Time.h"
#include "ui/audio/AudioConfigurationMapper.h"

namespace Game
{
REGISTER_TYPE(AudioSystem, Order::System)
REGISTER_TYPE(AudioSystemVariable)

namespace
{
AudioSystemVariable& Holder()
{
    return Assets::Current().FindOrMake<AudioSystemVariable>("SO_System_Audio");
}
} // namespace

Ref<AudioSystem> AudioSystem::Instance()
{
    static Ref<AudioSystem> instance;
    // Looks again as long as there is none, so a call before Awake doesn't fix an empty result for
    // good.
    if (!instance)
        instance = Holder().Value;
    return instance;
}

void AudioSystem::Awake()
{
    Holder().Value = *this;
    if (Application::Current().Settings().isStepped)
        return;
    // Reads all clips while the loading picture is shown; otherwise a frame of the game has to wait for a long file.
    for (const auto& [value, name] : NamesOf(AudioResourceID::None))
        if (value != 0)
            Assets::Current().Find<AudioClip>("Sounds/" + std::string(name))->Samples();
}

void AudioSystem::Describe(Fields& fields)
{
    fields("_audioConfigurationMapper", _audioConfigurationMapper);
    fields("_containerPool", _containerPool);
    fields("_containerPlay", _containerPlay);
}

void AudioSystem::PlayOnce(AudioID audioID, float pitch)
{
    StartRoutine(Play(audioID, {}, pitch));
}

void AudioSystem::PlayOnce(AudioID audioID, const Vector3& position, float pitch)
{
    StartRoutine(Play(audioID, position, pitch));
}

void AudioSystem::PlayOnce(const Ref<AudioClip>& clip, const Vector3& position)
{
    // The id only lends its source settings; Play replaces its clip.
    StartRoutine(Play(AudioID::WoodHit01, position, 1, clip));
}

void AudioSystem::PlayCollected(AudioID audioID)
{
    constexpr double leastPause = 0.08; // seconds
    const auto [last, isFirst] = _collectedAt.try_emplace(audioID, Time::Now());
    // A dropped call doesn't move the time on, so a steady stream isn't silenced. With calls at 0,
    // 0.05 and 0.09 s, the second is dropped and the third plays, as 0.09 is counted from 0.
    if (!isFirst && Time::Now() - last->second < leastPause)
        return;
    last->second = Time::Now();
    StartRoutine(Play(audioID, {}, SlightChange()));
}

Routine AudioSystem::Play(AudioID audioID, std::optional<Vector3> position, float pitch, Ref<AudioClip> clip)
{
    if (audioID == AudioID::None)
        co_return; // None is a silent sound
    const Audio audio = CreateAudio(audioID);
    if (clip)
        audio->AudioSource->settings.clip = clip;
    if (position)
        audio->AudioSource->GetTransform().SetPosition(*position);
    else
        audio->AudioSource->settings.spatialBlend = 0;
    // Multiplied, not assigned, so that the pitch set in the template is kept.
    audio->AudioSource->settings.pitch *= pitch;
    Vary(audio);
    audio->AudioSource->Play();
    // Pitch changes the duration: a clip of 2 s at pitch 0.5 takes 4 s. This has to come after
    // Vary, or the source would go back too early or too late.
    const float length = audio->AudioSource->settings.clip->Length() / audio->AudioSource->settings.pitch;
    co_await Seconds(length);
    Release(audio);
}

AudioSystem::Audio AudioSystem::CreateAudio(AudioID audioID)
{
    const AudioConfigurationData data = _audioConfigurationMapper->Item(audioID);
    if (data.AudioSourceID == AudioSourceID::None)
        throw std::out_of_range("there is no sound with id " + std::to_string(static_cast<int>(audioID)));
    const Ref<AudioClip> clip =
        Assets::Current().Find<AudioClip>("Sounds/" + std::string(NameOf(data.AudioResourceID)));
    if (!clip)
        throw std::out_of_range("there is no clip " + std::string(NameOf(data.AudioResourceID)));

    // The checks come first, so an id that throws takes nothing out of the pools.
    Audio audio;
    if (_audios.empty())
        audio = Share<AudioObject>();
    else
    {
        audio = std::move(_audios.back());
        _audios.pop_back();
    }
    audio->AudioSource = TakeSource(data.AudioSourceID);
    audio->AudioID = audioID;
    audio->AudioSource->settings.clip = clip;
    return audio;
}

void AudioSystem::Vary(const Audio& audio)
{
    if (_audioConfigurationMapper->Item(audio->AudioID).AudioSourceID != AudioSourceID::UI)
        audio->AudioSource->settings.pitch *= SlightChange();
}

Ref<AudioSource> AudioSystem::TakeSource(AudioSourceID id)
{
    const Ref<GameObject> source = Assets::Current().FindTemplate("Audio" + std::string(NameOf(id)));
    std::vector<Ref<AudioSource>>& pool = _sources[id];
    while (!pool.empty())
    {
        const Ref<AudioSource> used = pool.back();
        pool.pop_back();
        if (!used) // it was destroyed with the object that it was attached to
            continue;
        // Resets everything that the last user may have changed.
        used->Stop();
        used->settings = source->GetComponent<AudioSource>()->settings;
        used->SetEnabled(true);
        Transform& transform = used->GetTransform();
        transform.SetParent(_containerPlay);
        transform.SetPositionAndRotation({0, 0, 0}, source->GetTransform().LocalRotation());
        transform.SetLocalScale(source->GetTransform().LocalScale());
        used->GetGameObject().SetActive(true);
        return used;
    }
    return Instantiate(source, _containerPlay).GetComponent<AudioSource>();
}

void AudioSystem::Release(const Audio& audio)
{
    // Release sets the id to None, which the mapper has no entry for, so a second Release of the
    // same object ends here.
    const AudioSourceID id = _audioConfigurationMapper->Item(audio->AudioID).AudioSourceID;
    if (id == AudioSourceID::None)
        throw std::logic_error("a sound is given back twice");
    // The source may have been destroyed with the object it was attached to; then only the
    // AudioObject is kept.
    if (audio->AudioSource)
    {
        _sources[id].push_back(audio->AudioSource);
        // Takes the source off the caller's object, so that it doesn't perish with it while it
        // waits in the pool.
        audio->AudioSource->GetTransform().SetParent(_containerPool);
    }
    audio->AudioSource = nullptr;
    audio->AudioID = AudioID::None;
    _audios.push_back(audio);
}
} // namespace Game
