/*
 * Adds up pushes as one velocity, moves the character by it at each update and lets it die away.
 */
#include "control/player/ImpactReceiver.h"

#include "engine/input/Input.h"
#include "engine/math/Math.h"
#include "engine/physics/CharacterController.h"
#include "engine/scene/GameObject.h"
#include "engine/time/Time.h"

REGISTER_TYPE(ImpactReceiver)

void ImpactReceiver::AddImpact(const Vector3& direction, float force)
{
    Vector3 away = Math::Normalize(direction);
    away.y = std::abs(away.y);
    // Heavier characters get less speed: force 1 and mass 3 add a third of a unit per second, on
    // top of what is left of earlier pushes.
    _impact += Math::Normalize(away) * (force / _mass);
}

void ImpactReceiver::Start()
{
    _character = GetComponent<CharacterController>();
}

void ImpactReceiver::Update()
{
    if (Math::SqrMagnitude(_impact) > 0.2f * 0.2f)
        _character->Move(_impact * Time::DeltaTime());
    // Faded after the move, so a new push acts in full once; at 0.02 seconds a frame this takes
    // off a tenth.
    _impact = Math::Lerp(_impact, Vector3(), 5 * Time::DeltaTime());
    if (useDebugButton && Input::Current().IsPressed(debugButton))
        AddImpact();
}

void ImpactReceiver::Describe(Fields& fields)
{
    fields("useDebugButton", useDebugButton);
    fields("debugButton", debugButton);
    fields("dir", dir);
    fields("force", force);
    fields("mass", _mass);
}
