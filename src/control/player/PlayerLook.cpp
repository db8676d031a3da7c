#include "core/ModelsSystem.h"
#include "creatures/Outfit.h"
#include "items/containers/InventoryEquipmentModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/SavableItem.h"
#include "vitals/death/PlayerProfileModel.h"

namespace Game
{
// Gives the player's figure the looks that were chosen on the start screen, and the clothes that it wears.
class PlayerLook : public Component
{
public:
    struct Looks
    {
        std::string item; // none for the figure without clothes
        Ref<Outfit> man, woman;
        void Describe(Fields& fields)
        {
            fields("item", item);
            fields("man", man);
            fields("woman", woman);
        }
    };

    void OnEnable() override
    {
        _profile = Core::Model<Models::PlayerProfileModel>();
        _equipment = Core::Model<Models::InventoryEquipmentModel>();
        Listen(_profile->OnChangeGender, &PlayerLook::Show);
        Listen(_equipment->OnChangeEquipItem, &PlayerLook::Show);
        Show();
    }
    void Describe(Fields& fields) override
    {
        fields("_plain", _plain);
        fields("_clothes", _clothes);
    }

private:
    const Ref<Outfit>& Fitting(const Looks& looks) const { return _profile->PlayerGender() ? looks.man : looks.woman; }
    void Show()
    {
        const auto figure = GetComponent<FigureOutfit>();
        figure->Wear(Fitting(_plain));
        for (const auto& worn : _equipment->GetAllEquipedItems())
            if (const auto looks = std::ranges::find(_clothes, worn->Name(), &Looks::item); looks != _clothes.end())
                figure->PutOn(*Fitting(*looks));
    }

    Looks _plain;
    std::vector<Looks> _clothes;
    Ref<Models::PlayerProfileModel> _profile;
    Ref<Models::InventoryEquipmentModel> _equipment;
};
REGISTER_TYPE(PlayerLook)
} // namespace Game
