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

void KeySign::Show(const Ref<Component>& thing, const Vector3& player, const Camera& camera)
{
    const bool isNew = thing && thing != _shown;
    GetGameObject().SetActive(bool(thing));
    _shown = thing;
    _thing = thing ? thing->GetComponent<Collider>() : nullptr;
    if (isNew)
    {
        _place.Begin(GetComponent<RectTransform>());
        const bool isDoor = bool(thing->GetComponent<ManualDoorOpener>());
        _icon->SetSprite(!_thing ? "people" : isDoor ? "door" : "hand"); // as when the dot is on it
        _rows.Show(thing->GetGameObject(), _row, GetTransform());
    }
    if (!thing)
        return;
    _place.Follow(SeenBounds(*thing), player, camera);
    GetComponent<OutlineManager>()->SetOutline(thing->GetComponent<IOutlineTarget>());
}

void KeySign::OnDisable()
{
    _shown = nullptr;
    _thing = nullptr;
    _place.End();
    _rows.Hide();
    GetComponent<OutlineManager>()->SetOutline(nullptr);
}
} // namespace Game::Views
