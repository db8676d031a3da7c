#pragma once

#include "core/IHealth.h"
#include "persistence/DataBase.h"
#include "ui/views/ViewBase.h"

namespace Game::Models
{
class ShelterModel;

// Where the heart of the player's base stands, which attackers want to destroy.
class MainTargetModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        Vector3 Position;
        void Describe(Fields& fields) override;
    };

    Event<> OnChangePosition;
    const Vector3& Position() const { return _data->Position; }
    void SetPosition(const Vector3& position);

    void OnEnable() override;
    void Describe(Fields& fields) override { fields("_data", _data); }

private:
    std::shared_ptr<Data> _data = Share<Data>();
};

// The main target's health, which isn't kept within 0 and the maximum.
class MainTargetHealthModel : public Component, public IHealth
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        float Health() const { return _health; }
        void SetHealth(float health);
        void Describe(Fields& fields) override;

    private:
        float _health = 0;
    };

    bool IsDead() const override { return Health() <= 0; }
    float Health() const override { return _data->Health(); }
    float HealthMax() const override { return _healthMax; }
    void AdjustHealth(float adjustment) override { SetHealth(Health() + adjustment); }
    void SetHealth(float health) override;

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Data> _data = Share<Data>();
    float _healthMax = 0;
};
} // namespace Game::Models

namespace Game::Views
{
// Marks the place in the world.
class MainTargetView : public ViewBase
{
public:
    void SetPosition(const Vector3& position);
};
} // namespace Game::Views

namespace Game::Controllers
{
// Keeps the main target at the shelter that was activated last. The marker moves only if there was none at the start.
class MainTargetController : public Component
{
public:
    void OnEnable() override;
    void Start() override;
    void Describe(Fields& fields) override;

private:
    void OnActivate(Ref<Models::ShelterModel> shelter);
    void OnChangePosition();

    Ref<Views::MainTargetView> _mainTargetView;
    Ref<Models::MainTargetModel> _mainTargetModel;
};
} // namespace Game::Controllers
