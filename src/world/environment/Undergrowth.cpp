#include "creatures/Target.h"
#include "engine/math/Shapes.h"
#include "engine/render/Outline.h"
#include "engine/render/Renderer.h"
#include "engine/time/Routine.h"

namespace Game
{
// On everything low that players can build over: a bush, a stump, small stones. While something built stands in it, it
// is invisible and can't be picked up.
class Undergrowth : public Component
{
public:
    void OnEnable() override
    {
        _isLooking = false; // a routine ends when its object is switched off
        Listen(Target::OnBuiltChanged, &Undergrowth::LookAgain);
        LookAgain();
    }

private:
    void LookAgain()
    {
        if (GetGameObject().IsActiveInHierarchy() && !std::exchange(_isLooking, true))
            StartRoutine(Look());
    }
    Routine Look()
    {
        co_await NextFrame(); // by then a new thing is in its place, and a removed one is gone
        _isLooking = false;
        const bool wasCovered = _isCovered;
        _isCovered = IsCovered();
        if (_isCovered == wasCovered)
            co_return;
        if (_isCovered)
            Collect();
        for (const Ref<Component>& part : _covered)
            if (part)
                part->SetEnabled(!_isCovered);
        if (!_isCovered)
            _covered.clear();
    }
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
    bool IsCovered() const
    {
        const Ref<Renderer> look = GetGameObject().GetComponentInChildren<Renderer>(true);
        const Bounds bounds = look->LocalBounds();
        const Transform& place = look->GetTransform();
        return IsBuiltIn(place.TransformPoint(bounds.center), bounds.extents * place.LossyScale(), place.Rotation());
    }

    std::vector<Ref<Component>> _covered; // the components that were switched off
    bool _isCovered = false;
    bool _isLooking = false;
};
REGISTER_TYPE(Undergrowth)
} // namespace Game
