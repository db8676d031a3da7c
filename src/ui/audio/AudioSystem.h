#pragma once

#include "core/ids/Ids.h"
#include "engine/math/Random.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Component.h"

#include <optional>

class AudioClip;
class AudioSource;

namespace Game
{
class AudioConfigurationMapper;

// A source in use, and what it plays.
struct AudioObject : Object
{
    Ref<class AudioSource> AudioSource;
    enum AudioID AudioID = {};
};

// Plays every sound of the game by its id:
//     _audioSystem->PlayOnce(AudioID::Button);
// Sources whose sound is over are kept and used again.
class AudioSystem : public Component
{
public:
    using Audio = std::shared_ptr<AudioObject>;

    // For components without injection. None until the core scene is there.
    static Ref<AudioSystem> Instance();

    void PlayOnce(AudioID audioID, float pitch = 1); // equally loud wherever the player is
    void PlayOnce(AudioID audioID, const Vector3& position, float pitch = 1);
    // A sound without an id. It is heard as far as the blow of an axe.
    void PlayOnce(const Ref<AudioClip>& clip, const Vector3& position);
    // For things that come to the player, many times an hour: a little different each time. Several at the same moment
    // make one sound, as together they would be far too loud.
    void PlayCollected(AudioID audioID);

    // Returns a source that doesn't play yet, for callers that move, fade or stop it. Return it by Release, which
    // doesn't stop it. Throws std::out_of_range for None.
    Audio CreateAudio(AudioID audioID);
    // Changes the pitch a little if it is a sound of the world. PlayOnce does so itself.
    void Vary(const Audio& audio);
    void Release(const Audio& audio);

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    Routine Play(AudioID audioID, std::optional<Vector3> position, float pitch = 1, Ref<AudioClip> clip = {});
    float SlightChange() { return _random.Range(0.94f, 1.06f); } // of a pitch, so that repeated sounds differ
    Ref<AudioSource> TakeSource(AudioSourceID id);

    Ref<AudioConfigurationMapper> _audioConfigurationMapper;
    Ref<Transform> _containerPool;
    Ref<Transform> _containerPlay;
    std::map<AudioSourceID, std::vector<Ref<AudioSource>>> _sources;
    std::vector<Audio> _audios;
    std::map<AudioID, double> _collectedAt;
    Random _random; // separate, so that sounds don't change the random numbers of the game
};

// The asset "SO_System_Audio", which holds the system for objects that can't refer to its scene.
class AudioSystemVariable : public Asset
{
public:
    Ref<AudioSystem> Value;
};
} // namespace Game
