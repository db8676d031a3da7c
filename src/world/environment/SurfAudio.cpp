/*
 * Moves one sea sound towards the closest water round the listener and makes it fainter with
 * distance. Look() searches the terrain a few times a second and sets two goals, _loudness and
 * _nearest. Update() eases the source's volume and position towards them in every frame, so the
 * jumps between searches aren't heard. The source is borrowed from AudioSystem in OnEnable() and
 * given back in OnDisable().
 */
#include "core/ids/AudioID.h"
#include "engine/audio/Audio.h"
#include "engine/math/Math.h"
#include "engine/physics/Terrain.h"
#include "ui/audio/AudioSystem.h"

namespace Game
{
// Plays the sound of the sea from the nearest shore. Sits on the terrain of the island.
class SurfAudio : public Component
{
public:
    void Awake() override { _terrain = GetComponent<Terrain>(); }
    void OnEnable() override
    {
        _audio = AudioSystem::Instance()->CreateAudio(AudioID::Ocean);
        // Keeps the volume that the sound was set up with as the full level, and starts silent so
        // that Update() fades it in.
        _volume = std::exchange(_audio->AudioSource->settings.volume, 0.0f);
        _audio->AudioSource->settings.spatialBlend = 0.6f; // all around, but a little stronger from the shore
        _audio->AudioSource->settings.minDistance = _reach;
        _audio->AudioSource->Play();
    }
    void OnDisable() override
    {
        if (!_audio || !_audio->AudioSource)
            return;
        _audio->AudioSource->Stop();
        if (const Ref<AudioSystem> system = AudioSystem::Instance())
            system->Release(std::exchange(_audio, nullptr));
    }
    void Update() override
    {
        const Ref<AudioListener> listener = Audio::Current().Listener();
        if (!listener || !_audio)
            return;
        const float seconds = Time::CappedUnscaledDeltaTime(); // the surf goes on while a window has stopped time
        if (_untilNextLook -= seconds; _untilNextLook <= 0)
        {
            _untilNextLook = _looksEvery;
            Look(listener->GetTransform().Position());
        }
        // Makes the easing independent of the frame rate: after 0.6 seconds, 63 percent of the way
        // is done, in however many frames.
        const float share = 1 - std::exp(-seconds / _lag);
        AudioSource& source = *_audio->AudioSource;
        source.settings.volume = Math::Lerp(source.settings.volume, _loudness * _volume, share);
        source.GetTransform().SetPosition(Math::Lerp(source.GetTransform().Position(), _nearest, share));
    }
    void Describe(Fields& fields) override { fields("reach", _reach); }

private:
    static constexpr float _looksEvery = 0.25f; // seconds
    static constexpr float _lag = 0.6f;         // seconds in which the sound follows the shore

    void Look(const Vector3& ears)
    {
        constexpr int directions = 16;
        constexpr float step = 3;
        constexpr float pond = 60; // metres; smaller waters have no surf
        // If no water is found, _nearest stays, and the sound fades out where it was.
        _loudness = 0;
        // Goes outwards ring by ring, so the first hit is the nearest, to within a step.
        for (float distance = 0; distance < _reach; distance += step)
            for (int i = 0; i < directions; ++i)
            {
                const float angle = 2 * Math::Pi * static_cast<float>(i) / directions;
                const Vector3 way(std::sin(angle), 0, std::cos(angle));
                const Vector3 place = ears + way * distance;
                if (!IsWater(place) || !IsWater(place + way * pond))
                    continue;
                // At 45 of 90 metres, near is 0.5 and the loudness 0.25.
                const float near = 1 - distance / _reach;
                _loudness = near * near;
                _nearest = {place.x, 0, place.z};
                return;
            }
    }

    bool IsWater(const Vector3& place) const
    {
        // Sea level is height 0 in the world.
        return GetTransform().Position().y + _terrain->SampleHeight(place) <= 0;
    }

    float _reach = 90; // metres inland
    Ref<Terrain> _terrain;
    AudioSystem::Audio _audio;
    float _volume = 0;
    float _loudness = 0; // 0..1
    Vector3 _nearest;
    float _untilNextLook = 0;
};
REGISTER_TYPE(SurfAudio)
} // namespace Game
