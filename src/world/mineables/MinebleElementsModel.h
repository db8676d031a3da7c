#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

#include <map>

NAMED_ENUM(OutLineMinableObjectID, None, Stone, Tree)

class MeshRenderer;

namespace Game
{
class MinebleFractureObject;

// Marks a resource that the player can be led to, for as long as it is enabled.
class MinebleElement : public Component
{
public:
    enum OutLineMinableObjectID OutLineMinableObjectID() const { return _outLineMinableObjectID; }
    const std::vector<Ref<MeshRenderer>>& MeshRenderers() const { return _meshRenderers; }
    const std::vector<Ref<MinebleFractureObject>>& MinableFractures() const { return _minableFractures; }
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override;

private:
    enum OutLineMinableObjectID _outLineMinableObjectID = OutLineMinableObjectID::None;
    std::vector<Ref<MeshRenderer>> _meshRenderers;
    std::vector<Ref<MinebleFractureObject>> _minableFractures; // the resources it consists of
};
} // namespace Game

namespace Game::Models
{
// The marked resources that are in the world at the moment, by kind.
class MinebleElementsModel : public Component
{
public:
    using Elements = std::vector<Ref<MinebleElement>>;

    // None for a kind that has never been added.
    const Elements* Find(OutLineMinableObjectID id) const;
    const std::map<OutLineMinableObjectID, Elements>& OutlineObjects() const { return _outlineObjects; }
    void RegisterMinable(OutLineMinableObjectID id, const Ref<MinebleElement>& element);
    void UnRegisterMinable(OutLineMinableObjectID id, const Ref<MinebleElement>& element);

    Event<const Ref<MinebleElement>&> OnElementAdded;
    Event<const Ref<MinebleElement>&> OnElementRemoved;

private:
    std::map<OutLineMinableObjectID, Elements> _outlineObjects;
};
} // namespace Game::Models
