/*
 * Three independent components for use in scenes: one copies the position of a target, one
 * deactivates a list of objects when it starts, and one toggles the object it is given.
 */
#include "core/update/UpdateModels.h"
#include "engine/scene/GameObject.h"

namespace Game
{
// Follows another object without turning with it.
class FollowToTarget : public Component
{
public:
    // Needs _target to be set. Rotation and scale are left alone.
    void LateUpdate() override { GetTransform().SetPosition(_target->Position()); }
    void Describe(Fields& fields) override { fields("_target", _target); }

private:
    Ref<Transform> _target;
};
REGISTER_TYPE(FollowToTarget)

class DisableAtStart : public Component
{
public:
    void Start() override
    {
        for (const Ref<GameObject>& object : m_Objects)
            object->SetActive(false);
    }
    void Describe(Fields& fields) override { fields("m_Objects", m_Objects); }

private:
    std::vector<Ref<GameObject>> m_Objects;
};
REGISTER_TYPE(DisableAtStart)

// Switches objects on and off by calls that designers bind.
class GameObjectSwithcer : public Component
{
public:
    // Reads the object's own flag, so the toggle works the same under an inactive parent.
    void Switch(Ref<GameObject> target) { target->SetActive(!target->IsActiveSelf()); }
    static void Methods(MethodList& list)
    {
        // Keeps the methods of the base class in the list.
        Component::Methods(list);
        list("Switch", &GameObjectSwithcer::Switch);
    }
};
REGISTER_TYPE(GameObjectSwithcer)
} // namespace Game
