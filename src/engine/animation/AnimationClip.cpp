/*
 * Applies recorded movements to objects. Binding a clip looks up the object and component that
 * each curve names and groups the curves by what they move; every write then evaluates them at one
 * second and blends the results into the current values. Transforms take a short way of their own,
 * while other components are led through Describe with a visitor that sets the numbers. Events run
 * beside this: a stretch of time first collects the ones it passes, and a later call hands them to
 * the object's components.
 */
#include "engine/animation/AnimationClip.h"

#include "engine/animation/TimeTolerance.h"
#include "engine/log/Log.h"
#include "engine/math/Math.h"
#include "engine/object/Table.h"

REGISTER_TYPE(AnimationClip)

namespace
{
// At least a millisecond, because PassedEvents::Add divides by the length and steps from play to
// play with it; at length 0 its loop could run without end.
float LengthOf(const AnimationClip& clip)
{
    return std::max(clip.length, 1e-3f);
}
} // namespace

void ClipEvent::Describe(Fields& fields)
{
    fields("time", time);
    fields("method", method);
    fields("value", value);
}

// In files, curves are grouped by object, then by field. Fields of a Transform need no component:
//     {"Arm/Hand": {"rotation.x": [[0, 0], [1, 90]], "Light.color.r": 1}, ".": {"CanvasGroup.alpha": …}}
static void DescribeCurves(Fields& fields, std::vector<ClipCurve>& curves)
{
    Dictionary<std::string, Dictionary<std::string, Curve>> objects;
    for (const ClipCurve& curve : curves)
    {
        const std::string path = curve.path.empty() ? "." : curve.path;
        auto* object = objects.Find(path);
        if (!object)
            object = &objects.entries.emplace_back(path, Dictionary<std::string, Curve>()).second;
        object->entries.emplace_back(
            curve.component == "Transform" ? curve.field : curve.component + "." + curve.field, curve.curve);
    }
    fields("curves", objects);
    if (!fields.IsReading())
        return;
    curves.clear();
    for (auto& [path, object] : objects)
        for (auto& [field, curve] : object)
        {
            // A capital marks a component's name: "Light.color.r" becomes the component "Light"
            // with the field "color.r", while "rotation.x" stays whole and goes to "Transform".
            // The cast is needed because isupper is undefined for negative chars.
            const bool hasComponent = std::isupper(static_cast<unsigned char>(field[0]));
            const std::size_t dot = hasComponent ? field.find('.') : 0;
            curves.push_back(
                {path == "." ? "" : path, hasComponent ? field.substr(0, dot) : "Transform",
                 hasComponent && dot != field.npos ? field.substr(dot + 1) : field, curve});
        }
}

void AnimationClip::Describe(Fields& fields)
{
    fields("length", length);
    fields("isLooping", isLooping);
    fields("events", events);
    DescribeCurves(fields, curves);
    fields("rootX", rootX);
    fields("rootY", rootY);
    fields("rootZ", rootZ);
    fields("rootTurn", rootTurn);
}

float AnimationClip::MomentAt(double plays) const
{
    // At 2.25 plays, a clip of 2 seconds is at 0.5 seconds if it loops and at 2 if it doesn't.
    // Floor also serves times before 0: -0.25 gives a share of 0.75. A whole number of plays gives
    // the start of a looping clip, not its end.
    const double share = isLooping ? plays - std::floor(plays) : std::clamp(plays, 0.0, 1.0);
    return static_cast<float>(share) * length;
}

float AnimationClip::Gain(const Curve& curve, double from, double to) const
{
    if (curve.Keys().empty())
        return 0;
    float gain = curve.Evaluate(MomentAt(to)) - curve.Evaluate(MomentAt(from));
    // A looping curve jumps back whenever a play ends, so a whole play's gain is added for each
    // end crossed. For a root that moves evenly from 0 to 2, going from 0.75 to 1.25 plays gives
    // 0.5 - 1.5 + 1 * 2 = 1. Backwards the count of ends is negative.
    if (isLooping)
        gain += static_cast<float>(std::floor(to) - std::floor(from)) * (curve.Evaluate(length) - curve.Evaluate(0));
    return gain;
}

void PassedEvents::Add(AnimationClip& clip, double from, double to, bool isStart)
{
    if (clip.events.empty() || from == to)
        return;
    const double length = LengthOf(clip);
    // Both bounds shift the same way, up when playing forwards and down when playing backwards, so
    // that successive stretches meet without gap or overlap: an event within the tolerance of `to`
    // is taken now and left out when that moment is the next `from`. At the start, the bound at
    // `from` shifts outwards instead, which lets in an event right there.
    const bool isForward = to > from;
    // In seconds since the first play began.
    const double low = std::min(from, to) * length + (isForward && !isStart ? timeTolerance : -timeTolerance);
    const double high = std::max(from, to) * length + (isForward || isStart ? timeTolerance : -timeTolerance);
    const auto first = _passed.size();
    const auto add = [&](double start)
    {
        const auto begin = _passed.size();
        for (std::size_t i = 0; i < clip.events.size(); ++i)
        {
            const double time = start + std::clamp<double>(clip.events[i].time, 0, length);
            if (time > low && time <= high)
                _passed.push_back({clip, i});
        }
        // Events may be listed in any order. Those of one play are sorted by time, and equal times
        // keep the order of the list.
        std::stable_sort(
            _passed.begin() + static_cast<std::ptrdiff_t>(begin), _passed.end(),
            [&](const Passed& a, const Passed& b) { return clip.events[a.event].time < clip.events[b.event].time; });
    };
    if (clip.isLooping)
    {
        // The end of one play is the start of the next, so the previous play counts too, unless there was none.
        const double begin = isForward && isStart ? std::floor(from + timeTolerance) : std::floor(low / length) - 1;
        // Going from 0.9 to 1.1 plays of a 2 second clip covers 1.8 to 2.2 seconds and begins at
        // play -1. Play 0 yields an event at 1.9, play 1 yields one at 0.1, which falls on 2.1.
        // Starting forwards at 0 begins with play 0, so an event at the clip's end isn't called at
        // once.
        for (double play = begin; play * length <= high; ++play)
            add(play * length);
    }
    else
        add(0);
    if (!isForward)
        std::reverse(_passed.begin() + static_cast<std::ptrdiff_t>(first), _passed.end());
}

void PassedEvents::Call(const Component& player, GameObject& object)
{
    if (_passed.empty() || !_calling.empty()) // called by one of its own events: the outer call goes on with the rest
        return;
    while (!_passed.empty())
    {
        // Leaves _passed empty for events that the called methods may add. They don't disturb the
        // loop over _calling and get their turn in the next round.
        std::swap(_passed, _calling);
        for (const Passed& passed : _calling)
        {
            if (!player.IsAlive() || !player.IsActiveAndEnabled())
                break;
            if (!passed.clip)
                continue;
            // A copy, since the called methods may change the clip while the name and value are
            // still needed.
            const ClipEvent event = passed.clip->events[passed.event];
            // Receivers are collected before the first call, because a method may add or remove
            // components of the object.
            _receivers.clear();
            for (const auto& component : object.Components())
                if (component->IsAlive() && Types::Of(*component).methods.Find(event.method))
                    _receivers.emplace_back(component.get());
            if (_receivers.empty())
                Log::Error(
                    "The clip \"" + passed.clip->Name() + "\" calls \"" + event.method +
                    "\", which no component of \"" + object.Name() + "\" has");
            for (const Ref<Component>& receiver : _receivers)
                if (receiver)
                    SceneManager::Guard(
                        *receiver, event.method.c_str(),
                        [&] { (*Types::Of(*receiver).methods.Find(event.method))(*receiver, event.value); });
        }
        _calling.clear();
        // The break above leaves just the inner loop. Clearing here also drops events added
        // meanwhile and so ends the outer one.
        if (!player.IsAlive() || !player.IsActiveAndEnabled())
            _passed.clear();
    }
}

namespace
{
// Goes through a component's data and sets the numbers that curves name.
class CurveWriter : public Fields
{
public:
    CurveWriter(const AnimationClip& clip, std::span<const std::size_t> curves, float seconds, float weight)
        : _clip(clip),
          _curves(curves),
          _seconds(seconds),
          _weight(weight)
    {
    }
    bool IsReading() const override { return true; }
    std::size_t Written() const { return _written; }
    void Fail(const std::string& what) override { throw std::runtime_error(what); }

protected:
    void Value(const char* name, float& value) override { Set(name, 0, value); }
    void Value(const char* name, double& value) override
    {
        // Written back only on a match, so that a number without a curve keeps the precision that
        // a float would lose.
        auto number = static_cast<float>(value);
        if (Set(name, 0, number))
            value = number;
    }
    void Value(const char* name, bool& value) override
    {
        // Blended as 0 or 1: a bool that is off and moves towards 1 with weight 0.6 gets 0.6 and
        // turns on, with weight 0.5 it stays off.
        float number = value;
        if (Set(name, 0, number))
            value = number > 0.5f;
    }
    void Value(const char* name, std::int64_t& value, const Whole& kind) override
    {
        auto number = static_cast<float>(value);
        if (Set(name, 0, number))
            value = std::clamp(Math::Round<std::int64_t>(number), kind.min, kind.max);
    }
    void Value(const char* name, std::span<float> value, const char* letters) override
    {
        for (std::size_t i = 0; i < value.size(); ++i)
            Set(name, letters[i], value[i]);
    }
    void Value(const char*, std::uint64_t&) override {}
    void Value(const char*, std::string&) override {}
    void Value(const char*, Constant&) override {}
    bool Begin(const char* name) override
    {
        // Enters a group only if some curve's field starts with the path so far, "name." included.
        // The old length is kept for End, which must therefore follow only a Begin that returned
        // true; a refused group restores the path itself.
        const std::size_t length = _path.size();
        if (!name)
            return false;
        _path.append(name).append(".");
        for (const std::size_t i : _curves)
            if (_clip.curves[i].field.starts_with(_path))
            {
                _lengths.push_back(length);
                return true;
            }
        _path.resize(length);
        return false;
    }
    bool BeginList(const char*, std::size_t&) override { return false; }
    bool BeginMap(const char*, std::vector<std::string>&) override { return false; }
    void End() override
    {
        _path.resize(_lengths.back());
        _lengths.pop_back();
    }
    bool Reference(const char*, Ref<Object>&, TypeId) override { return false; }

private:
    bool Set(std::string_view name, char letter, float& value)
    {
        for (const std::size_t i : _curves)
        {
            const std::string_view field = _clip.curves[i].field;
            // Compares in place instead of joining strings. "color" with the letter r has length 5
            // and matches the field "color.r" of length 5 + 2. The first matching curve wins.
            const std::size_t length = _path.size() + name.size();
            if (field.size() != length + (letter ? 2 : 0) || !field.starts_with(_path) ||
                field.substr(_path.size(), name.size()) != name || (letter && field.back() != letter))
                continue;
            value = Math::Lerp(value, _clip.curves[i].curve.Evaluate(_seconds), _weight);
            ++_written;
            return true;
        }
        return false;
    }

    const AnimationClip& _clip;
    std::span<const std::size_t> _curves;
    float _seconds;
    float _weight;
    std::size_t _written = 0;
    std::string _path;
    std::vector<std::size_t> _lengths; // of the path before each Begin
};
} // namespace

namespace
{
// "position.x" is 0, "scale.z" 8; -1 if a Transform has no such field.
int PartOfPose(std::string_view field)
{
    // The order must match the array in WritePose, which splits the number again: "rotation.y" is
    // 1 * 3 + 1 = 4.
    constexpr std::string_view vectors[] = {"position.", "rotation.", "scale."};
    for (int i = 0; i < 3; ++i)
        if (const std::string_view vector = vectors[i]; field.size() == vector.size() + 1 &&
                                                        field.starts_with(vector) && field.back() >= 'x' &&
                                                        field.back() <= 'z')
            return i * 3 + field.back() - 'x';
    return -1;
}
} // namespace

BoundClip::BoundClip(GameObject& root, AnimationClip& clip) : _root(root), _clip(clip)
{
    Bind();
}

Ref<Object> BoundClip::Find(const ClipCurve& curve) const
{
    const Ref<Transform> place =
        curve.path.empty() ? Ref<Transform>(_root->GetTransform()) : _root->GetTransform().Find(curve.path);
    const TypeInfo* const type = Types::Find(std::string_view(curve.component));
    if (!place || !type)
        return {};
    GameObject& object = place->GetGameObject();
    return type->key == &TypeKey<GameObject> ? Ref<Object>(object) : object.GetComponent(*type);
}

void BoundClip::Bind()
{
    for (std::size_t i = 0; i < _clip->curves.size(); ++i)
    {
        const ClipCurve& curve = _clip->curves[i];
        const Ref<Object> object = Find(curve);
        // Curves without an object get no target, so Write doesn't look for them again, unlike for
        // an object that was found and then lost.
        if (!object)
        {
            Log::Error(
                "The clip \"" + _clip->Name() + "\" moves " + curve.component + " of \"" + curve.path + "\", which \"" +
                _root->Name() + "\" doesn't have");
            continue;
        }
        auto target =
            std::find_if(_targets.begin(), _targets.end(), [&](const Target& t) { return t.object == object; });
        if (target == _targets.end())
            target = _targets.insert(_targets.end(), {object, {}});
        // Every target has at least one curve, which Write relies on when it takes the front one.
        // The indices hold as long as the clip's list of curves stays unchanged.
        target->curves.push_back(i);
        if (dynamic_cast<Transform*>(object.Get()))
            target->partsOfPose.push_back(PartOfPose(curve.field));
    }
    // One unknown field sends the whole Transform through Describe. Afterwards, a filled
    // partsOfPose means a Transform with a valid part for each curve, which WritePose and Add need
    // for their casts and indices.
    for (Target& target : _targets)
        if (std::ranges::find(target.partsOfPose, -1) != target.partsOfPose.end())
            target.partsOfPose.clear(); // Write() reports the unknown field
}

namespace
{
// Part of the way from one rotation to another. Near ones need no angles for that.
Quaternion Between(const Quaternion& from, const Quaternion& to, float share)
{
    constexpr float near = 0.95f; // 36 degrees
    // The dot product is the cosine of half the angle between the rotations. A quaternion and its
    // negative are the same rotation, so a negative cosine flips the sign of `to` below and the
    // blend takes the short way.
    const float cosine = glm::dot(from, to);
    if (std::abs(cosine) < near)
        return Math::Slerp(from, to, share);
    return glm::normalize(from * (1 - share) + to * (cosine < 0 ? -share : share));
}
} // namespace

// Clips mostly move joints, so Transforms skip the general way through Describe.
void BoundClip::WritePose(Transform& transform, const Target& target, float seconds, float weight) const
{
    std::array<Vector3, 3> pose{transform.LocalPosition(), Vector3(), transform.LocalScale()};
    std::array<bool, 3> isMoved{};
    for (std::size_t i = 0; i < target.curves.size(); ++i)
    {
        const int part = target.partsOfPose[i];
        const auto vector = static_cast<std::size_t>(part / 3);
        float& value = pose[vector][part % 3];
        const float wanted = _clip->curves[target.curves[i]].curve.Evaluate(seconds);
        // Angles are taken in full, as the weight is applied to the finished rotation below. Part
        // 7 is vector 2, number 1: the scale's y.
        value = vector == 1 ? wanted : Math::Lerp(value, wanted, weight);
        isMoved[vector] = true;
    }
    if (isMoved[0])
        transform.SetLocalPosition(pose[0]);
    if (isMoved[1]) // as a whole: blending single angles may turn the wrong way round
    {
        const Quaternion wanted = Math::FromEuler(pose[1]);
        transform.SetLocalRotation(weight < 1 ? Between(transform.LocalRotation(), wanted, weight) : wanted);
    }
    if (isMoved[2])
        transform.SetLocalScale(pose[2]);
}

void BoundClip::Add(float seconds, float weight)
{
    if (!_clip || !_root || weight <= 0)
        return;
    for (const Target& target : _targets)
    {
        if (!target.object || target.partsOfPose.empty())
            continue;
        std::array<Vector3, 3> change{};
        // The weight scales the angles themselves: 30 degrees at weight 0.5 turn the joint by 15.
        // Scale curves have no effect here.
        for (std::size_t i = 0; i < target.curves.size(); ++i)
            change[static_cast<std::size_t>(target.partsOfPose[i] / 3)][target.partsOfPose[i] % 3] =
                _clip->curves[target.curves[i]].curve.Evaluate(seconds) * weight;
        auto& joint = static_cast<Transform&>(*target.object);
        if (change[0] != Vector3())
            joint.SetLocalPosition(joint.LocalPosition() + change[0]);
        if (change[1] != Vector3())
            joint.SetLocalRotation(joint.LocalRotation() * Math::FromEuler(change[1]));
    }
}

void BoundClip::Write(float seconds, float weight)
{
    if (!_clip || !_root || weight <= 0)
        return;
    for (Target& target : _targets)
    {
        // Any curve of the target would do, since they all name the same object.
        if (!target.object)
            target.object = Find(_clip->curves[target.curves.front()]); // the component may have been replaced
        if (!target.object)
            continue;
        if (!target.partsOfPose.empty())
            WritePose(static_cast<Transform&>(*target.object), target, seconds, weight);
        else if (auto* const component = dynamic_cast<Component*>(target.object.Get()))
        {
            // Each component is described once per write, however many of its fields have curves.
            CurveWriter writer(*_clip, target.curves, seconds, weight);
            component->Describe(writer);
            if (!_isChecked && writer.Written() < target.curves.size())
                Log::Error(
                    "The clip \"" + _clip->Name() + "\" moves a field that " +
                    _clip->curves[target.curves.front()].component + " of \"" + component->Name() + "\" doesn't have");
        }
        else if (weight > 0.5f)
            static_cast<GameObject&>(*target.object)
                .SetActive(_clip->curves[target.curves.front()].curve.Evaluate(seconds) > 0.5f);
    }
    // The check for unknown fields is done in the first write only, so that an error isn't logged
    // again each frame.
    _isChecked = true;
}
