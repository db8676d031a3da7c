/*
 * Implements timeline tracks that play sounds and blend mixer snapshots, swap materials, reload a
 * scene, place an object and make a material glow. A track names its mixer, and the mixer names
 * its clip type; ProcessFrame then turns the weights of the clips into changes on the bound object
 * or on an audio source found by name. The two material mixers fetch their renderer when a frame
 * first needs it and remember its materials, so that OnGraphStop can put them back.
 */
#include "engine/animation/TimelineDirector.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Math.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"

// Timeline tracks of cutscenes, apart from those that move things.
namespace Game
{
namespace
{
// Weights are floats, so the comparison with 1 leaves room for rounding.
bool IsFull(float weight)
{
    return Math::Approximately(weight, 1);
}
} // namespace

NAMED_ENUM(AudioPlayMode, PlayAudio, DontPlayAudio, PlayAudioIfNotPlaying)

struct AudioSnapshotClip : TimelineClip
{
    std::string audioSource; // a name that the director knows
    Ref<AudioClip> audioClip;
    Ref<AudioMixerSnapshot> snapshot;
    float volume = 1;
    bool weightedVolume = false;
    enum AudioPlayMode audioPlayMode = AudioPlayMode::PlayAudio;
    // State of the playback rather than data of the clip, which is why Describe leaves it out.
    // Play uses it to start the sound once for each time the clip becomes active.
    bool m_IsPlaying = false;

    void Describe(Fields& fields)
    {
        TimelineClip::Describe(fields);
        fields("audioSource", audioSource);
        fields("audioClip", audioClip);
        fields("snapshot", snapshot);
        fields("volume", volume);
        fields("weightedVolume", weightedVolume);
        fields("audioPlayMode", audioPlayMode);
    }
};

// Plays sounds, and blends the mixer between the snapshots of its clips.
class AudioSnapshotMixerBehaviour : public MixerOf<AudioSnapshotClip>
{
public:
    void OnGraphStart() override
    {
        // The list follows the order of the clips and may hold a snapshot twice. ProcessFrame
        // collects weights under the same condition, so both lists match by index: if only clips 0
        // and 2 have snapshots, the weights are those of clips 0 and 2.
        for (const Clip& clip : Clips())
            if (clip.snapshot) // other clips only play their sound
                m_Snapshots.push_back(clip.snapshot);
        // The mixer of the first snapshot receives the whole list.
        if (!m_Snapshots.empty())
            m_Mixer = m_Snapshots.front()->mixer;
    }
    void ProcessFrame() override
    {
        m_CurrentWeights.clear();
        for (std::size_t i = 0; i < Clips().size(); ++i)
        {
            Clip& clip = Clips()[i];
            // This comes before the search for the source, because a clip without a source must
            // still add its weight or the two lists would differ in length.
            if (clip.snapshot)
                m_CurrentWeights.push_back(Weight(i));
            const Ref<AudioSource> source = Director().Resolve<AudioSource>(clip.audioSource);
            if (!source)
                continue;
            Play(clip, *source, Weight(i));
            // A volume of 0.8 at weight 0.5 gives 0.4 if the volume is weighted, otherwise 0.8. It
            // is set even if the play mode leaves the source alone.
            source->settings.volume = clip.weightedVolume ? clip.volume * Weight(i) : clip.volume;
        }
        // The transition takes no time of its own, since the weights already change from frame to
        // frame.
        if (m_Mixer)
            m_Mixer->TransitionTo(m_Snapshots, m_CurrentWeights, 0);
    }

private:
    static void Play(Clip& clip, AudioSource& source, float weight)
    {
        // With PlayAudioIfNotPlaying, a busy source ends the call before m_IsPlaying is touched. A
        // clip that had to wait can therefore still start once the source falls silent, if it has
        // weight then.
        const bool isLeftAlone = clip.audioPlayMode == AudioPlayMode::DontPlayAudio ||
                                 (clip.audioPlayMode == AudioPlayMode::PlayAudioIfNotPlaying && source.IsPlaying());
        if (isLeftAlone || !clip.audioClip || !source.settings.clip)
            return;
        // Stores whether the clip is active now and tests whether it was before. With weights 0,
        // 0.3, 1, 0, only the frame with 0.3 gets past this line.
        if (std::exchange(clip.m_IsPlaying, weight > 0) || weight <= 0)
            return;
        // A sound that is already running on this source goes on instead of starting again.
        if (source.settings.clip == clip.audioClip && source.IsPlaying())
            return;
        source.settings.clip = clip.audioClip;
        source.Play();
    }

    Ref<AudioMixer> m_Mixer;
    std::vector<Ref<AudioMixerSnapshot>> m_Snapshots;
    std::vector<float> m_CurrentWeights; // one for each snapshot
};
class AudioSnapshotTrack : public TrackOf<AudioSnapshotMixerBehaviour>
{
};
REGISTER_TYPE(AudioSnapshotTrack)

struct MaterialSwitcherClip : TimelineClip
{
    struct MaterialIndexPair
    {
        Ref<Material> replacementMaterial;
        int materialIndexToReplace = 0;
        void Describe(Fields& fields)
        {
            fields("replacementMaterial", replacementMaterial);
            fields("materialIndexToReplace", materialIndexToReplace);
        }
    };
    std::vector<MaterialIndexPair> materialIndexPairs;
    Renderer::Materials materials; // the renderer's materials during this clip

    // Returns false if a pair has no material, or an index that the renderer doesn't have.
    bool SetMaterials(const Renderer::Materials& defaults)
    {
        // All pairs are checked before anything is written, so a bad pair leaves the clip's
        // materials as they were. For a renderer with three materials, the indices 0 to 2 fit.
        const auto fits = [&](const MaterialIndexPair& pair)
        {
            return pair.replacementMaterial && pair.materialIndexToReplace >= 0 &&
                   pair.materialIndexToReplace < static_cast<int>(defaults.size());
        };
        if (!std::ranges::all_of(materialIndexPairs, fits))
            return false;
        // Starting from the defaults keeps the materials that no pair replaces. If two pairs name
        // the same index, the later one wins.
        materials = defaults;
        for (const MaterialIndexPair& pair : materialIndexPairs)
            materials[static_cast<std::size_t>(pair.materialIndexToReplace)] = pair.replacementMaterial;
        return true;
    }
    void Describe(Fields& fields)
    {
        TimelineClip::Describe(fields);
        fields("materialIndexPairs", materialIndexPairs);
    }
};

// Gives a renderer other materials while a clip lasts.
class MaterialSwitcherMixerBehaviour : public MixerOf<MaterialSwitcherClip>
{
public:
    void ProcessFrame() override
    {
        // The search is repeated each frame until a renderer is bound, and not after that.
        if (!m_TrackBinding)
            SetUp();
        if (!m_TrackBinding || !_isSound)
            return;
        // The originals are the starting choice, so they return in the gaps between clips.
        // Materials aren't blended: where clips overlap, the last one in the list with a weight
        // above 0 is shown.
        const Renderer::Materials* shown = &m_OriginalSharedMaterials;
        for (std::size_t i = 0; i < Clips().size(); ++i)
            if (Weight(i) > 0)
                shown = &Clips()[i].materials;
        m_TrackBinding->SetSharedMaterials(*shown);
    }
    void OnGraphStop() override
    {
        if (m_TrackBinding && _isSound)
            m_TrackBinding->SetSharedMaterials(m_OriginalSharedMaterials);
    }

private:
    void SetUp()
    {
        m_TrackBinding = Binding<Renderer>();
        if (!m_TrackBinding)
            return;
        // The originals have to be read before the first replacement, because both the clips'
        // lists and the restoring at the end are based on them.
        m_OriginalSharedMaterials = m_TrackBinding->SharedMaterials();
        // The test for clips is needed because all_of is true for an empty range. A single clip
        // that doesn't fit turns off the whole track, and the renderer is then left alone.
        _isSound = !Clips().empty() && std::ranges::all_of(
                                           Clips(), [this](MaterialSwitcherClip& clip)
                                           { return clip.SetMaterials(m_OriginalSharedMaterials); });
    }

    Ref<Renderer> m_TrackBinding;
    Renderer::Materials m_OriginalSharedMaterials;
    bool _isSound = false;
};
class MaterialSwitcherTrack : public TrackOf<MaterialSwitcherMixerBehaviour>
{
};
REGISTER_TYPE(MaterialSwitcherTrack)

// Reloads the scene of the bound object, once for each clip.
class SceneReloaderMixerBehaviour : public MixerOf<TimelineClip>
{
public:
    void ProcessFrame() override
    {
        // New entries start as 0, meaning not full. While the number of clips stays the same, this
        // keeps the flags from the frame before.
        _wasFull.resize(Clips().size());
        for (std::size_t i = 0; i < Clips().size(); ++i)
        {
            const bool isFull = IsFull(Weight(i));
            // Only the step up to full weight passes: weights 0.5, 1, 1, 0.5 load the scene once,
            // at the first 1. A drop below full weight clears the flag, so the clip can act again
            // when it is replayed.
            if (std::exchange(_wasFull[i], isFull) || !isFull)
                continue;
            if (const Ref<GameObject> object = Binding<GameObject>())
                SceneManager::Current().Load(object->GetScene()->Name());
        }
    }

private:
    // Holds char because the elements of std::vector<bool> are proxies, which std::exchange can't
    // take by reference.
    std::vector<char> _wasFull;
};
class SceneReloaderTrack : public TrackOf<SceneReloaderMixerBehaviour>
{
};
REGISTER_TYPE(SceneReloaderTrack)

struct SetLocationClip : TimelineClip
{
    Vector3 position, eulerAngles;
    void Describe(Fields& fields)
    {
        TimelineClip::Describe(fields);
        fields("position", position);
        fields("eulerAngles", eulerAngles);
    }
};

// Keeps an object at a place.
class SetLocationMixerBehaviour : public MixerOf<SetLocationClip>
{
public:
    void ProcessFrame() override
    {
        const Ref<Transform> bound = Binding<Transform>();
        for (std::size_t i = 0; bound && i < Clips().size(); ++i)
        {
            // Clips that are still blending are skipped, so the object jumps to the place at full
            // weight instead of gliding there. Afterwards this mixer doesn't move it back.
            if (!IsFull(Weight(i)))
                continue;
            bound->SetPosition(Clips()[i].position);
            bound->SetRotation(Math::FromEuler(Clips()[i].eulerAngles));
        }
    }
};
class SetLocationTrack : public TrackOf<SetLocationMixerBehaviour>
{
};
REGISTER_TYPE(SetLocationTrack)

struct StandardMaterialEmissionClip : TimelineClip
{
    int materialIndex = 0;
    Color color;
    void Describe(Fields& fields)
    {
        TimelineClip::Describe(fields);
        fields("materialIndex", materialIndex);
        fields("color", color);
    }
};

// Makes one material of a renderer glow. All clips must refer to the same material.
class StandardMaterialEmissionMixerBehaviour : public MixerOf<StandardMaterialEmissionClip>
{
public:
    void ProcessFrame() override
    {
        if (!m_TrackBinding)
            SetUp();
        // Stays null if SetUp found no renderer, no clips, differing indices or no material at the
        // index, and the track then does nothing.
        if (!_shining)
            return;
        // Adds up the colours by weight: red at 0.25 and blue at 0.75 give 0.25 red and 0.75 blue.
        // Without an active clip the sum is zero, so the glow goes out.
        Vector4 sum(0);
        for (std::size_t i = 0; i < Clips().size(); ++i)
        {
            const Color& color = Clips()[i].color;
            sum += Vector4(color.r, color.g, color.b, color.a) * Weight(i);
        }
        _shining->values.SetVector("_EmissionColor", sum);
    }
    void OnGraphStop() override
    {
        // The saved list still holds the original material rather than the glowing copy.
        if (m_TrackBinding && _shining)
            m_TrackBinding->SetSharedMaterials(m_OriginalSharedMaterials);
    }

private:
    void SetUp()
    {
        m_TrackBinding = Binding<Renderer>();
        if (!m_TrackBinding || Clips().empty())
            return;
        // The index of the first clip stands for all, and one clip with another index keeps the
        // track idle.
        const int index = Clips().front().materialIndex;
        const bool indicesMatch =
            std::ranges::all_of(Clips(), [&](const Clip& clip) { return clip.materialIndex == index; });
        m_OriginalSharedMaterials = m_TrackBinding->SharedMaterials();
        // The replacement is made in a second list, because the first one must keep the original
        // for OnGraphStop.
        Renderer::Materials materials = m_OriginalSharedMaterials;
        if (!indicesMatch || index < 0 || index >= static_cast<int>(materials.size()))
            return;
        Ref<Material>& material = materials[static_cast<std::size_t>(index)];
        if (!material)
            return;
        // The glow goes to a copy, since other renderers may share the original material and would
        // light up with it.
        _shining = material->MakeCopy();
        material = _shining;
        m_TrackBinding->SetSharedMaterials(std::move(materials));
    }

    Ref<Renderer> m_TrackBinding;
    Renderer::Materials m_OriginalSharedMaterials;
    std::shared_ptr<Material> _shining;
};
class StandardMaterialEmissionTrack : public TrackOf<StandardMaterialEmissionMixerBehaviour>
{
};
REGISTER_TYPE(StandardMaterialEmissionTrack)
} // namespace Game
