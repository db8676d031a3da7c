/*
 * Lets the player take a medallion and leaves the record of it to the medallions model. Use marks
 * the id there and switches the object off; Start asks the model again and hides an object whose
 * id is already marked.
 */
#include "core/ModelsSystem.h"
#include "story/quests/MedallionsModel.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"

namespace Game::Collectables
{
// A medallion that is hidden in the world. Once taken, it never comes back.
class CollectableItem : public ItemsRelatedInteractableBase
{
public:
    std::vector<std::shared_ptr<SavableItem>> RequiredItems() const override { return {}; }
    bool CanUse() const override { return !Medallions()->IsCollected(collectableID); }
    void Use() override
    {
        Medallions()->SetCollected(collectableID);
        GetGameObject().SetActive(false);
    }
    void Start() override { GetGameObject().SetActive(CanUse()); }
    void Describe(Fields& fields) override { fields("collectableID", collectableID); }

private:
    static Ref<Models::MedallionsModel> Medallions() { return Core::Model<Models::MedallionsModel>(); }

    // Has to be unique: medallions that share an id count as one, and taking one makes the others
    // unusable too.
    std::string collectableID;
};
REGISTER_TYPE(CollectableItem)
} // namespace Game::Collectables
