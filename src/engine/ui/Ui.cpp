/*
 * Lays out, paints and hit-tests the elements of all canvases. UpdateTree flattens the active
 * objects into _nodes, parents before children, and _order lists these nodes from back to front;
 * Paint goes through it forwards and Raycast backwards. Changes only mark the tree as invalid or
 * queue an element for layout, and the work is done at the next use. Draw advances the fades and
 * the layout, while the drawing itself happens in Paint.
 */
#include "engine/ui/Ui.h"

#include "engine/input/Screen.h"
#include "engine/log/Log.h"
#include "engine/render/Picture.h"
#include "engine/ui/Brush.h"
#include "engine/ui/Graphic.h"

namespace
{
constexpr int maxLayoutRounds = 8; // a layout that hasn't settled by then is shown as it is

// Stands for no clipping: Paint treats a clip as real when it is narrower than this.
constexpr Rect everywhere{-1e6f, -1e6f, 2e6f, 2e6f};

Rect Overlap(const Rect& a, const Rect& b)
{
    // Rectangles that don't meet give an empty one instead of a negative size: 0..10 and 20..30
    // give a width of 0 at 20.
    const Vector2 min = glm::max(a.Min(), b.Min()), max = glm::max(min, glm::min(a.Max(), b.Max()));
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

template <class T>
void Forget(std::vector<Ref<T>>& list, const T& object)
{
    // Clears out references to destroyed objects along the way.
    std::erase_if(list, [&](const Ref<T>& known) { return !known || known.Get() == &object; });
}

// The scene and place of a canvas's root, by which canvases of equal sort order are ordered.
std::pair<int, int> PlaceOf(const Canvas& canvas)
{
    const Ref<Transform> root = canvas.GetTransform().Root();
    const Ref<Scene> scene = root->GetGameObject().GetScene();
    const auto& scenes = SceneManager::Current().Scenes();
    const auto own =
        std::find_if(scenes.begin(), scenes.end(), [&](const auto& known) { return known.get() == scene.Get(); });
    // Pairs compare the scene first, so sibling 5 of scene 0 comes before sibling 0 of scene 1. A
    // scene that isn't in the list counts as the last.
    return {static_cast<int>(own - scenes.begin()), root->SiblingIndex()};
}
} // namespace

void Ui::MarkTree()
{
    // Without an application there is no Ui whose tree could be marked.
    if (Application::Exists())
        Current()._isTreeValid = false;
}

void Ui::Add(Canvas& canvas)
{
    _canvases.emplace_back(canvas);
    _isTreeValid = false;
}

void Ui::Remove(Canvas& canvas)
{
    Forget(_canvases, canvas);
    _isTreeValid = false;
}

void Ui::AddFade(Graphic& graphic)
{
    // A graphic may be in the list just once, or Draw would advance its fade twice in a frame.
    Forget(_fades, graphic);
    _fades.emplace_back(graphic);
}

// ---- The tree ----

void Ui::UpdateTree()
{
    if (std::exchange(_isTreeValid, true))
        return;
    _nodes.clear();
    std::vector<std::pair<std::pair<int, int>, Ref<Canvas>>> roots;
    for (const Ref<Canvas>& canvas : _canvases)
        if (canvas && canvas->IsRoot())
            roots.emplace_back(PlaceOf(*canvas), canvas);
    std::stable_sort(roots.begin(), roots.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    for (const auto& [place, canvas] : roots)
        AddNodes(canvas->GetGameObject(), -1, canvas, canvas->SortOrder());

    _order.resize(_nodes.size());
    for (std::size_t i = 0; i < _order.size(); ++i)
        _order[i] = static_cast<int>(i);
    const auto sortOrder = [this](int node) { return _nodes[static_cast<std::size_t>(node)].sortOrder; };
    // The stable sort keeps the tree order among equals: nodes with sort orders 0, 5, 0 are
    // painted as 0, 2, 1. Children thus come after their parents unless a canvas sorts itself
    // differently.
    std::stable_sort(_order.begin(), _order.end(), [&](int a, int b) { return sortOrder(a) < sortOrder(b); });
}

void Ui::AddNodes(GameObject& object, int parent, Ref<Canvas> canvas, int sortOrder)
{
    // Leaves out the whole branch, so a change of activity makes the tree invalid.
    if (!object.IsActiveInHierarchy())
        return;
    // An index stays valid while the children make _nodes grow, which a pointer to the node
    // wouldn't.
    const int index = static_cast<int>(_nodes.size());
    Node node;
    node.parent = parent;
    for (const auto& component : object.Components())
    {
        if (!component->IsAlive())
            continue;
        // Comes before the check for enabled components, as the rectangle is needed in any case.
        if (auto* const rect = dynamic_cast<RectTransform*>(component.get()))
            node.rect = rect;
        if (!component->IsEnabled())
            continue;
        if (auto* const group = dynamic_cast<CanvasGroup*>(component.get()))
            node.group = group;
        else if (auto* const mask = dynamic_cast<Mask*>(component.get()))
            node.mask = mask;
        else if (auto* const graphic = dynamic_cast<Graphic*>(component.get()); graphic && !node.graphic)
            node.graphic = graphic;
        else if (auto* const own = dynamic_cast<Canvas*>(component.get());
                 own && own->OverridesSorting() && parent >= 0)
        {
            // The changed parameters are passed on to the children, so the whole branch belongs to
            // this canvas. A nested canvas that doesn't override the sorting leaves its branch
            // with the canvas above.
            canvas = own;
            sortOrder = own->SortOrder();
            node.isFree = true;
        }
    }
    node.canvas = canvas;
    node.sortOrder = sortOrder;
    _nodes.push_back(node);
    const Transform& transform = object.GetTransform();
    for (int i = 0; i < transform.ChildCount(); ++i)
        AddNodes(transform.Child(i)->GetGameObject(), index, canvas, sortOrder);
}

Ref<Graphic> Ui::Raycast(Vector2 screenPoint)
{
    UpdateTree();
    for (auto i = _order.rbegin(); i != _order.rend(); ++i)
    {
        const Node& node = _nodes[static_cast<std::size_t>(*i)];
        // A graphic that can't be reached doesn't block the ones behind it; the search goes on
        // with them.
        if (node.graphic && node.rect && node.graphic->IsRaycastTarget() && node.rect->Contains(screenPoint) &&
            IsReachable(*i, screenPoint))
            return node.graphic;
    }
    return {};
}

bool Ui::IsReachable(int index, Vector2 screenPoint) const
{
    const Node& target = _nodes[static_cast<std::size_t>(index)];
    // The canvas that governs the element decides, which can be a nested one with its own sorting.
    if (!target.canvas || !target.canvas->IsRaycaster())
        return false;
    bool hasGroups = true, hasMasks = true;
    for (int i = index; i >= 0;)
    {
        const Node& node = _nodes[static_cast<std::size_t>(i)];
        if (hasGroups && node.group)
        {
            if (!node.group->BlocksRaycasts())
                return false;
            // The group itself still counts, but those above it no longer do.
            hasGroups = !node.group->IgnoresParentGroups();
        }
        // The element's own mask is left out, because Raycast has already tested the same
        // rectangle.
        if (hasMasks && node.mask && i != index && !node.rect->Contains(screenPoint))
            return false;
        // Changed after the test, so a free canvas still obeys its own mask but none above it, the
        // same as the clipping in Paint.
        hasMasks = hasMasks && !node.isFree;
        i = node.parent;
    }
    return true;
}

// ---- Layout ----

void Ui::MarkLayout(RectTransform& rect)
{
    // Templates and hidden elements are laid out when they appear.
    if (!rect.GetGameObject().IsActiveInHierarchy() || std::exchange(rect._isLayoutQueued, true))
        return;
    Current()._layouts.emplace_back(rect);
}

namespace
{
// Calls every enabled component of type T of the object.
template <class T, class Call>
int ForEach(const GameObject& object, Call call)
{
    int count = 0;
    for (const auto& component : object.Components())
        if (component->IsAlive() && component->IsEnabled())
            if (auto* const found = dynamic_cast<T*>(component.get()))
            {
                call(*found);
                ++count;
            }
    return count;
}

bool IsController(const GameObject& object)
{
    return ForEach<ILayoutController>(object, [](ILayoutController&) {}) > 0;
}

void Arrange(const GameObject& object, int axis)
{
    if (!object.IsActiveInHierarchy() ||
        ForEach<ILayoutController>(object, [axis](ILayoutController& controller) { controller.Arrange(axis); }) == 0)
        return;
    const Transform& transform = object.GetTransform();
    for (int i = 0; i < transform.ChildCount(); ++i)
        Arrange(transform.Child(i)->GetGameObject(), axis);
}
} // namespace

void Ui::UpdateLayout()
{
    for (int round = 0; !_layouts.empty() && round < maxLayoutRounds; ++round)
    {
        // The size of an element matters to the controllers above it, up to the first parent without one.
        _layoutRoots.clear();
        for (std::size_t i = 0; i < _layouts.size(); ++i)
        {
            if (!_layouts[i])
                continue;
            // Cleared before the arranging, so an element that changes during it can be queued
            // again for the next round.
            _layouts[i]->_isLayoutQueued = false;
            GameObject* root = &_layouts[i]->GetGameObject();
            // For a text in a row in a column, the climb ends at the column if the object above
            // that has no controller.
            for (Ref<Transform> above = root->GetTransform().Parent(); above && IsController(above->GetGameObject());
                 above = above->Parent())
                root = &above->GetGameObject();
            const Ref<RectTransform> rect = root->GetComponent<RectTransform>();
            if (rect && IsController(*root) &&
                std::find(_layoutRoots.begin(), _layoutRoots.end(), rect) == _layoutRoots.end())
                _layoutRoots.push_back(rect);
        }
        // Has to happen before Arrange, which may queue new elements. What is left after the last
        // round stays queued for the next call.
        _layouts.clear();
        for (const Ref<RectTransform>& root : _layoutRoots)
            for (int axis = 0; axis < 2; ++axis)
                Arrange(root->GetGameObject(), axis);
    }
}

LayoutSize Ui::WantedSize(const RectTransform& rect, int axis)
{
    LayoutSize result;
    struct Priorities
    {
        int min, preferred, flexible;
    } known{-1, -1, -1};
    const auto take = [](float value, int priority, float& result, int& known)
    {
        // A negative value means no opinion. Otherwise the higher priority wins, and among equals
        // the larger value: 80 at priority 0 and 50 at priority 1 give 50, but both at priority 0
        // give 80. Each of the three sizes keeps its own priority, so an element can override one
        // and leave the others.
        if (value < 0 || priority < known)
            return;
        result = priority == known ? std::max(result, value) : value;
        known = priority;
    };
    ForEach<ILayoutElement>(
        rect.GetGameObject(),
        [&](ILayoutElement& element)
        {
            const LayoutSize wanted = element.WantedSize(axis);
            const int priority = element.LayoutPriority();
            take(wanted.min, priority, result.min, known.min);
            take(wanted.preferred, priority, result.preferred, known.preferred);
            take(wanted.flexible, priority, result.flexible, known.flexible);
        });
    result.min = std::max(result.min, 0.f);
    result.preferred = std::max(result.preferred, result.min);
    result.flexible = std::max(result.flexible, 0.f);
    return result;
}

// ---- Drawing ----

void Ui::Draw()
{
    const float seconds = Time::UnscaledDeltaTime();
    // The condition also does the work: it advances each fade by one step and drops it when
    // AdvanceFade returns false.
    std::erase_if(_fades, [=](const Ref<Graphic>& graphic) { return !graphic || !graphic->AdvanceFade(seconds); });
    UpdateLayout();
}

void Ui::Paint(Render::UiList& list)
{
    // Elements may have been queued since Draw, and painting needs their final rectangles.
    UpdateLayout();
    UpdateTree();
    // Goes by tree order and not by _order, because a node needs the finished alpha and clip of
    // its parent. Nodes without a graphic are included, as they pass both on.
    for (Node& node : _nodes)
    {
        const Node* const parent = node.parent >= 0 ? &_nodes[static_cast<std::size_t>(node.parent)] : nullptr;
        // Groups multiply: 0.5 inside 0.5 gives 0.25, while a group that ignores its parents
        // starts again at 1. A canvas with its own sorting leaves the clip of its parents but
        // keeps their alpha.
        node.alpha = parent && !(node.group && node.group->IgnoresParentGroups()) ? parent->alpha : 1;
        if (node.group)
            node.alpha *= node.group->Alpha();
        node.clip = parent && !node.isFree ? parent->clip : everywhere;
        if (node.mask && node.rect)
            node.clip = Overlap(node.clip, node.rect->WorldRect());
    }
    for (int index : _order)
    {
        const Node& node = _nodes[static_cast<std::size_t>(index)];
        if (!node.graphic || !node.rect || node.alpha <= 0)
            continue;
        const bool isClipped = node.clip.width < everywhere.width;
        if (isClipped && !node.clip.Overlaps(node.rect->WorldRect()))
            continue;
        const float alpha = node.alpha * node.graphic->Tint().a;
        if (alpha <= 0)
            continue;
        Brush brush(list, *node.rect, node.clip, alpha, node.graphic->Tint());
        if (brush.IsVisible())
            node.graphic->Paint(brush);
    }
    // What is added to the list after this mustn't inherit the state of the last element.
    list.clip = {-1e6f, -1e6f, 2e6f, 2e6f};
    list.placement = {};
    list.alpha = 1;
}
