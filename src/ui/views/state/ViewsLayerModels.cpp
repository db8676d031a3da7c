/*
 * Carries out four independent jobs for the UI: blocking touches, hiding all views, lifting
 * elements above others, and making pointer data. The models share no state; the sorting model
 * alone keeps lists, by group, so that a whole group can be lowered at once.
 */
#include "ui/views/state/ViewsLayerModels.h"

#include "core/Order.h"
#include "engine/camera/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "ui/views/ViewExtensions.h"

namespace Game::Models
{
REGISTER_TYPE(ViewsInputModel, Order::Model)
REGISTER_TYPE(ViewsSystemCameraModel, Order::Model)
REGISTER_TYPE(OverrideUISortingModel, Order::Model)
REGISTER_TYPE(EventSystemModel, Order::Model)

void ViewsInputModel::BlockInput(const Ref<Object>& who, bool block)
{
    // Must come before the canvases are set, since they follow InputBlocked and not the argument:
    // while another blocker remains, a call with false leaves them blocked.
    _blockers.Set(who, block);
    BlockTouchInput(*_defaultCanvas, InputBlocked());
    BlockTouchInput(*_popupCanvas, InputBlocked());
}

void ViewsInputModel::BlockTouchInput(CanvasGroup& canvas, bool block)
{
    // A group that blocks raycasts is one that receives touches, hence the negation.
    canvas.SetBlocksRaycasts(!block);
}

void ViewsInputModel::Describe(Fields& fields)
{
    fields("_defaultCanvas", _defaultCanvas);
    fields("_popupCanvas", _popupCanvas);
}

void ViewsSystemCameraModel::SetVisible(bool isVisible)
{
    if (_camera)
        _camera->SetEnabled(isVisible);
    else
        GetComponent<Canvas>()->SetEnabled(isVisible);
}

void ViewsSystemCameraModel::Describe(Fields& fields)
{
    fields("_camera", _camera);
}

namespace
{
void OverrideSorting(GameObject& object, bool isOverridden)
{
    // A canvas that is added here stays on the object when the override ends.
    const Ref<Canvas> found = object.GetComponent<Canvas>();
    Extensions::SetOverrideSorting(found ? *found : object.AddComponent<Canvas>(), isOverridden);
}
} // namespace

void OverrideUISortingModel::SetOverrideSorting(
    const std::string& groupId, Ref<GameObject> target, bool overrideSorting)
{
    if (!target)
        return;
    OverrideSorting(*target, overrideSorting);
    // This creates the group even for a call with false, after which GetObjectsByGroup returns an
    // empty list instead of nullptr.
    Objects& objects = _objectsByGroupId[groupId];
    if (overrideSorting)
        objects.push_back(target);
    else if (const auto found = std::ranges::find(objects, target); found != objects.end())
        objects.erase(found);
}

void OverrideUISortingModel::RemoveOverrides(const std::string& groupId)
{
    const auto group = _objectsByGroupId.find(groupId);
    if (group == _objectsByGroupId.end())
        return;
    for (const Ref<GameObject>& object : group->second)
        if (object)
            OverrideSorting(*object, false);
    group->second.clear();
}

const OverrideUISortingModel::Objects* OverrideUISortingModel::GetObjectsByGroup(const std::string& groupId) const
{
    const auto group = _objectsByGroupId.find(groupId);
    // The pointer outlasts the adding of other groups, as unordered_map doesn't move its elements,
    // and RemoveOverrides empties a group without erasing it.
    return group == _objectsByGroupId.end() ? nullptr : &group->second;
}

PointerData EventSystemModel::GetPointerData() const
{
    return EventSystem::Current().MakePointerData();
}
} // namespace Game::Models
