/*
 * Declares the two sides of a task's row: the data handed over when it is shown, and the view with
 * its reward badges. The window builds one ObjectiveViewControllerData for each filled slot; the
 * controller reads it and drives the view through the setters. Input comes back as two events, so
 * the view needs to know nothing of rewards, payment or saving.
 */
#pragma once

#include "engine/math/Vectors.h"
#include "services/purchases/Purchaser.h"
#include "story/objectives/ObjectivesModel.h"
#include "ui/views/ViewBase.h"

class Animator;
class Image;
class Label;
class Slider;

namespace Game::Views
{
class DisablableButtonView;

class ObjectiveViewControllerData : public IDataViewController
{
public:
    ObjectiveViewControllerData(
        std::uint8_t id, Models::ObjectivesModel::Model objectiveModel, Ref<Purchases::PurchaserBase> purchaser,
        int purchasePrice)
        : Id(id),
          ObjectiveModel(std::move(objectiveModel)),
          Purchaser(std::move(purchaser)),
          PurchasePrice(purchasePrice)
    {
    }
    // The fields are const, so one data object stays tied to one slot and task; another task needs
    // a new object.
    const std::uint8_t Id; // the slot
    const Models::ObjectivesModel::Model ObjectiveModel;
    const Ref<Purchases::PurchaserBase> Purchaser; // sells another task in its place
    // Put on the reroll button; the payment itself goes through Purchaser.
    const int PurchasePrice;
};

// One part of a task's reward.
class ObjectiveRewardView : public Component
{
public:
    void SetTextCountItems(std::string_view text);
    void SetImageItem(const std::string& sprite);
    void SetIsVisible(bool isVisible) { GetGameObject().SetActive(isVisible); }
    void SetBackgroundColor(const Color& color);
    void Describe(Fields& fields) override;

private:
    Ref<Label> _countItemsText;
    Ref<Image> _itemIcon, _backgroundImage;
};

// One task in the window.
class ObjectiveView : public ViewBase
{
public:
    const std::vector<Ref<ObjectiveRewardView>>& RewardViews() const { return _rewards; }
    DisablableButtonView& RewardButton() const { return *_rewardButton; }
    DisablableButtonView& RerollButton() const { return *_rerollButton; }
    void SetTextObjectiveDescription(std::string_view text, const Color& color);
    void SetTextObjectiveProgress(std::string_view text, const Color& color);
    void SetColorBackground(const Color& color);
    void SetFillAmountSlider(float amount);
    void SetIsVisibleSliderHandle(bool isVisible);
    void PlayFadeOutAnimation();

    Event<> OnGetReward;
    Event<> OnReroll;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    // Its size caps how many rewards a task can show, since the controller fills these badges and
    // adds none.
    std::vector<Ref<ObjectiveRewardView>> _rewards;
    Ref<DisablableButtonView> _rewardButton, _rerollButton;
    Ref<Label> _objectiveDescription, _objectiveProgress;
    Ref<Slider> _slider;
    Ref<GameObject> _sliderHandle;
    Ref<Image> _backgroundImage;
    Ref<Animator> _animator;
    std::string _fadeOutStateName;
};
} // namespace Game::Views
