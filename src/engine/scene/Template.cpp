/*
 * Copies a tree of objects in two passes and puts the copies into a scene. CopyTo first builds the
 * whole tree and notes which copy belongs to which source, then carries the components' fields
 * over by a tape. Only after the first pass can a reference be led to its copy, since it may point
 * to an object anywhere in the tree. The Instantiate functions finish their changes to the copy
 * before SceneManager::Add.
 */
#include "engine/scene/Template.h"

#include "engine/Application.h"

namespace
{
using Pairs = std::vector<std::pair<const Object*, Object*>>; // source and copy
}

std::unique_ptr<GameObject> GameObject::MakeCopy() const
{
    std::unique_ptr<GameObject> copy = MakeDetached();
    CopyTo(*copy);
    return copy;
}

// The target must be new: its transform is written without Changed(), so a world pose computed
// before would still count as valid.
void GameObject::CopyTo(GameObject& empty) const
{
    Pairs pairs;
    std::vector<std::pair<Component*, Component*>> components;
    const std::function<void(const GameObject&, GameObject&)> copyTree = [&](const GameObject& source, GameObject& copy)
    {
        copy._name = source._name;
        copy._tag = source._tag;
        copy._layer = source._layer;
        copy._isActiveSelf = source._isActiveSelf;
        Transform& transform = *copy._transform;
        transform._position = source._transform->_position;
        transform._rotation = source._transform->_rotation;
        transform._scale = source._transform->_scale;
        pairs.emplace_back(&source, &copy);
        pairs.emplace_back(source._transform.get(), &transform);
        for (const auto& component : source._components)
        {
            Component& made = copy.AddComponent(*component->_type);
            made._isEnabled = component->_isEnabled;
            pairs.emplace_back(component.get(), &made);
            components.emplace_back(component.get(), &made);
        }
        for (const auto& child : source._transform->_children)
        {
            copy.AddChild(MakeDetached());
            // AddChild has just put the new child at the end.
            copyTree(*child, *transform._children.back());
        }
    };
    copyTree(*this, empty);

    bool isSorted = false;
    FieldTape tape;
    tape.remap = [&](const Ref<Object>& kept)
    {
        // Sorted at the first reference, when the list is complete, and left out if no field holds
        // one. A reference to something outside the tree, or to nothing, isn't found and is kept.
        if (!std::exchange(isSorted, true))
            std::sort(pairs.begin(), pairs.end());
        const Object* const source = kept.Get();
        const auto found = std::lower_bound(
            pairs.begin(), pairs.end(), source, [](const auto& pair, const Object* key) { return pair.first < key; });
        return found != pairs.end() && found->first == source ? Ref<Object>(found->second) : kept;
    };
    for (const auto& [from, to] : components)
    {
        // One Describe fills the tape and the other takes the values back from it, so a
        // component's Describe must name its fields in the same order both times.
        tape.Clear();
        from->Describe(tape);
        tape.Rewind();
        to->Describe(tape);
    }
}

void GameObject::AddChild(std::unique_ptr<GameObject> child)
{
    // A child put in here would miss the steps by which SceneManager::Add brings an object into a
    // scene.
    if (_isActive)
        throw std::logic_error("an object of a scene gets children by SceneManager::Add");
    child->_transform->_parent = _transform.get();
    _transform->_children.push_back(std::move(child));
}

GameObject& Instantiate(Ref<GameObject> source, Ref<Transform> parent)
{
    return SceneManager::Current().Add(source->MakeCopy(), parent);
}

GameObject& Instantiate(
    Ref<GameObject> source, const Vector3& position, const Quaternion& rotation, Ref<Transform> parent)
{
    std::unique_ptr<GameObject> copy = source->MakeCopy();
    Transform& transform = copy->GetTransform();
    // The pose is set before Add, so that components which wake there already find the object in
    // its place. Its scale stays that of the source, relative to the new parent.
    transform.SetLocalPosition(parent ? parent->InverseTransformPoint(position) : position);
    transform.SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * rotation : rotation);
    return SceneManager::Current().Add(std::move(copy), parent);
}

GameObject& InstantiateInactive(Ref<GameObject> source, Ref<Transform> parent)
{
    std::unique_ptr<GameObject> copy = source->MakeCopy();
    copy->SetActive(false);
    return SceneManager::Current().Add(std::move(copy), parent);
}

Component& InstantiateWith(const Component& component, Ref<Transform> parent)
{
    const GameObject& source = component.GetGameObject();
    const auto& own = source.Components();
    const auto place =
        std::find_if(own.begin(), own.end(), [&](const auto& known) { return known.get() == &component; });
    std::unique_ptr<GameObject> copy = source.MakeCopy();
    // A transform isn't among the components, so a component that isn't found is the transform.
    // For others the same index fits, as CopyTo adds components in the order of the source.
    Component& result =
        place == own.end() ? copy->GetTransform() : *copy->Components()[static_cast<std::size_t>(place - own.begin())];
    SceneManager::Current().Add(std::move(copy), parent);
    return result;
}
