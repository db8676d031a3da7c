#pragma once

#include "engine/scene/GameObject.h"
#include "engine/time/AsyncOperation.h"

#include <span>
#include <unordered_set>

// A set of objects that is loaded and unloaded as a whole.
class Scene : public Object
{
public:
    enum class State
    {
        Loading,
        Loaded,
        Unloading,
    };

    const std::string& Name() const { return _name; }
    int Index() const { return _index; } // in the list of scenes; -1 when the list doesn't have it
    bool IsLoaded() const { return _state == State::Loaded; }
    const std::vector<std::unique_ptr<GameObject>>& Roots() const { return _roots; }

private:
    friend class SceneManager;
    friend class Transform;

    std::string _name;
    int _index = -1;
    State _state = State::Loading;
    bool _isGoing = false; // its objects are being destroyed; objects added now never wake
    std::vector<std::unique_ptr<GameObject>> _roots;
};

enum class LoadMode
{
    Single,   // replaces all other scenes
    Additive, // keeps the other scenes
};

// The source of the scenes' content; the game's own reads data/scenes.
class SceneSource
{
public:
    virtual ~SceneSource() = default;
    // The scenes that have an index, in order.
    virtual const std::vector<std::string>& List() const = 0;
    // Starts to read; called every frame until it returns true. Throws if there is no such scene.
    virtual bool IsReady(const std::string& name) = 0;
    // Makes the scene's objects; they become active once all of them exist.
    virtual std::vector<std::unique_ptr<GameObject>> Make(const std::string& name) = 0;
};

// Loads, keeps and unloads scenes, and calls the components of all objects in them.
class SceneManager
{
public:
    SceneManager();
    ~SceneManager();
    static SceneManager& Current();

    void SetSource(std::unique_ptr<SceneSource> source);

    // Takes at least a frame. The progress stays at 0.9 until the scene's objects exist. If a scene can't be loaded,
    // the error is logged, the operation completes, and the current scenes stay.
    std::shared_ptr<AsyncOperation> Load(const std::string& name, LoadMode mode = LoadMode::Single);
    std::shared_ptr<AsyncOperation> Load(int index, LoadMode mode = LoadMode::Single);
    // If the scene is already unloading, the operation is complete at once.
    std::shared_ptr<AsyncOperation> Unload(Ref<Scene> scene);
    // A new empty scene, loaded at once.
    Scene& MakeScene(const std::string& name);

    // In the order in which they were requested, including scenes that are being loaded or unloaded.
    const std::vector<std::unique_ptr<Scene>>& Scenes() const { return _scenes; }
    Ref<Scene> Find(std::string_view name) const;
    Scene& ActiveScene(); // new objects go there
    void SetActiveScene(Ref<Scene> scene);
    // True while components are disabled because a Single load replaces their scenes.
    bool IsChangingScene() const { return _isChangingScene; }

    Event<Ref<Scene>> OnSceneLoaded; // comes in a later frame than the scene's OnEnable calls
    Event<std::string> OnSceneUnloaded;
    Event<Ref<Scene>, Ref<Scene>> OnActiveSceneChanged; // from, to

    // Puts an object that was made outside into the tree, and activates it unless it or its parent is inactive.
    GameObject& Add(std::unique_ptr<GameObject> object, Ref<Transform> parent = {}, Ref<Scene> scene = {});
    void MoveToScene(GameObject& root, Scene& scene);
    // The object becomes a root that survives Single loads.
    void KeepOverLoads(GameObject& object);

    // Searches all loaded scenes in their order, then by hierarchy.
    template <class T>
    Ref<T> FindObjectOfType(bool includeInactive = false, Ref<Scene> in = {}) const
    {
        Ref<T> result;
        ForEachRoot(
            in,
            [&](GameObject& root)
            {
                if (includeInactive || root.IsActiveInHierarchy())
                    result = root.GetComponentInChildren<T>(includeInactive);
                return !result;
            });
        return result;
    }
    template <class T>
    std::vector<Ref<T>> FindObjectsOfType(bool includeInactive = false, Ref<Scene> in = {}) const
    {
        std::vector<Ref<T>> result;
        ForEachRoot(
            in,
            [&](GameObject& root)
            {
                if (includeInactive || root.IsActiveInHierarchy())
                    for (auto& found : root.GetComponentsInChildren<T>(includeInactive))
                        result.push_back(std::move(found));
                return true;
            });
        return result;
    }
    Ref<Object> FindObjectOfType(const TypeInfo& type, bool includeInactive = false, Ref<Scene> in = {}) const;
    // Finds only active objects, by their exact name or a path from a root.
    Ref<GameObject> FindByName(std::string_view name) const;
    std::vector<Ref<GameObject>> FindAllByTag(std::string_view tag) const;
    void ForEachRoot(Ref<Scene> in, const std::function<bool(GameObject&)>& visit) const;

    // Watched transforms whose world pose changed since the last call.
    const std::vector<Ref<Transform>>& TakeMoved();

    // Called by the frame loop.
    void RunLoads(); // scene loads and unloads
    void RunStarts();
    void RunFixedUpdate();
    void RunUpdate();
    void RunLateUpdate();
    void RunDestroys();
    void UnloadAll(); // when the application ends
    void ForEachRunning(const char* what, const std::function<void(Component&)>& call);
    // Makes the call and logs any exception, naming the component and the callback.
    template <class Call>
    static void Guard(const Component& component, const char* what, Call&& call)
    {
        try
        {
            call();
        }
        catch (...)
        {
            LogError(component, what);
        }
    }

private:
    friend class Component;
    friend class GameObject;
    friend class Transform;
    friend void Destroy(Ref<Object> object);
    friend void Destroy(Ref<Object> object, float seconds);
    friend void DestroyNow(Ref<Object> object);

    struct Call
    {
        int order;
        std::uint64_t sequence;
        Component* component; // none once removed
    };
    static bool IsBefore(const Call& a, const Call& b)
    {
        return a.order != b.order ? a.order < b.order : a.sequence < b.sequence;
    }
    static Call* FindByAge(std::vector<Call>& calls, const Component& component);
    // Components that get one of the callbacks each frame, by order, then age.
    class CallList
    {
    public:
        explicit CallList(const char* name) : _name(name) {}
        void Add(Component& component);
        void Remove(Component& component);
        void Run(void (Component::*callback)());

    private:
        void Merge();
        const char* _name;
        std::vector<Call> _calls;
        std::vector<Call> _added; // by age
        bool _hasRemoved = false;
    };
    struct Loading;

    using Objects = std::span<GameObject* const>;
    static void LogError(const Component& component, const char* what);
    // Updates the activity of these subtrees to match their own and their parents' flags.
    void UpdateActivity(Objects objects);
    void Activate(std::vector<Component*> components);
    void Deactivate(std::vector<Component*> components);
    void AwakeNow(Component& component);
    void EnableNow(Component& component);
    void DisableNow(Component& component);
    void DestroyObjects(Objects objects);
    void DestroyComponent(Component& component);
    void Remove(std::span<Scene* const> scenes);
    void Place(std::unique_ptr<GameObject> object, Scene& scene);
    std::unique_ptr<GameObject> Detach(GameObject& object);
    // Detaches all of these objects that are siblings of the first.
    static std::vector<std::unique_ptr<GameObject>> Detach(
        GameObject& first, const std::unordered_set<const GameObject*>& objects);
    bool Advance(Loading& loading); // true when the loading has ended

    std::unique_ptr<SceneSource> _source;
    std::vector<std::unique_ptr<Scene>> _scenes;
    std::unique_ptr<Scene> _kept; // survives Single loads; not in the list
    Ref<Scene> _active;
    std::vector<std::unique_ptr<Loading>> _loadings;
    std::vector<Ref<Scene>> _loaded; // not reported yet
    std::vector<std::string> _unloaded;
    bool _isChangingScene = false;

    std::uint64_t _sequence = 0;
    std::vector<Call> _starts;
    CallList _fixedUpdates{"FixedUpdate"};
    CallList _updates{"Update"};
    CallList _lateUpdates{"LateUpdate"};
    struct LateDestroy
    {
        Ref<Object> object;
        double time;
    };
    std::vector<Ref<Object>> _destroys;
    std::vector<LateDestroy> _lateDestroys;
    std::vector<Ref<Transform>> _moved;
    std::vector<Ref<Transform>> _taken;
};
