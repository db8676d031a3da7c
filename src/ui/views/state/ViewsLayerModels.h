#pragma once

#include "core/Blockers.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

class Camera;
class CanvasGroup;

// Small models of what all views share.
namespace Game::Models
{
// Switches the touches of all views off while anybody blocks them.
class ViewsInputModel : public Component
{
public:
    bool InputBlocked() const { return _blockers.IsAny(); }
    void BlockInput(const Ref<Object>& who, bool block);
    static void BlockTouchInput(CanvasGroup& canvas, bool block);

    void Describe(Fields& fields) override;

private:
    Ref<CanvasGroup> _defaultCanvas;
    Ref<CanvasGroup> _popupCanvas;
    Core::Blockers _blockers;
};

// The camera that the views belong to; none where they are drawn without one. Stands beside their canvas.
class ViewsSystemCameraModel : public Component
{
public:
    const Ref<class Camera>& Camera() const { return _camera; }
    void SetVisible(bool isVisible); // all views
    void Describe(Fields& fields) override;

private:
    Ref<class Camera> _camera;
};

// Lifts groups of elements above all others, such as what a tutorial points at.
class OverrideUISortingModel : public Component
{
public:
    using Objects = std::vector<Ref<GameObject>>;

    void SetOverrideSorting(const std::string& groupId, Ref<GameObject> target, bool overrideSorting);
    void RemoveOverrides(const std::string& groupId);
    // None if the group was never used.
    const Objects* GetObjectsByGroup(const std::string& groupId) const;

private:
    std::unordered_map<std::string, Objects> _objectsByGroupId;
};

// Tells which element is selected, once a frame.
class EventSystemModel : public Component
{
public:
    void SelectionChanged(Ref<GameObject> now, Ref<GameObject> before) { OnSelectionChanged(now, before); }
    // A new pointer, for those that play a press.
    PointerData GetPointerData() const;

    Event<Ref<GameObject>, Ref<GameObject>> OnSelectionChanged; // the new one, the one before; either may be none
};
} // namespace Game::Models
