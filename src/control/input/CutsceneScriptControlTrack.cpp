/*
 * A timeline track that switches player input on or off. In each processed frame its mixer
 * resolves the input named by each clip through the director, and applies the clip's flag.
 */
#include "control/input/PlayerInput.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/math/Math.h"

namespace Game
{
struct CutsceneScriptControlClip : TimelineClip
{
    std::string playerInput; // a name that the director knows
    bool playerInputEnabled = false;

    void Describe(Fields& fields)
    {
        TimelineClip::Describe(fields);
        fields("playerInput", playerInput);
        fields("playerInputEnabled", playerInputEnabled);
    }
};

// Takes the controls from the player and gives them back.
class CutsceneScriptControlMixerBehaviour : public MixerOf<CutsceneScriptControlClip>
{
public:
    void ProcessFrame() override
    {
        // A clip that is still blending, at weight 0.5 for example, changes nothing, nor does a
        // name that resolves to none. If several clips at full weight name the same input, the
        // last one wins.
        for (std::size_t i = 0; i < Clips().size(); ++i)
            if (const auto input = Director().Resolve<PlayerInput>(Clips()[i].playerInput);
                input && Math::Approximately(Weight(i), 1))
                input->SetEnabled(Clips()[i].playerInputEnabled);
    }
};
class CutsceneScriptControlTrack : public TrackOf<CutsceneScriptControlMixerBehaviour>
{
};
REGISTER_TYPE(CutsceneScriptControlTrack)
} // namespace Game
