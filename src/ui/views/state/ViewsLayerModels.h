#pragma once

#include "core/Blockers.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

class Camera;
class CanvasGroup;

// Small models that concern all views.
namespace Game::Models
{
// Keeps all views from receiving touches while anything blocks the input.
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

// The camera of the views; none if they are drawn without one. It is on the same object as their canvas.
class ViewsSystemCameraModel : public Component
{
public:
    const Ref<class Camera>& Camera() const { return _camera; }
    void SetVisible(bool isVisible); // all views
    void Describe(Fields& fields) override;

private:
    Ref<class Camera> _camera;
};

// Lifts groups of elements above all others, such as those that a tutorial points at.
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

// Reports which element is selected, once in each frame.
class EventSystemModel : public Component
{
public:
    void SelectionChanged(Ref<GameObject> now, Ref<GameObject> before) { OnSelectionChanged(now, before); }
    // A new pointer, for code that simulates a press.
    PointerData GetPointerData() const;

    Event<Ref<GameObject>, Ref<GameObject>> OnSelectionChanged; // the new one, the one before; either may be none
};
} // namespace Game::Models
