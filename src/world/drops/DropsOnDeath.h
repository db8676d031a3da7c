#pragma once

#include "control/look/RaycastData.h"
#include "core/ids/Ids.h"
#include "core/IHealth.h"
#include "items/world/CellSpawnSettings.h"
#include "world/treasure/TreasureLootModel.h"

namespace Sundrift
{
// Something that can be smashed, such as a barrel: it makes room for its broken version, and what was in it falls out.
// The health stands on the object or above it.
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

// One with an item for each rule.
class DroperItemsOnDeath : public BreakableObject
{
public:
    const std::vector<Game::CellSpawnSettings>& CellsSettings() const { return _cellsSettings; }
    const Ref<GameObject>& DeathObjectSpawn() const { return _deathObjectSpawn; }
    Event<const Ref<GameObject>&> onSpawnLoot; // each bag

    void Describe(Fields& fields) override;

private:
    void DropAll() override;

    std::vector<Game::CellSpawnSettings> _cellsSettings;
    Ref<GameObject> _deathObjectSpawn; // where they fall
};

// Marks what the player is to smash in the tutorial. What falls out of it never disappears.
class DropItemTutorialHandler : public Component
{
public:
    void Start() override { Listen(_target->onSpawnLoot, &DropItemTutorialHandler::OnSpawnLoot); }
    void Describe(Fields& fields) override { fields("_target", _target); }

private:
    void OnSpawnLoot(const Ref<GameObject>& bag);

    Ref<DroperItemsOnDeath> _target;
};

// Lets the cursor show the health of what can be smashed.
class DestroyableObject : public Component
{
public:
    Ref<IHealth> Health(); // of its object or one above it

private:
    Ref<IHealth> _health;
};
} // namespace Sundrift
