#pragma once

#include "engine/scene/Component.h"

enum class KeepWorld : bool
{
    No,
    Yes,
};

// The place of an object in the tree and in the world. Every GameObject has one. Angles are degrees; they are applied z
// first, then x, then y, and read back in 0..360.
class Transform : public Component
{
public:
    Vector3 LocalPosition() const { return _position; }
    Quaternion LocalRotation() const { return _rotation; }
    Vector3 LocalScale() const { return _scale; }
    Vector3 LocalEulerAngles() const;
    void SetLocalPosition(const Vector3& position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalScale(const Vector3& scale);
    void SetLocalEulerAngles(const Vector3& degrees);
    // Position zero, no rotation, scale one.
    void ResetLocal();

    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 EulerAngles() const;
    Vector3 LossyScale() const;
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);
    void SetEulerAngles(const Vector3& degrees);
    void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation);

    Vector3 Forward() const { return Rotation() * Vector3(0, 0, 1); }
    Vector3 Up() const { return Rotation() * Vector3(0, 1, 0); }
    Vector3 Right() const { return Rotation() * Vector3(1, 0, 0); }

    const Matrix4& LocalToWorld() const;
    Vector3 TransformPoint(const Vector3& local) const;
    Vector3 InverseTransformPoint(const Vector3& world) const;
    Vector3 TransformVector(const Vector3& local) const; // with scale
    Vector3 InverseTransformVector(const Vector3& world) const;
    Vector3 TransformDirection(const Vector3& local) const; // rotation only
    Vector3 InverseTransformDirection(const Vector3& world) const;

    void LookAt(const Vector3& point, const Vector3& up = {0, 1, 0});
    void Translate(const Vector3& movement); // along the object's own axes
    // Turns about the object's own position.
    void Rotate(const Vector3& axis, float degrees);

    Ref<Transform> Parent() const { return _parent; }
    Ref<Transform> Root();
    // None makes it a root of its scene. Components are enabled or disabled only if the object's activity changes.
    void SetParent(Ref<Transform> parent, KeepWorld keep = KeepWorld::Yes);
    int ChildCount() const { return static_cast<int>(_children.size()); }
    Ref<Transform> Child(int index) const; // throws outside 0..ChildCount() - 1
    // A child by name or by a path such as "Arm/Hand"; finds inactive ones too.
    Ref<Transform> Find(std::string_view path) const;
    bool IsChildOf(const Transform& other) const; // true for itself, too
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();

    // From now on, each change of the world pose puts it into SceneManager::TakeMoved, once between two calls.
    void Watch();

    void Describe(Fields& fields) override;

private:
    friend class GameObject;
    friend class SceneManager;
    void Changed();
    void TellParentChanged(KeepWorld keep);
    void TellChildrenChanged();
    std::vector<std::unique_ptr<GameObject>>& Siblings() const;

    Vector3 _position;
    Quaternion _rotation = glm::identity<Quaternion>();
    Vector3 _scale{1, 1, 1};
    Transform* _parent = nullptr; // owns this transform's object
    std::vector<std::unique_ptr<GameObject>> _children;
    mutable Matrix4 _world{1};
    mutable Quaternion _worldRotation = glm::identity<Quaternion>();
    mutable bool _isWorldValid = false;
    bool _isWatched = false;
};
