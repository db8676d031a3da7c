#pragma once

#include "core/ids/Ids.h"
#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game
{
class CellModel;
class LootObject;
class WorldObjectModel;

// Puts the first barrel into the world. Once destroyed, it doesn't come back.
class TutorialBarrelSpawner : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool IsHasObject = true; // false once the barrel is destroyed
        void Describe(Fields& fields) override;
    };

    bool IsHasObject() const { return _data->IsHasObject; }
    void SetIsHasObject(bool isHasObject);
    Ref<WorldObjectModel> Instance; // may be none

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void CreateObject();
    void OnDelete();
    void OnPreEnvironmentChange();

    std::shared_ptr<Data> _data = Share<Data>();
    std::string _id;
    enum WorldObjectID _worldObjectID = {};
    bool _inited = false;
};

// Scatters a few coins for a new player.
class TutorialBarrelCoinsSpawner : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool NeedSpawnCoins = true;
        void Describe(Fields& fields) override;
    };

    bool NeedSpawnCoins() const { return _data->NeedSpawnCoins; }
    void SetNeedSpawnCoins(bool isNeeded);
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    int _coinsCount = 0;
    Vector3 _dropShiftPosition{};
};

// Makes the box appear with which the player learns to loot, when the tutorial asks for it.
class TutorialLootBoxSpawner : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool isLootBoxCollected = false;
        void Describe(Fields& fields) override;
    };

    static inline Ref<TutorialLootBoxSpawner> Instance; // the first instance

    bool Inited() const { return _inited; }
    bool IsLootBoxCollected() const { return _data->isLootBoxCollected; }
    void SetIsLootBoxCollected(bool isCollected);
    const std::string& LootBoxIcon() const { return _lootBoxIcon; }
    const Ref<GameObject>& LootBoxObject() const { return _lootBoxObject; }
    void TrySpawnLootBox();
    bool IsSpawnedLootObject(const Ref<LootObject>& loot) const;

    Event<> OnInit;
    Event<> OnLootBoxCollected;

    void Awake() override;
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    Ref<LootObject> Loot() const;
    bool HasLeftovers() const; // the player has opened the box, but had no room for all its items
    void OnChangeCell(CellModel&);

    std::shared_ptr<Data> _data = Share<Data>();
    Ref<GameObject> _lootBoxObject;
    std::string _lootBoxIcon;
    bool _inited = false;
};
} // namespace Game
