/*
 * Keeps a list of the enabled marked resources for each kind. A MinebleElement enters itself in
 * OnEnable and leaves in OnDisable, and the model sends its events after changing the list, so
 * listeners already find the new state.
 */
#include "world/mineables/MinebleElementsModel.h"

#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "world/mineables/MinebleFractureObject.h"

namespace Game
{
REGISTER_TYPE(MinebleElement)

void MinebleElement::Describe(Fields& fields)
{
    fields("outLineMinableObjectID", _outLineMinableObjectID);
    fields("meshRenderers", _meshRenderers);
    fields("minableFractures", _minableFractures);
}

void MinebleElement::OnEnable()
{
    // Without a model the element is simply not listed.
    if (const auto elements = Core::Model<Models::MinebleElementsModel>())
        elements->RegisterMinable(_outLineMinableObjectID, this);
}

void MinebleElement::OnDisable()
{
    if (const auto model = Core::Model<Models::MinebleElementsModel>())
        model->UnRegisterMinable(_outLineMinableObjectID, this);
}
} // namespace Game

namespace Game::Models
{
REGISTER_TYPE(MinebleElementsModel, Order::Model)

const MinebleElementsModel::Elements* MinebleElementsModel::Find(OutLineMinableObjectID id) const
{
    const auto found = _outlineObjects.find(id);
    // The list of a kind stays in the map when its last element leaves, so callers must expect an
    // empty list as well as null.
    return found == _outlineObjects.end() ? nullptr : &found->second;
}

void MinebleElementsModel::RegisterMinable(OutLineMinableObjectID id, const Ref<MinebleElement>& element)
{
    // Creates the list for a new kind. An element registered twice is listed twice.
    _outlineObjects[id].push_back(element);
    OnElementAdded(element);
}

void MinebleElementsModel::UnRegisterMinable(OutLineMinableObjectID id, const Ref<MinebleElement>& element)
{
    const auto found = _outlineObjects.find(id);
    if (found == _outlineObjects.end())
        return;
    // Removes one entry at most. The event below is sent even if the element was not in the list,
    // but not for an unknown kind.
    if (const auto place = std::ranges::find(found->second, element); place != found->second.end())
        found->second.erase(place);
    OnElementRemoved(element);
}
} // namespace Game::Models
