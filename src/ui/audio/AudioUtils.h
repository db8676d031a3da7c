#pragma once

#include "core/player/EntityEventHandler.h"
#include "engine/audio/AudioSource.h"

class Camera;
namespace Game
{
class ItemDatabase;
}

namespace Sundrift
{
class SurfaceDatabase;

struct Gunshot
{
    Vector3 Position;
    Ref<EntityEventHandler> EntityThatShot;
};

// For components that play their own clips without the game's AudioSystem. Get it by GameController::Audio().
class AudioUtils : public Component
{
public:
    ChangedValue<std::shared_ptr<Gunshot>> LastGunshot;

    void Play2D(const Ref<AudioClip>& clip, float volume);
    // Changes the source's volume by `speed` per second of game time. Only the latest target of a source counts.
    void LerpVolumeOverTime(const Ref<AudioSource>& audioSource, float targetVolume, float speed);
    static AudioSource& CreateAudioSource(
        std::string_view name, const Ref<Transform>& parent, const Vector3& localPosition, bool is2D, float startVolume,
        float minDistance);

    void Describe(Fields& fields) override { fields("m_2DAudioSource", m_2DAudioSource); }

private:
    Routine Fade(Ref<AudioSource> audioSource, float targetVolume, float speed);

    std::unordered_map<Ref<AudioSource>, RoutineId, ByIdentity, ByIdentity> m_LevelSetters; // the running fades
    Ref<AudioSource> m_2DAudioSource;
};

// Gives access to a few objects of the core scene.
class GameController : public Component
{
public:
    // None until the core scene is there.
    static Ref<AudioUtils> Audio();
    static Ref<Camera> WorldCamera();
    static Ref<class SurfaceDatabase> SurfaceDatabase();

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    Ref<class SurfaceDatabase> m_SurfaceDatabase;
    Ref<Game::ItemDatabase> m_ItemDatabase;
    Ref<Camera> _worldCamera;
    Ref<AudioUtils> _audioUtils;
};
} // namespace Sundrift
