/*
 * Records the requested state and raises the events through which ControllersSystem carries out
 * state and modificator requests.
 */
#include "core/controllers/ControllersModel.h"

#include "core/controllers/Modificators.h"
#include "core/Order.h"

namespace Core::Controllers
{
REGISTER_TYPE(ControllersModel, Order::Model)

void ControllersModel::ApplyState(enum ControllersStateID id)
{
    // Stored first, so that listeners already read the new id.
    _controllersStateID = id;
    OnApplyState(id);
}

void ControllersModel::ApplyModificator(Ref<ModificatorBase> modificator)
{
    OnApplyModificator(modificator);
}
} // namespace Core::Controllers
