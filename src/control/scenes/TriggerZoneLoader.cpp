#include "control/scenes/PlayerScenesModel.h"
#include "core/extensions/Extensions.h"
#include "core/ModelsSystem.h"
#include "engine/physics/Collider.h"

namespace Game
{
// A trigger that shows a part of its scene while the player is inside. Each place of arrival lies in one: the scene
// counts as loaded when its first zone is there.
class TriggerZoneLoader : public Component
{
public:
    void Load()
    {
        _zone->SetActive(true);
        Core::Model<Models::PlayerScenesModel>()->LoadedAnyZone = true;
    }
    void UnLoad() { _zone->SetActive(false); }

    void OnTriggerEnter(Collider& other) override
    {
        if (other.GetComponent<PlayerMarker>())
            Load();
    }
    void OnTriggerExit(Collider& other) override
    {
        if (other.GetComponent<PlayerMarker>())
            UnLoad();
    }
    void Describe(Fields& fields) override { fields("zone", _zone); }

private:
    Ref<GameObject> _zone;
};
REGISTER_TYPE(TriggerZoneLoader)
} // namespace Game
