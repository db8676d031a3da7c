/*
 * Passes a sprite name and a text straight on to one image and one label, without hiding either
 * when it gets an empty string.
 */
#include "crafting/craft/ResourceCostView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(ResourceCostView)

void ResourceCostView::SetIcon(std::string_view sprite)
{
    _icon->SetSprite(sprite);
}

void ResourceCostView::SetText(std::string_view text)
{
    _text->SetText(text);
}

void ResourceCostView::Describe(Fields& fields)
{
    fields("_icon", _icon);
    fields("_text", _text);
}
} // namespace Game::Views
