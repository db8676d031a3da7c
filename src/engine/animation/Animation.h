#pragma once

#include "engine/animation/AnimatedComponent.h"
#include "engine/animation/AnimationClip.h"

// Plays single clips on its object, without states. At speed 0 it shows the moment that it is set to.
class Animation : public AnimatedComponent
{
public:
    // Plays from the start; without a name, the first clip.
    void Play(std::string_view clip = {});
    void Play(Ref<AnimationClip> clip);
    const std::vector<Ref<AnimationClip>>& Clips() const { return _clips; }
    // Leaves the fields as they are.
    void Stop() { _isPlaying = false; }
    bool IsPlaying() const { return _isPlaying; } // a clip that doesn't loop ends by itself
    void SetNormalizedTime(float plays);

    void OnEnable() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    void Advance(float seconds) override;

private:
    void PlayByName(std::string clip) { Play(std::string_view(clip)); }

    std::vector<Ref<AnimationClip>> _clips;
    bool _playsOnEnable = true;
    bool _followsClock = false; // starts as if it had played since the game began, so that similar objects match

    Ref<AnimationClip> _clip;
    std::unique_ptr<BoundClip> _bound;
    PassedEvents _events;
    double _time = 0; // in plays
    bool _isStart = true;
    bool _isPlaying = false;
};
