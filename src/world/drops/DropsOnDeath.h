#pragma once

#include "control/look/RaycastData.h"
#include "core/ids/Ids.h"
#include "core/IHealth.h"
#include "items/world/CellSpawnSettings.h"
#include "world/treasure/TreasureLootModel.h"

namespace Sundrift
{
// Something that can be smashed, such as a barrel: its broken version replaces it, and its contents fall out. The
// health component is on the same object or on a parent.
class BreakableObject : public Component, public IOutlineTarget
{
public:
    Ref<IHealth> Health();
    const Ref<GameObject>& RootObject() const { return _rootObject; }
    const Ref<GameObject>& ReplacementObject() const { return _replacementObject; }

    int GetColor() const override { return 0; }
    bool IsUseWeaponRange() const override { return true; }
    const std::vector<Ref<Renderer>>& GetRenderers() override { return _renderers; }

    void OnEnable() override;
    void Describe(Fields& fields) override;

protected:
    virtual void DropAll() = 0;

private:
    void OnDeath();

    Ref<GameObject> _rootObject; // the replacement takes its place
    Ref<GameObject> _replacementObject;
    enum AudioID _destroySound = {};
    Ref<IHealth> _health;
    std::vector<Ref<Renderer>> _renderers;
};

// A breakable object that drops an item for each of its rules.
class DroperItemsOnDeath : public BreakableObject
{
public:
    const std::vector<Game::CellSpawnSettings>& CellsSettings() const { return _cellsSettings; }
    const Ref<GameObject>& DeathObjectSpawn() const { return _deathObjectSpawn; }
    Event<const Ref<GameObject>&> onSpawnLoot; // for each bag

    void Describe(Fields& fields) override;

private:
    void DropAll() override;

    std::vector<Game::CellSpawnSettings> _cellsSettings;
    Ref<GameObject> _deathObjectSpawn; // where the items fall
};

// Marks the object that the player has to smash in the tutorial. The items that fall out of it never disappear.
class DropItemTutorialHandler : public Component
{
public:
    void Start() override { Listen(_target->onSpawnLoot, &DropItemTutorialHandler::OnSpawnLoot); }
    void Describe(Fields& fields) override { fields("_target", _target); }

private:
    void OnSpawnLoot(const Ref<GameObject>& bag);

    Ref<DroperItemsOnDeath> _target;
};

// Lets the cursor show the health of an object that can be smashed.
class DestroyableObject : public Component
{
public:
    Ref<IHealth> Health(); // on the same object or on a parent

private:
    Ref<IHealth> _health;
};
} // namespace Sundrift
