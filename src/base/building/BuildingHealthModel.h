#pragma once

#include "core/IHealth.h"
#include "engine/scene/Component.h"
#include "world/objects/IData.h"

namespace Game
{
class WorldObjectModel;

// The saved health of a thing that can be broken: a placed part of a building, a trap, a barrel. It isn't kept within 0
// and the maximum. Each blow to a thing that is already dead raises OnDeath again.
class BuildingHealthModel : public Component, public IHealth, public IData
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        float Health = 0;
        void Describe(Fields& fields) override;
    };

    bool IsDead() const override { return Health() <= 0; }
    float Health() const override { return _data->Health; }
    float HealthMax() const override { return _healthMax; }
    void SetHealthMax(float healthMax);
    void AdjustHealth(float adjustment) override { SetHealth(Health() + adjustment); }
    void SetHealth(float health) override;

    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override;
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    void Load();

    std::shared_ptr<Data> _data = Share<Data>();
    float _healthMax = 0;
    bool _deleteDataAdterDeath = true;
    bool dataProcessed = false;
};
} // namespace Game
