/*
 * Serves components that bring their own clips: it plays them on a shared 2D source, fades volumes
 * and makes new sources. GameController gives static access to this and other scene objects,
 * through the instance that was enabled last. Its getters return null before that.
 */
#include "ui/audio/AudioUtils.h"

#include "core/Order.h"
#include "engine/Application.h"
#include "engine/math/Math.h"

namespace Sundrift
{
REGISTER_TYPE(AudioUtils, Order::Model)
REGISTER_TYPE(GameController, Order::Model)

void AudioUtils::Play2D(const Ref<AudioClip>& clip, float volume)
{
    if (m_2DAudioSource)
        m_2DAudioSource->PlayOneShot(clip, volume);
}

void AudioUtils::LerpVolumeOverTime(const Ref<AudioSource>& audioSource, float targetVolume, float speed)
{
    // Two fades of one source would pull its volume to different targets, so the old one stops
    // first.
    if (const auto running = m_LevelSetters.find(audioSource); running != m_LevelSetters.end())
    {
        StopRoutine(running->second);
        m_LevelSetters.erase(running);
    }
    const RoutineId fade = StartRoutine(Fade(audioSource, targetVolume, speed));
    // A source that is already within 0.01 of the target ends its fade at once, perhaps before
    // StartRoutine returns. Storing that id would leave an entry that nothing removes.
    if (Application::Current().Routines().IsRunning(fade))
        m_LevelSetters[audioSource] = fade;
}

Routine AudioUtils::Fade(Ref<AudioSource> audioSource, float targetVolume, float speed)
{
    // Also ends when the source is destroyed. From volume 1 to 0 at speed 0.5 it takes about 2 s.
    while (audioSource && std::abs(audioSource->settings.volume - targetVolume) > 0.01f)
    {
        float& volume = audioSource->settings.volume;
        volume = Math::MoveTowards(volume, targetVolume, speed * Time::DeltaTime());
        co_await NextFrame();
    }
    m_LevelSetters.erase(audioSource);
}

AudioSource& AudioUtils::CreateAudioSource(
    std::string_view name, const Ref<Transform>& parent, const Vector3& localPosition, bool is2D, float startVolume,
    float minDistance)
{
    GameObject& object = GameObject::Make(name, parent);
    object.GetTransform().SetLocalPosition(localPosition);
    AudioSource& source = object.AddComponent<AudioSource>();
    source.settings.volume = startVolume;
    // 0 ignores the position, 1 makes the sound fully spatial.
    source.settings.spatialBlend = is2D ? 0 : 1;
    source.settings.minDistance = minDistance;
    return source;
}

namespace
{
Ref<GameController> shared;
} // namespace

void GameController::OnEnable()
{
    shared = *this;
}

void GameController::Describe(Fields& fields)
{
    fields("m_SurfaceDatabase", m_SurfaceDatabase);
    fields("m_ItemDatabase", m_ItemDatabase);
    fields("_worldCamera", _worldCamera);
    fields("_audioUtils", _audioUtils);
}

Ref<AudioUtils> GameController::Audio()
{
    return shared ? shared->_audioUtils : nullptr;
}

Ref<Camera> GameController::WorldCamera()
{
    return shared ? shared->_worldCamera : nullptr;
}

Ref<SurfaceDatabase> GameController::SurfaceDatabase()
{
    return shared ? shared->m_SurfaceDatabase : nullptr;
}
} // namespace Sundrift
