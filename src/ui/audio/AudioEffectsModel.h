#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

class AudioMixer;

namespace Game::Models
{
// Effects on all sounds of the world, for cutscenes and designers.
class AudioEffectsModel : public Component
{
public:
    void SlowMotion(bool activate); // everything sounds slow and deep
    void RemoeAllEffects() { OnRemoeAllEffects(); }
    Event<bool> OnSlowMotion;
    Event<> OnRemoeAllEffects;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<AudioMixer> _audioMixer;
    float _slowMotionPitch = 1;
    std::string _slowMotionParamName;
};
} // namespace Game::Models
