/*
 * Turns the death of a creature into items lying in the world. On OnDeath, each entry of
 * cellsSettings may generate one item from the item database, which DropItemModel then drops at
 * this object's position. An entry that generates nothing is skipped.
 */
#include "core/IHealth.h"
#include "core/ModelsSystem.h"
#include "engine/scene/GameObject.h"
#include "items/definitions/ItemsDB.h"
#include "items/definitions/SavableItem.h"
#include "items/world/CellSpawnSettings.h"
#include "items/world/DropModels.h"

namespace Sundrift
{
// Makes a creature drop a bag for each rule, once in its life.
class EnemyLootDroper : public Component
{
public:
    void OnEnable() override
    {
        if (!_health)
            _health = GetGameObject().GetComponentInParent<IHealth>();
        Listen(_health->OnDeath, &EnemyLootDroper::OnDeath);
    }
    void Describe(Fields& fields) override { fields("cellsSettings", cellsSettings); }

private:
    void OnDeath()
    {
        // Comes first, so that another OnDeath drops nothing more until OnEnable listens again.
        StopListening();
        const auto drops = Core::Model<Game::Models::DropItemModel>();
        for (const Game::CellSpawnSettings& settings : cellsSettings)
            if (const auto item = settings.GenerateItem(Game::Models::ItemsDB::Instance().ItemDatabase()))
                drops->DropItemFloating(item, GetTransform().Position(), false, false);
    }

    std::vector<Game::CellSpawnSettings> cellsSettings;
    Ref<IHealth> _health;
};
REGISTER_TYPE(EnemyLootDroper)
} // namespace Sundrift
