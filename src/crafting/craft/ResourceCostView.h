#pragma once

#include "ui/views/ViewBase.h"

class Image;
class Label;

namespace Game::Views
{
// A price on its own: a picture and a number.
class ResourceCostView : public ViewBase
{
public:
    void SetIcon(std::string_view sprite);
    void SetText(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Ref<Image> _icon;
    Ref<Label> _text;
};
} // namespace Game::Views
