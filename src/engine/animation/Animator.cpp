/*
 * Plays the states of a controller on an object, layer by layer. Advance steps each layer through
 * its transitions, informs the state behaviours, writes the blended pose, applies the root motion
 * and finally calls the events that were passed. Behaviours and handlers may exchange the
 * controller in the middle of this, so Restart raises _starts, and code that calls out compares it
 * before it touches layers or states again. The layers are built on first use by EnsureReady. Mix
 * leaves the share of each motion in _shares, which its callers read before anything calls it
 * again.
 */
#include "engine/animation/Animator.h"

#include "engine/animation/TimeTolerance.h"
#include "engine/camera/Camera.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/object/FieldTape.h"

REGISTER_TYPE(Animator)

namespace
{
constexpr int MaxChanges = 16; // of state in one step, so that a ring of instant transitions can't hang the frame
constexpr double Never = std::numeric_limits<double>::infinity();

// How much each motion counts at a point: a motion counts fully at its own place, and two blend evenly between theirs.
void Blend(const std::vector<AnimatorMotion>& motions, const Vector2& point, std::vector<float>& shares)
{
    // The shares must come in empty, since the general way below appends to them.
    if (!motions.empty() && motions.front().place == point) // mostly a figure that stands
    {
        shares.assign(motions.size(), 0);
        shares.front() = 1;
        return;
    }
    float sum = 0;
    for (const AnimatorMotion& motion : motions)
    {
        // Each other motion limits the share by how far the point lies on the way to it, 0 at this
        // place and 1 at the other. For motions at (0, 0) and (0, 2), the point (0, 0.5) gives 1 -
        // 0.25 = 0.75 and 1 - 0.75 = 0.25.
        float share = 1;
        for (const AnimatorMotion& other : motions)
        {
            if (share == 0)
                break;
            const Vector2 way = other.place - motion.place;
            const float square = glm::dot(way, way);
            // Motions at the same place don't limit each other, which also avoids a division by
            // zero.
            if (square > 0)
                share = std::min(share, Math::Clamp01(1 - glm::dot(point - motion.place, way) / square));
        }
        shares.push_back(share);
        sum += share;
    }
    // With more than two motions the sum may differ from 1, so it is divided out. If no motion
    // counts at all, they share evenly.
    for (float& share : shares)
        share = sum > 0 ? share / sum : 1 / static_cast<float>(motions.size());
}
} // namespace

void Animator::Describe(Fields& fields)
{
    AnimatedComponent::Describe(fields);
    // Remembered because Describe also runs when fields are just written out or moved by a clip's
    // curves, and the states should restart only when the controller or the override really
    // changed.
    const Ref<AnimatorController> controller = _controller;
    const Ref<AnimatorOverride> exchange = _override;
    fields("controller", _controller);
    fields("override", _override);
    fields("appliesRootMotion", _appliesRootMotion);
    fields("keepsState", _keepsState);
    fields("startsAnywhere", _startsAnywhere);
    fields("posesEachFrameWithin", _posesEachFrameWithin);
    if (_override && !_controller)
        _controller = _override->controller;
    if (_controller != controller || _override != exchange)
        Restart();
}

void Animator::Methods(MethodList& list)
{
    AnimatedComponent::Methods(list);
    list("SetTrigger", &Animator::SetTriggerByName);
    list("ResetTrigger", &Animator::ResetTriggerByName);
    list("Play", &Animator::PlayByName);
}

void Animator::OnDisable()
{
    AnimatedComponent::OnDisable();
    // Switching off just the component keeps the states. They restart when the object itself is no
    // longer active in the scene.
    if (!_keepsState && !GetGameObject().IsActiveInHierarchy())
        Restart();
}

void Animator::SetController(Ref<AnimatorController> controller)
{
    _controller = controller;
    _override = nullptr;
    Restart();
}

void Animator::SetController(Ref<AnimatorOverride> controller)
{
    // The override brings its own controller along, and null clears both. Unlike in Describe,
    // setting the same one again restarts too.
    _controller = controller ? controller->controller : nullptr;
    _override = controller;
    Restart();
}

void Animator::Restart()
{
    // Only marks the states as outdated. The layers stay in place until EnsureReady rebuilds them,
    // while the counter tells methods still running further up that their references may no longer
    // hold.
    _isReady = false;
    ++_starts;
}

bool Animator::EnsureReady()
{
    if (_isReady || !_controller)
        return _isReady && _controller;
    _isReady = true;
    _controller->Prepare();
    _values.clear();
    // Values keep the order of the controller's parameters, so one index serves both lists.
    for (const AnimatorParameter& parameter : _controller->parameters)
        _values.push_back(parameter.value);
    _layers.clear();
    for (Behaviour& old : _behaviours)
        Bury(std::move(old.behaviour)); // the behaviour may be what called this
    _behaviours.clear();
    _unknown.clear();
    for (const AnimatorLayer& layer : _controller->layers)
    {
        const int index = static_cast<int>(_layers.size());
        Layer& added = _layers.emplace_back();
        added.weight = layer.weight;
        // The first state is a wish like one from CrossFade, so that Step enters it and its
        // behaviours hear of it. A layer without states has -1 and stays idle.
        added.wanted.state = layer.states.empty() ? -1 : 0;
        // Each animator gets its own copies of the behaviours, remembered with the layer and state
        // that they belong to.
        for (std::size_t state = 0; state < layer.states.size(); ++state)
            for (const auto& behaviour : layer.states[state].behaviours)
                if (behaviour)
                    _behaviours.push_back({index, static_cast<int>(state), Copy(*behaviour)});
    }
    return true;
}

// The pointer leads into _values, so it holds only until the next rebuild. An unknown parameter is
// reported once and then ignored until the states restart.
float* Animator::Find(const AnimatorId& id)
{
    if (!EnsureReady())
        return nullptr;
    for (std::size_t i = 0; i < _values.size(); ++i)
        if (_controller->parameters[i].hash == id.hash)
            return &_values[i];
    if (std::find(_unknown.begin(), _unknown.end(), id.hash) == _unknown.end())
    {
        _unknown.push_back(id.hash);
        Log::Warning(
            "The animator controller \"" + _controller->Name() + "\" on \"" + Name() + "\" has no parameter " +
            (id.name.empty() ? std::to_string(id.hash) : '"' + std::string(id.name) + '"'));
    }
    return nullptr;
}

float Animator::Value(int parameter, float otherwise) const
{
    return parameter < 0 ? otherwise : _values[static_cast<std::size_t>(parameter)];
}

void Animator::SetFloat(const AnimatorId& id, float value)
{
    if (float* const known = Find(id))
        *known = value;
}

void Animator::SetFloat(const AnimatorId& id, float value, float dampTime, float deltaTime)
{
    constexpr float hundredth = 4.60517f; // exp(-hundredth) is 0.01
    // Moves 99% of the way within dampTime, whatever the frame rate: after half of it the rest is
    // exp(-2.3) = 0.1, and after the second half 0.1 * 0.1 = 0.01. Without a dampTime the value is
    // set at once.
    if (float* const known = Find(id))
        *known = dampTime > 0 ? Math::Lerp(*known, value, 1 - std::exp(-hundredth * deltaTime / dampTime)) : value;
}

float Animator::GetFloat(const AnimatorId& id)
{
    const float* const known = Find(id);
    return known ? *known : 0;
}

void Animator::SetProgress(float ahead, float turn)
{
    // The turn becomes the length of an arc at FootRadius, so that walking and turning have the
    // same unit and PlaysPerSecond can compare them as one vector.
    _progress = {ahead, glm::radians(turn) * FootRadius};
}

int Animator::LayerCount()
{
    return EnsureReady() ? static_cast<int>(_layers.size()) : 0;
}

int Animator::GetLayerIndex(std::string_view name)
{
    for (int i = 0; i < LayerCount(); ++i)
        if (_controller->layers[static_cast<std::size_t>(i)].name == name)
            return i;
    return -1;
}

float Animator::GetLayerWeight(int layer)
{
    return layer >= 0 && layer < LayerCount() ? _layers[static_cast<std::size_t>(layer)].weight : 0;
}

void Animator::SetLayerWeight(int layer, float weight)
{
    if (layer >= 0 && layer < LayerCount())
        _layers[static_cast<std::size_t>(layer)].weight = weight;
}

void Animator::Play(const AnimatorId& state, int layer, float normalizedTime)
{
    CrossFade(state, 0, layer, normalizedTime);
}

void Animator::CrossFade(const AnimatorId& id, float seconds, int layer, float normalizedTime)
{
    if (!EnsureReady())
        return;
    // A negative layer searches all of them and takes the first that has the state; layer 2 of 3
    // runs from 2 to below 3. A layer that doesn't exist leaves the loop empty and ends in the
    // error.
    for (int i = std::max(layer, 0); i < (layer < 0 ? LayerCount() : std::min(layer + 1, LayerCount())); ++i)
    {
        const auto& states = _controller->layers[static_cast<std::size_t>(i)].states;
        for (std::size_t s = 0; s < states.size(); ++s)
            if (states[s].hash == id.hash || states[s].fullHash == id.hash)
            {
                Layer& found = _layers[static_cast<std::size_t>(i)];
                // Just notes the wish, which Step carries out. Another call for the same layer
                // before then replaces it.
                found.wanted = {static_cast<int>(s), 0, normalizedTime};
                found.wantedFade = std::max(seconds, 0.0f);
                return;
            }
    }
    Log::Error(
        "The animator controller \"" + _controller->Name() + "\" on \"" + Name() + "\" has no state " +
        (id.name.empty() ? std::to_string(id.hash) : '"' + std::string(id.name) + '"'));
}

const AnimatorState& Animator::StateOf(int layer, const Playing& playing) const
{
    return _controller->layers[static_cast<std::size_t>(layer)].states[static_cast<std::size_t>(playing.state)];
}

AnimatorStateInfo Animator::InfoOf(int layer, const Playing& playing)
{
    if (playing.state < 0)
        return {};
    const AnimatorState& state = StateOf(layer, playing);
    const double speed = std::abs(PlaysPerSecond(layer, playing));
    AnimatorStateInfo info{state.hash, state.fullHash, AnimatorId(state.tag).hash, static_cast<float>(playing.time)};
    // The seconds that one play takes at the present speed: 2 plays per second give 0.5. A state
    // that stands still reports the length of its mixed clips instead.
    info.length = static_cast<float>(speed > 0 ? 1 / speed : Mix(layer, playing));
    info.isLooping = IsLooping(state);
    return info;
}

bool Animator::IsInTransition(int layer)
{
    return layer >= 0 && layer < LayerCount() && _layers[static_cast<std::size_t>(layer)].next.state >= 0;
}

AnimatorStateInfo Animator::GetCurrentState(int layer)
{
    return layer >= 0 && layer < LayerCount() ? InfoOf(layer, _layers[static_cast<std::size_t>(layer)].current)
                                              : AnimatorStateInfo();
}

AnimatorStateInfo Animator::GetNextState(int layer)
{
    return layer >= 0 && layer < LayerCount() ? InfoOf(layer, _layers[static_cast<std::size_t>(layer)].next)
                                              : AnimatorStateInfo();
}

void Animator::Advance(float seconds)
{
    if (!EnsureReady())
        return;
    const int starts = _starts;
    // Root motion is gathered in the figure's own space, so it is turned by the rotation from
    // before this step.
    const Quaternion rotation = GetTransform().Rotation();
    _deltaPosition = {};
    _deltaTurn = 0;
    // All layers step before the first update is told, so behaviours see every layer at its new
    // time. A negative speed counts as 0.
    for (int i = 0; i < LayerCount() && starts == _starts; ++i)
        Step(i, static_cast<double>(seconds) * std::max(Speed(), 0.0f));
    for (int i = 0; i < LayerCount() && starts == _starts && !_behaviours.empty(); ++i)
        for (const bool isNext : {false, true})
            if (starts == _starts)
            {
                const Layer& layer = _layers[static_cast<std::size_t>(i)];
                Tell(&StateMachineBehaviour::OnStateUpdate, i, isNext ? layer.next : layer.current);
            }
    if (starts != _starts) // a behaviour exchanged the controller or deactivated the object
        return;

    // Without time passing, the pose is always written, so a moment that was set shows at once.
    // Skipping a pose doesn't hold up root motion or events.
    const bool isPoseDue = seconds == 0 || IsPoseDue();
    for (int i = 0; i < LayerCount() && starts == _starts && isPoseDue; ++i)
    {
        const Layer& layer = _layers[static_cast<std::size_t>(i)];
        const float weight = Math::Clamp01(layer.weight);
        const bool isFading = layer.next.state >= 0;
        const float share = isFading ? static_cast<float>(layer.faded / layer.fade) : 0;
        // On upper layers, an additive next state or one without motions covers nothing, so the
        // current state has to fade out by itself.
        const bool givesWay = i > 0 && isFading && (IsAdditive(i) || StateOf(i, layer.next).motions.empty());
        // The next state covers its share of the current one; together they have the layer's weight.
        const float covered = givesWay ? 0 : weight * share;
        // Makes up for what the next state will cover. With weight 0.5 and share 0.5, covered is
        // 0.25 and the current state is written with 0.25 / 0.75 = 1/3. The next one takes 0.25 of
        // that, which leaves 0.25 for each state and 0.5 for the layers below. If everything is
        // covered, the division would be 0 / 0.
        Write(i, layer.current, covered < 1 ? weight * (1 - share) / (1 - covered) : weight);
        if (starts == _starts && isFading)
            Write(i, layer.next, weight * share);
    }
    _deltaPosition = rotation * _deltaPosition;
    if (seconds > 0)
        _velocity = _deltaPosition / seconds;
    // A handler replaces the built-in movement and has to move the object itself.
    if (!OnAnimatorMove.IsEmpty())
        OnAnimatorMove();
    else if (_appliesRootMotion)
        GetTransform().SetPositionAndRotation(GetTransform().Position() + _deltaPosition, rotation * DeltaRotation());
    // Comes last, so that the called methods find the object posed and moved.
    _events.Call(*this, GetGameObject());
}

bool Animator::IsPoseDue() const
{
    const Ref<Camera> camera = _posesEachFrameWithin > 0 ? Camera::Main() : Ref<Camera>();
    if (!camera)
        return true;
    const Transform& eye = camera->GetTransform();
    const Vector3 way = GetTransform().Position() - eye.Position();
    if (Math::SqrMagnitude(way) < _posesEachFrameWithin * _posesEachFrameWithin)
        return true;
    // Beyond the distance, an object in front of the camera is posed every second frame and one
    // behind it every fourth. Different values of _turn spread the work: with 1 and an interval of
    // 4, the due frames are 3, 7, 11.
    const int interval = glm::dot(way, eye.Forward()) > 0 ? 2 : 4;
    return (Time::FrameCount() + _turn) % interval == 0;
}

Quaternion Animator::DeltaRotation() const
{
    return Math::AngleAxis(_deltaTurn, Math::Up);
}

void Animator::Step(int index, double seconds)
{
    // Fetched anew each time, because a behaviour may cause the layers to be rebuilt.
    const auto layer = [&]() -> Layer& { return _layers[static_cast<std::size_t>(index)]; };
    const int starts = _starts;
    double rest = seconds;
    for (int changes = 0; changes < MaxChanges; ++changes)
    {
        // Each round makes at most one change and then lets time pass until the next change can
        // happen. A wish goes before transitions and first completes a running fade, so the new
        // fade starts from that fade's target.
        if (layer().wanted.state >= 0)
        {
            if (layer().next.state >= 0)
                EndTransition(index);
            // The wish is cleared before Begin, since a behaviour that hears of the entry may ask
            // for yet another state.
            if (starts == _starts)
                Begin(index, std::exchange(layer().wanted, {}), layer().wantedFade);
        }
        else if (layer().current.state < 0)
            return;
        else if (const AnimatorTransition* const due = layer().next.state < 0 ? FindDue(index) : nullptr)
        {
            // A transition uses up the triggers it asked for. This happens before Begin, so that
            // one set again by an entering behaviour stays set.
            for (const AnimatorCondition& condition : due->conditions)
                if (condition.index >= 0 && _controller->parameters[static_cast<std::size_t>(condition.index)].kind ==
                                                AnimatorParameter::Kind::Trigger)
                    _values[static_cast<std::size_t>(condition.index)] = 0;
            Begin(index, {due->target, 0, due->offset}, due->duration);
        }
        if (starts != _starts)
            return;

        Layer& now = layer();
        const bool isFading = now.next.state >= 0;
        // With 0.1 seconds left and an exit in 0.04, the current state gets 0.04 and the following
        // rounds spend the other 0.06 after the transition. While fading, transitions aren't
        // looked for, and the step ends with the fade at the latest.
        const double step = std::min(rest, isFading ? std::max(now.fade - now.faded, 0.0) : SecondsToExit(index));
        // The share at the middle of the step, as root motion covers all of it: 0.05 into a fade
        // of 0.2, a step of 0.1 counts with (0.05 + 0.05) / 0.2 = 0.5.
        const float share = isFading ? static_cast<float>((now.faded + step / 2) / now.fade) : 0;
        Pass(index, now.current, step, 1 - share);
        if (isFading)
        {
            Pass(index, now.next, step, share);
            now.faded += step;
            if (now.faded >= now.fade - timeTolerance)
                EndTransition(index);
            if (starts != _starts)
                return;
        }
        rest -= step;
        // A wish that a behaviour made in this round is still carried out now, even without time
        // left.
        if (rest <= 0 && layer().wanted.state < 0)
            return;
    }
    // Too many changes: the remaining time passes in the current state.
    Pass(index, layer().current, std::max(rest, 0.0), 1);
}

bool Animator::Holds(const AnimatorTransition& transition) const
{
    using Test = AnimatorCondition::Test;
    // Without conditions a transition holds, and a condition whose parameter has no index makes it
    // fail.
    return std::all_of(
        transition.conditions.begin(), transition.conditions.end(),
        [this](const auto& condition)
        {
            if (condition.index < 0)
                return false;
            const float value = _values[static_cast<std::size_t>(condition.index)];
            switch (condition.test)
            {
            case Test::Is:
                return value != 0;
            case Test::IsNot:
                return value == 0;
            case Test::Greater:
                return value > condition.value;
            case Test::Less:
                return value < condition.value;
            case Test::Equals:
                return value == condition.value;
            case Test::NotEquals:
                return value != condition.value;
            }
            return false;
        });
}

namespace
{
// How many plays are left until this transition may leave the state; 0 when it may leave it at once.
double PlaysToExit(const AnimatorTransition& transition, double time, bool isLooping, double tolerance)
{
    // A negative exit time means that the transition doesn't wait for any moment.
    if (transition.exitTime < 0)
        return 0;
    double exit = transition.exitTime;
    // In a looping state, an exit time up to 1 comes round in every play: at time 2.25, an exit at
    // 0.75 moves up by ceil(1.5) = 2 to 2.75, which leaves 0.5 plays. An exit time above 1 counts
    // from the entry and stays due once it has passed.
    if (isLooping && exit <= 1 && time > exit + tolerance)
        exit += std::ceil(time - exit - tolerance);
    return time >= exit - tolerance ? 0 : exit - time;
}
} // namespace

const AnimatorTransition* Animator::FindDue(int index) const
{
    const AnimatorLayer& layer = _controller->layers[static_cast<std::size_t>(index)];
    const Playing& current = _layers[static_cast<std::size_t>(index)].current;
    const AnimatorState& state = StateOf(index, current);
    const auto isDue = [&](const AnimatorTransition& transition)
    {
        return transition.target >= 0 && Holds(transition) &&
               PlaysToExit(transition, current.time, IsLooping(state), timeTolerance) == 0;
    };
    // Transitions from any state go first, and in both lists the first due one wins. Without
    // isToItself, one whose conditions still hold would enter its own target again and again.
    for (const AnimatorTransition& transition : layer.fromAnyState)
        if ((transition.isToItself || transition.target != current.state) && isDue(transition))
            return &transition;
    for (const AnimatorTransition& transition : state.transitions)
        if (isDue(transition))
            return &transition;
    return nullptr;
}

double Animator::SecondsToExit(int index)
{
    const AnimatorLayer& layer = _controller->layers[static_cast<std::size_t>(index)];
    const Playing& current = _layers[static_cast<std::size_t>(index)].current;
    const AnimatorState& state = StateOf(index, current);
    double plays = Never;
    const auto look = [&](const std::vector<AnimatorTransition>& transitions, bool isFromAny)
    {
        // Must choose among the same transitions as FindDue. A time of 0 for one that FindDue
        // passes over would use up the rounds of Step without any progress.
        for (const AnimatorTransition& transition : transitions)
            if (transition.target >= 0 && (!isFromAny || transition.isToItself || transition.target != current.state) &&
                Holds(transition))
                plays = std::min(plays, PlaysToExit(transition, current.time, IsLooping(state), timeTolerance));
    };
    look(layer.fromAnyState, true);
    look(state.transitions, false);
    if (plays == Never)
        return Never;
    const double speed = PlaysPerSecond(index, current);
    // A state that stands still or plays backwards doesn't reach an exit ahead of it.
    return speed > 0 ? plays / speed : Never;
}

void Animator::Begin(int index, Playing playing, double fade)
{
    Layer& layer = _layers[static_cast<std::size_t>(index)];
    const AnimatorState& state = StateOf(index, playing);
    // Several motions without a blend parameter are alternatives, and one is drawn at random for
    // this stay in the state.
    if (state.motions.size() > 1 && state.blendXIndex < 0)
        playing.motion = Application::Current().GetRandom().Range(0, static_cast<int>(state.motions.size()));
    if (_startsAnywhere && playing.time == 0 && IsLooping(state))
    {
        constexpr double golden = 0.618034; // keeps any number of neighbours apart
        // Turns 1, 2 and 3 start at 0.618, 0.236 and 0.854 of a play. A start time other than 0 is
        // left as it was asked for.
        playing.time = std::fmod(_turn * golden, 1);
    }
    if (layer.current.state < 0)
    {
        layer.current = playing;
        Tell(&StateMachineBehaviour::OnStateEnter, index, layer.current);
        return;
    }
    // An instant change also passes through `next`, so the new state's entry is told before the
    // old state's exit in either case.
    layer.next = playing;
    layer.fade = fade;
    layer.faded = 0;
    const int starts = _starts;
    Tell(&StateMachineBehaviour::OnStateEnter, index, layer.next);
    if (starts == _starts && fade < timeTolerance)
        EndTransition(index);
}

void Animator::EndTransition(int index)
{
    Layer& layer = _layers[static_cast<std::size_t>(index)];
    // The next state moves up with the time it has already played, and `next` is emptied. Both
    // happen before the behaviours are told, so they see the finished change.
    const Playing old = std::exchange(layer.current, std::exchange(layer.next, {}));
    Tell(&StateMachineBehaviour::OnStateExit, index, old);
}

void Animator::Tell(Callback callback, int layer, const Playing& playing)
{
    if (playing.state < 0 || _behaviours.empty())
        return;
    const int starts = _starts;
    // Taken before the calls, because `playing` may refer to a layer that a behaviour causes to be
    // rebuilt.
    const int state = playing.state;
    const AnimatorStateInfo info = InfoOf(layer, playing);
    for (std::size_t i = 0; i < _behaviours.size() && starts == _starts; ++i)
        if (_behaviours[i].layer == layer && _behaviours[i].state == state)
            SceneManager::Guard(
                *this, "A state behaviour", [&] { (*_behaviours[i].behaviour.*callback)(*this, info, layer); });
}

std::unique_ptr<StateMachineBehaviour> Animator::Copy(const StateMachineBehaviour& behaviour)
{
    std::unique_ptr<Object> made = Types::Of(behaviour).make();
    // The cast holds because the object was made from the type of the behaviour itself.
    std::unique_ptr<StateMachineBehaviour> copy(static_cast<StateMachineBehaviour*>(made.release()));
    CopySettings(behaviour, *copy);
    return copy;
}

AnimationClip* Animator::ClipOf(const AnimatorMotion& motion) const
{
    if (_override)
        for (const AnimatorOverride::Exchange& exchange : _override->clips)
            if (exchange.original == motion.clip)
                return exchange.clip.Get();
    return motion.clip.Get();
}

bool Animator::IsAdditive(int layer) const
{
    return _controller->layers[static_cast<std::size_t>(layer)].isAdditive;
}

bool Animator::IsLooping(const AnimatorState& state) const
{
    // The first motion decides for the whole state, whichever one is playing.
    const AnimationClip* const clip = state.motions.empty() ? nullptr : ClipOf(state.motions.front());
    return clip && clip->isLooping;
}

double Animator::Mix(int index, const Playing& playing)
{
    const AnimatorState& state = StateOf(index, playing);
    _shares.clear();
    if (state.blendXIndex >= 0)
        Blend(state.motions, {Value(state.blendXIndex, 0), Value(state.blendYIndex, 0)}, _shares);
    else
        for (std::size_t i = 0; i < state.motions.size(); ++i)
            _shares.push_back(static_cast<int>(i) == playing.motion ? 1.0f : 0.0f);
    // Blended clips share one play, whose length lies between theirs: clips of 1 and 2 seconds
    // with shares 0.25 and 0.75 give 1.75 seconds.
    double length = 0;
    for (std::size_t i = 0; i < _shares.size(); ++i)
        if (const AnimationClip* const clip = _shares[i] > 0 ? ClipOf(state.motions[i]) : nullptr)
            length += static_cast<double>(_shares[i]) * clip->length;
    return length > 0 ? std::max(length, 1e-3) : 1; // a state without a clip takes a second
}

double Animator::PlaysPerSecond(int index, const Playing& playing)
{
    const AnimatorState& state = StateOf(index, playing);
    const double plays = static_cast<double>(state.speed) * Value(state.speedIndex, 1) / Mix(index, playing);
    if (!state.keepsStep || _progress == Vector2())
        return plays;
    Vector2 step(0, 0); // of one play, measured like the progress
    for (std::size_t i = 0; i < _shares.size(); ++i)
        if (const AnimationClip* const clip = _shares[i] > 0 ? ClipOf(state.motions[i]) : nullptr)
            step += _shares[i] *
                    Vector2(clip->Gain(clip->rootZ, 0, 1), glm::radians(clip->Gain(clip->rootTurn, 0, 1)) * FootRadius);
    const float square = glm::dot(step, step);
    // Chooses the speed at which the clips' own root motion fits the given progress best: with 1.5
    // ahead per play and a progress of 3, that is 3 * 1.5 / 2.25 = 2 plays per second. Opposite
    // progress stops the clip rather than reversing it, and clips without root motion keep the
    // usual speed.
    return square > 0 ? std::max(glm::dot(_progress, step) / square, 0.0f) : plays;
}

void Animator::Pass(int index, Playing& playing, double seconds, float weight)
{
    if (playing.state < 0 || seconds == 0)
        return;
    const AnimatorState& state = StateOf(index, playing);
    const double from = playing.time;
    // PlaysPerSecond also fills _shares for the lines below. If the time stands still, isStart
    // remains set, and events at the very start are called once it moves.
    const double to = playing.time += seconds * PlaysPerSecond(index, playing);
    if (from == to || _shares.empty())
        return;
    const auto strongest = static_cast<std::size_t>(std::max_element(_shares.begin(), _shares.end()) - _shares.begin());
    for (std::size_t i = 0; i < _shares.size(); ++i)
        if (AnimationClip* const clip = _shares[i] > 0 ? ClipOf(state.motions[i]) : nullptr)
        {
            // Only the strongest motion calls its events, so that a blend of two walks doesn't
            // make every footstep twice. Of equal ones, the first counts.
            if (i == strongest)
                _events.Add(*clip, from, to, playing.isStart);
            if (index > 0 || (OnAnimatorMove.IsEmpty() && !_appliesRootMotion)) // only the first layer moves the figure
                continue;
            const float share = _shares[i] * weight;
            _deltaPosition += Vector3(
                                  clip->Gain(clip->rootX, from, to), clip->Gain(clip->rootY, from, to),
                                  clip->Gain(clip->rootZ, from, to)) *
                              share;
            _deltaTurn += clip->Gain(clip->rootTurn, from, to) * share;
        }
    playing.isStart = false;
}

void Animator::Write(int index, const Playing& playing, float weight)
{
    if (playing.state < 0 || weight <= 0)
        return;
    const int starts = _starts;
    const double time = playing.time;
    const AnimatorState& state = StateOf(index, playing);
    if (state.motions.empty())
        return;
    // Called for the shares alone, which other states have overwritten since this one was stepped.
    Mix(index, playing);
    float sum = 0; // each clip moves the fields part of the way from what the clips before it wrote
    for (std::size_t i = 0; i < _shares.size() && starts == _starts; ++i)
        if (AnimationClip* const clip = _shares[i] > 0 ? ClipOf(state.motions[i]) : nullptr;
            clip && !clip->curves.empty())
        {
            // At weight 1, shares of 0.5, 0.25 and 0.25 are written with 1, 1/3 and 1/4, which
            // leaves each clip exactly its share. Additive clips don't cover each other and take
            // their shares directly.
            sum += _shares[i];
            if (IsAdditive(index))
                Bound(*clip).Add(clip->MomentAt(time), weight * _shares[i]);
            else
                Bound(*clip).Write(clip->MomentAt(time), weight * _shares[i] / sum);
        }
}

BoundClip& Animator::Bound(AnimationClip& clip)
{
    for (const auto& bound : _bound)
        if (bound->Clip().Get() == &clip)
            return *bound;
    // A clip is bound when it is first written and then reused, so its objects aren't searched for
    // in every frame.
    return *_bound.emplace_back(std::make_unique<BoundClip>(GetGameObject(), clip));
}
