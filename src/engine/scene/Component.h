#pragma once

#include "engine/object/Event.h"
#include "engine/object/Fields.h"
#include "engine/time/Routine.h"

class Collider;
struct Collision;
class GameObject;
enum class KeepWorld : bool;
class MethodList;
class Transform;

// The base of classes that give an object behaviour. A derived class overrides the callbacks it needs, lists its data
// in Describe and its bindable methods in `static void Methods(MethodList&)`, and is registered by REGISTER_TYPE in its
// .cpp. Disabling a component ends what it began with Listen.
class Component : public Object, public Subscriber
{
public:
    // Callbacks, in the order of a component's life. An exception in one is logged and ends only that one.
    virtual void Awake() {}       // once, before anything else, when its object first becomes active
    virtual void OnEnable() {}    // each time it becomes enabled on an active object
    virtual void Start() {}       // once, before its first physics step or frame
    virtual void FixedUpdate() {} // each physics step
    virtual void Update() {}      // each frame
    virtual void LateUpdate() {}  // each frame, after all updates, routines and animations
    virtual void OnDisable() {}   // disabled, deactivated, destroyed, or its scene unloaded
    virtual void OnDestroy() {}   // only if it was awake; all components destroyed with it are disabled by then

    virtual void OnTriggerEnter(Collider&) {}
    virtual void OnTriggerStay(Collider&) {}
    virtual void OnTriggerExit(Collider&) {}
    virtual void OnCollisionEnter(const Collision&) {}
    virtual void OnCollisionStay(const Collision&) {}
    virtual void OnCollisionExit(const Collision&) {}
    virtual void OnApplicationPause(bool /*isPaused*/) {}
    virtual void OnApplicationFocus(bool /*hasFocus*/) {}
    virtual void OnApplicationQuit() {}

    // Called on inactive objects too: the object got another parent, or was made under one; or its children were added,
    // removed or reordered.
    virtual void OnParentChanged(KeepWorld) {}
    virtual void OnChildrenChanged() {}

    // The data that scene files and templates set, and that copies take over.
    virtual void Describe(Fields&) {}
    static void Methods(MethodList&); // SetEnabled, which every component has

    GameObject& GetGameObject() const { return *_gameObject; }
    Transform& GetTransform() const;
    const std::string& Name() const; // of its object
    template <class T>
    Ref<T> GetComponent() const;

    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    bool IsActiveAndEnabled() const;

    // Runs a routine of this or any other object, for as long as this component's object is active. Its first step runs
    // inside this call.
    RoutineId StartRoutine(Routine routine);
    void StopRoutine(RoutineId id); // does nothing if it has ended
    void StopAllRoutines();
    // Calls one of its bindable methods by name after this many seconds of game time.
    void Invoke(std::string_view method, float seconds);

private:
    friend class GameObject;
    friend class SceneManager;
    friend class PhysicsWorld;
    Routine InvokeLater(std::string method, float seconds);

    GameObject* _gameObject = nullptr;
    const TypeInfo* _type = nullptr;
    std::uint64_t _sequence = 0; // grows each time any component is enabled
    bool _isEnabled = true;
    bool _isAwake = false;
    bool _isRunning = false; // between OnEnable and OnDisable
    bool _isStarted = false;
};
