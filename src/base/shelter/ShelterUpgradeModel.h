#pragma once

#include "persistence/InitableModel.h"

class GameEvent;

namespace Game::Models
{
// Buying and raising the ship, in three steps: it was started and paid, the work is done, it is complete. A controller
// answers the questions; while it is disabled the answer is no.
class ShelterUpgradeModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    };

    bool CanBeUpgraded() const { return OnGetCanBeUpgraded().value_or(false); }
    bool EnemiesAttackWillStartOnUpgrade() const { return OnGetEnemiesAttackWillStartOnUpgrade().value_or(false); }
    bool NeedQuestItem() const { return OnGetNeedQuestItem().value_or(false); }
    bool UpgradedInThisChapter() const { return OnGetUpgradedInThisChapter().value_or(false); }
    bool IsConstructed() const { return OnGetIsConstructed().value_or(false); }
    Hook<bool()> OnGetCanBeUpgraded;
    Hook<bool()> OnGetEnemiesAttackWillStartOnUpgrade;
    Hook<bool()> OnGetNeedQuestItem;
    Hook<bool()> OnGetUpgradedInThisChapter;
    Hook<bool()> OnGetIsConstructed;

    void InteractWithShelterUpgradeTable() { OnInteractWithShelterUpgradeTable(); }
    Event<> OnInteractWithShelterUpgradeTable;

    void StartUpgrade() { OnStartUpgrade(); }
    void PreCompleateUpgrade();
    void CompleteUpgrad() { OnCompleteUpgrade(); }
    Event<> OnStartUpgrade;
    Event<> OnPreCompleateUpgrade;
    Event<> OnCompleteUpgrade;

    // Whether the dock shows the building work, while the attack for the upgrade goes on.
    bool ShowUpgrade() const { return _showUpgrade; }
    void SetShowUpgrade(bool show);
    Event<bool> OnGetShowUpgradeChanged;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    Ref<GameEvent> _gameEventPreCompleateUpgrade;
    bool _showUpgrade = false;
};
} // namespace Game::Models
