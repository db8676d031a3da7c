#pragma once

#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Game::Models
{
// The player's coins. Changes are saved at once, unless a function says otherwise or an earlier change still waits, and
// they survive a reset of the game. The balance can go below 0: code that sells something must check the price.
class CoinsModel : public Component
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        int Coins = 0;
        int Deposit = 0;   // paid for something that isn't done yet
        int Scattered = 0; // dropped in the world, and not collected yet
        bool IsFirstStart = true;
        std::vector<std::string> Transactions; // numbers of store transactions whose coins were added
        SaveTime TimeSave() const override { return SaveTime::Instantly; }
        void Describe(Fields& fields) override;
    };

    void OnEnable() override;
    void Describe(Fields& fields) override;

    int Coins() const { return _data->Coins; }
    void SetCoins(int coins);
    void Adjust(int delta);
    // Saved by the next pass, together with the things that they buy or were given for.
    void AdjustLater(int delta);
    void Pay(int coins) { AdjustLater(-coins); }
    // Remembers a payment that may still turn out to be for nothing. Then it is returned, if necessary by the next
    // start of the game.
    void HoldDeposit(int coins);
    void SpendDeposit() { HoldDeposit(0); }
    int ReturnDeposit(); // returns the number of coins
    // Saved together with what has dropped the coins. After a crash nobody knows which of them were collected, so the
    // next start of the game gives all of them to the player.
    void SetScattered(int coins);
    // Adds coins from the store, and saves them together with the number of the transaction. Coins of a known
    // transaction aren't added again; then it returns false.
    bool AddBought(int coins, const std::string& transaction);
    void Change() { OnChange(); }
    bool IsFirstStart() const { return _data->IsFirstStart; } // of the game on this device
    void SetIsFirstStart(bool isFirstStart);

    Event<> OnChange;

private:
    std::shared_ptr<Data> _data = Share<Data>();
};

// The player's blueprints, which unlock recipes. They are saved like coins.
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
    Event<int> OnAdd; // number of blueprints gained

private:
    void Tell(int delta);

    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
