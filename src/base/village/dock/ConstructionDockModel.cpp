/*
 * Stores whether the dock is built and announces changes to it. Setting the flag only saves it,
 * while building also tells the listeners and raises the optional game event; the request to build
 * is kept apart and is not among the saved data.
 */
#include "base/village/dock/ConstructionDockModel.h"

#include "core/Order.h"
#include "engine/scene/GameEvent.h"

namespace Game::Models
{
REGISTER_TYPE(ConstructionDockModel, Order::Model)
REGISTER_TYPE_AS("ConstructionDockModel.Data", ConstructionDockModel::Data)

void ConstructionDockModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("DockBuilded", DockBuilded);
}

void ConstructionDockModel::SetDockBuilded(bool isBuilt)
{
    _data->DockBuilded = isBuilt;
    _data->ChangeData();
}

void ConstructionDockModel::BuildDock()
{
    // The flag comes first, so that listeners already read the dock as built.
    SetDockBuilded(true);
    OnDockBuilded();
    if (_gameEventDockBuilded)
        _gameEventDockBuilded->Raise();
}

void ConstructionDockModel::SetNeedBuildDock(bool isNeeded)
{
    _needBuildDock = isNeeded;
    NeedBuildDocChanged(isNeeded);
}

void ConstructionDockModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_gameEventDockBuilded", _gameEventDockBuilded);
}
} // namespace Game::Models
