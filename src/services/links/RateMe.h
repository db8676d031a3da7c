#pragma once

#include "core/controllers/IController.h"
#include "engine/object/Injected.h"
#include "persistence/InitableModel.h"
#include "story/quests/events/QuestsLifecycleModel.h"
#include "ui/views/ViewBase.h"

class Label;

namespace Game::Models
{
class CinematicModel;
class CoroutineModel;
class PlayerHealthModel;

// Asks the player to rate the game on its store page. A player who has been there is never asked again.
class RateMeViewModel : public Core::Storage::InitableModel
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        bool IsCanShow = true;
        void Describe(Fields& fields) override;
    };

    const std::string& URLAndroid() const { return _urlAndroid; }
    const std::string& URLITunes() const { return _urlITunes; }
    const std::string& URL() const { return _urlAndroid; }
    int RateShowDeathCount() const { return _rateShowDeathCount; }
    float DelayBeforeGetCoins() const { return _delayBeforeGetCoins; } // seconds
    float DelayBeforeShowView() const { return _delayBeforeShowView; }

    bool IsCanShow() const { return _data->IsCanShow && !IsGiftComing; }
    void SetIsCanShow(bool isCanShow);
    void AlwaysHide();
    Event<> OnChangeIsCanShow;
    bool IsGiftComing = false; // not saved: a game that is killed before the gift asks again

    void Describe(Fields& fields) override;

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }

    std::shared_ptr<Data> _data = Share<Data>();
    std::string _urlAndroid, _urlITunes;
    int _rateShowDeathCount = 0;
    float _delayBeforeGetCoins = 3;
    float _delayBeforeShowView = 3;
};
} // namespace Game::Models

namespace Game::Views
{
class ViewsSystem;

class RateMeView : public ViewBase
{
public:
    void SetTexts(std::string_view title, std::string_view button) const;
    Event<> OnClose;
    Event<> OnRatePressed;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _titleText;
    Ref<Label> _rateButtonText;
};
} // namespace Game::Views

namespace Game::Controllers
{
// Offers the popup after happy moments of the story. The game doesn't use it: to switch it on, connect these methods to
// the events of QuestsLifecycleModel.
class RateMeController : public Core::Controllers::ComponentController
{
public:
    void OnQuestEvent(Models::QuestsLifecycleModel::QuestEvent event);
    void OnSideQuestEvent(Models::QuestsLifecycleModel::SideQuestEvent event);

private:
    void Offer();
    Routine ShowLater();

    Injected<Models::RateMeViewModel> _rateMeViewModel;
    Injected<Models::PlayerHealthModel> _playerHealthModel;
    Injected<Models::CinematicModel> _cinematicModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<Views::ViewsSystem> _viewsSystem;
};
} // namespace Game::Controllers
