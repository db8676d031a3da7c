#pragma once

#include "engine/scene/Component.h"

class AnimationClip;
class Animator;
class BehaviourTree;

namespace Game::AI::Arborix
{
NAMED_ENUM(ToolHolderType, RightHandTool, LeftHandTool)

// A villager who works: what he does by day and by night, and where he holds his tools. Sets the variables "Speed",
// "DayTasks", "NightTasks", "HaveTasks" and "NPCDefaultPosition" of his behaviour tree.
class NPCContext : public Component
{
public:
    const Ref<Transform>& GetToolHolder(ToolHolderType type) const;
    const Ref<class Animator>& Animator() const { return _animator; }

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    float _speed = 1;
    Ref<BehaviourTree> _behaviorTree;
    std::vector<Ref<class NPCTask>> _dayTasks, _nightTasks;
    bool _haveTasks = false;
    Ref<GameObject> _npcDefaultPosition;
    Ref<Transform> _rightHandHolder, _leftHandHolder;
    float _moveAnimationSpead = 1;
    Ref<class Animator> _animator;
};

// A place where somebody works. The object's first child only marks it for designers.
class NPCTask : public Component
{
public:
    float Duration() const { return _duration; } // seconds
    bool Endless() const { return _endless; }
    bool CompleateOnDayTimeChanged() const { return _compleateOnDayTimeChanged; }

    // Whether the worker has come near enough to begin; there may be no path to the place itself.
    bool IsNear(const NPCContext& worker) const;
    // The worker steps to the place, takes the tool and begins.
    void Do(const Ref<NPCContext>& worker);
    // He steps back to where he came from, off his bench or away from his table. Returns the seconds that takes.
    float StepBack();
    // He puts the tool back and may walk again.
    void Finish();

    void Awake() override;
    void OnDisable() override { Finish(); }
    void Describe(Fields& fields) override;

private:
    void MoveTool(const Ref<Transform>& holder);

    Ref<AnimationClip> _animationClip; // its name is the trigger that starts it
    float _duration = 2;
    bool _endless = false;
    bool _compleateOnDayTimeChanged = false;
    float _tweenDuration = 0.25f;
    Ref<Transform> _tool;
    ToolHolderType _toolHolderType = ToolHolderType::RightHandTool;
    Ref<Transform> _toolParent; // where the tool lies
    Ref<NPCContext> _worker;
    Vector3 _cameFrom;
    bool _isWalking = false; // the worker is already leaving
};

// For designers.
class NPCTaskContext : public Component
{
public:
    void Describe(Fields& fields) override { fields("rightHandHolder", _rightHandHolder); }

private:
    Ref<Transform> _rightHandHolder;
};
} // namespace Game::AI::Arborix
