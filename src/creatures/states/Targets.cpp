/*
 * Answers whom a creature aims at: a target that was set for it, or a fixed one looked up in the
 * shared model. Being switched off is checked at each question and not stored, so a target comes
 * back by itself when it is switched on again.
 */
#include "creatures/states/Targets.h"

#include "core/Logger.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"

namespace
{
// A target that is switched off isn't there, like a ship that has sailed.
Ref<Game::Target> IfThere(const Ref<Game::Target>& target)
{
    return target && target->IsActiveAndEnabled() ? target : nullptr;
}
} // namespace

namespace Game::StateMachine
{
REGISTER_TYPE(TargetBase)
REGISTER_TYPE(TargetDetection)
REGISTER_TYPE(TargetProvider)

void TargetDetection::SetTarget(const Ref<class Target>& target)
{
    _target = target;
    // Raised after the assignment, so listeners that ask Target() get the new one. Setting the
    // same target again raises it too.
    OnChangeTarget();
}

Ref<class Target> TargetDetection::Target() const
{
    return IfThere(_target);
}

void TargetProvider::SetTarget(const Ref<class Target>&)
{
    Log::Error("Not supported now");
}

Ref<class Target> TargetProvider::Target() const
{
    // Looked up at the first question and then kept, hence mutable in a const method.
    if (!_targets)
        _targets = Core::Model<Models::TargetsModel>();
    if (_targetID == TargetID::Player)
        return IfThere(_targets->PlayerAsTarget());
    if (_targetID == TargetID::Main)
        return _targets->ShelterTarget();
    if (_targetID == TargetID::None)
        return {};
    Logger::Error("Cant provide target with this id");
    return {};
}
} // namespace Game::StateMachine

namespace Game::Models
{
REGISTER_TYPE(TargetsModel, Order::Model)

Ref<Target> TargetsModel::ShelterTarget() const
{
    return _isShelterSpared ? nullptr : IfThere(shelterTarget);
}

void TargetsModel::Describe(Fields& fields)
{
    fields("_playerAsTarget", _playerAsTarget);
    fields("shelterTarget", shelterTarget);
}
} // namespace Game::Models
