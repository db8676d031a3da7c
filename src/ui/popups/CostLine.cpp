/*
 * Fills in one row of a price and switches its whole game object on or off. Show sets every part
 * anew, so a row can be used again for another item.
 */
#include "ui/popups/CostLine.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(CostLine)

void CostLine::Show(std::string_view icon, std::string_view name, int have, int needed)
{
    GetGameObject().SetActive(true);
    _icon->SetSprite(icon);
    _name->SetText(name);
    _count->SetText(std::to_string(have) + "/" + std::to_string(needed));
    // Having exactly the needed number is enough: 5 of 5 takes _enoughColor, 4 of 5 takes
    // _notEnoughColor.
    _count->SetColor(have < needed ? _notEnoughColor : _enoughColor);
}

void CostLine::Hide()
{
    GetGameObject().SetActive(false);
}

void CostLine::Describe(Fields& fields)
{
    fields("_icon", _icon);
    fields("_name", _name);
    fields("_count", _count);
    fields("_enoughColor", _enoughColor);
    fields("_notEnoughColor", _notEnoughColor);
}
} // namespace Game::Views
