/*
 * Turns movement into step sounds by comparing the position with that of the last step. With a
 * step size of 1 and 0.4 covered per frame, the third frame sounds, at 1.2.
 */
#include "creatures/behaviours/Footsteps.h"

#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/audio/OnceAudioThread.h"

namespace Game::AI
{
REGISTER_TYPE(HeardWalking)

void Footsteps::Walk(const Vector3& position)
{
    if (!_sounds || _sounds->IsSilent() || Math::Distance(position, _last) <= _stepSize)
        return;
    _last = position;
    if (_thread && !_sounds->AudioID().empty())
        _thread->PlayOnce(Application::Current().GetRandom().Element(_sounds->AudioID()));
    else
        _sounds->PlayAny(position);
}

void Footsteps::Describe(Fields& fields)
{
    fields("_audioIdentifier", _sounds);
    fields("_stepSize", _stepSize);
}

void Footsteps::DescribeThread(Fields& fields)
{
    fields("_onceAudioThread", _thread);
}

void HeardWalking::OnEnable()
{
    // Without this, the distance would count from wherever the last step was before the object was
    // enabled.
    _footsteps.Begin(GetTransform().Position());
}

void HeardWalking::Update()
{
    _footsteps.Walk(GetTransform().Position());
}
} // namespace Game::AI
