#pragma once

#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// The player's coins. Each change but those that say otherwise is on disk at once, and they survive a reset of the
// game. Nothing stops the balance from going below 0: who sells something checks the price.
class CoinsModel : public Component
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        int Coins = 0;
        int Deposit = 0; // paid for what isn't done yet
        bool IsFirstStart = true;
        std::vector<std::string> Transactions; // of the store, whose coins are among these
        SaveTime TimeSave() const override { return SaveTime::Instantly; }
        void Describe(Fields& fields) override;
    };

    void OnEnable() override;
    void Describe(Fields& fields) override;

    int Coins() const { return _data->Coins; }
    void SetCoins(int coins);
    void Adjust(int delta);
    // Written with the next pass of saving, and so together with what they buy or were given for.
    void AdjustLater(int delta);
    void Pay(int coins) { AdjustLater(-coins); }
    // What was just paid may be for nothing yet. Then it is given back, also by the next start of a game that ended
    // meanwhile.
    void HoldDeposit(int coins);
    void SpendDeposit() { HoldDeposit(0); }
    int ReturnDeposit(); // gives how much it was
    // Coins from the store, on disk together with the transaction's number once this returns. Those of a number that is
    // known are not given again: then the answer is false.
    bool AddBought(int coins, const std::string& transaction);
    void Change() { OnChange(); }
    bool IsFirstStart() const { return _data->IsFirstStart; } // of the game on this device
    void SetIsFirstStart(bool isFirstStart);

    Event<> OnChange;

private:
    std::shared_ptr<Data> _data = Share<Data>();
};

// The player's blueprints, which unlock recipes. Kept like coins.
class BluePrintsModel : public Component
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        int BluePrints = 0;
        SaveTime TimeSave() const override { return SaveTime::Instantly; }
        void Describe(Fields& fields) override;
    };

    void OnEnable() override;
    void Describe(Fields& fields) override;

    int BluePrints() const { return _data->BluePrints; }
    void SetBluePrints(int bluePrints);
    void Adjust(int delta);
    void AdjustLater(int delta);
    void Change() { OnChange(); }
    void Add(int count) { OnAdd(count); }

    Event<> OnChange;
    Event<int> OnAdd; // how many were gained

private:
    void Tell(int delta);

    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
