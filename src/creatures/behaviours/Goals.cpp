/*
 * Adds step sounds to running towards a goal. Begin remembers where the run starts, and OnWay
 * plays a sound once the creature is farther than the step size from the last one.
 */
#include "creatures/behaviours/Goals.h"

#include "creatures/states/Movement.h"
#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "ui/audio/AudioIdentifier.h"
#include "ui/audio/OnceAudioThread.h"

namespace Game::AI
{
RunWithFootsteps::RunWithFootsteps(bool standsAtEnd)
    : GoBehaviour({.distanceName = "_stopDistance", .keepsDistance = true, .standsAtEnd = standsAtEnd})
{
}

void RunWithFootsteps::Begin()
{
    // Set before the base class begins, so that the first step is measured from here and not from
    // the end of an earlier run.
    _lastStep = _movement->Position();
    GoBehaviour::Begin();
}

void RunWithFootsteps::OnWay()
{
    const Vector3 position = _movement->Position();
    if (!_sounds || Math::Distance(position, _lastStep) <= _stepSize)
        return;
    _lastStep = position;
    if (_onceAudioThread)
        _onceAudioThread->PlayOnce(Application::Current().GetRandom().Element(_sounds->AudioID()));
    else
        _sounds->PlayAny(GetTransform().Position());
}

void RunWithFootsteps::Describe(Fields& fields)
{
    GoBehaviour::Describe(fields);
    fields("_onceAudioThread", _onceAudioThread);
    fields("_stepSize", _stepSize);
    fields("_audioIdentifier", _sounds);
}
} // namespace Game::AI
