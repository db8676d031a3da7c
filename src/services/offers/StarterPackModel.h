#pragma once

#include "core/ids/Ids.h"
#include "persistence/InitableModel.h"

namespace Game::Models
{
// An offer of two sets of items. It opens once, for a limited time, and ends when the first set is bought.
class StarterPackModel : public Core::Storage::InitableModel
{
public:
    NAMED_ENUM_IN_CLASS(OfferStatus, WaitForAvailable, Available, Expired, Bought)

    struct ItemSettings
    {
        std::string itemName;
        int count = 1;
        void Describe(Fields& fields);
    };
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        enum OfferStatus OfferStatus = OfferStatus::WaitForAvailable;
        std::int64_t EndOfferTime = 0; // by the server's clock
        bool HasRepeatedShown = false;
        std::vector<std::string> Transactions; // store transactions whose sets were given
        void Describe(Fields& fields) override;
    };

    OfferStatus CurrentOfferStatus() const { return _data->OfferStatus; }
    bool IsPackAvailable() const { return CurrentOfferStatus() <= OfferStatus::Available; }
    std::int64_t EndOfferTime() const { return _data->EndOfferTime; }
    void SetEndOfferTime(std::int64_t ticks);
    bool HasRepeatedShown() const { return _data->HasRepeatedShown; }

    float RemainOfferTime() const { return static_cast<float>(_remainOfferTime); } // seconds
    void SetRemainOfferTime(float seconds) { _remainOfferTime = seconds; }
    void UpdateTime(float deltaTime);
    void OfferEnded();

    void BuyPack();
    bool IsKnown(const std::string& transaction) const;
    void AddTransaction(const std::string& transaction);

    void ShowStarterPackPopupFirstTime();
    void ShowStarterPackPopupSecondTime();
    void ShowStarterPackPopupNextSession();
    void ShowStarterPackPopupFromIcon() { OnShowStarterPackPopupFromIcon(); }
    void ShowStarterPackPopupFromLocalNotif() { OnShowStarterPackPopupFromLocalNotif(); }
    bool NextSessionShown() const { return _nextSessionShown; } // since the program started

    Event<> OnOfferEnded;
    Event<> OnPackBought;
    Event<> OnShowStarterPackPopupFromIcon;
    Event<> OnShowStarterPackPopupFirstTime;
    Event<> OnShowStarterPackPopupSecondTime;
    Event<> OnShowStarterPackPopupFromLocalNotif;

    float OfferDuration() const { return _offerDuration; }     // seconds
    int RepeatedOfferDay() const { return _repeatedOfferDay; } // the day of the game on which the popup returns
    int BeforeEndTimeSec() const { return _beforeEndTimeSec; } // the popup warns this long before the end
    const std::vector<ItemSettings>& SurvivalItems() const { return _survivalItems; }
    const std::vector<ItemSettings>& DominationItems() const { return _dominationItems; }
    const std::vector<ViewID>& CanShowOverViews() const { return _canShowOverViews; } // windows that don't delay it

    void Describe(Fields& fields) override;

protected:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

private:
    void SetStatus(OfferStatus status);

    std::shared_ptr<Data> _data = Share<Data>();
    float _offerDuration = 0;
    int _repeatedOfferDay = 0;
    int _beforeEndTimeSec = 300;
    std::vector<ItemSettings> _survivalItems, _dominationItems;
    std::vector<ViewID> _canShowOverViews;
    double _remainOfferTime = 0; // a float would lose much of each frame's time in a long offer
    bool _nextSessionShown = false;
};
} // namespace Game::Models
