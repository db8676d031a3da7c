/*
 * Keeps one sign beside the thing it is given: icon and item rows are set up when the thing
 * changes, place and outline in each call, and OnDisable undoes all of it.
 */
#include "control/cursors/KeySign.h"

#include "control/look/OutlineManager.h"
#include "control/look/SeenParts.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "world/interactables/Doors.h"

namespace Game::Views
{
REGISTER_TYPE(KeySign)

void KeySign::Show(const Ref<Collider>& thing, const Vector3& player, const Camera& camera)
{
    // Must be asked before _thing is overwritten below.
    const bool isNew = thing && thing != _thing;
    GetGameObject().SetActive(bool(thing));
    _thing = thing;
    if (isNew)
    {
        _place.Begin(GetComponent<RectTransform>());
        const bool isDoor = bool(thing->GetComponent<ManualDoorOpener>());
        _icon->SetSprite(isDoor ? "door" : "hand"); // as when the dot is on it
        _rows.Show(thing->GetGameObject(), _row, GetTransform());
    }
    if (!thing)
        return;
    _place.Follow(SeenBounds(*thing), player, camera);
    GetComponent<OutlineManager>()->SetOutline(thing->GetComponent<IOutlineTarget>());
}

void KeySign::OnDisable()
{
    // Forgetting the thing makes it new again, so the next Show sets up the sign afresh.
    _thing = nullptr;
    _place.End();
    _rows.Hide();
    GetComponent<OutlineManager>()->SetOutline(nullptr);
}
} // namespace Game::Views
