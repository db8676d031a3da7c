/*
 * Turns log entries into the rows of the log window and the number on its button. UpdateData makes
 * one row of each entry, fills up with placeholders and stores the result in the object that Data
 * hands out for the window. InitData has to run before UpdateData, which uses that object without
 * a check.
 */
#pragma once

#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "ui/hud/ActivitiesLog.h"
#include "ui/hud/HudModels.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewEnableController.h"

namespace Game::Controllers
{
// Fills the window of the activities log. The window is never shown, as no activities are collected yet.
class ActivateActivitiesLogViewController : public ViewEnableController<Views::ActivitiesLogView>
{
public:
    void CloseViewHandler() { _viewModel->SetShow(false); }

    void InitData() { _data = Share<Views::ActivitiesViewData>(); }
    // Replaces the whole list. Called without entries, it leaves four placeholders and a counter
    // of 0.
    void UpdateData(const std::vector<ActivityLogEnterenceData>& enterences = {})
    {
        std::vector<Views::ViewData> datas;
        for (const ActivityLogEnterenceData& enterence : enterences)
            datas.push_back(
                {enterence.Icon, enterence.Message(), _colorsViewModel->GetColor(ColorPreset::green),
                 _colorsViewModel->GetColor(ColorPreset::blue)});
        // Keeps at least four rows: two entries get two placeholders, five entries get none.
        while (datas.size() < K_MIN_VIEWS_COUNT)
            datas.push_back(Placeholder());
        _data->SetViewDatas(std::move(datas));
        // Counts the entries and not the rows, so two entries show as 2 although the window has
        // four rows.
        _buttonViewModel->SetCounter(static_cast<int>(enterences.size()));
    }
    std::shared_ptr<Views::IDataViewController> Data() const override { return _data; }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::ActivitiesLogConfig; }
    bool IsCanShow() const override { return _viewModel->IsShow(); }

private:
    static constexpr std::size_t K_MIN_VIEWS_COUNT = 4;

    // Asks the models for icon, text and colours at each call, so a new list uses what they give
    // at that time.
    Views::ViewData Placeholder() const
    {
        return {
            _viewModel->NextUpdateIcon(), _localizationModel->GetString(LocalizationKeyID::Activity_waitNextUpdate),
            _colorsViewModel->GetColor(ColorPreset::darkGray), _colorsViewModel->GetColor(ColorPreset::gray), 0.75f};
    }

    Injected<Models::ActivitiesLogViewModel> _viewModel;
    Injected<Models::ActivitiesLogButtonViewModel> _buttonViewModel;
    Injected<Models::ColorsViewModel> _colorsViewModel;
    Injected<Models::LocalizationModel> _localizationModel;
    // None until InitData; then the same object is filled by UpdateData and returned by Data.
    std::shared_ptr<Views::ActivitiesViewData> _data;
};
} // namespace Game::Controllers
