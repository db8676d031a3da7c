#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"
#include "items/definitions/ItemData.h"
#include "ui/views/IView.h"

namespace Game
{
// A special ability of an item, described by a picture and a few words.
struct AbilityBase
{
    ::LocalizationKeyID LocalizationKeyID{};
    std::string Sprite;
    void Describe(Fields& fields);
};

class AbilityProvider : public Core::Providers::ProviderScriptable<AbilityID, AbilityBase>
{
};
} // namespace Game

namespace Game::Models
{
// The item that the info panel shows next. Each category of items has its own view and model.
class InfoPanelViewModel : public Component
{
public:
    void SetItem(const ItemData& item);
    LocalizationKeyID TitleTextID{};
    LocalizationKeyID DescriptionTextID{};
    Ref<const ItemData> Item;
};
class InfoPanelDefenceViewModel : public InfoPanelViewModel
{
};
class InfoPanelFoodViewModel : public InfoPanelViewModel
{
};
class InfoPanelMedicineViewModel : public InfoPanelViewModel
{
};
class InfoPanelToolViewModel : public InfoPanelViewModel
{
};
class InfoPanelWeaponViewModel : public InfoPanelViewModel
{
};
} // namespace Game::Models

namespace Game::Views
{
class InfoPanelEquipmentViewData : public IDataViewController
{
public:
    InfoPanelEquipmentViewData(Ref<const ItemData> item, bool updateEquipedSetCount)
        : Item(std::move(item)),
          UpdateEquipedSetCount(updateEquipedSetCount)
    {
    }
    Ref<const ItemData> Item;
    bool UpdateEquipedSetCount; // reports how many pieces of the set are worn
};
} // namespace Game::Views
