/*
 * Announces the steps of an upgrade and keeps the flag for the building work, while the work
 * itself is left to listeners.
 */
#include "base/shelter/ShelterUpgradeModel.h"

#include "core/Order.h"
#include "engine/scene/GameEvent.h"

namespace Game::Models
{
REGISTER_TYPE(ShelterUpgradeModel, Order::Model)
REGISTER_TYPE_AS("ShelterUpgradeModel.Data", ShelterUpgradeModel::Data)

void ShelterUpgradeModel::PreCompleateUpgrade()
{
    OnPreCompleateUpgrade();
    // The scene event is optional and follows the listeners in code.
    if (_gameEventPreCompleateUpgrade)
        _gameEventPreCompleateUpgrade->Raise();
}

void ShelterUpgradeModel::SetShowUpgrade(bool show)
{
    // Stored first, so a listener that calls ShowUpgrade gets the new value.
    _showUpgrade = show;
    OnGetShowUpgradeChanged(show);
}

void ShelterUpgradeModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_gameEventPreCompleateUpgrade", _gameEventPreCompleateUpgrade);
}

void ShelterUpgradeModel::Methods(MethodList& list)
{
    InitableModel::Methods(list);
    list("CompleteUpgrad", &ShelterUpgradeModel::CompleteUpgrad);
}
} // namespace Game::Models
