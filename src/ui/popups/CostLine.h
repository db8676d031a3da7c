#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"

class Image;
class Label;

namespace Game::Views
{
// On a UiCostLine. Shows one item of a price, and how many the player has: "3/5".
class CostLine : public Component
{
public:
    void Show(std::string_view icon, std::string_view name, int have, int needed);
    void Hide();
    void Describe(Fields& fields) override;

private:
    Ref<Image> _icon;
    Ref<Label> _name;
    Ref<Label> _count;
    Color _enoughColor;
    Color _notEnoughColor;
};
} // namespace Game::Views
