#pragma once

#include "engine/animation/AnimationClip.h"

class Animator;
struct AnimatorStateInfo;

// How callers name a state or parameter: by its name, or by the number that Animator::StringToHash gives for it.
struct AnimatorId
{
    AnimatorId(std::string_view name);
    AnimatorId(const std::string& name) : AnimatorId(std::string_view(name)) {}
    AnimatorId(const char* name) : AnimatorId(std::string_view(name)) {}
    AnimatorId(std::int32_t hash) : hash(hash) {}

    std::int32_t hash;
    std::string_view name; // empty when only the number is known
    friend bool operator==(const AnimatorId& a, const AnimatorId& b) { return a.hash == b.hash; }
};

// Code that a designer attaches to a state. Each animator has its own copies.
class StateMachineBehaviour : public Object
{
public:
    virtual void OnStateEnter(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
    virtual void OnStateUpdate(Animator&, const AnimatorStateInfo&, int /*layer*/) {
    } // each frame, after its time passed
    virtual void OnStateExit(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
    virtual void Describe(Fields&) {}
};

struct AnimatorParameter
{
    NAMED_ENUM_IN_CLASS(Kind, Float, Int, Bool, Trigger)

    std::string name;
    Kind kind = Kind::Float;
    float value = 0; // at the start; 1 is true
    std::int32_t hash = 0;

    void Describe(Fields& fields);
};

struct AnimatorCondition
{
    NAMED_ENUM_IN_CLASS(Test, Is, IsNot, Greater, Less, Equals, NotEquals)

    std::string parameter;
    Test test = Test::Is;
    float value = 0;
    int index = -1; // of the parameter

    void Describe(Fields& fields);
};

struct AnimatorTransition
{
    std::string to;
    std::vector<AnimatorCondition> conditions; // all must hold
    // In plays of the state to be left; -1 = at any time. Up to 1, a looping state can be left there in each play.
    float exitTime = -1;
    float duration = 0;      // seconds in which both states play
    float offset = 0;        // in plays: where the new state begins
    bool isToItself = false; // whether a transition from any state may restart the state it leads to
    int target = -1;         // index of the state

    void Describe(Fields& fields);
};

struct AnimatorMotion
{
    Ref<AnimationClip> clip;
    Vector2 place{0, 0}; // where the clip lies in a blend

    void Describe(Fields& fields);
};

struct AnimatorState
{
    std::string name;
    // One clip; or several, of which each start of the state plays a random one; or, with a blend parameter, all at
    // once, weighted by how near their place is to the parameters' values. Without any, the layers below show through.
    std::vector<AnimatorMotion> motions;
    std::string blendX, blendY;
    float speed = 1;
    std::string speedParameter; // multiplies the speed
    // Plays as fast as its clips' root curves must go to keep up with Animator::SetProgress, so that feet stay where
    // they are set down.
    bool keepsStep = false;
    std::string tag;
    std::vector<AnimatorTransition> transitions;
    std::vector<std::unique_ptr<StateMachineBehaviour>> behaviours;

    std::int32_t hash = 0;
    std::int32_t fullHash = 0; // of "Layer.State"
    int blendXIndex = -1;
    int blendYIndex = -1;
    int speedIndex = -1;

    void Describe(Fields& fields);
};

struct AnimatorLayer
{
    std::string name;
    float weight = 1;
    // Moves and turns joints on from where the layers below put them, instead of to a place of its own.
    bool isAdditive = false;
    std::vector<AnimatorState> states; // the layer starts in the first
    std::vector<AnimatorTransition> fromAnyState;

    void Describe(Fields& fields);
};

// The states that an animator can be in, and the transitions between them.
class AnimatorController : public Asset
{
public:
    std::vector<AnimatorParameter> parameters;
    std::vector<AnimatorLayer> layers;

    void Describe(Fields& fields) override;
    // Looks up the names that it contains; once, before an animator runs it. Mistakes are logged.
    void Prepare();
    int FindParameter(std::string_view name) const; // -1 if there is none

private:
    void Prepare(AnimatorTransition& transition, const AnimatorLayer& layer);
    int Need(const std::string& parameter) const;
    bool _isPrepared = false;
};

// A controller with some of its clips replaced by others.
class AnimatorOverride : public Asset
{
public:
    struct Exchange
    {
        Ref<AnimationClip> original;
        Ref<AnimationClip> clip;

        void Describe(Fields& fields);
    };
    Ref<AnimatorController> controller;
    std::vector<Exchange> clips;

    void Describe(Fields& fields) override;
};
