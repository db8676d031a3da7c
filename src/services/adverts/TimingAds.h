#pragma once

#include "core/controllers/IController.h"
#include "core/ids/PurchaseID.h"
#include "engine/object/Injected.h"
#include "persistence/InitableModel.h"
#include "services/purchases/Purchaser.h"

namespace Game::Models
{
class CoroutineModel;
class PurchasesModel;
class TutorialModel;

// The time of an advert that comes unasked, once in a game.
class TimedAdvertModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool HasShown = false;
        void Describe(Fields& fields) override;
    };

    float WaitTime() const { return _waitTime; }             // real seconds until the advert may be shown
    float LoadAdsGapTime() const { return _loadAdsGapTime; } // how long before that it is loaded
    bool IsCanShow() const { return _isCanShow; }
    void SetCanShow(bool isCanShow) { _isCanShow = isCanShow; }
    bool HasShown() const { return _data->HasShown; }
    void ShowAds(); // marks it as shown

    void Describe(Fields& fields) override;

protected:
    TimedAdvertModel(float waitTime, std::shared_ptr<Data> data) : _waitTime(waitTime), _data(std::move(data)) {}
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

private:
    float _waitTime;
    float _loadAdsGapTime = 20;
    std::shared_ptr<Data> _data;
    bool _isCanShow = false;
};

class TimingAdsModel : public TimedAdvertModel
{
public:
    class Data : public TimedAdvertModel::Data
    {
    };
    TimingAdsModel() : TimedAdvertModel(180, Share<Data>()) {}
};
class AndroidTimingAdsModel : public TimedAdvertModel
{
public:
    class Data : public TimedAdvertModel::Data
    {
    };
    AndroidTimingAdsModel() : TimedAdvertModel(60, Share<Data>()) {}
};
} // namespace Game::Models

namespace Game::Views
{
class ViewsSystem;
}

namespace Game::Controllers
{
// Shows the advert when the player next closes the inventory or the craft window.
class TimedAdvertController : public Core::Controllers::Controller
{
public:
    void StartWaiting();
    void Disable() override;

protected:
    virtual Models::TimedAdvertModel& Model() const = 0;
    virtual enum PurchaseID PurchaseID() const = 0;
    virtual bool IsAllowed() const { return true; }

private:
    Routine WaitForCanShow();
    void OnWindowClosed();

    Injected<Models::PurchasesModel> _purchasesModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    int waitForCanShowAds = -1;
};

class TimingAdsController : public TimedAdvertController
{
public:
    void Enable() override;

protected:
    Models::TimedAdvertModel& Model() const override { return *_timingAdsModel; }
    enum PurchaseID PurchaseID() const override { return PurchaseID::Min3thVideoInter; }
    bool IsAllowed() const override;

private:
    Injected<Models::TimingAdsModel> _timingAdsModel;
    Injected<Models::TutorialModel> _tutorialModel;
};

// The game doesn't use this advert: it waits until StartWaiting is called.
class AndroidTimingAdsController : public TimedAdvertController
{
protected:
    Models::TimedAdvertModel& Model() const override { return *_androidTimingAdsModel; }
    enum PurchaseID PurchaseID() const override { return PurchaseID::FirstInteractionVideoInter; }

private:
    Injected<Models::AndroidTimingAdsModel> _androidTimingAdsModel;
};
} // namespace Game::Controllers
