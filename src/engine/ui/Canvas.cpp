/*
 * Fits canvases to the screen and passes the state of groups to the controls below them. A root
 * canvas derives its scale from the reference size and gives it to its RectTransform; a nested one
 * takes the scale of the canvas around it. Fit runs again whenever the screen, the parent or the
 * reference size changes. Changes that concern sorting or the hierarchy mark the tree of Ui, and
 * groups refresh the controls in their tree.
 */
#include "engine/ui/Canvas.h"

#include "engine/input/Screen.h"
#include "engine/math/Math.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Ui.h"

REGISTER_TYPE(Canvas, -1001)
REGISTER_TYPE(CanvasGroup, -999)
REGISTER_TYPE(SafeAreaFitter, -998)

void Canvas::SetSortOrder(int order)
{
    _sortOrder = order;
    Ui::MarkTree();
}

void Canvas::SetOverridesSorting(bool overrides)
{
    _overridesSorting = overrides;
    Ui::MarkTree();
}

void Canvas::SetReferenceSize(Vector2 size, float match)
{
    _referenceSize = size;
    _match = match;
    Fit();
}

// A screen that is narrow or low compared to the reference size shows at least this share of its width and height: the
// largest windows need 0.86 of it.
constexpr float least = 0.9f;

float Canvas::ScaleFactor() const
{
    // Starts at the parent, since a search from its own object could find this canvas again and
    // never end.
    if (!IsRoot())
        return GetTransform().Parent()->GetGameObject().GetComponentInParent<Canvas>()->ScaleFactor();
    if (_referenceSize.x <= 0 || _referenceSize.y <= 0)
        return 1;
    const Vector2 ratio = Screen::Current().Size() / _referenceSize;
    // Blends the logarithms, so that double and half cancel out. For a reference of 1000 x 1000 on
    // a screen of 2000 x 500, match 0.5 gives the scale 1; the limit below lowers it to 0.5 / 0.9
    // = 0.556, which shows 900 units of the height.
    const float scale = std::exp2(Math::Lerp(std::log2(ratio.x), std::log2(ratio.y), _match));
    return std::min(scale, std::min(ratio.x, ratio.y) / least);
}

bool Canvas::IsRoot() const
{
    const Ref<Transform> parent = GetTransform().Parent();
    return !parent || !parent->GetGameObject().GetComponentInParent<Canvas>();
}

void Canvas::Fit()
{
    if (!Application::Exists())
        return;
    Ref<RectTransform> rect = Rect();
    if (!rect)
        rect = GetGameObject().AddComponent<RectTransform>();
    const bool isRoot = IsRoot();
    if (isRoot)
    {
        const float scale = ScaleFactor();
        rect->SetScreen(Screen::Current().Size() / scale, scale);
    }
    else if (std::exchange(rect->_isScreen, false))
    {
        // Reached only once after a root canvas has moved into another one, as the exchange clears
        // the flag. Otherwise each Fit would overwrite the scale that a nested canvas was given.
        GetTransform().SetLocalScale({1, 1, 1});
        rect->Place(RectTransform::Children::All);
    }
}

void Canvas::Awake()
{
    Fit();
}

void Canvas::OnEnable()
{
    EventSystem::Current(); // makes sure that pointers are handled from now on
    Ui::Current().Add(*this);
    Screen::Current().OnChanged.Add(this, &Canvas::Fit);
    Fit();
}

void Canvas::OnDisable()
{
    Screen::Current().OnChanged.Remove(this, &Canvas::Fit);
    Ui::Current().Remove(*this);
}

void Canvas::OnParentChanged(KeepWorld)
{
    // The new parent may turn a root into a nested canvas or the reverse.
    Fit();
    Ui::MarkTree();
}

void Canvas::Describe(Fields& fields)
{
    fields("sortOrder", _sortOrder);
    fields("overrideSorting", _overridesSorting);
    fields("raycaster", _isRaycaster);
    fields("referenceSize", _referenceSize);
    fields("match", _match);
    // An inactive canvas needs nothing here, since OnEnable fits it later.
    if (fields.IsReading() && IsActiveAndEnabled())
    {
        Fit();
        Ui::MarkTree();
    }
}

void CanvasGroup::SetInteractable(bool interactable)
{
    if (std::exchange(_interactable, interactable) != interactable)
        TellControls();
}

void CanvasGroup::TellControls()
{
    GetGameObject().ForEachComponent(
        false,
        [](Component& component)
        {
            if (auto* const control = dynamic_cast<Selectable*>(&component))
                control->Refresh();
            return true;
        });
}

bool CanvasGroup::IsInteractable(const GameObject& object)
{
    // Walks from the object itself to the root. The first enabled group that isn't interactable
    // decides, even if it ignores its parents; one that is interactable and ignores them ends the
    // walk with true.
    for (Ref<Transform> place = object.GetTransform(); place; place = place->Parent())
        if (const auto group = place->GetGameObject().GetComponent<CanvasGroup>(); group && group->IsEnabled())
        {
            if (!group->_interactable)
                return false;
            if (group->_ignoreParentGroups)
                return true;
        }
    return true;
}

void CanvasGroup::OnEnable()
{
    Ui::MarkTree();
    // An interactable group blocks nothing, so its coming or going changes no control.
    if (!_interactable)
        TellControls();
}

void CanvasGroup::OnDisable()
{
    Ui::MarkTree();
    if (!_interactable)
        TellControls();
}

void CanvasGroup::Describe(Fields& fields)
{
    fields("alpha", _alpha);
    fields("interactable", _interactable);
    fields("blocksRaycasts", _blocksRaycasts);
    fields("ignoreParentGroups", _ignoreParentGroups);
    if (fields.IsReading() && IsActiveAndEnabled())
        TellControls();
}

void CanvasGroup::Methods(MethodList& list)
{
    Component::Methods(list);
    list("SetAlpha", &CanvasGroup::SetAlpha);
    list("SetInteractable", static_cast<void (CanvasGroup::*)(bool)>(&CanvasGroup::SetInteractable));
    list("SetBlocksRaycasts", &CanvasGroup::SetBlocksRaycasts);
}

void SafeAreaFitter::OnEnable()
{
    Screen::Current().OnChanged.Add(this, &SafeAreaFitter::Fit);
    Fit();
}

void SafeAreaFitter::OnDisable()
{
    Screen::Current().OnChanged.Remove(this, &SafeAreaFitter::Fit);
}

void SafeAreaFitter::Fit()
{
    const Vector2 screen = Screen::Current().Size();
    const Rect safe = Screen::Current().SafeArea();
    if (const auto rect = GetComponent<RectTransform>())
    {
        // Anchors are shares of the parent: on a screen of 1000 x 2000, a safe area from y 100 to
        // 1900 gives 0.05 and 0.95. Offsets of zero then put the edges exactly there.
        rect->SetAnchors(safe.Min() / screen, safe.Max() / screen);
        rect->SetOffsets({0, 0}, {0, 0});
    }
}
