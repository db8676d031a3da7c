/*
 * Hands each type's fields to a Fields object under fixed names, and turns the names that a
 * controller contains into hashes and indices. Describe lists only what is authored, so Prepare
 * has to run before the derived numbers mean anything. It goes through the parameters, then each
 * layer's states and transitions, with Need and the other Prepare doing the lookups. A name that
 * isn't found leaves -1 and a line in the log, and the work goes on.
 */
#include "engine/animation/AnimatorController.h"

#include "engine/log/Log.h"
#include "engine/math/Math.h"

REGISTER_TYPE(AnimatorController)
REGISTER_TYPE(AnimatorOverride)
REGISTER_TYPE(StateMachineBehaviour)

AnimatorId::AnimatorId(std::string_view name) : hash(static_cast<std::int32_t>(Math::Hash(name))), name(name) {}

void AnimatorParameter::Describe(Fields& fields)
{
    fields("name", name);
    fields("kind", kind);
    fields("value", value);
}

void AnimatorCondition::Describe(Fields& fields)
{
    fields("parameter", parameter);
    fields("test", test);
    fields("value", value);
}

void AnimatorTransition::Describe(Fields& fields)
{
    fields("to", to);
    fields("conditions", conditions);
    fields("exitTime", exitTime);
    fields("duration", duration);
    fields("offset", offset);
    fields("isToItself", isToItself);
}

void AnimatorMotion::Describe(Fields& fields)
{
    fields("clip", clip);
    fields("place", place);
}

void AnimatorState::Describe(Fields& fields)
{
    fields("name", name);
    fields("motions", motions);
    fields("blendX", blendX);
    fields("blendY", blendY);
    fields("speed", speed);
    fields("speedParameter", speedParameter);
    fields("keepsStep", keepsStep);
    fields("tag", tag);
    fields("transitions", transitions);
    fields("behaviours", behaviours);
}

void AnimatorLayer::Describe(Fields& fields)
{
    fields("name", name);
    fields("weight", weight);
    fields("isAdditive", isAdditive);
    fields("states", states);
    fields("fromAnyState", fromAnyState);
}

void AnimatorController::Describe(Fields& fields)
{
    fields("parameters", parameters);
    fields("layers", layers);
    // The fields were passed by reference and may hold new names now, so the next Prepare has to
    // look them all up again.
    _isPrepared = false;
}

void AnimatorOverride::Exchange::Describe(Fields& fields)
{
    fields("original", original);
    fields("clip", clip);
}

void AnimatorOverride::Describe(Fields& fields)
{
    fields("controller", controller);
    fields("clips", clips);
}

int AnimatorController::FindParameter(std::string_view name) const
{
    // With duplicate names, the first parameter wins.
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].name == name)
            return static_cast<int>(i);
    return -1;
}

int AnimatorController::Need(const std::string& parameter) const
{
    // An empty name means that no parameter is wanted, so it gives -1 silently; only a name that
    // was given but isn't found is logged.
    const int index = parameter.empty() ? -1 : FindParameter(parameter);
    if (index < 0 && !parameter.empty())
        Log::Error("The animator controller \"" + Name() + "\" has no parameter \"" + parameter + "\"");
    return index;
}

void AnimatorController::Prepare(AnimatorTransition& transition, const AnimatorLayer& layer)
{
    for (AnimatorCondition& condition : transition.conditions)
        condition.index = Need(condition.parameter);
    // Searches only the transition's own layer, so a transition can't lead into another one. With
    // the states Idle, Walk and Run, "Run" gives target 2.
    const auto state = std::find_if(
        layer.states.begin(), layer.states.end(), [&](const AnimatorState& s) { return s.name == transition.to; });
    transition.target = state == layer.states.end() ? -1 : static_cast<int>(state - layer.states.begin());
    if (transition.target < 0)
        Log::Error(
            "The animator controller \"" + Name() + "\" has no state \"" + transition.to + "\" in its layer \"" +
            layer.name + "\"");
}

void AnimatorController::Prepare()
{
    // Set before the work, so that further calls return at once and mistakes are logged once, not
    // again by each caller.
    if (std::exchange(_isPrepared, true))
        return;
    for (AnimatorParameter& parameter : parameters)
        parameter.hash = AnimatorId(parameter.name).hash;
    for (AnimatorLayer& layer : layers)
    {
        for (AnimatorState& state : layer.states)
        {
            state.hash = AnimatorId(state.name).hash;
            // State "Run" in layer "Base" gets the hash of "Base.Run". Only the number may be kept
            // here: the id's name is a view of a temporary string that dies with this statement.
            state.fullHash = AnimatorId(layer.name + "." + state.name).hash;
            state.blendXIndex = Need(state.blendX);
            state.blendYIndex = Need(state.blendY);
            state.speedIndex = Need(state.speedParameter);
            for (AnimatorTransition& transition : state.transitions)
                Prepare(transition, layer);
        }
        for (AnimatorTransition& transition : layer.fromAnyState)
            Prepare(transition, layer);
    }
}
