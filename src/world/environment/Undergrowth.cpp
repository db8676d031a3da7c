#include "world/environment/Undergrowth.h"

#include "core/RefList.h"
#include "creatures/Target.h"
#include "engine/math/Shapes.h"
#include "engine/physics/Collider.h"
#include "engine/render/Outline.h"
#include "engine/render/Renderer.h"
#include "engine/time/Routine.h"

namespace Game
{
// On everything that players can build over: a bush, a stump, small stones. While something built stands in it, it is
// invisible and can't be picked up.
class Undergrowth : public Component
{
public:
    void OnEnable() override;
    void OnDisable() override;
    bool IsCovered() const { return _isCovered; }
    void Look()
    {
        const bool wasCovered = std::exchange(_isCovered, IsBuiltOver());
        if (_isCovered == wasCovered)
            return;
        if (_isCovered)
            Collect();
        for (const Ref<Component>& part : _covered)
            if (part)
                part->SetEnabled(!_isCovered);
        if (!_isCovered)
            _covered.clear();
    }

private:
    void Collect()
    {
        for (const Ref<Component>& part : GetGameObject().GetComponentsInChildren<Component>(true))
        {
            if (dynamic_cast<Outline*>(part.Get()))
                part->SetEnabled(false); // for good: it only shows that the player looks at this
            else if (part.Get() != this && part->IsEnabled())
                _covered.push_back(part);
        }
    }
    bool IsBuiltOver() const
    {
        if (const auto stem = GetComponent<Collider>(); stem && !stem->IsTrigger())
        {
            constexpr float inSphere = 0.7f; // the share of its bounds that is surely within it
            Bounds room = stem->GetBounds(); // what stands below its leaves is beside it
            room.extents *= inSphere;
            room.Encapsulate(GetTransform().Position());
            return IsBuiltIn(room);
        }
        const Ref<Renderer> look = GetGameObject().GetComponentInChildren<Renderer>(true);
        const Bounds bounds = look->LocalBounds();
        const Transform& place = look->GetTransform();
        return IsBuiltIn(place.TransformPoint(bounds.center), bounds.extents * place.LossyScale(), place.Rotation());
    }

    std::vector<Ref<Component>> _covered; // the components that were switched off
    bool _isCovered = false;
};
REGISTER_TYPE(Undergrowth)

bool IsUndergrowth(const GameObject& object)
{
    return static_cast<bool>(object.GetComponent<Undergrowth>());
}

namespace
{
// Lets undergrowth look when it appears, and when something built appears near it. What is covered looks at every
// change: the thing in it may have fallen far away before it disappeared.
class UndergrowthWatch : public System
{
public:
    static UndergrowthWatch& Current() { return Application::Current().Get<UndergrowthWatch>(); }
    UndergrowthWatch() { Target::OnBuiltChanged.Add(this, &UndergrowthWatch::OnBuiltChanged); }
    void Add(Undergrowth& undergrowth)
    {
        _all.Add(&undergrowth);
        LookAround(undergrowth.GetTransform());
    }
    void Remove(Undergrowth& undergrowth) { _all.Remove(&undergrowth); }

private:
    void OnBuiltChanged(const Target& target) { LookAround(target.GetTransform()); }
    void LookAround(const Ref<Transform>& changed)
    {
        if (_changed.empty())
            Application::Current().Routines().Start(Look());
        _changed.push_back(changed);
    }
    Routine Look()
    {
        co_await NextFrame();          // by then a new thing is in its place, and a removed one is gone
        constexpr float farthest = 15; // from the undergrowth to the middle of anything that can cover it
        std::optional<Bounds> around;
        for (const Ref<Transform>& changed : std::exchange(_changed, {}))
            if (changed)
            {
                const Bounds near{changed->Position(), Vector3(farthest, farthest, farthest)};
                around = around.value_or(near);
                around->Encapsulate(near);
            }
        for (const Ref<Undergrowth>& undergrowth : std::vector(_all.All()))
            if (undergrowth->IsCovered() || (around && around->Contains(undergrowth->GetTransform().Position())))
                undergrowth->Look();
    }

    Core::RefList<Undergrowth> _all;
    std::vector<Ref<Transform>> _changed; // what appeared or disappeared since the last look
};
} // namespace

void Undergrowth::OnEnable()
{
    UndergrowthWatch::Current().Add(*this);
}

void Undergrowth::OnDisable()
{
    UndergrowthWatch::Current().Remove(*this);
}
} // namespace Game
