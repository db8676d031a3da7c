/*
 * Holds the link, the required time away and the saved reward flag, and carries clicks between the
 * button and the game logic. The view knows no model: it raises OnClick and shows or hides its
 * coins when told. MoreGamesModel raises an event for the click and another for the reward, so the
 * listeners needn't know each other.
 */
#pragma once

#include "engine/scene/GameObject.h"
#include "persistence/InitableModel.h"
#include "ui/views/ViewBase.h"

namespace Game::Models
{
// The store page of a partner's game. A player who visits it for a while gets coins, once.
class MoreGamesModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool isNetharborRewardReceived = false;
        bool IsLastRewardReceived() const { return isNetharborRewardReceived; }
        void Describe(Fields& fields) override;
    };

    bool PlatformSuportedFishingLink() const { return true; }
    const std::string& NetharborLink() const { return googlePlayNetharborLink; }
    float RewardPauseTime() const { return rewardPauseTime; } // seconds to spend away from this game

    bool IsNetharborRewardReceived() const { return _data->isNetharborRewardReceived; }
    // Stores the flag without telling listeners, so a coin picture already on screen stays as it
    // is.
    void SetIsNetharborRewardReceived(bool isReceived);
    void SetNetharborRewardRecieved(bool isReceived); // also raises the event
    void ClickNetharborLink() { OnNetharborLinkClicked(); }

    Event<> OnNetharborLinkClicked;
    Event<> OnLastRewardReceivedChanged;

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    // Created with the model and shared with the storage base class through DataBase(). The
    // getters read it without a test, so it must not become null.
    std::shared_ptr<Data> _data = Share<Data>();
    std::string googlePlayNetharborLink, appStoreNetharborLink;
    float rewardPauseTime = 10;
};

class FishingLinkViewModel : public Component
{
public:
    void Click() { OnClick(); }
    Event<> OnClick;
};
} // namespace Game::Models

namespace Game::Views
{
class FishingLinkView : public ViewBase
{
public:
    Event<> OnClick;
    void ShowCoins(bool isShown) const { coinsObject->SetActive(isShown); }
    void Describe(Fields& fields) override { fields("coinsObject", coinsObject); }
    static void Methods(MethodList& list)
    {
        ViewBase::Methods(list);
        list("Click", &FishingLinkView::OnClick);
    }

private:
    Ref<GameObject> coinsObject;
};
} // namespace Game::Views
