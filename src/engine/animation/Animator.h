#pragma once

#include "engine/animation/AnimatedComponent.h"
#include "engine/animation/AnimatorController.h"

// What a layer plays, as it stood after the last step.
struct AnimatorStateInfo
{
    std::int32_t hash = 0; // 0 before the first step
    std::int32_t fullHash = 0;
    std::int32_t tagHash = 0;
    float normalizedTime = 0; // whole plays, and the share of the present one
    float length = 0;         // seconds that a play takes at the present speed
    bool isLooping = false;

    bool IsName(const AnimatorId& id) const { return id.hash == hash || id.hash == fullHash; } // "State", "Layer.State"
    bool IsTag(const AnimatorId& id) const { return id.hash == tagHash; }
};

// Plays the clips of a controller's states on its object. One step a frame, whose order is
//  1. for each layer: a transition that is due begins and its new state is entered; time passes; at the transition's
//  end
//     the old state is exited. A long frame repeats this for all that falls into it, each at its moment. While one
//     transition runs no other begins, except by Play and CrossFade. Those from any state come before the state's own.
//  2. OnStateUpdate of the states that play;
//  3. the clips' fields are written, then OnAnimatorMove tells root motion;
//  4. the events that the clips passed are called, in their order; of a blend, only its strongest clip has events.
// A figure far from the camera may move its joints less often; all else happens in each frame.
// Deactivating its object sets everything back to the start without exits, unless the state is to be kept; what is set
// while it is inactive holds from its next activation.
class Animator : public AnimatedComponent
{
public:
    static std::int32_t StringToHash(std::string_view name) { return AnimatorId(name).hash; }

    void SetController(Ref<AnimatorController> controller); // starts anew
    void SetController(Ref<AnimatorOverride> controller);

    // An unknown parameter reads 0, and is logged once.
    void SetFloat(const AnimatorId& id, float value);
    // Nears the value so that a hundredth of the way is left after dampTime.
    void SetFloat(const AnimatorId& id, float value, float dampTime, float deltaTime);
    float GetFloat(const AnimatorId& id);
    void SetBool(const AnimatorId& id, bool value) { SetFloat(id, value); }
    bool GetBool(const AnimatorId& id) { return GetFloat(id) != 0; }
    void SetTrigger(const AnimatorId& id) { SetFloat(id, 1); } // set until a transition uses it
    void ResetTrigger(const AnimatorId& id) { SetFloat(id, 0); }

    int LayerCount();
    int GetLayerIndex(std::string_view name); // -1 if there is none
    float GetLayerWeight(int layer);
    void SetLayerWeight(int layer, float weight); // kept as it is given, used within 0..1

    // Starts a state in the next step, also one that plays already. Without a layer: the first that has the state.
    void Play(const AnimatorId& state, int layer = -1, float normalizedTime = 0);
    void CrossFade(const AnimatorId& state, float seconds, int layer = -1, float normalizedTime = 0);
    bool IsInTransition(int layer = 0);
    AnimatorStateInfo GetCurrentState(int layer = 0);
    AnimatorStateInfo GetNextState(int layer = 0); // the one a transition leads to
    template <class T>
    Ref<T> GetBehaviour()
    {
        EnsureReady();
        for (const Behaviour& entry : _behaviours)
            if (auto* const found = dynamic_cast<T*>(entry.behaviour.get()))
                return found;
        return {};
    }

    // A step now, on top of those that come by themselves.
    void Evaluate(float seconds = 0) { Advance(seconds); }

    // Root motion of the last step, in the world. With a listener it is only told, else applied if so set.
    Event<> OnAnimatorMove;
    const Vector3& DeltaPosition() const { return _deltaPosition; }
    Quaternion DeltaRotation() const;
    const Vector3& Velocity() const { return _velocity; }
    void SetAppliesRootMotion(bool isApplied) { _appliesRootMotion = isApplied; }
    void SetKeepsState(bool isKept) { _keepsState = isKept; }

    void OnDisable() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

protected:
    void Advance(float seconds) override;

private:
    struct Playing
    {
        int state = -1;
        int motion = 0;  // the one drawn
        double time = 0; // in plays
        bool isStart = true;
    };
    struct Layer
    {
        Playing current;
        Playing next; // of a transition
        float weight = 1;
        double fade = 0; // seconds of the transition
        double faded = 0;
        Playing wanted; // by Play
        double wantedFade = 0;
    };
    struct Behaviour
    {
        int layer;
        int state;
        std::unique_ptr<StateMachineBehaviour> behaviour;
    };
    using Callback = void (StateMachineBehaviour::*)(Animator&, const AnimatorStateInfo&, int);

    void SetTriggerByName(std::string name) { SetTrigger(name); }
    void ResetTriggerByName(std::string name) { ResetTrigger(name); }
    void PlayByName(std::string state) { Play(state); }
    static std::unique_ptr<StateMachineBehaviour> Copy(const StateMachineBehaviour& behaviour);
    bool EnsureReady(); // false without a controller
    bool IsPoseDue() const;
    void Restart();
    float* Find(const AnimatorId& id);
    float Value(int parameter, float otherwise) const;
    const AnimatorState& StateOf(int layer, const Playing& playing) const;
    AnimatorStateInfo InfoOf(int layer, const Playing& playing);
    void Tell(Callback callback, int layer, const Playing& playing);

    void Step(int layer, double seconds);
    const AnimatorTransition* FindDue(int layer) const;
    bool Holds(const AnimatorTransition& transition) const;
    double SecondsToExit(int layer);
    void Begin(int layer, Playing playing, double fade);
    void EndTransition(int layer);
    void Pass(int layer, Playing& playing, double seconds, float weight);
    void Write(int layer, const Playing& playing, float weight);

    // The clips of a state with their shares in _shares, and the length of a play.
    double Mix(int layer, const Playing& playing);
    double PlaysPerSecond(int layer, const Playing& playing);
    bool IsLooping(const AnimatorState& state) const;
    AnimationClip* ClipOf(const AnimatorMotion& motion) const;
    BoundClip& Bound(AnimationClip& clip);

    Ref<AnimatorController> _controller;
    Ref<AnimatorOverride> _override;
    bool _appliesRootMotion = false;
    bool _keepsState = false;
    float _posesEachFrameWithin = 0; // metres from the camera; 0: anywhere
    static inline unsigned _made = 0;
    const unsigned _turn = _made++; // so that far figures don't all pose in the same frame

    bool _isReady = false;
    int _starts = 0;            // grows by each Restart, so that a step knows when a callback did one
    std::vector<float> _values; // of the parameters
    std::vector<Layer> _layers;
    std::vector<Behaviour> _behaviours;
    std::vector<float> _shares;
    std::vector<std::unique_ptr<BoundClip>> _bound;
    std::vector<std::int32_t> _unknown;
    PassedEvents _events;
    Vector3 _deltaPosition{0, 0, 0};
    float _deltaTurn = 0;
    Vector3 _velocity{0, 0, 0};
};
