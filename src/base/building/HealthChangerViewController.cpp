/*
 * Swaps the model of a building when its share of health reaches another level, and removes it at
 * zero health.
 */
#include "base/building/HealthChangerViewController.h"

#include "base/building/BuildingHealthModel.h"
#include "engine/scene/Template.h"

namespace Game
{
REGISTER_TYPE(HealthChangerViewController)

void HealthChangerViewController::OnEnable()
{
    Listen(_buildingHealthModel->OnChangeHealth, &HealthChangerViewController::UpdateView);
}

void HealthChangerViewController::UpdateView()
{
    const float health = _buildingHealthModel->Health() / _buildingHealthModel->HealthMax();
    const Level* shown = nullptr;
    // Takes the highest threshold that the health still reaches: with levels 1, 0.6 and 0.3, a
    // health of 0.5 shows the one at 0.3.
    for (const Level& level : _levels)
        if (health > 0 && level._percent <= health && (!shown || level._percent > shown->_percent))
            shown = &level;
    const bool isGone = health <= 0;
    // The same look isn't built again, and without a fitting one the old look stays.
    if (!isGone && (!shown || !shown->_view || shown->_view == ViewRefCurrent))
        return;
    if (ViewCurrent)
        Destroy(ViewCurrent);
    ViewRefCurrent = isGone ? nullptr : shown->_view;
    ViewCurrent = isGone ? nullptr : Ref<GameObject>(Instantiate(shown->_view, _container));
}

void HealthChangerViewController::Level::Describe(Fields& fields)
{
    fields("_percent", _percent);
    fields("_view", _view);
}

void HealthChangerViewController::Describe(Fields& fields)
{
    fields("_levels", _levels);
    fields("_buildingHealthModel", _buildingHealthModel);
    fields("_container", _container);
}
} // namespace Game
