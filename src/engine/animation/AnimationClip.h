#pragma once

#include "engine/math/Curve.h"
#include "engine/scene/Asset.h"

// A call that a clip makes at one of its moments: a method that components of the animated object list in Methods.
struct ClipEvent
{
    float time = 0; // seconds; times beyond the clip's end count as its end
    std::string method;
    Constant value;

    void Describe(Fields& fields);
};

// How one number of a component changes over a clip.
struct ClipCurve
{
    std::string path;      // of the object below the animated one, "Arm/Hand"; empty for the animated object itself
    std::string component; // its class, "Transform"; or "GameObject" with the field "active"
    std::string field;     // as the component describes it, "position.x"; bools are on above 0.5. A rotation's angles
                           // without a curve are 0, once another one has a curve
    Curve curve;
};

// A recorded movement: it writes fields of components, calls methods at given moments, and says how far it carries a
// figure.
class AnimationClip : public Asset
{
public:
    float length = 1; // seconds
    bool isLooping = false;
    std::vector<ClipEvent> events;
    std::vector<ClipCurve> curves;
    // Where the figure is, in its own space, and how many degrees it has turned about up.
    Curve rootX, rootY, rootZ, rootTurn;

    void Describe(Fields& fields) override;

    // The second of the clip after this many plays: 1.5 is its middle again, or its end if it doesn't loop.
    float MomentAt(double plays) const;
    // How much a root curve gains between two times, which are given in plays.
    float Gain(const Curve& curve, double from, double to) const;
};

// Events that a clip passed, kept until the frame's pose is written and then called in the order they were passed.
class PassedEvents
{
public:
    // Adds all events in (from, to], measured in plays of the clip; if it has only just begun to play, those at `from`
    // too. Clips can also play backwards.
    void Add(AnimationClip& clip, double from, double to, bool isStart);
    // Calls every component of the object that has the method. An error is logged and ends that call only. Once the
    // player is no longer active and enabled, the remaining events are dropped.
    void Call(const Component& player, GameObject& object);

private:
    struct Passed
    {
        Ref<AnimationClip> clip;
        std::size_t event;
    };
    std::vector<Passed> _passed;
    std::vector<Passed> _calling;
    std::vector<Ref<Component>> _receivers;
};

// A clip and the components that it moves under one object.
class BoundClip
{
public:
    BoundClip(GameObject& root, AnimationClip& clip);
    const Ref<AnimationClip>& Clip() const { return _clip; }
    // Writes the clip's fields as they are at this second. A weight below 1 moves them only part of the way there.
    void Write(float seconds, float weight = 1);
    // Moves and turns joints by what the clip holds for them at this second; other fields are left alone.
    void Add(float seconds, float weight = 1);

private:
    struct Target
    {
        Ref<Object> object; // a component or GameObject
        std::vector<std::size_t> curves;
        std::vector<int> partsOfPose; // for a Transform: which of its numbers each curve moves
    };
    Ref<Object> Find(const ClipCurve& curve) const;
    void Bind();
    void WritePose(Transform& transform, const Target& target, float seconds, float weight) const;

    Ref<GameObject> _root;
    Ref<AnimationClip> _clip;
    std::vector<Target> _targets;
    bool _isChecked = false; // whether all fields are there
};
