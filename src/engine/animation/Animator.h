#pragma once

#include "engine/animation/AnimatedComponent.h"
#include "engine/animation/AnimatorController.h"

// The state that a layer plays, as of the last step.
struct AnimatorStateInfo
{
    std::int32_t hash = 0; // 0 before the first step
    std::int32_t fullHash = 0;
    std::int32_t tagHash = 0;
    float normalizedTime = 0; // whole plays, plus the share of the current one
    float length = 0;         // seconds that a play takes at the current speed
    bool isLooping = false;

    bool IsName(const AnimatorId& id) const { return id.hash == hash || id.hash == fullHash; } // "State", "Layer.State"
    bool IsTag(const AnimatorId& id) const { return id.hash == tagHash; }
};

// Plays the clips of a controller's states on its object. Each frame makes one step, in this order:
//  1. For each layer, a transition that is due begins and its new state is entered; time passes; the old state is
//     exited at the transition's end. A long frame repeats this for each transition that falls into it. While one
//     transition runs, only Play and CrossFade begin another. Those from any state come before the state's own.
//  2. The playing states get OnStateUpdate.
//  3. The clips' fields are written, then OnAnimatorMove reports root motion.
//  4. The events that the clips passed are called, in their order; in a blend, only the strongest clip has events.
// A figure far from the camera may move its joints less often; everything else happens in each frame.
//
// With `startsAnywhere`, looping states begin at a moment of the animator's own, so that neighbours don't move in step.
//
// Deactivating its object resets everything without exiting any state, unless the state is to be kept. Changes made
// while the object is inactive apply from its next activation.
class Animator : public AnimatedComponent
{
public:
    static std::int32_t StringToHash(std::string_view name) { return AnimatorId(name).hash; }

    void SetController(Ref<AnimatorController> controller); // starts from the beginning
    void SetController(Ref<AnimatorOverride> controller);

    // An unknown parameter reads 0, and is logged once.
    void SetFloat(const AnimatorId& id, float value);
    // Moves the value towards its target so that a hundredth of the way is left after dampTime.
    void SetFloat(const AnimatorId& id, float value, float dampTime, float deltaTime);
    float GetFloat(const AnimatorId& id);
    void SetBool(const AnimatorId& id, bool value) { SetFloat(id, value); }
    bool GetBool(const AnimatorId& id) { return GetFloat(id) != 0; }
    void SetTrigger(const AnimatorId& id) { SetFloat(id, 1); } // set until a transition uses it
    void ResetTrigger(const AnimatorId& id) { SetFloat(id, 0); }

    // How the figure gets on, in its own measure: metres a second ahead, and degrees a second to the right. States with
    // `keepsStep` play as fast as that.
    void SetProgress(float ahead, float turn);
    static constexpr float FootRadius = 0.3f; // metres from a figure's middle to its feet

    int LayerCount();
    int GetLayerIndex(std::string_view name); // -1 if there is none
    float GetLayerWeight(int layer);
    void SetLayerWeight(int layer, float weight); // stored as given, clamped to 0..1 when used

    // Starts a state in the next step, even if it already plays. Without a layer: in the first that has the state.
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

    // Makes an extra step at once.
    void Evaluate(float seconds = 0) { Advance(seconds); }

    // Root motion of the last step, in the world. With a listener it is only reported, else it is applied if so set.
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
        Playing next; // the state that a transition leads to
        float weight = 1;
        double fade = 0; // seconds of the transition
        double faded = 0;
        Playing wanted; // the state that Play or CrossFade asked for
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

    // Puts the share of each of the state's clips into _shares, and returns the length of a play in seconds.
    double Mix(int layer, const Playing& playing);
    double PlaysPerSecond(int layer, const Playing& playing);
    bool IsAdditive(int layer) const;
    bool IsLooping(const AnimatorState& state) const;
    AnimationClip* ClipOf(const AnimatorMotion& motion) const;
    BoundClip& Bound(AnimationClip& clip);

    Ref<AnimatorController> _controller;
    Ref<AnimatorOverride> _override;
    bool _appliesRootMotion = false;
    bool _keepsState = false;
    bool _startsAnywhere = false;
    float _posesEachFrameWithin = 0; // metres from the camera; 0: anywhere
    static inline unsigned _made = 0;
    const unsigned _turn = _made++; // spreads the poses of far figures over the frames

    bool _isReady = false;
    int _starts = 0;            // grows with each Restart, so that a step notices when a callback caused one
    std::vector<float> _values; // of the parameters
    Vector2 _progress{0, 0};    // metres a second: ahead, and of a foot round the figure's middle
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
