#include "base/village/HouseBuilding.h"
#include "base/village/VillageBuildingModel.h"
#include "core/ModelsSystem.h"
#include "engine/render/SpriteRenderer.h"

namespace Game
{
// The picture on the board of a building site: it shows which house will stand there.
class HouseSign : public Component
{
public:
    void Awake() override
    {
        const auto house = GetGameObject().GetComponentInParent<HouseBuilding>();
        const auto village = Core::Model<Models::VillageBuildingModel>();
        if (const Ref<HouseBuildingInfo>& info = village->GetHouseBuildingInfo(house->Type()))
            GetComponent<SpriteRenderer>()->SetSprite(info->icon);
    }
};
REGISTER_TYPE(HouseSign)
} // namespace Game
