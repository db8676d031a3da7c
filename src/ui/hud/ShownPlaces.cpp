/*
 * Finds out from the active views what is on the screen at the moment of the call. FindShownPlaces
 * walks down the children of each view but one and collects the rectangles of visible graphics.
 * FindShownViews returns only the root transforms of the views of chosen kinds.
 */
#include "ui/hud/ShownPlaces.h"

#include "engine/input/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Views
{
namespace
{
constexpr float visible = 0.1f; // the least opacity that counts

// Appends to the list and keeps what is in it, so all steps of the recursion and all views share
// one list.
void Add(const Transform& element, std::vector<Rect>& places)
{
    const GameObject& object = element.GetGameObject();
    // A faint group ends the walk for its whole branch, as its opacity also covers its children. A
    // faint graphic further down only leaves out itself.
    if (const Ref<CanvasGroup> group = object.GetComponent<CanvasGroup>(); group && group->Alpha() < visible)
        return;
    if (const Ref<Graphic> graphic = object.GetComponent<Graphic>();
        graphic && graphic->IsEnabled() && graphic->GetColor().a >= visible)
    {
        constexpr float most = 0.3f; // of the screen
        const Rect place = graphic->Rect().WorldRect();
        const Vector2 screen = Screen::Current().Size();
        const auto* const label = dynamic_cast<const Label*>(graphic.Get());
        // An empty label draws nothing, so its rectangle counts as free room.
        const bool isEmpty = label && label->GetText().empty();
        // On a screen of 2000 by 1000 the limit is 600000 square pixels: a panel of 1000 by 500
        // counts, one of 1000 by 700 doesn't. The children of a left out panel are still visited.
        if (!isEmpty && place.width * place.height < most * screen.x * screen.y)
            places.push_back(place);
    }
    for (int i = 0; i < element.ChildCount(); ++i)
        if (const Ref<Transform> child = element.Child(i); child->GetGameObject().IsActiveSelf())
            Add(*child, places);
}
} // namespace

void FindShownPlaces(const Component& view, std::vector<Rect>& places)
{
    // The asking view is recognised by its address, so another view of the same kind still counts.
    for (const auto& [id, views] : ViewsSystem::Instance()->ActiveViews())
        for (const Ref<IView>& shown : views)
            if (const auto& other = dynamic_cast<const Component&>(*shown); &other != &view)
                Add(other.GetTransform(), places);
}

std::vector<Ref<Transform>> FindShownViews(std::initializer_list<ViewConfigID> kinds)
{
    const auto& all = ViewsSystem::Instance()->ActiveViews();
    std::vector<Ref<Transform>> found;
    // The result follows the order of the kinds. A kind without active views adds nothing.
    for (const ViewConfigID kind : kinds)
        if (const auto views = all.find(kind); views != all.end())
            for (const Ref<IView>& view : views->second)
                found.push_back(dynamic_cast<const Component&>(*view).GetTransform());
    return found;
}
} // namespace Game::Views
