/*
 * Keeps the tree of objects and computes world poses when they are asked for. Setters change only
 * local values and call Changed, which marks the pose and those of all descendants invalid;
 * LocalToWorld rebuilds them from the root down. World setters convert to the parent's space and
 * then use the local ones. A parent owns the objects of its children and the scene owns the roots,
 * so a move in the tree hands over a unique_ptr and must end with Changed.
 */
#include "engine/scene/Transform.h"

#include "engine/Application.h"
#include "engine/math/Math.h"

REGISTER_TYPE(Transform)

namespace
{
bool IsZero(float value)
{
    return std::abs(value) < 1e-20f;
}

Vector3 Divide(const Vector3& a, const Vector3& b) // a flat object has no inside: the result is 0
{
    return {IsZero(b.x) ? 0 : a.x / b.x, IsZero(b.y) ? 0 : a.y / b.y, IsZero(b.z) ? 0 : a.z / b.z};
}
} // namespace

// If this pose is invalid, so are those of its children, and the watched ones are already in the list of moved ones.
void Transform::Changed()
{
    if (!_isWorldValid)
        return;
    _isWorldValid = false;
    if (_isWatched)
        SceneManager::Current()._moved.push_back(this);
    for (const auto& child : _children)
        child->_transform->Changed();
}

void Transform::Watch()
{
    _isWatched = true;
    // Makes the pose valid, as Changed skips an invalid one and the next movement would go
    // unnoticed.
    LocalToWorld();
}

Vector3 Transform::LocalEulerAngles() const
{
    return Math::ToEuler(_rotation);
}

void Transform::SetLocalPosition(const Vector3& position)
{
    _position = position;
    Changed();
}

void Transform::SetLocalRotation(const Quaternion& rotation)
{
    _rotation = rotation;
    Changed();
}

void Transform::SetLocalScale(const Vector3& scale)
{
    _scale = scale;
    Changed();
}

void Transform::SetLocalEulerAngles(const Vector3& degrees)
{
    SetLocalRotation(Math::FromEuler(degrees));
}

void Transform::ResetLocal()
{
    _position = {};
    _rotation = glm::identity<Quaternion>();
    _scale = {1, 1, 1};
    Changed();
}

const Matrix4& Transform::LocalToWorld() const
{
    if (_isWorldValid)
        return _world;
    const glm::mat3 turn = glm::mat3_cast(_rotation);
    const Matrix4 local(
        Vector4(turn[0] * _scale.x, 0), Vector4(turn[1] * _scale.y, 0), Vector4(turn[2] * _scale.z, 0),
        Vector4(_position, 1));
    // The parent's LocalToWorld must run first, because it also refreshes the _worldRotation that
    // the next line reads.
    _world = _parent ? _parent->LocalToWorld() * local : local;
    _worldRotation = _parent ? _parent->_worldRotation * _rotation : _rotation;
    _isWorldValid = true;
    return _world;
}

Vector3 Transform::Position() const
{
    return Vector3(LocalToWorld()[3]);
}

Quaternion Transform::Rotation() const
{
    // Called only to bring _worldRotation up to date.
    LocalToWorld();
    return _worldRotation;
}

Vector3 Transform::EulerAngles() const
{
    return Math::ToEuler(Rotation());
}

// Multiplies the scales axis by axis and ignores rotation. Under a parent of scale (2, 1, 1), a
// child turned by 90 degrees about z still gets (2, 1, 1), though its own y axis is the stretched
// one.
Vector3 Transform::LossyScale() const
{
    return _parent ? _parent->LossyScale() * _scale : _scale;
}

void Transform::SetPosition(const Vector3& position)
{
    SetLocalPosition(_parent ? _parent->InverseTransformPoint(position) : position);
}

void Transform::SetRotation(const Quaternion& rotation)
{
    SetLocalRotation(_parent ? glm::inverse(_parent->Rotation()) * rotation : rotation);
}

void Transform::SetEulerAngles(const Vector3& degrees)
{
    SetRotation(Math::FromEuler(degrees));
}

void Transform::SetPositionAndRotation(const Vector3& position, const Quaternion& rotation)
{
    SetPosition(position);
    SetRotation(rotation);
}

Vector3 Transform::TransformPoint(const Vector3& local) const
{
    return Vector3(LocalToWorld() * Vector4(local, 1));
}

// Undoes position, rotation and scale level by level from the root instead of inverting the
// matrix, which has no inverse if a scale is 0. For a root at (10, 0, 0) with scale 2 and no
// rotation, (14, 0, 0) becomes (4, 0, 0) and then (2, 0, 0).
Vector3 Transform::InverseTransformPoint(const Vector3& world) const
{
    const Vector3 outer = _parent ? _parent->InverseTransformPoint(world) : world;
    return Divide(glm::inverse(_rotation) * (outer - _position), _scale);
}

Vector3 Transform::TransformVector(const Vector3& local) const
{
    return Vector3(LocalToWorld() * Vector4(local, 0));
}

Vector3 Transform::InverseTransformVector(const Vector3& world) const
{
    const Vector3 outer = _parent ? _parent->InverseTransformVector(world) : world;
    return Divide(glm::inverse(_rotation) * outer, _scale);
}

Vector3 Transform::TransformDirection(const Vector3& local) const
{
    return Rotation() * local;
}

Vector3 Transform::InverseTransformDirection(const Vector3& world) const
{
    return glm::inverse(Rotation()) * world;
}

void Transform::LookAt(const Vector3& point, const Vector3& up)
{
    const Vector3 direction = point - Position();
    // A point closer than about 0.00001 gives no usable direction, so the rotation stays.
    if (glm::dot(direction, direction) > 1e-10f)
        SetRotation(Math::LookRotation(direction, up));
}

void Transform::Translate(const Vector3& movement)
{
    SetPosition(Position() + Rotation() * movement);
}

void Transform::Rotate(const Vector3& axis, float degrees)
{
    const Vector3 unit = Math::Normalize(axis);
    // Multiplied on the right, so the axis is one of the object's own space. An axis without a
    // direction changes nothing.
    if (unit != Vector3())
        SetLocalRotation(_rotation * glm::angleAxis(glm::radians(degrees), unit));
}

Ref<Transform> Transform::Root()
{
    Transform* root = this;
    while (root->_parent)
        root = root->_parent;
    return root;
}

std::vector<std::unique_ptr<GameObject>>& Transform::Siblings() const
{
    // The list that owns this object, so changing its order changes the order in the tree.
    if (_parent)
        return _parent->_children;
    if (!GetGameObject()._scene)
        throw std::logic_error("\"" + Name() + "\" stands in no scene");
    return GetGameObject()._scene->_roots;
}

void Transform::SetParent(Ref<Transform> parent, KeepWorld keep)
{
    if (parent.Get() == _parent)
        return;
    // IsChildOf is also true for the object itself, which covers both a direct and an indirect
    // loop.
    if (parent && parent->IsChildOf(*this))
        throw std::logic_error("\"" + Name() + "\" can't be put under itself");
    // Read before Detach, while the old parent still defines the world pose.
    const Vector3 position = Position();
    const Quaternion rotation = Rotation();
    const Vector3 scale = LossyScale();

    SceneManager& scenes = SceneManager::Current();
    // An object that becomes a root stays in its scene; one without a scene goes to the active
    // one. It has to be looked up before Detach takes the object out.
    Scene* const scene = parent ? nullptr : GetGameObject().GetScene().Get();
    std::unique_ptr<GameObject> object = scenes.Detach(GetGameObject());
    GameObject* const self = object.get();
    if (parent)
    {
        _parent = parent.Get();
        parent->_children.push_back(std::move(object));
    }
    else
        scenes.Place(std::move(object), scene ? *scene : scenes.ActiveScene());

    if (keep == KeepWorld::Yes)
    {
        SetPositionAndRotation(position, rotation);
        // A world scale of 6 under a parent of 2 gives an own scale of 3. Where rotated parents
        // have uneven scales, the former shape is only approximated.
        _scale = _parent ? Divide(scale, _parent->LossyScale()) : scale;
    }
    // Needed with KeepWorld::No, too: the local values are the same but now relative to another
    // parent.
    Changed();
    TellParentChanged(keep);
    // Comes last, so that components hear of their new parent before the object's activity can
    // change.
    scenes.UpdateActivity({&self, 1});
}

void Transform::TellParentChanged(KeepWorld keep)
{
    for (const auto& component : GetGameObject().Components())
        component->OnParentChanged(keep);
    if (_parent)
        _parent->TellChildrenChanged();
}

void Transform::TellChildrenChanged()
{
    for (const auto& component : GetGameObject().Components())
        component->OnChildrenChanged();
}

Ref<Transform> Transform::Child(int index) const
{
    // A negative index turns into a huge one, so at() throws for it as well.
    return _children.at(static_cast<std::size_t>(index))->GetTransform();
}

Ref<Transform> Transform::Find(std::string_view path) const
{
    const auto slash = path.find('/');
    for (const auto& child : _children)
        if (child->Name() == path.substr(0, slash))
        {
            if (slash == path.npos)
                return child->GetTransform();
            // If this child has no such descendant, the search goes on with its siblings: for
            // "Arm/Hand" a second "Arm" is tried when the first has no "Hand".
            if (Ref<Transform> found = child->GetTransform().Find(path.substr(slash + 1)))
                return found;
        }
    return {};
}

bool Transform::IsChildOf(const Transform& other) const
{
    for (const Transform* t = this; t; t = t->_parent)
        if (t == &other)
            return true;
    return false;
}

int Transform::SiblingIndex() const
{
    const auto& siblings = Siblings();
    const auto own =
        std::find_if(siblings.begin(), siblings.end(), [this](const auto& s) { return s.get() == &GetGameObject(); });
    return static_cast<int>(own - siblings.begin());
}

void Transform::SetSiblingIndex(int index)
{
    auto& siblings = Siblings();
    const auto from = siblings.begin() + SiblingIndex();
    const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    // Only the objects between the two places shift by one. In A B C D, moving A to 2 gives B C A
    // D, and moving D to 1 gives A D B C.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    if (_parent)
        _parent->TellChildrenChanged();
}

void Transform::SetAsLastSibling()
{
    SetSiblingIndex(static_cast<int>(Siblings().size()) - 1);
}

void Transform::Describe(Fields& fields)
{
    fields("position", _position);
    Vector3 angles = LocalEulerAngles(); // designers write angles
    const Vector3 before = angles;
    fields("rotation", angles);
    // Converted back only if the angles were really changed; otherwise each pass through Euler
    // angles would add rounding errors to the rotation.
    if (angles != before)
        _rotation = Math::FromEuler(angles);
    fields("scale", _scale);
    // Runs even if the fields were only read out, so a watched transform may then be listed as
    // moved.
    Changed();
}
