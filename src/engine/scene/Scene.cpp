/*
 * Owns the scenes and drives the life of everything in them. Load and Unload only queue requests,
 * which RunLoads works off from the front, a step at a time. Changes of activity go through
 * UpdateActivity, which first sets the flags of whole subtrees and then calls the components.
 * Enabling a component enters it in _starts and in the call lists its class needs, and disabling
 * blanks those entries. Destruction disables first, then calls OnDestroy, and lastly ends the
 * objects' lives and buries them. Callbacks may change nearly all of this state, so lists are
 * swapped out, walked by index or checked again after each call.
 */
#include "engine/scene/Scene.h"

#include "engine/Application.h"
#include "engine/log/Log.h"
#include "engine/object/Flag.h"

// A scene being loaded or unloaded.
struct SceneManager::Loading
{
    Scene* scene;
    LoadMode mode;
    bool isUnload;
    bool isRead;
    std::shared_ptr<AsyncOperation> operation;
    std::optional<std::vector<std::unique_ptr<GameObject>>> objects = {}; // made, but not in the scene yet
};

namespace
{
constexpr const char* sceneListenerFailed = "A listener of the scenes failed: ";
} // namespace

SceneManager::SceneManager() : _kept(new Scene)
{
    // This scene is never part of _scenes, so a load that replaces the others leaves it alone.
    _kept->_name = "Kept";
    _kept->_state = Scene::State::Loaded;
}

SceneManager::~SceneManager() = default;

SceneManager& SceneManager::Current()
{
    return Application::Current().Scenes();
}

void SceneManager::SetSource(std::unique_ptr<SceneSource> source)
{
    _source = std::move(source);
}

// ---- Loading and unloading ----

std::shared_ptr<AsyncOperation> SceneManager::Load(const std::string& name, LoadMode mode)
{
    auto scene = std::make_unique<Scene>();
    scene->_name = name;
    if (_source)
    {
        const auto& list = _source->List();
        const auto found = std::find(list.begin(), list.end(), name);
        scene->_index = found == list.end() ? -1 : static_cast<int>(found - list.begin());
    }
    auto operation = Share<AsyncOperation>();
    // The request points to a scene that _scenes owns, so a scene must not go while a waiting
    // request still names it. The scene is listed from now on, before any of its objects exist.
    _loadings.emplace_back(new Loading{scene.get(), mode, false, false, operation});
    _scenes.push_back(std::move(scene));
    return operation;
}

std::shared_ptr<AsyncOperation> SceneManager::Load(int index, LoadMode mode)
{
    if (!_source || index < 0 || index >= static_cast<int>(_source->List().size()))
        throw std::out_of_range("there is no scene " + std::to_string(index));
    return Load(_source->List()[static_cast<std::size_t>(index)], mode);
}

std::shared_ptr<AsyncOperation> SceneManager::Unload(Ref<Scene> scene)
{
    auto operation = Share<AsyncOperation>();
    const auto loading = std::ranges::find_if(_loadings, [&](const auto& known) { return scene == *known->scene; });
    // While the front load removes the other scenes, their callbacks may ask to unload the very
    // scene being loaded. Cancelling would then free the request that Advance is still using, so
    // this case is kept out of the branch below and the call completes without unloading.
    const bool isReplacingOthers = _isChangingScene && loading == _loadings.begin();
    if (scene && scene->_state == Scene::State::Loading && !isReplacingOthers) // the load is cancelled
    {
        // Copied out because erasing the request frees it. Both operations complete last, when no
        // list holds the scene any more.
        const auto given = (*loading)->operation;
        _loadings.erase(loading);
        _unloaded.push_back(scene->Name());
        const auto own = std::ranges::find_if(_scenes, [&](const auto& known) { return scene == known; });
        std::unique_ptr<Scene> gone = std::move(*own);
        _scenes.erase(own);
        Bury(std::move(gone));
        given->Complete();
        operation->Complete();
    }
    else if (!scene || scene->_state != Scene::State::Loaded)
        operation->Complete();
    else
    {
        // Set right away, so that a second request for this scene finds it no longer loaded and
        // completes at once instead of being queued.
        scene->_state = Scene::State::Unloading;
        _loadings.emplace_back(new Loading{scene.Get(), LoadMode::Additive, true, false, operation});
    }
    return operation;
}

Scene& SceneManager::MakeScene(const std::string& name)
{
    auto& scene = *_scenes.emplace_back(new Scene);
    scene._name = name;
    scene._state = Scene::State::Loaded;
    if (!_active)
        _active = scene;
    return scene;
}

void SceneManager::RunLoads()
{
    if (!_loaded.empty() || !_unloaded.empty())
    {
        // These were noted since the last call. Swapping the lists out lets a listener load or
        // unload scenes: what it adds waits for the next call instead of changing the list being
        // walked. Unloaded scenes are told by name, since they no longer exist.
        for (const std::string& name : std::exchange(_unloaded, {}))
            OnSceneUnloaded.RaiseGuarded(sceneListenerFailed, name);
        for (const Ref<Scene>& scene : std::exchange(_loaded, {}))
            if (scene)
                OnSceneLoaded.RaiseGuarded(sceneListenerFailed, scene);
    }
    // One after the other, in the order of the requests.
    while (!_loadings.empty() && Advance(*_loadings.front()))
    {
        // The request leaves the queue before its operation completes, so the copy keeps the
        // operation alive.
        const auto operation = _loadings.front()->operation;
        _loadings.erase(_loadings.begin());
        operation->Complete();
    }
}

// Takes a request one step further and returns true once it is finished, even if it failed; false
// ends this call of RunLoads and holds back all later requests. A load whose source is ready at
// once takes three calls: the first finds it ready, the second makes the objects, the third places
// and enables them. With isStepped, the second call does the work of the third too.
bool SceneManager::Advance(Loading& loading)
{
    Scene& scene = *loading.scene;
    if (loading.isUnload)
    {
        // Another scene takes over before this one goes, so callbacks during the removal find a
        // loaded scene active if there is one.
        const auto next = std::ranges::find_if(_scenes, [](const auto& other) { return other->IsLoaded(); });
        if (_active == scene && next != _scenes.end())
            SetActiveScene(**next);
        Scene* const going = &scene;
        Remove({&going, 1});
        return true;
    }
    try
    {
        if (!_source)
            throw std::runtime_error("no source of scenes is set");
        if (!loading.isRead)
        {
            loading.isRead = _source->IsReady(scene.Name());
            loading.operation->SetProgress(loading.isRead ? 0.9f : 0.45f);
            return false;
        }
        if (!loading.objects)
        {
            loading.objects = _source->Make(scene.Name());
            if (!Application::Current().Settings().isStepped)
                return false; // making and enabling objects are both slow, so a frame is shown in between
        }
    }
    catch (...)
    {
        // The name is logged before the scene is freed. Returning true lets the queue go on, and
        // the operation of the failed load still completes.
        Log::Exception("Can't load the scene \"" + scene.Name() + "\": ");
        std::erase_if(_scenes, [&](const auto& known) { return known.get() == &scene; });
        return true;
    }

    if (loading.mode == LoadMode::Single)
    {
        // Scenes still loading are spared, as their own requests are waiting in the queue. The
        // list is made first because Remove changes _scenes.
        std::vector<Scene*> others;
        for (const auto& other : _scenes)
            if (other.get() != &scene && other->_state != Scene::State::Loading)
                others.push_back(other.get());
        const Flag changing(_isChangingScene);
        Remove(others);
    }
    // All roots are placed, the scene is marked loaded and, where due, made active before any
    // component is called. An Awake can thus find each object of the scene, whichever comes first.
    // The plain pointers are needed because placing moves the ownership away.
    std::vector<GameObject*> roots;
    for (auto& object : *loading.objects)
    {
        roots.push_back(object.get());
        Place(std::move(object), scene);
    }
    scene._state = Scene::State::Loaded;
    if (!_active || loading.mode == LoadMode::Single)
        SetActiveScene(scene);
    UpdateActivity(roots);
    _loaded.push_back(scene);
    return true;
}

// Disables all components of all these scenes before any component is told that it is destroyed.
void SceneManager::Remove(std::span<Scene* const> scenes)
{
    std::vector<GameObject*> objects;
    for (Scene* scene : scenes)
    {
        scene->_state = Scene::State::Unloading;
        // From now on UpdateActivity treats roots of this scene as inactive, so an object that a
        // callback adds there does not come alive.
        scene->_isGoing = true;
        for (const auto& root : scene->_roots)
            objects.push_back(root.get());
    }
    DestroyObjects(objects);
    for (Scene* scene : scenes)
    {
        // Other requests for this scene would be left with a pointer to nothing, so they complete
        // here. The front one stays, because Advance is still working on it and RunLoads removes
        // it.
        std::erase_if(
            _loadings,
            [&](const auto& loading)
            {
                const bool isGone = loading->scene == scene && loading != _loadings.front();
                if (isGone)
                    loading->operation->Complete();
                return isGone;
            });
        _unloaded.push_back(scene->Name());
        const auto found =
            std::find_if(_scenes.begin(), _scenes.end(), [&](const auto& known) { return known.get() == scene; });
        std::unique_ptr<Scene> gone = std::move(*found);
        _scenes.erase(found);
        Bury(std::move(gone));
    }
}

void SceneManager::UnloadAll()
{
    // All scenes are marked before the first callback runs, so nothing made during the shutdown
    // becomes active in one of them. Waiting requests are dropped without completing their
    // operations, and no unloading is announced.
    std::vector<GameObject*> objects;
    _kept->_isGoing = true;
    for (const auto& scene : _scenes)
    {
        scene->_isGoing = true;
        for (const auto& root : scene->_roots)
            objects.push_back(root.get());
    }
    for (const auto& root : _kept->_roots)
        objects.push_back(root.get());
    DestroyObjects(objects);
    _loadings.clear();
    for (auto& scene : std::exchange(_scenes, {}))
        Bury(std::move(scene));
}

Ref<Scene> SceneManager::Find(std::string_view name) const
{
    for (const auto& scene : _scenes)
        if (scene->Name() == name)
            return scene;
    return {};
}

// Falls back to the first loaded scene if there is no active one or it is going. If none is
// loaded, a scene that is going is still returned, and only without any is "Untitled" made. During
// UnloadAll the kept scene answers, so that no new one is made then.
Scene& SceneManager::ActiveScene()
{
    if (_kept->_isGoing)
        return *_kept;
    if (!_active || _active->_isGoing)
        for (const auto& scene : _scenes)
            if (scene->IsLoaded())
            {
                _active = scene;
                break;
            }
    return _active ? *_active : MakeScene("Untitled");
}

void SceneManager::SetActiveScene(Ref<Scene> scene)
{
    if (!scene || !scene->IsLoaded())
        throw std::logic_error("only a loaded scene can be the active one");
    // The new scene is in place before the listeners hear of it, and choosing the same one again
    // raises nothing.
    const Ref<Scene> before = std::exchange(_active, scene);
    if (!(before == scene))
        OnActiveSceneChanged.RaiseGuarded(sceneListenerFailed, before, scene);
}

// ---- The tree ----

GameObject& SceneManager::Add(std::unique_ptr<GameObject> object, Ref<Transform> parent, Ref<Scene> scene)
{
    // Ownership moves away below, so the plain pointer is kept for the rest. A parent takes
    // precedence over a given scene. If the place is active, Awake and OnEnable have run when this
    // returns.
    GameObject* const self = object.get();
    if (parent)
    {
        self->_transform->_parent = parent.Get();
        parent->_children.push_back(std::move(object));
        self->_transform->Changed();
        self->_transform->TellParentChanged(KeepWorld::No);
    }
    else
        Place(std::move(object), scene ? *scene : ActiveScene());
    UpdateActivity({&self, 1});
    return *self;
}

// Only files the object under the scene. Callers that bring in new objects must call
// UpdateActivity afterwards.
void SceneManager::Place(std::unique_ptr<GameObject> object, Scene& scene)
{
    object->_scene = &scene;
    scene._roots.push_back(std::move(object));
}

// Hands the object to the caller, who has to place or bury it. Its activity is not touched, so an
// active object can change scenes without its components being disabled and enabled again.
std::unique_ptr<GameObject> SceneManager::Detach(GameObject& object)
{
    auto& siblings = object._transform->Siblings();
    const auto own = std::find_if(siblings.begin(), siblings.end(), [&](const auto& s) { return s.get() == &object; });
    std::unique_ptr<GameObject> result = std::move(*own);
    siblings.erase(own);
    object._scene = nullptr;
    if (Transform* const parent = std::exchange(object._transform->_parent, nullptr))
        parent->TellChildrenChanged();
    return result;
}

std::vector<std::unique_ptr<GameObject>> SceneManager::Detach(
    GameObject& first, const std::unordered_set<const GameObject*>& objects)
{
    std::vector<std::unique_ptr<GameObject>> result;
    Transform* const parent = first._transform->_parent;
    auto& siblings = first._transform->Siblings();
    // Closes the gaps in a single pass: from A B C D with B and D to go, A and C move to the front
    // and the tail is cut. Siblings before the first gap are moved onto themselves, which
    // unique_ptr allows. The parent is told once for all of them.
    auto end = siblings.begin(); // of the siblings that stay
    for (std::unique_ptr<GameObject>& sibling : siblings)
    {
        if (!objects.contains(sibling.get()))
        {
            *end++ = std::move(sibling);
            continue;
        }
        sibling->_scene = nullptr;
        sibling->_transform->_parent = nullptr;
        result.push_back(std::move(sibling));
    }
    siblings.erase(end, siblings.end());
    if (parent)
        parent->TellChildrenChanged();
    return result;
}

void SceneManager::MoveToScene(GameObject& root, Scene& scene)
{
    if (root._transform->_parent)
        throw std::logic_error("only a root can be moved into a scene: " + root.Name());
    // Place appends to the scene's roots, so the object is then moved to the front.
    Place(Detach(root), scene);
    root._transform->SetAsFirstSibling();
}

void SceneManager::KeepOverLoads(GameObject& object)
{
    // It has to be a root first, as a kept object would otherwise still belong to its parent.
    object._transform->SetParent({});
    Place(Detach(object), *_kept);
}

// Visits the roots of one scene, or of all scenes and then the kept one, until the visitor returns
// false. Indexes are used because a visitor may add roots or scenes, which can invalidate
// iterators.
void SceneManager::ForEachRoot(Ref<Scene> in, const std::function<bool(GameObject&)>& visit) const
{
    const auto inScene = [&](const Scene& scene)
    {
        for (std::size_t i = 0; i < scene._roots.size(); ++i)
            if (!visit(*scene._roots[i]))
                return false;
        return true;
    };
    if (in)
    {
        inScene(*in);
        return;
    }
    for (std::size_t i = 0; i < _scenes.size(); ++i)
        if (!inScene(*_scenes[i]))
            return;
    inScene(*_kept);
}

Ref<Object> SceneManager::FindObjectOfType(const TypeInfo& type, bool includeInactive, Ref<Scene> in) const
{
    Ref<Object> result;
    ForEachRoot(
        in,
        [&](GameObject& root)
        {
            return root.ForEachComponent(
                includeInactive,
                [&](Component& component)
                {
                    if (type.as(&component))
                        result = &component;
                    return !result;
                });
        });
    return result;
}

namespace
{
template <class Matches>
bool Visit(GameObject& object, Matches&& matches) // visits active objects, depth first, until `matches` returns true
{
    // Nothing below an inactive object is active, so the whole subtree can be skipped.
    if (!object.IsActiveInHierarchy())
        return false;
    if (matches(object))
        return true;
    const Transform& transform = object.GetTransform();
    for (int i = 0; i < transform.ChildCount(); ++i)
        if (Visit(transform.Child(i)->GetGameObject(), matches))
            return true;
    return false;
}
} // namespace

// The first part of the name may match an active object at any depth, and the rest is a path below
// it: for "Arm/Hand", each active Arm is tried until one has an active Hand. A match without one
// doesn't end the search.
Ref<GameObject> SceneManager::FindByName(std::string_view name) const
{
    const auto slash = name.find('/');
    Ref<GameObject> result;
    ForEachRoot(
        {},
        [&](GameObject& root)
        {
            Visit(
                root,
                [&](GameObject& object)
                {
                    if (object.Name() != name.substr(0, slash))
                        return false;
                    if (slash == name.npos)
                        result = object;
                    else if (const Ref<Transform> found = object.GetTransform().Find(name.substr(slash + 1)))
                        if (found->GetGameObject().IsActiveInHierarchy())
                            result = found->GetGameObject();
                    return bool(result);
                });
            return !result;
        });
    return result;
}

std::vector<Ref<GameObject>> SceneManager::FindAllByTag(std::string_view tag) const
{
    std::vector<Ref<GameObject>> result;
    ForEachRoot(
        {},
        [&](GameObject& root)
        {
            Visit(
                root,
                [&](GameObject& object)
                {
                    if (object.Tag() == tag)
                        result.emplace_back(object);
                    return false;
                });
            return true;
        });
    return result;
}

const std::vector<Ref<Transform>>& SceneManager::TakeMoved()
{
    // The two lists swap roles, so their memory is reused and moves noted from now on go to the
    // other one. The result is valid until the next call.
    _taken.clear();
    std::swap(_taken, _moved);
    for (const Ref<Transform>& transform : _taken)
        if (transform)
            transform->LocalToWorld(); // makes the pose valid, so that the next change is noticed
    return _taken;
}

// ---- Activity ----

namespace
{
template <class Call>
void ForEachChild(GameObject& object, Call call)
{
    const Transform& transform = object.GetTransform();
    for (int i = 0; i < transform.ChildCount(); ++i)
        call(transform.Child(i)->GetGameObject());
}
} // namespace

// Components are called by the order of their class, then by hierarchy. Those that die meanwhile stay in memory until
// the end of the frame, so these calls can use plain pointers.
void SceneManager::UpdateActivity(Objects objects)
{
    // Callbacks are collected and run only after all flags are set, so none of them sees a
    // half-updated tree.
    std::vector<Component*> activated, deactivated;
    const std::function<void(GameObject&, bool)> update = [&](GameObject& object, bool isParentActive)
    {
        const bool isActive = isParentActive && object._isActiveSelf && !object._isGoing;
        // A child's activity depends on its parent's and its own flag, so if nothing changes here,
        // nothing changes further down either.
        if (isActive == object._isActive)
            return;
        object._isActive = isActive;
        for (const auto& component : object._components)
            (isActive ? activated : deactivated).push_back(component.get());
        ForEachChild(object, [&](GameObject& child) { update(child, isActive); });
        if (!isActive && object._hostsRoutines)
            Application::Current().Routines().StopAll(object);
    };
    for (GameObject* object : objects)
    {
        // A child follows its parent; a root is active only in a scene that is neither loading nor
        // going. A template's root has no scene, so it stays inactive whatever its own flag says.
        const GameObject* const parent = object->ParentObject();
        const bool isInScene =
            object->_scene && object->_scene->_state != Scene::State::Loading && !object->_scene->_isGoing;
        update(*object, parent ? parent->_isActive : isInScene);
    }
    Deactivate(std::move(deactivated));
    Activate(std::move(activated));
}

namespace
{
void SortByOrder(std::vector<Component*>& components, int (*order)(const Component&))
{
    std::stable_sort(
        components.begin(), components.end(),
        [order](const Component* a, const Component* b) { return order(*a) < order(*b); });
}
} // namespace

// All components of the batch are awake before the first is enabled, so an OnEnable can rely on
// the Awake of the others. Disabled ones get their Awake too. The sort is stable and thus keeps
// the hierarchy order within a class order. Each is checked again just before its call, as an
// earlier callback may have destroyed or deactivated it.
void SceneManager::Activate(std::vector<Component*> components)
{
    SortByOrder(components, [](const Component& c) { return c._type->order; });
    for (Component* component : components)
        if (component->IsAlive() && !component->_isAwake && component->_gameObject->_isActive)
            AwakeNow(*component);
    for (Component* component : components)
        if (component->IsAlive())
            EnableNow(*component);
}

void SceneManager::Deactivate(std::vector<Component*> components)
{
    SortByOrder(components, [](const Component& c) { return c._type->order; });
    for (Component* component : components)
        if (component->IsAlive() && !component->IsActiveAndEnabled()) // an earlier callback may have enabled it again
            DisableNow(*component);
}

void SceneManager::AwakeNow(Component& component)
{
    // Set before the call, so that an activation started inside Awake doesn't run it again.
    component._isAwake = true;
    Guard(component, "Awake", [&] { component.Awake(); });
}

void SceneManager::EnableNow(Component& component)
{
    if (component._isRunning || !component._isAwake || !component.IsActiveAndEnabled())
        return;
    // Everything is entered before OnEnable runs, so if that call disables the component,
    // DisableNow finds the entries and blanks them. The new _sequence is the highest so far, and
    // appending in that order keeps the lists sorted for FindByAge.
    component._isRunning = true;
    component._sequence = ++_sequence;
    const TypeInfo& type = *component._type;
    if (type.callbacks & static_cast<unsigned>(Callbacks::FixedUpdate))
        _fixedUpdates.Add(component);
    if (type.callbacks & static_cast<unsigned>(Callbacks::Update))
        _updates.Add(component);
    if (type.callbacks & static_cast<unsigned>(Callbacks::LateUpdate))
        _lateUpdates.Add(component);
    // Start runs once only, so a component that is enabled again later is not queued for it.
    if (!component._isStarted)
        _starts.push_back({type.order, _sequence, &component});
    Guard(component, "OnEnable", [&] { component.OnEnable(); });
}

void SceneManager::DisableNow(Component& component)
{
    if (!component._isRunning)
        return;
    // Cleared first, so that a nested call from OnDisable returns at once.
    component._isRunning = false;
    const unsigned callbacks = component._type->callbacks;
    if (callbacks & static_cast<unsigned>(Callbacks::FixedUpdate))
        _fixedUpdates.Remove(component);
    if (callbacks & static_cast<unsigned>(Callbacks::Update))
        _updates.Remove(component);
    if (callbacks & static_cast<unsigned>(Callbacks::LateUpdate))
        _lateUpdates.Remove(component);
    // The entry is blanked, not erased, and RunStarts skips it.
    if (Call* const start = component._isStarted ? nullptr : FindByAge(_starts, component))
        start->component = nullptr;
    component.StopListening();
    Guard(component, "OnDisable", [&] { component.OnDisable(); });
}

void SceneManager::DestroyObjects(Objects objects)
{
    std::vector<GameObject*> going;
    // An object listed twice, or already being destroyed by a call further out, is taken only
    // once.
    for (GameObject* object : objects)
        if (!std::exchange(object->_isGoing, true))
            going.push_back(object);
    UpdateActivity(going);

    // Collected after the deactivation, so components that an OnDisable added are included.
    // OnDestroy comes when the whole batch is disabled, and only to those that were awake.
    std::vector<Component*> components;
    const std::function<void(GameObject&)> collect = [&](GameObject& object)
    {
        for (const auto& component : object._components)
            components.push_back(component.get());
        ForEachChild(object, collect);
    };
    for (GameObject* object : going)
        collect(*object);
    for (Component* component : components)
        if (component->IsAlive() && component->_isAwake)
            Guard(*component, "OnDestroy", [&] { component->OnDestroy(); });

    const std::function<void(GameObject&)> die = [&](GameObject& object)
    {
        // Children go before their parent, and an object after its components and transform. From
        // then on references to them read as none.
        ForEachChild(object, die);
        for (const auto& component : object._components)
            component->Die();
        object._transform->Die();
        object.Die();
    };
    // One call of Detach takes all going siblings out together. If A and B share a parent, the
    // round for A ends both, and the round for B finds it dead and skips it.
    const std::unordered_set<const GameObject*> all(going.begin(), going.end());
    for (GameObject* object : going)
        if (object->IsAlive())
            for (std::unique_ptr<GameObject>& gone : Detach(*object, all))
            {
                die(*gone);
                Bury(std::move(gone));
            }
}

void SceneManager::DestroyComponent(Component& component)
{
    auto& components = component._gameObject->_components;
    // Cleared before the callbacks, so that a change of the object's activity inside them can't
    // enable the component again.
    component._isEnabled = false;
    DisableNow(component);
    if (component.IsAlive() && component._isAwake)
        Guard(component, "OnDestroy", [&] { component.OnDestroy(); });
    // Looked up only now, because the callbacks may have added or removed components.
    const auto own =
        std::find_if(components.begin(), components.end(), [&](const auto& c) { return c.get() == &component; });
    if (own == components.end())
        return; // one of its own callbacks has destroyed it already
    Application::Current().Routines().StopAll(component);
    std::unique_ptr<Component> gone = std::move(*own);
    components.erase(own);
    Bury(std::move(gone));
}

void SceneManager::RunDestroys()
{
    std::erase_if(
        _lateDestroys,
        [this](const LateDestroy& late)
        {
            const bool isDue = late.time <= Time::Now();
            if (isDue)
                _destroys.push_back(late.object);
            return isDue;
        });
    // Repeats because an OnDestroy may call Destroy again, so what it asks for also goes in this
    // call. The queue is swapped out before it is walked, since callbacks add to it. Objects are
    // gathered into one batch and are thus all disabled before any of them gets OnDestroy;
    // components are destroyed one by one. A reference whose target has died already does nothing.
    while (!_destroys.empty())
    {
        std::vector<GameObject*> objects;
        for (const Ref<Object>& object : std::exchange(_destroys, {}))
            if (auto* const gameObject = dynamic_cast<GameObject*>(object.Get()))
                objects.push_back(gameObject);
            else
                DestroyNow(object);
        DestroyObjects(objects);
    }
}

// ---- Calls of each frame ----

void SceneManager::LogError(const Component& component, const char* what)
{
    const std::string& type = component._type->name;
    Log::Exception(
        std::string(what) + " of " + (type.empty() ? "a component" : type) + " on \"" + component.Name() + "\": ");
}

void SceneManager::RunStarts()
{
    // Components enabled by a Start are queued anew and started in the next round, before this
    // returns. Entries arrive in the order of enabling, and the stable sort keeps that among equal
    // class orders.
    while (!_starts.empty())
    {
        std::vector<Call> starts = std::exchange(_starts, {});
        std::stable_sort(starts.begin(), starts.end(), [](const Call& a, const Call& b) { return a.order < b.order; });
        for (const Call& call : starts)
        {
            if (!call.component)
                continue;
            Component& component = *call.component;
            // The batch is a local list that DisableNow can't blank, so the state is checked here.
            // A component disabled and enabled again meanwhile has a second entry; the exchange
            // lets only one of them call Start.
            if (!component.IsAlive() || !component._isRunning || std::exchange(component._isStarted, true))
                continue;
            Guard(component, "Start", [&] { component.Start(); });
        }
    }
}

void SceneManager::RunFixedUpdate()
{
    _fixedUpdates.Run(&Component::FixedUpdate);
}

void SceneManager::RunUpdate()
{
    _updates.Run(&Component::Update);
}

void SceneManager::RunLateUpdate()
{
    _lateUpdates.Run(&Component::LateUpdate);
}

void SceneManager::ForEachRunning(const char* what, const std::function<void(Component&)>& call)
{
    // Collected first and called afterwards, because a call may change the tree. The references
    // turn empty for components destroyed on the way, which are then skipped.
    std::vector<Ref<Component>> running;
    ForEachRoot(
        {},
        [&](GameObject& root)
        {
            root.ForEachComponent(
                false,
                [&](Component& component)
                {
                    if (component._isRunning)
                        running.emplace_back(component);
                    return true;
                });
            return true;
        });
    for (const Ref<Component>& component : running)
        if (component)
            Guard(*component, what, [&] { call(*component); });
}

SceneManager::Call* SceneManager::FindByAge(std::vector<Call>& calls, const Component& component)
{
    // A binary search, so the list must be sorted by sequence, as _starts and _added are. Blanked
    // entries keep their number and so don't disturb the order. The pointer is compared as well,
    // since the search may stop at a neighbour.
    const auto found = std::lower_bound(
        calls.begin(), calls.end(), component._sequence,
        [](const Call& call, std::uint64_t sequence) { return call.sequence < sequence; });
    return found != calls.end() && found->component == &component ? &*found : nullptr;
}

void SceneManager::CallList::Add(Component& component)
{
    // Waits in _added until the next Merge, so that a pass running over _calls doesn't have its
    // list moved or shifted.
    _added.push_back({component._type->order, component._sequence, &component});
}

void SceneManager::CallList::Remove(Component& component)
{
    _hasRemoved = true; // the list may be running
    if (Call* const added = FindByAge(_added, component))
    {
        added->component = nullptr;
        return;
    }
    // The key is the same as when the component was added, since only enabling it changes its
    // _sequence. That allows a binary search here too.
    const Call own{component._type->order, component._sequence, &component};
    const auto found = std::lower_bound(_calls.begin(), _calls.end(), own, &IsBefore);
    if (found != _calls.end() && found->component == &component)
        found->component = nullptr;
}

void SceneManager::CallList::Merge()
{
    // Blanked entries are erased here, before a pass begins, and never during one. The flag saves
    // the search through both lists when nothing was removed.
    if (std::exchange(_hasRemoved, false))
        for (std::vector<Call>* const calls : {&_calls, &_added})
            std::erase_if(*calls, [](const Call& call) { return !call.component; });
    if (_added.empty())
        return;
    std::sort(_added.begin(), _added.end(), &IsBefore);
    // Both halves are sorted, so merging them is enough: calls of the orders 0 and 5 with 3 and -1
    // added become -1, 0, 3, 5. The middle is kept as a number because the insertion may move the
    // list.
    const auto middle = static_cast<std::ptrdiff_t>(_calls.size());
    _calls.insert(_calls.end(), _added.begin(), _added.end());
    std::inplace_merge(_calls.begin(), _calls.begin() + middle, _calls.end(), &IsBefore);
    _added.clear();
}

void SceneManager::CallList::Run(void (Component::*callback)())
{
    Merge();
    for (std::size_t i = 0; i < _calls.size(); ++i)
    {
        // Read anew at each step, as an earlier callback may have blanked the entry. The pointer
        // itself stays usable after a destruction, because dead components remain in memory until
        // the end of the frame.
        Component* const component = _calls[i].component;
        if (!component || !component->_isStarted)
            continue; // components made during this frame start with the next one
        // The try stands inside the loop, so a callback that throws doesn't keep the components
        // after it from being called.
        try
        {
            (component->*callback)();
        }
        catch (...)
        {
            LogError(*component, _name);
        }
    }
}
