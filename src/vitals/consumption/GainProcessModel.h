#pragma once

#include "persistence/InitableModel.h"

// Food, drink and medicine don't work at once: each adds its amount evenly over some time. Several can overlap.
namespace Game::Models
{
struct Gain
{
    float AllTime = 0; // seconds; if 0, the whole amount comes at once
    float RemainingTime = 0;
    float Value = 0; // the whole amount; below 0 it is a loss
    bool IsOverflow = false;

    float ShareOf(float deltaTime) const;
    float Rest() const { return ShareOf(RemainingTime); }
};

class GainProcessModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::vector<Gain> Gains; // the oldest first
    };

    const std::vector<Gain>& Gains() const { return _data->Gains; }
    float Coming() const; // all that they still add
    // Lets time pass, and removes the gains that are over.
    void UpdateValues(float deltaTime);
    void Describe(Fields& fields) override { fields("_data", _data); }

protected:
    explicit GainProcessModel(std::shared_ptr<Data> data) : _data(std::move(data)) {}
    void Add(float time, float value, bool isOverflow);

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data;
};

class PlayerHealProcessModel : public GainProcessModel
{
public:
    class Data : public GainProcessModel::Data
    {
    public:
        void Describe(Fields& fields) override;
    };
    PlayerHealProcessModel() : GainProcessModel(Share<Data>()) {}
    bool IsHasHeal() const { return !Gains().empty(); }
    void AddHeal(float time, float heal, bool isOverflow);
    void EndHeal() { OnEndHeal(); }
    Event<> OnAddHeal;
    Event<> OnEndHeal;
};

class PlayerEatProcessModel : public GainProcessModel
{
public:
    class Data : public GainProcessModel::Data
    {
    public:
        void Describe(Fields& fields) override;
    };
    PlayerEatProcessModel() : GainProcessModel(Share<Data>()) {}
    bool IsHasEat() const { return !Gains().empty(); }
    void AddEat(float time, float eat, bool isOverflow);
    void EndEat() { OnEndEat(); }
    Event<> OnAddEat;
    Event<> OnEndEat;
};

class PlayerDrinkProcessModel : public GainProcessModel
{
public:
    class Data : public GainProcessModel::Data
    {
    public:
        void Describe(Fields& fields) override;
    };
    PlayerDrinkProcessModel() : GainProcessModel(Share<Data>()) {}
    bool IsHasDrink() const { return !Gains().empty(); }
    void AddDrink(float time, float drink, bool isOverflow);
    void EndDrink() { OnEndDrink(); }
    Event<> OnAddDrink;
    Event<> OnEndDrink;
};
} // namespace Game::Models
