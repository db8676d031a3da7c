#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"

class Image;
class Label;

namespace Game::Views
{
// What something costs, and how much of it is there: "3/5". Stands on a UiCostLine.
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
